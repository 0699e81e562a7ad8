import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { readCountWord } from '@/core/money/numberWords';
import { customerDisplayName } from '@/records/matching/customers';
import { levenshtein } from '@/records/matching/editDistance';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';
import { registrationNameLabel } from '@/records/trucks/registrationNames';
import { loadTruckList } from '@/records/trucks/truckList';

import { isTown } from '../../answers/logistics/places';
import { beginsWithVerb } from '../../language/commandWords';
import type { Rows } from '../../lists/listCache';
import { loadBanks, loadCustomers, loadOwners, loadRegistrationNames } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { MASK } from '../../reading/maskNames';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { isCommonWord, readFirstMeaning } from '../../requests/wordMeanings';
import { oncePerMessage } from '../../turn/oncePerMessage';
import { isOpenAccount } from '../accounts';
import { mentionsMoneyAction } from './commandWords';

/**
 * Kinds of records that an order may name. Drivers receive no money: they are here so that a driver's name isn't taken
 * for an owner's.
 */
export type NamedRecordType = 'account' | 'supplier' | 'owner' | 'customer' | 'company' | 'driver';

export interface NamedRecord {
  readonly sort: NamedRecordType;
  readonly row: JsonRecord;
  readonly label: string;
  /** In lower case, split into words. An account has its own name and its bank's. */
  readonly names: readonly (readonly string[])[];
}

/** The records that a name may mean. */
export interface PossibleRecords {
  readonly records: readonly NamedRecord[];
  /**
   * How likely the words mean something else. 0: nothing else. 0.5: the end of a name. 1: also a town, or an everyday
   * word behind the amount. 2: also a trade, such as "bima" (insurance).
   */
  readonly doubt: number;
}

export interface RecordNameRange {
  readonly from: number;
  readonly to: number;
  readonly named: Partial<Record<NamedRecordType, PossibleRecords>>;
}

const EACH_WORD = /[\p{L}\d]+(?:['’]\p{L}+)?/gu;
const wordsOf = (text: string) => text.toLowerCase().match(EACH_WORD) ?? [];

/** Short forms and other spellings, with the words that the records use. */
const IN_SHORT: ReadonlyMap<string, string> = new Map([
  ['ops', 'operations'],
  ['oparesheni', 'operations'],
  ['dsm', 'dar'],
  ['tdm', 'tunduma'],
  ['moro', 'morogoro'],
  ['mishahara', 'salary'],
  ['usd', 'dollars'],
  ['dola', 'dollars'],
  ['dollar', 'dollars'],
]);
/** Words that identify no record on their own. */
const SAYS_LITTLE = new Set(
  'account akaunti bank benki cash closed dollars savings company limited ltd services'.split(' '),
);
const JOINS = /^(?:ya|wa|la|za|of|the|in)$/;
const LONGEST = 6;

const recordsOf = (sort: NamedRecordType, namesOf: (row: JsonRecord) => readonly string[]) =>
  memoizeByObject((rows: Rows): readonly NamedRecord[] => {
    const known = new Set<string>();
    return rows.flatMap((row) => {
      const names = namesOf(row).filter(Boolean);
      const id = fieldText(row.id);
      const isAgain = known.has(id);
      known.add(id);
      return names[0] && !isAgain ? { sort, row, label: names[0], names: names.map(wordsOf) } : [];
    });
  });
const withoutBank = (name: string) => name.replace(/^(?:benki|bank)\s+(?:ya|of)\s+/i, '');
const accounts = recordsOf('account', ({ account_name, bank_name }) => [
  fieldText(account_name),
  withoutBank(fieldText(bank_name)),
]);
const suppliers = recordsOf('supplier', (row) => [supplierDisplayName(row)]);
const owners = recordsOf('owner', (row) => [truckOwnerDisplayName(row)]);
const customers = recordsOf('customer', (row) => [customerDisplayName(row)]);
const companies = recordsOf('company', (row) => [registrationNameLabel(row)]);
const drivers = recordsOf('driver', ({ driver_name }) => [fieldText(driver_name)]);

/**
 * All records that an order may name. Fails if one of the lists can't be loaded, because the right record may be in it.
 */
export const loadNamedRecords = oncePerMessage(async ({ options }): Promise<readonly NamedRecord[]> => {
  const token = options.token ?? '';
  const lists = await Promise.all([
    loadBanks(token).then(accounts),
    loadSuppliersForAssistant(token).then(suppliers),
    loadOwners(token).then((known) => owners(known.owners)),
    loadCustomers(token).then(customers),
    loadRegistrationNames(token).then(companies),
    loadTruckList(token).then(drivers),
  ]);
  return lists.flat();
});

/** Lets misspelt words such as "pety" and "truk" match. */
const soundOf = (word: string) => word.replace(/(.)\1+/g, '$1').replaceAll('ck', 'k');
const consonantsOf = (word: string) => word.replace(/(?!^)[aeiou]/g, '');

/** Whether a word is probably misspelt, such as "mpka" for "mpaka". "Mwaka" (year) is a different word. */
function isNearly(typed: string, word: string): boolean {
  if (typed.length < 4 || word.length < 4 || typed[0] !== word[0]) return false;
  if (soundOf(typed) === soundOf(word)) return true;
  if (typed.length < word.length && consonantsOf(typed) === consonantsOf(word)) return true;
  if (typed.length < 5) return false;
  const isMixedUp = [...typed].sort().join('') === [...word].sort().join('');
  const isAsLong = typed.length === word.length;
  const limit = word.length >= 8 ? 2 : isAsLong && word.length < 6 ? 0 : 1;
  return isMixedUp || levenshtein(typed, word, limit) <= limit;
}

/** How doubtful it is that the words mean this record, as in `PossibleRecords.doubt`. Null if they don't fit. */
function doubtOf({ sort, names }: NamedRecord, said: readonly string[], others: readonly NamedRecord[]): number | null {
  const all = names.flat();
  const [word = '', more] = said;
  if (!more && SAYS_LITTLE.has(word)) return null;
  if (!said.every((each) => all.includes(each))) return null;
  if (names.some((name) => name.length === said.length && name.every((each) => said.includes(each)))) {
    return more || !isOrdinaryWord(word) ? 0 : 2;
  }
  const isFirst = names.some((name) => name[0] && said.includes(name[0]));
  if (more) return isFirst || !said.every((each) => isOrdinaryWord(each) || SAYS_LITTLE.has(each)) ? 0 : null;
  if (word.length < 3) return null;
  if (isOrdinaryWord(word)) return isFirst ? 2 : null;
  if (isFirst) return isTown(word) ? 1 : 0;
  const isLast = names.some((name) => name.at(-1) === word);
  const isOnly = others.filter((other) => other.sort === sort && other.names.flat().includes(word)).length === 1;
  return isLast && word.length > 4 && (isOnly || sort === 'owner')
    ? isTown(word) || sort === 'owner'
      ? 1
      : 0.5
    : null;
}

/**
 * Whether a capital marks the word as a name: "mtumie Ulinzi" (send it to Ulinzi), but "mpe fundi" (give it to the
 * mechanic).
 */
const isWrittenAsName = (words: string, from: number) =>
  /(?:^|\s)\p{Ll}[\p{Ll}\d]*\s+$/u.test(words.slice(0, from)) && /^\p{Lu}\p{Ll}/u.test(words.slice(from));
const WRITTEN_AS_NAME = 0.5;

/**
 * Behind the amount, an everyday word usually tells the purpose: "toa 50000 nmb kalamu tatu" (three pens) pays no owner
 * called Tatu. A filler such as "said" is no purpose, but may be a first name.
 */
function tellsPurpose(words: string, { from, word }: Typed): boolean {
  const before = words.slice(0, from);
  const isThing = word === 'zawadi' || (isCommonWord(word) && readFirstMeaning([word])?.says !== null);
  // "Kwa tatu" (to Tatu) counts nothing.
  const isCount = readCountWord(word) !== undefined && !/\b(?:kwa|to)\s+$/i.test(before);
  return before.includes(MASK) && !isWrittenAsName(words, from) && (isThing || isCount);
}

/** Whether the word is the verb of the order: "lipa" (pay) in "lipa Agnes Maro 50000" isn't Lipa Logistics. */
const isVerbOfOrder = (words: string, { from, word }: Typed) =>
  beginsWithVerb(word) && !mentionsMoneyAction(words.slice(0, from));

/** Words that name the source of the money: "kutoka HARBO CARRIERS" (from HARBO CARRIERS). */
const IS_SOURCE =
  /(?<!\p{L})(?:(?:ku)?toka|from|out of|via|kupitia|through)\s+(?:(?:kwa|kwenye|the|benki?|bank|akaunti|account|ya|of)\s+)*$/iu;
const gives = ({ sort }: NamedRecord) => sort === 'account' || sort === 'supplier';

/**
 * The records that the words may mean. An exact name wins: "QIM" isn't "QIM TRANSPORT". Closed accounts count only if
 * nothing else fits, and are refused later.
 */
function namedBy(
  said: readonly string[],
  known: readonly NamedRecord[],
  isSource: boolean,
  isPurpose: boolean,
): Partial<Record<NamedRecordType, PossibleRecords>> {
  const all = known.flatMap((record) => {
    const doubt = doubtOf(record, said, known);
    // "Selcom" alone is the whole name of a record, and no purpose.
    const isPart = record.sort !== 'account' && record.names.every((name) => name.length > said.length);
    return doubt === null ? [] : { record, doubt: isPurpose && isPart ? Math.max(doubt, 1) : doubt };
  });
  const open = all.filter(({ record }) => record.sort !== 'account' || isOpenAccount(record.row));
  const isMeant = ({ record }: { readonly record: NamedRecord }) => !isSource || gives(record);
  const found = open.some(isMeant) ? open : all;
  const isWhole = ({ names }: NamedRecord) => names.some((name) => name.join(' ') === said.join(' '));
  const hasWhole = found.some(({ record }) => isWhole(record));
  const named: Partial<Record<NamedRecordType, PossibleRecords>> = {};
  for (const { sort } of known) {
    if (named[sort]) continue;
    const alike = found.filter(({ record }) => record.sort === sort);
    const whole = alike.filter(({ record }) => isWhole(record));
    const meant = whole.length > 0 ? whole : alike;
    const doubt = Math.min(...meant.map((each) => each.doubt)) + (hasWhole && whole.length === 0 ? 1.5 : 0);
    if (meant.length > 0) named[sort] = { records: meant.map(({ record }) => record), doubt };
  }
  return named;
}

interface Typed {
  readonly from: number;
  readonly to: number;
  readonly word: string;
  readonly isMistyped: boolean;
}

/** Corrects a misspelt word such as "gurudmu", if exactly one word in the records is similar. */
function spelt(typed: string, known: ReadonlySet<string>, isWord: (word: string) => boolean) {
  const word = IN_SHORT.get(typed) ?? typed;
  if (known.has(word) || word.length < 4 || isOrdinaryWord(word) || isWord(word)) return { word, isMistyped: false };
  const [near, another] = [...known].filter((each) => isNearly(word, each));
  return near && !another ? { word: near, isMistyped: true } : { word, isMistyped: false };
}

const vocabularyOf = memoizeByObject(
  (known: readonly NamedRecord[]) => new Set(known.flatMap(({ names }) => names.flat())),
);

/**
 * Finds the longest name of a record at each place, with its words in any order. Words for which `isWord` is true are
 * never corrected to a name. Amounts in `words` have to be masked.
 */
export function findRecordNameRanges(
  words: string,
  known: readonly NamedRecord[],
  isWord: (word: string) => boolean,
): readonly RecordNameRange[] {
  const vocabulary = vocabularyOf(known);
  const typed = [...words.matchAll(EACH_WORD)].map(
    ({ 0: word, index }): Typed => ({
      from: index,
      to: index + word.length,
      ...spelt(word.toLowerCase().replace(/['’]s$/, ''), vocabulary, isWord),
    }),
  );
  const places: RecordNameRange[] = [];
  let next = 0;
  for (const [at, first] of typed.entries()) {
    if (at < next || !vocabulary.has(first.word) || JOINS.test(first.word)) continue;
    const said: string[] = [];
    let longest: RecordNameRange | null = null;
    for (const [more, { word, to }] of typed.slice(at, at + LONGEST).entries()) {
      const between = more > 0 ? words.slice(typed[at + more - 1]?.to, typed[at + more]?.from) : ' ';
      if (!/^[\s&.-]+$/.test(between)) break;
      if (JOINS.test(word)) continue;
      if (!vocabulary.has(word) || said.includes(word)) break;
      said.push(word);
      const candidates = known.filter(({ names }) => said.every((each) => names.flat().includes(each)));
      if (candidates.length === 0) break;
      // A single misspelt word can only mean an account or a supplier: "charges" isn't the owner Charles.
      const isLone = more === 0 && first.isMistyped;
      const isPurpose = more === 0 && tellsPurpose(words, first);
      const named = namedBy(
        said,
        isLone ? known.filter(gives) : known,
        IS_SOURCE.test(words.slice(0, first.from)),
        isPurpose,
      );
      const { supplier } = named;
      if (supplier && supplier.doubt > WRITTEN_AS_NAME && isWrittenAsName(words, first.from)) {
        named.supplier = { ...supplier, doubt: WRITTEN_AS_NAME };
      }
      // "Dola za HARBO" (HARBO's dollars) names an account, "dola" alone doesn't.
      if (said.every((each) => SAYS_LITTLE.has(each))) continue;
      if (more === 0 && isVerbOfOrder(words, first)) continue;
      if (Object.keys(named).length > 0) longest = { from: first.from, to, named };
    }
    if (!longest) continue;
    places.push(longest);
    const end = longest.to;
    next = typed.findIndex(({ from }) => from >= end);
    if (next < 0) break;
  }
  return places;
}
