import type { JsonRecord } from '@/core/json/jsonRecord';
import { LONG_MONTHS } from '@/core/time/businessTime';
import { isNearWord, type NameKind, textWords } from '@/records/matching/mentions';

import type { AmountLimit, AskedRecords } from '../../requests/assistantAction';
import { isMeaning, type Meaning } from '../../requests/meanings';
import { moneyPair, sumOf } from '../reading/answerTexts';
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
export type Subject = NameKind | 'truck' | 'trip' | 'number' | 'kind' | 'state' | 'department' | 'month';

/** The word for each kind, with which a question asks for the figures of each of them. */
export const EACH: readonly (readonly [word: Meaning, subject: Subject, called: string])[] = [
  ['customers', 'customer', 'wateja'],
  ['debtors', 'customer', 'wateja'],
  ['suppliers', 'supplier', 'suppliers'],
  ['owners', 'owner', 'wamiliki'],
  ['drivers', 'driver', 'madereva'],
  ['banks', 'bank', 'benki'],
  ['companies', 'company', 'kampuni'],
  ['trucks', 'truck', 'lori'],
  ['kinds', 'kind', 'aina'],
  ['departments', 'department', 'idara'],
  ['trips', 'trip', 'safari'],
  ['months', 'month', 'miezi'],
];
const UNNAMED: readonly Subject[] = ['truck', 'trip', 'number', 'kind', 'state', 'department', 'month'];
/** They put the rows, or the sums, in order. */
export const RANKS: readonly Meaning[] = ['most', 'least', 'each'];

export type Said = AskedRecords['says'];
export type State<Row> = readonly [name: string, isSo: (row: Row, says: Said) => boolean];
type States<Row> = { readonly [Word in Meaning]?: State<Row> };

/**
 * A list of the company's records, with all that a question may say of it. What stands here is what is heeded, in the
 * table of requests as in the answer: nothing can be said of the rows that they aren't held against.
 */
export interface RecordList<Row> {
  readonly title: string;
  /** Of somebody who is named, where that reads better. */
  readonly titleOf?: (name: string) => string;
  /** The module of the rows, for a file. */
  readonly moduleId: string;
  /** Where each role is shown its own rows, "none" isn't all there is. */
  readonly none?: string;
  /** What the question means here: which days, where it names none. */
  readonly meant?: (asked: AskedRecords) => AskedRecords;
  read(token: string, asked: AskedRecords): Promise<readonly Row[]>;
  /** What holds of all rows that were read. */
  readonly state?: (asked: AskedRecords) => string;
  /** Which rows a word leaves, and what the title calls them. Words of one group are alternatives. */
  readonly only?: readonly States<Row>[];
  /** Names and ids; the first one is told. */
  readonly of?: { readonly [Of in Subject]?: (row: Row, says: Said) => readonly string[] };
  readonly dayOf?: (row: Row, says: Said) => string;
  /** How many days it took; undefined where it goes on. */
  readonly daysOf?: (row: Row) => number | undefined;
  readonly moneyOf?: (row: Row, says: Said) => Money;
  /** Some of it is in dollars. */
  readonly inDollars?: true;
  /** It matters how long they have waited. */
  readonly isAged?: (says: Said) => boolean;
  readonly isOldestFirst?: true;
  /** Of many rows, the sums of these are told, unless one of them is named. */
  readonly sums?: (asked: AskedRecords) => readonly Subject[];
  /** What else is told of a sum. */
  readonly ofSum?: (rows: readonly Row[], says: Said) => string;
  /** What is told in place of the number of rows. */
  readonly count?: (rows: readonly Row[]) => string;
  /** What is told in place of their sum, where there is none. */
  readonly total?: (rows: readonly Row[], says: Said) => string | undefined;
  /** What else is told of all of them. */
  readonly more?: (rows: readonly Row[], asked: AskedRecords) => readonly string[];
  /** Of a single row, the title and the sum say all. */
  readonly isTold?: true;
  /** Each truck is one row. */
  readonly isOfTrucks?: true;
  lineOf(row: Row, says: Said): string;
  cellsOf(row: Row): JsonRecord;
}

export type HeededParts = Pick<RecordList<never>, 'only' | 'of' | 'dayOf' | 'daysOf' | 'moneyOf' | 'inDollars'>;

/** The words that an answer from the list heeds. */
export function heededBy({ only = [], of = {}, dayOf, daysOf, moneyOf }: HeededParts): readonly string[] {
  const each = EACH.flatMap(([word, subject]) => (subject in of ? word : []));
  return [
    ...only.flatMap(Object.keys),
    ...(only.length > 0 ? ['or'] : []),
    ...each,
    ...(each.length > 0 || moneyOf ? RANKS : []),
    ...(only.length > 0 ? ['share'] : []),
    ...(dayOf ? ['last', 'longest', 'when', 'compare', 'changed', 'months'] : []),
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
  return says.flatMap((word) => (isMeaning(word) && states[word] ? [states[word]] : []));
}

/** Everything that was said holds for these rows. */
function fits<Row>(list: RecordList<Row>, row: Row, asked: AskedRecords): boolean {
  const { only = [], of = {}, dayOf, moneyOf } = list;
  const { says, names, currency, limit, search } = asked;
  const isOf = (subject: Subject, isMeant: (own: string) => boolean) => (of[subject]?.(row, says) ?? []).some(isMeant);
  const isCalled = (wanted: AskedRecords['names'], kind: NameKind) =>
    isOf(kind, (own) =>
      wanted.some((name) => own !== '' && name.kind === kind && (own === name.id || sameName(own, name.name))),
    );
  const isOfNames = (kind: NameKind) => isCalled(names, kind);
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
  const isNear = (known: number) => exactly !== undefined && Math.abs(known - exactly) <= lastPlaceOf(exactly) / 2;
  return (
    (over === undefined || amount > over) &&
    (under === undefined || amount < under) &&
    (exactly === undefined || (currency ? isNear(amount) : [tzs, usd, worth].some(isNear)))
  );
}

/** "Ya 17.7m" is the invoice of 17,680,000: people leave out the last figures. */
function lastPlaceOf(amount: number): number {
  return 10 ** (/0*$/.exec(`${Math.round(amount)}`)?.[0].length ?? 0);
}

const SHORTEST_BEGINNING = 4;
const SHORTEST_NEAR = 6;

/** A word that the record itself holds: "ya engine", "order ya air hose". */
function holds<Row>({ cellsOf, lineOf }: RecordList<Row>, row: Row, word: string): boolean {
  const texts = [lineOf(row, []), ...textsIn(cellsOf(row))];
  return texts
    .flatMap((text) => textWords(text))
    .some(({ word: own }) =>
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

/** Are there records with these words, and with this amount? Without any, the words meant something else. */
export async function holdsWhatIsSought<Row>(
  list: RecordList<Row>,
  token: string,
  asked: AskedRecords,
): Promise<boolean> {
  const { search = [], limit, number } = asked;
  const rows = await list.read(token, asked);
  const isOfNumber = (row: Row) =>
    (list.of?.number?.(row, asked.says) ?? []).some((own) => sameName(own, number ?? ''));
  const isOfAmount = (row: Row) => {
    const money = list.moneyOf?.(row, asked.says);
    return money !== undefined && limit !== undefined && isWithinLimit(money, limit);
  };
  return (
    (search.length === 0 || rows.some((row) => search.every((word) => holds(list, row, word)))) &&
    (number === undefined || rows.some(isOfNumber)) &&
    (limit?.exactly === undefined || rows.some((row) => isOfAmount(row) && fits(list, row, { ...asked, says: [] })))
  );
}

/** The rows of which all that was asked holds. */
export async function rowsOf<Row>(list: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly Row[]> {
  return (await list.read(token, asked)).filter((row) => fits(list, row, asked));
}

/** Each record is also one of a month. */
export function withMonths<Row>(list: RecordList<Row>): RecordList<Row> {
  const { of, dayOf } = list;
  return dayOf ? { ...list, of: { ...of, month: (row, says) => [dayOf(row, says).slice(0, 7)] } } : list;
}

export function monthName(month: string): string {
  return `${LONG_MONTHS[Number(month.slice(5)) - 1]} ${month.slice(0, 4)}`;
}
