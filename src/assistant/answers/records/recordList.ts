import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { LONG_MONTHS } from '@/core/time/businessTime';
import { findWordPositions, isSimilarWord, type NameKind } from '@/records/matching/mentions';

import type { AmountLimit, RecordQuestionDetails } from '../../requests/assistantAction';
import type { Meaning } from '../../requests/meanings';
import { moneyPair, sumOf, tzs } from '../reading/answerTexts';
import { normPlate, plateMatches } from '../reading/plates';
import { SWAHILI_TRANSLATIONS } from '../reading/swahiliTranslations';
import { isInQuestionPeriod } from './recordsAnswer';

/** An amount in shillings or in dollars. The two currencies are never added up. */
export interface Money {
  readonly tzs: number;
  readonly usd: number;
  /** Amount for comparisons. Dollar amounts are in shillings here if the record states what they are worth. */
  readonly worth: number;
}

export const buildShillingAmount = (amount: number): Money => ({ tzs: amount, usd: 0, worth: amount });
export const buildCurrencyAmount = (amount: number, currency: string): Money =>
  currency === 'USD' ? { tzs: 0, usd: amount, worth: amount } : buildShillingAmount(amount);

export const formatMoneyTotal = (sums: readonly Money[]) =>
  moneyPair(
    sumOf(sums, ({ tzs }) => tzs),
    sumOf(sums, ({ usd }) => usd),
  );

/** What rows can be filtered and grouped by. */
export type RecordSubject = NameKind | 'truck' | 'trip' | 'number' | 'kind' | 'state' | 'department' | 'month' | 'day';

/** Words that ask for a total per group, with the group's name in answers: plural and singular. */
export const GROUPING_WORDS: readonly (readonly [
  word: Meaning,
  subject: RecordSubject,
  called: string,
  one: string,
])[] = [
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
const UNNAMED: readonly RecordSubject[] = ['truck', 'trip', 'number', 'kind', 'state', 'department', 'month', 'day'];
/** Groups that are listed by date and not by size. */
export const TIME_SUBJECTS: readonly RecordSubject[] = ['month', 'day'];
/** Words that ask for a ranking. */
export const RANKING_WORDS: readonly Meaning[] = ['most', 'least', 'each'];

export type QuestionMeanings = RecordQuestionDetails['says'];
export type RowState<Row> = readonly [name: string, isSo: (row: Row, says: QuestionMeanings) => boolean];
type States<Row> = { readonly [Word in string]?: RowState<Row> };

/** A fact that users ask about a record: "namba yake?" (its number?), "nani anaendesha?" (who drives it?). */
export interface Field<Row> {
  /** Label in the answer; empty if the value explains itself. */
  readonly called: string;
  /** More words that ask for this field, besides its key in `fields`. */
  readonly by?: readonly string[];
  /** Returns an empty text if the record doesn't have the value. */
  readonly of: (row: Row, says: QuestionMeanings, question: RecordQuestionDetails) => string;
}
type Fields<Row> = { readonly [Name in string]: Field<Row> };

/**
 * A list of the company's records, with everything that a question can say about them. The chat accepts only words that
 * are defined here.
 */
export interface RecordList<Row> {
  readonly title: string;
  /** Facts that users can ask about a single record, by the word that asks for them. The answer begins with them. */
  readonly fields?: Fields<Row>;
  /** Title for questions that name somebody, if that reads better. */
  readonly titleOf?: (name: string) => string;
  /** Module that the rows belong to, for access rights and exports. */
  readonly moduleId: ModuleId;
  /** Replaces the answer "hakuna" (none), for example if each role sees only some of the rows. */
  readonly none?: string;
  /** The rows belong to the user who asks, so there are only a few. */
  readonly isOwn?: true;
  /** Adapts a question to this list, for example with a default period. */
  readonly meant?: (asked: RecordQuestionDetails) => RecordQuestionDetails;
  read(token: string, asked: RecordQuestionDetails): Promise<readonly Row[]>;
  /** Describes all loaded rows in the title, such as "ya mwezi huu" (of this month). */
  readonly state?: (asked: RecordQuestionDetails) => string;
  /** Filters: the words that select rows, and what the title calls these rows. Words in one group are alternatives. */
  readonly only?: readonly States<Row>[];
  /** Names and ids that a row can be found by. Answers show the first one. */
  readonly of?: { readonly [Of in RecordSubject]?: (row: Row, says: QuestionMeanings) => readonly string[] };
  /** Names of the sender and of the recipient. */
  readonly sidesOf?: (row: Row) => { readonly from: readonly string[]; readonly to: readonly string[] };
  readonly dayOf?: (row: Row, says: QuestionMeanings) => string;
  /** Duration in days; undefined if it isn't over yet. */
  readonly daysOf?: (row: Row) => number | undefined;
  readonly moneyOf?: (row: Row, says: QuestionMeanings) => Money;
  /** Some amounts are in dollars. */
  readonly inDollars?: true;
  /** Each record states what its dollars are worth in shillings. */
  readonly knowsRate?: true;
  /** True if the answer should say how long the rows have been waiting. */
  readonly isAged?: (says: QuestionMeanings) => boolean;
  readonly isOldestFirst?: true;
  /** "The last payment" means all payments of the last day. */
  readonly isOneADay?: true;
  /** Groups whose totals replace a long list of rows, unless the question names one of the group. */
  readonly sums?: (asked: RecordQuestionDetails) => readonly RecordSubject[];
  /** Text after the total of a group. */
  readonly ofSum?: (rows: readonly Row[], says: QuestionMeanings) => string;
  /** Counts the rows if several belong together, such as the two routes of a trip. */
  readonly howMany?: (rows: readonly Row[]) => number;
  /** Text that replaces the number of rows. */
  readonly count?: (rows: readonly Row[]) => string;
  /** Text that replaces the sum of the amounts. Undefined keeps the sum. */
  readonly total?: (rows: readonly Row[], says: QuestionMeanings) => string | undefined;
  /** More lines about all of the rows. */
  readonly more?: (rows: readonly Row[], asked: RecordQuestionDetails) => readonly string[];
  /** For a single row, the title and the sum already say everything. */
  readonly isTold?: true;
  /** The record still exists, but is no longer in use. */
  readonly isUnused?: (row: Row) => boolean;
  /**
   * Each customer, truck or the like has only one row. So "is T 105 DYL free?" asks for its state and doesn't filter.
   */
  readonly oneFor?: RecordSubject;
  lineOf(row: Row, says: QuestionMeanings): string;
  cellsOf(row: Row): JsonRecord;
}

export function countRecords<Row>(
  { howMany: counted }: Pick<RecordList<Row>, 'howMany'>,
  rows: readonly Row[],
): number {
  return counted?.(rows) ?? rows.length;
}

/** Tells only the facts that were asked for: "dereva Hamisi Minja · simu 0700319857" (driver, phone). */
export function formatRequestedFields<Row>(
  { fields = {} }: Pick<RecordList<Row>, 'fields'>,
  rows: readonly Row[],
  { says, names, plate = '', number = '' }: RecordQuestionDetails,
  question: RecordQuestionDetails,
): string {
  const placeOf = ([name, { by = [] }]: readonly [string, Field<Row>]) =>
    says.findIndex((said) => [name, ...by].includes(said));
  // "Dereva Esther Sabuni yuko wapi?" (where is the driver Esther Sabuni?) already contains the name, so the answer
  // doesn't repeat it.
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

/**
 * Sorts by amount, the largest first, or the smallest first if the question asks for that. If the records state no
 * exchange rate, amounts in dollars come after those in shillings. Among the largest, rows without money come last.
 */
export function createAmountComparator(
  { knowsRate }: Pick<RecordList<never>, 'knowsRate'>,
  says: QuestionMeanings,
): (a: Money, b: Money) => number {
  const isLeast = says.includes('least');
  const sizeOf = ({ tzs: inTzs, usd, worth }: Money) => {
    const isInDollars = !knowsRate && usd !== 0 && inTzs === 0;
    const amount = isInDollars ? usd : worth;
    return { place: !isLeast && amount <= 0 ? 2 : Number(isInDollars), amount };
  };
  return (a, b) => {
    const [one, other] = [sizeOf(a), sizeOf(b)];
    return one.place - other.place || (isLeast ? one.amount - other.amount : other.amount - one.amount);
  };
}

/** If the records state the exchange rate, adds the total in shillings to a sum in two currencies. */
export function formatTotalWithShillings(
  { knowsRate }: Pick<RecordList<never>, 'knowsRate'>,
  sums: readonly Money[],
): string {
  const isMixed = knowsRate && sums.some(({ usd }) => usd !== 0);
  return isMixed
    ? `${formatMoneyTotal(sums)} (sawa na ${tzs(sumOf(sums, ({ worth }) => worth))})`
    : formatMoneyTotal(sums);
}

export type AnswerableListParts = Pick<
  RecordList<never>,
  'only' | 'of' | 'oneFor' | 'fields' | 'dayOf' | 'daysOf' | 'moneyOf' | 'inDollars'
>;

/** Words in a question that answers from this list take into account. */
export function supportedQuestionWords({
  only = [],
  of = {},
  oneFor,
  fields = {},
  dayOf,
  daysOf,
  moneyOf,
}: AnswerableListParts): readonly string[] {
  // If each customer has only one row, grouping by customer makes no sense.
  const each = GROUPING_WORDS.flatMap(([word, subject]) => (subject in of && subject !== oneFor ? word : []));
  return [
    ...only.flatMap(Object.keys),
    ...Object.entries(fields).flatMap(([name, { by = [] }]) => [name, ...by]),
    ...(only.length > 0 ? ['or'] : []),
    ...each,
    ...(each.length > 0 || moneyOf ? RANKING_WORDS : []),
    ...(each.length > 0 ? ['nothing'] : []),
    ...(only.length > 0 ? ['share'] : []),
    ...(dayOf ? ['last', 'longest', 'when', 'compare', 'changed', 'months', 'days'] : []),
    ...(daysOf ? ['lasts', 'average', 'howLong'] : []),
    ...(moneyOf ? ['money', 'average', 'share', 'compare'] : []),
  ];
}

/** What questions can ask from the list: how many, which ones, who, and how much if it has amounts. */
export function askableFigures({ of = {}, moneyOf }: AnswerableListParts): readonly Meaning[] {
  const hasPeople = readListSubjects(of).some(isNameKind);
  return ['count', 'which', ...(hasPeople ? (['who'] as const) : []), ...(moneyOf ? (['amount'] as const) : [])];
}

/** Kinds of names that a question about the list may contain. */
export function acceptedNameKinds({ of = {} }: AnswerableListParts): readonly NameKind[] {
  return readListSubjects(of).filter(isNameKind);
}

export function isNameKind(subject: RecordSubject): subject is NameKind {
  return !UNNAMED.includes(subject);
}

export const readListSubjects = (of: object) => Object.keys(of) as RecordSubject[];

export function findMentionedStates<Row>(states: States<Row>, says: QuestionMeanings): readonly RowState<Row>[] {
  return says.flatMap((word) => {
    const state = states[word];
    return state ? [state] : [];
  });
}

/** Checks whether a row matches everything in the question. */
function fits<Row>(list: RecordList<Row>, row: Row, asked: RecordQuestionDetails): boolean {
  const { only = [], of = {}, dayOf, moneyOf, sidesOf } = list;
  const { says, names, currency, limit, search } = asked;
  const isOf = (subject: RecordSubject, isMeant: (own: string) => boolean) =>
    (of[subject]?.(row, says) ?? []).some(isMeant);
  const isCalled = (wanted: RecordQuestionDetails['names'], kind: NameKind) =>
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
      const said = findMentionedStates(states, says);
      return said.length === 0 || said.some(([, isSo]) => isSo(row, says));
    }) &&
    !only.some((states) => findMentionedStates(states, asked.except ?? []).some(([, isSo]) => isSo(row, says))) &&
    !leftOut.some(({ kind }) => isCalled(leftOut, kind)) &&
    names.every(({ kind }) => isOfNames(kind)) &&
    (['from', 'to'] as const).every(isOnSide) &&
    (plates.length === 0 ||
      isOf('truck', (own) => plates.some((plate) => plateMatches(normPlate(plate), normPlate(own))))) &&
    (numbers.length === 0 || isOf('number', (own) => numbers.some((number) => sameName(own, number)))) &&
    (!dayOf || isInQuestionPeriod(dayOf(row, says), asked)) &&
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

/**
 * Users shorten amounts: "17.7m" and "17m" both mean 17,680,000. Returns the place value of the last digit that they
 * gave.
 */
function lastPlaceOf(amount: number): number {
  return 10 ** (/0*$/.exec(`${Math.round(amount)}`)?.[0].length ?? 0);
}

const SHORTEST_BEGINNING = 4;
const SHORTEST_NEAR = 6;

/** Checks whether a record contains a word, such as "air hose" in "order ya air hose" (order for an air hose). */
function holds<Row>({ cellsOf, lineOf }: RecordList<Row>, row: Row, word: string): boolean {
  const texts = [lineOf(row, []), ...textsIn(cellsOf(row))];
  return texts
    .flatMap((text) =>
      findWordPositions(text).flatMap(({ word: own }) => [own, ...(SWAHILI_TRANSLATIONS.get(own) ?? [])]),
    )
    .some((own) =>
      word.length < SHORTEST_BEGINNING
        ? own === word
        : (own.startsWith(word) && own.length - word.length < SHORTEST_BEGINNING) ||
          (word.length >= SHORTEST_NEAR && isSimilarWord(word, own)),
    );
}

/** Texts in a record that people can read. Leaves out ids and links. */
function textsIn(value: unknown): readonly string[] {
  if (typeof value === 'string') return /^[\da-f]{8}-|:\/\//.test(value) ? [] : [value];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(textsIn) : [];
}

/** Words about the state of a record, not about what it is. */
const STANDINGS: readonly Meaning[] = ['paid', 'half', 'approved', 'closed', 'expired', 'suspended', 'inactive'];

/**
 * "Repair imelipwa?" (is the repair paid?) looks for all repairs, paid or not, so words about the state are removed.
 */
export function removePaymentStates<Row>({ only = [] }: RecordList<Row>, says: QuestionMeanings): QuestionMeanings {
  const states = only.filter((each) => STANDINGS.some((word) => word in each)).flatMap(Object.keys);
  return says.filter((said) => !states.includes(said));
}

/**
 * Checks whether any record contains the words, the number or the amount in the question. If not, the user meant
 * something else.
 */
export async function hasMatchingRecord<Row>(
  list: RecordList<Row>,
  token: string,
  asked: RecordQuestionDetails,
): Promise<boolean> {
  const { search = [], limit, number } = asked;
  const rows = await list.read(token, asked);
  const says = removePaymentStates(list, asked.says);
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

/** Loads the rows that match the question. */
export async function loadMatchingRows<Row>(
  list: RecordList<Row>,
  token: string,
  asked: RecordQuestionDetails,
): Promise<readonly Row[]> {
  return (await list.read(token, asked)).filter((row) => fits(list, row, asked));
}

/** Lets a list with dates also be grouped by month and by day. */
export function withMonthAndDay<Row>(list: RecordList<Row>): RecordList<Row> {
  const { of, dayOf } = list;
  if (!dayOf) return list;
  const month = (row: Row, says: QuestionMeanings) => [dayOf(row, says).slice(0, 7)];
  return { ...list, of: { ...of, month, day: (row, says) => [dayOf(row, says)] } };
}

export function formatMonthAndYear(month: string): string {
  return `${LONG_MONTHS[Number(month.slice(5)) - 1]} ${month.slice(0, 4)}`;
}
