import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { type CostKind, readCostKind } from '@/records/expenses/costKind';
import { mentionsCash } from '@/records/funding/fundingSources';
import { readBankAccountSearchHaystack } from '@/records/matching/bankAccounts';

import type { LinePayer, PayerAccount } from './importTypes';

type Rows = readonly JsonRecord[];
type Payers = readonly PayerAccount[];

const JOINS = new Set(
  'from by with via paid na kutoka kwa kwenye ya za wa imelipwa zimelipwa the our akaunti account'.split(' '),
);
/** Words in "Petty cash book – Tunduma" that aren't part of the account's name. */
const OF_BOOK = /\b(?:book|buku|register|daftari|la|ya|wa)\b/gi;
const WORD = /[\p{L}\d]+/gu;

/** Active accounts in shillings. */
export function readPayerAccounts(accounts: Rows): Payers {
  return accounts.flatMap((account) => {
    if (fieldText(account.status) === 'inactive' || fieldText(account.currency).toUpperCase() === 'USD') return [];
    const label = fieldText(account.account_name) || fieldText(account.bank_name);
    const words = readBankAccountSearchHaystack(account).match(WORD) ?? [];
    return {
      id: fieldText(account.id),
      label,
      isCash: mentionsCash(`${fieldText(account.bank_name)} ${label}`),
      words,
    };
  });
}

const withWord = (payers: Payers, word: string) =>
  payers.filter(({ words }) => words.some((each) => each.startsWith(word)));

function only({ id, label, isCash }: PayerAccount): LinePayer {
  return { id, label, isCash };
}

/** The only account with all these words in its name, such as "Cash Tunduma". */
export function findPayerByName(payers: Payers, text: string): LinePayer | undefined {
  const words = (text.toLowerCase().match(WORD) ?? []).filter((word) => !JOINS.has(word));
  const [found, another] = words.length > 0 ? words.reduce(withWord, payers) : [];
  return found && !another ? only(found) : undefined;
}

const IS_PAYER = /\b(?:cash|petty|float|till|benki?|bank)\b/i;
const SAYS_PAID =
  /(?:\b(?:paid|taken|lipwa|zimelipwa|imelipwa|zitoke|itoke|zimetoka|imetoka|toa)\W+(?:(?:leo|jana|today|yesterday|zote|all)\W+)?(?:(?:na|kwa|by|with|from|kutoka|kwenye)\W+)?)$/i;
/** "Sio petty cash Dar" (not petty cash Dar) excludes an account. "Sio" may also follow the name. */
const IS_NOT = /(?<!\p{L})(?:si|sio|siyo|not|badala ya|instead of)\s+(?:(?:ya|kwa|kutoka|from|the)\s+)*$/iu;
const NOT_BEHIND = /^\s+(?:si|sio|siyo|hapana|no|not)\s*(?:[,;.]|$)/i;
/** The words before the name in "toka account ya operations" (from the operations account). */
const OF_ACCOUNT = /\b(?:akaunti|account)(?: ya| of)? $/i;

interface PayerPlace {
  readonly payer: LinePayer;
  readonly from: number;
  readonly to: number;
}

/** Finds the accounts that a text clearly names, such as "petty cash Dar, leo" (petty cash Dar, today). */
export function findPayerRanges(text: string, payers: Payers, isSaid = true): readonly PayerPlace[] {
  const tokens = [...text.matchAll(WORD)]
    .map(({ 0: word, index }) => ({ word: word.toLowerCase(), from: index }))
    .filter(({ word }) => word.replace(OF_BOOK, '') !== '');
  const places: PayerPlace[] = [];
  let end = 0;
  for (const [start, { from }] of tokens.entries()) {
    if (from < end) continue;
    let left = payers;
    let to = from;
    const said = new Set<string>();
    for (const token of tokens.slice(start)) {
      const isNext = to === from || /^[ –—-]+$/.test(text.slice(to, token.from).replace(OF_BOOK, ''));
      const fitting = isNext ? withWord(left, token.word) : [];
      // "Ya Tunduma petty cash Tunduma": the first "Tunduma" says which costs were paid, the second which till has paid
      // them.
      const isAgain = said.has(token.word);
      if (isAgain) left = [];
      if (fitting.length === 0 || isAgain) break;
      said.add(token.word);
      left = fitting;
      to = token.from + token.word.length;
    }
    const [found, another] = left;
    const name = text.slice(from, to);
    const before = text.slice(0, from);
    // "Account Harbo" on a supplier's document is the company's account there, and hasn't paid anything.
    const isAccount = isSaid && (OF_ACCOUNT.test(before) || /^ (?:account|akaunti)\b/i.test(text.slice(to)));
    const isMeant = isAccount || (name.includes(' ') && (IS_PAYER.test(name) || SAYS_PAID.test(before)));
    const isDenied = IS_NOT.test(before) || NOT_BEHIND.test(text.slice(to));
    if (!found || another || !isMeant) continue;
    if (!isDenied) places.push({ payer: only(found), from, to });
    end = to;
  }
  return places;
}

/** What users mention to say which lines an account has paid. */
interface Paid {
  readonly letterhead?: string;
  readonly kind?: CostKind | null;
}

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(WORD) ?? [];

/**
 * The account that has paid a line, according to a message. If it names several, the kind of cost or the sheet decides:
 * "parking imetoka petty cash dar" (parking came from petty cash Dar).
 */
export function findPayerForLine(text: string, { letterhead = '', kind }: Paid, payers: Payers): LinePayer | undefined {
  const places = findPayerRanges(text, payers).map(({ payer, from }, at, all) => {
    const before = text.slice(all[at - 1]?.to ?? 0, from);
    const kinds = wordsIn(before.split(/[,;.]/).at(-1) ?? '').flatMap((word) => readCostKind(word) ?? []);
    return { payer, before, isOfOther: Boolean(kind) && kinds.length > 0 && !kinds.some((each) => each === kind) };
  });
  const own = places.filter(({ isOfOther }) => !isOfOther);
  const [first, another] = new Set(own.map(({ payer }) => payer.id));
  if (first && !another) return own[0]?.payer;
  const sheet = wordsIn(letterhead).filter((word) => word.length > 2);
  const ofSheet = own.filter(({ before }) => wordsIn(before).some((word) => sheet.includes(word)));
  return ofSheet.length === 1 ? ofSheet[0]?.payer : undefined;
}

/** The till in "Parking (cash Dar)". */
const TILL_BEHIND = /\s+\(?(?:petty\s+)?cash(?:\s+\p{L}+){1,4}\)?$/iu;

interface Said {
  readonly words: string;
  readonly title: string;
}

/** Looks for the account in the line itself, then in the message, then in the file's title. */
export function withPayer(file: ExpenseFileRow, payers: Payers, { words, title }: Said) {
  const { paidFrom = '', supplierName, description, letterhead = '' } = file;
  const [tail = ''] = TILL_BEHIND.exec(description) ?? [];
  const ofSupplier = IS_PAYER.test(supplierName) ? findPayerByName(payers, supplierName) : undefined;
  const behind = tail ? findPayerByName(payers, tail) : undefined;
  const ofLine = findPayerByName(payers, paidFrom) ?? ofSupplier ?? behind;
  const [ofTitle, another] = supplierName ? [] : findPayerRanges(`${title} · ${letterhead}`, payers, false);
  const kind = readCostKind(file.expenseTypeName) ?? readCostKind(description);
  return {
    paidBy: ofLine ?? findPayerForLine(words, { letterhead, kind }, payers) ?? (another ? undefined : ofTitle?.payer),
    file: {
      ...file,
      // A till isn't a supplier.
      ...(ofSupplier && { supplierName: '' }),
      ...(behind && { description: description.slice(0, -tail.length) }),
    },
  };
}
