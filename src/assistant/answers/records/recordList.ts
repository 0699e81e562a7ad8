import type { JsonRecord } from '@/core/json/jsonRecord';
import { LONG_MONTHS } from '@/core/time/businessTime';
import { isNearWord, type NameKind, textWords } from '@/records/matching/mentions';

import type { AmountLimit, AskedRecords } from '../../requests/assistantAction';
import type { Meaning } from '../../requests/meanings';
import { moneyPair, sumOf, tzs } from '../reading/answerTexts';
import { IN_SWAHILI } from '../reading/bothLanguages';
import { normPlate, plateMatches } from '../reading/plates';
import { isWithin } from './recordsAnswer';

/** In shillings or in dollars: the two are never one sum. */
export interface Money {
  readonly tzs: number;
  readonly usd: number;
  /** What is compared: in shillings, also of dollars, where the record tells it. */
  readonly worth: number;
}

export const inShillings = (amount: number): Money => ({ tzs: amount, usd: 0, worth: amount });
export const inCurrency = (amount: number, currency: string): Money =>
  currency === 'USD' ? { tzs: 0, usd: amount, worth: amount } : inShillings(amount);

export const moneyText = (sums: readonly Money[]) =>
  moneyPair(
    sumOf(sums, ({ tzs }) => tzs),
    sumOf(sums, ({ usd }) => usd),
  );

/** Whom or what a record may belong to. */
export type Subject = NameKind | 'truck' | 'trip' | 'number' | 'kind' | 'state' | 'department' | 'month' | 'day';

/** The word for each kind, with which a question asks for the figures of each of them. */
export const EACH: readonly (readonly [word: Meaning, subject: Subject, called: string, one: string])[] = [
  ['customers', 'customer', 'wateja', 'mteja'],
  ['debtors', 'customer', 'wateja', 'mteja'],
  ['suppliers', 'supplier', 'suppliers', 'supplier'],
  ['owners', 'owner', 'wamiliki', 'mmiliki'],
  ['drivers', 'driver', 'madereva', 'dereva'],
  ['banks', 'bank', 'benki', 'benki'],
  ['companies', 'company', 'kampuni', 'kampuni'],
  ['trucks', 'truck', 'lori', 'lori'],
  ['kinds', 'kind', 'aina', 'aina'],
  ['departments', 'department', 'idara', 'idara'],
  ['trips', 'trip', 'safari', 'safari'],
  ['months', 'month', 'miezi', 'mwezi'],
  ['days', 'day', 'siku', 'siku'],
];
const UNNAMED: readonly Subject[] = ['truck', 'trip', 'number', 'kind', 'state', 'department', 'month', 'day'];
/** They are told in their order. */
export const TIMES: readonly Subject[] = ['month', 'day'];
/** They put the rows, or the sums, in order. */
export const RANKS: readonly Meaning[] = ['most', 'least', 'each'];

export type Said = AskedRecords['says'];
export type State<Row> = readonly [name: string, isSo: (row: Row, says: Said) => boolean];
type States<Row> = { readonly [Word in string]?: State<Row> };

/** Something that people ask of a record: "namba yake?", "nani anaendesha?" */
export interface Field<Row> {
  /** As the reply calls it; empty where its value says so itself. */
  readonly called: string;
  /** Other meanings that ask for it, beside the one by which it is kept. */
  readonly by?: readonly string[];
  /** Empty where the record doesn't tell it. */
  readonly of: (row: Row, says: Said, question: AskedRecords) => string;
}
type Fields<Row> = { readonly [Name in string]: Field<Row> };

/**
 * A list of the company's records, with all that a question may say of it. What stands here is what is heeded, in the
 * table of requests as in the answer: nothing can be said of the rows that they aren't held against.
 */
export interface RecordList<Row> {
  readonly title: string;
  /** What can be asked of a single record, and is told first then, by the meaning that asks for it. */
  readonly fields?: Fields<Row>;
  /** Of somebody who is named, where that reads better. */
  readonly titleOf?: (name: string) => string;
  /** The module of the rows, for a file. */
  readonly moduleId: string;
  /** Where each role is shown its own rows, "none" isn't all there is. */
  readonly none?: string;
  /** They are those of whoever asks, who are few. */
  readonly isOwn?: true;
  /** What the question means here: which days, where it names none. */
  readonly meant?: (asked: AskedRecords) => AskedRecords;
  read(token: string, asked: AskedRecords): Promise<readonly Row[]>;
  /** What holds of all rows that were read. */
  readonly state?: (asked: AskedRecords) => string;
  /** Which rows a word leaves, and what the title calls them. Words of one group are alternatives. */
  readonly only?: readonly States<Row>[];
  /** Names and ids; the first one is told. */
  readonly of?: { readonly [Of in Subject]?: (row: Row, says: Said) => readonly string[] };
  /** Who gave, and who got it. */
  readonly sidesOf?: (row: Row) => { readonly from: readonly string[]; readonly to: readonly string[] };
  readonly dayOf?: (row: Row, says: Said) => string;
  /** How many days it took; undefined where it goes on. */
  readonly daysOf?: (row: Row) => number | undefined;
  readonly moneyOf?: (row: Row, says: Said) => Money;
  /** Some of it is in dollars. */
  readonly inDollars?: true;
  /** Each record tells what its dollars are in shillings. */
  readonly knowsRate?: true;
  /** It matters how long they have waited. */
  readonly isAged?: (says: Said) => boolean;
  readonly isOldestFirst?: true;
  /** What came on one day is one payment: the last one is all of that day. */
  readonly isOneADay?: true;
  /** Of many rows, the sums of these are told, unless one of them is named. */
  readonly sums?: (asked: AskedRecords) => readonly Subject[];
  /** What else is told of a sum. */
  readonly ofSum?: (rows: readonly Row[], says: Said) => string;
  /** Where several rows may be one, such as the two ways of a trip. */
  readonly howMany?: (rows: readonly Row[]) => number;
  /** What is told in place of the number of rows. */
  readonly count?: (rows: readonly Row[]) => string;
  /** What is told in place of their sum, where there is none. */
  readonly total?: (rows: readonly Row[], says: Said) => string | undefined;
  /** What else is told of all of them. */
  readonly more?: (rows: readonly Row[], asked: AskedRecords) => readonly string[];
  /** Of a single row, the title and the sum say all. */
  readonly isTold?: true;
  /** It is kept, but no longer in use. */
  readonly isUnused?: (row: Row) => boolean;
  /** Each of these is one row: "is T 105 DYL free?", "is Kopa Ridge active?" asks how it stands, and chooses nothing. */
  readonly oneFor?: Subject;
  lineOf(row: Row, says: Said): string;
  cellsOf(row: Row): JsonRecord;
}

export function howMany<Row>({ howMany: counted }: Pick<RecordList<Row>, 'howMany'>, rows: readonly Row[]): number {
  return counted?.(rows) ?? rows.length;
}

/** What was asked of the records, and nothing else: "dereva Hamisi Minja · simu 0700319857". */
export function fieldsAsked<Row>(
  { fields = {} }: Pick<RecordList<Row>, 'fields'>,
  rows: readonly Row[],
  { says, names, plate = '', number = '' }: AskedRecords,
  question: AskedRecords,
): string {
  const placeOf = ([name, { by = [] }]: readonly [string, Field<Row>]) =>
    says.findIndex((said) => [name, ...by].includes(said));
  // "Dereva Esther Sabuni yuko wapi?" knows the driver's name.
  const known = [...names.map(({ name }) => name), plate, number].filter(Boolean);
  return Object.entries(fields)
    .filter((field) => placeOf(field) >= 0)
    .sort((a, b) => placeOf(a) - placeOf(b))
    .flatMap(([, { called, of }]) => {
      const values = new Set(rows.map((row) => of(row, says, question) || 'haijaandikwa'));
      const isKnown = (value: string) =>
        known.some((each) => sameName(each, value) || normPlate(each) === normPlate(value));
      return [...values].every(isKnown) ? [] : `${called} ${[...values].join(', ')}`.trim();
    })
    .join(' · ');
}

/** The larger first. Where nothing tells a rate, dollars stand behind the shillings. */
export function bySize(
  { knowsRate }: Pick<RecordList<never>, 'knowsRate'>,
  says: Said,
): (a: Money, b: Money) => number {
  const isInDollars = ({ tzs: inTzs, usd }: Money) => Number(!knowsRate && usd !== 0 && inTzs === 0);
  const way = says.includes('least') ? -1 : 1;
  return (a, b) => isInDollars(a) - isInDollars(b) || way * (b.worth - a.worth);
}

/** What is in two currencies is also told as one sum, where the records know it. */
export function sumText({ knowsRate }: Pick<RecordList<never>, 'knowsRate'>, sums: readonly Money[]): string {
  const isMixed = knowsRate && sums.some(({ usd }) => usd !== 0);
  return isMixed ? `${moneyText(sums)} (sawa na ${tzs(sumOf(sums, ({ worth }) => worth))})` : moneyText(sums);
}

export type HeededParts = Pick<
  RecordList<never>,
  'only' | 'of' | 'oneFor' | 'fields' | 'dayOf' | 'daysOf' | 'moneyOf' | 'inDollars'
>;

/** The words that an answer from the list heeds. */
export function heededBy({
  only = [],
  of = {},
  oneFor,
  fields = {},
  dayOf,
  daysOf,
  moneyOf,
}: HeededParts): readonly string[] {
  // Of customers, none is larger than another: there is one of each.
  const each = EACH.flatMap(([word, subject]) => (subject in of && subject !== oneFor ? word : []));
  return [
    ...only.flatMap(Object.keys),
    ...Object.entries(fields).flatMap(([name, { by = [] }]) => [name, ...by]),
    ...(only.length > 0 ? ['or'] : []),
    ...each,
    ...(each.length > 0 || moneyOf ? RANKS : []),
    ...(each.length > 0 ? ['nothing'] : []),
    ...(only.length > 0 ? ['share'] : []),
    ...(dayOf ? ['last', 'longest', 'when', 'compare', 'changed', 'months', 'days'] : []),
    ...(daysOf ? ['lasts', 'average', 'howLong'] : []),
    ...(moneyOf ? ['money', 'average', 'share', 'compare'] : []),
  ];
}

/** What can be asked for: how many, which ones, who, and how much where it has amounts. */
export function toldBy({ of = {}, moneyOf }: HeededParts): readonly Meaning[] {
  const hasPeople = subjectsIn(of).some(isNameKind);
  return ['count', 'which', ...(hasPeople ? (['who'] as const) : []), ...(moneyOf ? (['amount'] as const) : [])];
}

/** The kinds of names that it may be asked about. */
export function namedIn({ of = {} }: HeededParts): readonly NameKind[] {
  return subjectsIn(of).filter(isNameKind);
}

export function isNameKind(subject: Subject): subject is NameKind {
  return !UNNAMED.includes(subject);
}

export const subjectsIn = (of: object) => Object.keys(of) as Subject[];

export function saidOf<Row>(states: States<Row>, says: Said): readonly State<Row>[] {
  return says.flatMap((word) => {
    const state = states[word];
    return state ? [state] : [];
  });
}

/** Everything that was said holds for these rows. */
function fits<Row>(list: RecordList<Row>, row: Row, asked: AskedRecords): boolean {
  const { only = [], of = {}, dayOf, moneyOf, sidesOf } = list;
  const { says, names, currency, limit, search } = asked;
  const isOf = (subject: Subject, isMeant: (own: string) => boolean) => (of[subject]?.(row, says) ?? []).some(isMeant);
  const isCalled = (wanted: AskedRecords['names'], kind: NameKind) =>
    isOf(kind, (own) =>
      wanted.some((name) => own !== '' && name.kind === kind && (own === name.id || sameName(own, name.name))),
    );
  const isOfNames = (kind: NameKind) => isCalled(names, kind);
  const isOnSide = (side: 'from' | 'to') => {
    const there = names.filter((name) => name.side === side);
    return (
      there.length === 0 || !sidesOf || sidesOf(row)[side].some((own) => there.some(({ name }) => sameName(own, name)))
    );
  };
  const leftOut = asked.leftOut ?? [];
  const money = moneyOf?.(row, says);
  const plates = (asked.plates ?? [asked.plate ?? '']).filter(Boolean);
  const numbers = (asked.numbers ?? [asked.number ?? '']).filter(Boolean);
  return (
    only.every((states) => {
      const said = saidOf(states, says);
      return said.length === 0 || said.some(([, isSo]) => isSo(row, says));
    }) &&
    !only.some((states) => saidOf(states, asked.except ?? []).some(([, isSo]) => isSo(row, says))) &&
    !leftOut.some(({ kind }) => isCalled(leftOut, kind)) &&
    names.every(({ kind }) => isOfNames(kind)) &&
    (['from', 'to'] as const).every(isOnSide) &&
    (plates.length === 0 ||
      isOf('truck', (own) => plates.some((plate) => plateMatches(normPlate(plate), normPlate(own))))) &&
    (numbers.length === 0 || isOf('number', (own) => numbers.some((number) => sameName(own, number)))) &&
    (!dayOf || isWithin(dayOf(row, says), asked)) &&
    (!currency || !money || money.tzs + money.usd !== 0) &&
    (!limit || limit.isCount || (money !== undefined && isWithinLimit(money, limit))) &&
    (search ?? []).every((word) => holds(list, row, word))
  );
}

function sameName(a: string, b: string): boolean {
  return a.toLowerCase() === b.toLowerCase();
}

export function isWithinLimit({ tzs, usd, worth }: Money, { over, under, exactly, currency }: AmountLimit): boolean {
  const amount = currency === 'USD' ? usd : worth;
  const isNear = (known: number) => {
    const left = known - (exactly ?? 0);
    return exactly !== undefined && -lastPlaceOf(exactly) / 2 <= left && left < lastPlaceOf(exactly);
  };
  return (
    (over === undefined || amount > over) &&
    (under === undefined || amount < under) &&
    (exactly === undefined || (currency ? isNear(amount) : [tzs, usd, worth].some(isNear)))
  );
}

/** "Ya 17.7m" and "ya 17m" are the invoice of 17,680,000: people leave out the last figures. */
function lastPlaceOf(amount: number): number {
  return 10 ** (/0*$/.exec(`${Math.round(amount)}`)?.[0].length ?? 0);
}

const SHORTEST_BEGINNING = 4;
const SHORTEST_NEAR = 6;

/** A word that the record itself holds: "ya engine", "order ya air hose". */
function holds<Row>({ cellsOf, lineOf }: RecordList<Row>, row: Row, word: string): boolean {
  const texts = [lineOf(row, []), ...textsIn(cellsOf(row))];
  return texts
    .flatMap((text) => textWords(text).flatMap(({ word: own }) => [own, ...(IN_SWAHILI.get(own) ?? [])]))
    .some((own) =>
      word.length < SHORTEST_BEGINNING
        ? own === word
        : (own.startsWith(word) && own.length - word.length < SHORTEST_BEGINNING) ||
          (word.length >= SHORTEST_NEAR && isNearWord(word, own)),
    );
}

/** What people can read in a record: no ids and no addresses. */
function textsIn(value: unknown): readonly string[] {
  if (typeof value === 'string') return /^[\da-f]{8}-|:\/\//.test(value) ? [] : [value];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(textsIn) : [];
}

/** How far something has come, and not what it is. */
const STANDINGS: readonly Meaning[] = ['paid', 'half', 'approved', 'closed', 'expired', 'suspended', 'inactive'];

/** "Repair imelipwa?" is about repairs, however they stand. */
export function withoutStandings<Row>({ only = [] }: RecordList<Row>, says: Said): Said {
  const states = only.filter((each) => STANDINGS.some((word) => word in each)).flatMap(Object.keys);
  return says.filter((said) => !states.includes(said));
}

/** Are there records with these words, and with this amount? Without any, the words meant something else. */
export async function holdsWhatIsSought<Row>(
  list: RecordList<Row>,
  token: string,
  asked: AskedRecords,
): Promise<boolean> {
  const { search = [], limit, number } = asked;
  const rows = await list.read(token, asked);
  const says = withoutStandings(list, asked.says);
  const isOfNumber = (row: Row) =>
    (list.of?.number?.(row, asked.says) ?? []).some((own) => sameName(own, number ?? ''));
  const isOfAmount = (row: Row) => {
    const money = list.moneyOf?.(row, asked.says);
    return money !== undefined && limit !== undefined && isWithinLimit(money, limit);
  };
  return (
    (search.length === 0 || rows.some((row) => fits(list, row, { ...asked, says, limit: undefined }))) &&
    (number === undefined || rows.some(isOfNumber)) &&
    (limit?.exactly === undefined || rows.some((row) => isOfAmount(row) && fits(list, row, { ...asked, says: [] })))
  );
}

/** The rows of which all that was asked holds. */
export async function rowsOf<Row>(list: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly Row[]> {
  return (await list.read(token, asked)).filter((row) => fits(list, row, asked));
}

/** Each record is also one of a month, and of a day. */
export function withTimes<Row>(list: RecordList<Row>): RecordList<Row> {
  const { of, dayOf } = list;
  if (!dayOf) return list;
  const month = (row: Row, says: Said) => [dayOf(row, says).slice(0, 7)];
  return { ...list, of: { ...of, month, day: (row, says) => [dayOf(row, says)] } };
}

export function monthName(month: string): string {
  return `${LONG_MONTHS[Number(month.slice(5)) - 1]} ${month.slice(0, 4)}`;
}
