import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import type { NameKind } from '@/records/matching/mentions';

import { isMeaning, type Meaning } from '../../requests/askedWords';
import type { AmountLimit, AskedRecords } from '../../requests/assistantAction';
import { firstLines, moneyPair, sumOf } from '../reading/answerTexts';
import { daysBetween } from '../reading/days';
import { normPlate, plateMatches } from '../reading/plates';
import { isWithin, rowsBehind, scopeOf, type TellRecords, type ToldOf } from './recordsAnswer';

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
export type Subject = NameKind | 'truck' | 'number' | 'kind' | 'state' | 'department';

/** The word for each kind, with which a question asks for the figures of each of them. */
const EACH: readonly (readonly [word: Meaning, subject: Subject, called: string])[] = [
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
];
const UNNAMED: readonly Subject[] = ['truck', 'number', 'kind', 'state', 'department'];
/** They put the rows, or the sums, in order. */
const RANKS: readonly Meaning[] = ['most', 'least', 'each'];
const MOST_LINES = 10;
const FEW_LINES = 4;
const MOST_SUMS = 8;

export type Said = AskedRecords['says'];
type State<Row> = readonly [name: string, isSo: (row: Row, says: Said) => boolean];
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
  /** What else is told of all of them. */
  readonly more?: (rows: readonly Row[], asked: AskedRecords) => readonly string[];
  /** Of a single row, the title and the sum say all. */
  readonly isTold?: true;
  /** Each truck is one row. */
  readonly isOfTrucks?: true;
  lineOf(row: Row, says: Said): string;
  cellsOf(row: Row): JsonRecord;
}

export type HeededParts = Pick<RecordList<never>, 'only' | 'of' | 'dayOf' | 'moneyOf' | 'inDollars'>;

/** The words that an answer from the list heeds. */
export function heededBy({ only = [], of = {}, dayOf, moneyOf }: HeededParts): readonly string[] {
  const each = EACH.flatMap(([word, subject]) => (subject in of ? word : []));
  return [
    ...only.flatMap(Object.keys),
    ...(only.length > 0 ? ['or'] : []),
    ...each,
    ...(each.length > 0 || moneyOf ? RANKS : []),
    ...(dayOf ? ['last', 'longest', 'when'] : []),
    ...(moneyOf ? ['money'] : []),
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

function isNameKind(subject: Subject): subject is NameKind {
  return !UNNAMED.includes(subject);
}

const subjectsIn = (of: object) => Object.keys(of) as Subject[];

function saidOf<Row>(states: States<Row>, says: Said): readonly State<Row>[] {
  return says.flatMap((word) => (isMeaning(word) && states[word] ? [states[word]] : []));
}

/** Everything that was said holds for these rows. */
function fits<Row>({ only = [], of = {}, dayOf, moneyOf }: RecordList<Row>, row: Row, asked: AskedRecords): boolean {
  const { says, names, plate, number, currency, limit } = asked;
  const isOf = (subject: Subject, isMeant: (own: string) => boolean) => (of[subject]?.(row, says) ?? []).some(isMeant);
  const isCalled = (wanted: AskedRecords['names'], kind: NameKind) =>
    isOf(kind, (own) =>
      wanted.some((name) => own !== '' && name.kind === kind && (own === name.id || sameName(own, name.name))),
    );
  const isOfNames = (kind: NameKind) => isCalled(names, kind);
  const leftOut = asked.leftOut ?? [];
  const money = moneyOf?.(row, says);
  return (
    only.every((states) => {
      const said = saidOf(states, says);
      return said.length === 0 || said.some(([, isSo]) => isSo(row, says));
    }) &&
    !only.some((states) => saidOf(states, asked.except ?? []).some(([, isSo]) => isSo(row, says))) &&
    !leftOut.some(({ kind }) => isCalled(leftOut, kind)) &&
    names.every(({ kind }) => isOfNames(kind)) &&
    (!plate || isOf('truck', (own) => plateMatches(normPlate(plate), normPlate(own)))) &&
    (!number || isOf('number', (own) => sameName(own, number))) &&
    (!dayOf || isWithin(dayOf(row, says), asked)) &&
    (!currency || !money || money.tzs + money.usd !== 0) &&
    (!limit || (money !== undefined && isWithinLimit(money, limit)))
  );
}

function sameName(a: string, b: string): boolean {
  return a.toLowerCase() === b.toLowerCase();
}

function isWithinLimit({ usd, worth }: Money, { over, under, currency }: AmountLimit): boolean {
  const amount = currency === 'USD' ? usd : worth;
  return (over === undefined || amount > over) && (under === undefined || amount < under);
}

/** Whoever asks for dollars isn't told of shillings. */
function inAskedMoney<Row>(list: RecordList<Row>, currency: AskedRecords['currency']): RecordList<Row> {
  const { moneyOf } = list;
  if (!currency || !moneyOf) return list;
  return {
    ...list,
    moneyOf(row, says) {
      const { tzs, usd, worth } = moneyOf(row, says);
      return currency === 'USD' ? { tzs: 0, usd, worth: usd } : { tzs, usd: 0, worth };
    },
  };
}

/** The rows of which all that was asked holds. */
export async function rowsOf<Row>(list: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly Row[]> {
  return (await list.read(token, asked)).filter((row) => fits(list, row, asked));
}

/** "Nani anadaiwa zaidi ya dola 30,000?" is about all that somebody owes, and not about single invoices. */
async function foundRows<Row>(list: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly Row[]> {
  const { limit, says } = asked;
  const [subject] = limit && list.moneyOf ? eachOf(list, asked) : [];
  if (!limit || !subject) return rowsOf(list, token, asked);
  const rows = await rowsOf(list, token, { ...asked, limit: undefined });
  return groupsOf(list, rows, subject, says).flatMap(({ money, rows: own }) => {
    const sum = (part: keyof Money) => sumOf(money, (each) => each[part]);
    return isWithinLimit({ tzs: sum('tzs'), usd: sum('usd'), worth: sum('worth') }, limit) ? own : [];
  });
}

/** "SO-0118 imelipwa?" asks how it stands: its line tells that, and nothing is left out. */
function ofOne<Row>({ only = [], isOfTrucks }: RecordList<Row>, asked: AskedRecords): AskedRecords {
  if (!asked.number && !(isOfTrucks && asked.plate)) return asked;
  const states = only.flatMap(Object.keys);
  return { ...asked, says: asked.says.filter((said) => !states.includes(said)) };
}

/** Answers from a list: the rows of which all that was said holds, and what they come to. */
export function tellList<Row>(whole: RecordList<Row>): TellRecords {
  return async (token, question) => {
    const asked = ofOne(whole, whole.meant?.(question) ?? question);
    const list = inAskedMoney(whole, asked.currency);
    const { moduleId, only = [], dayOf, moneyOf } = list;
    const { says, first } = asked;
    const found = await foundRows(list, token, asked);
    const states = only.flatMap((each) => saidOf(each, says).map(([name]) => name));
    const left = only.flatMap((each) => saidOf(each, asked.except ?? []).map(([name]) => `bila ${name}`));
    const named = [...new Set([list.state?.(asked), ...states, ...left].filter(Boolean))].join(', ');
    const scope = scopeOf(asked);
    const title =
      scope && list.titleOf ? list.titleOf(scope) : joinFilled([joinFilled([list.title, named], ' '), scope], ' — ');
    if (found.length === 0) return { message: `${title}: ${list.none ?? 'hakuna'}.` };

    const isLeast = says.includes('least');
    // "Ya zamani zaidi" is the oldest, and not the largest.
    const isRanked = moneyOf !== undefined && !says.includes('longest') && (isLeast || says.includes('most'));
    const isWaiting = list.isOldestFirst || list.isAged?.(says);
    const isOldFirst = says.includes('longest') || (isWaiting && !says.includes('last'));
    const rows = [...found].sort((a, b) => {
      const order = isRanked ? moneyOf(b, says).worth - moneyOf(a, says).worth : 0;
      const later = dayOf ? dayOf(b, says).localeCompare(dayOf(a, says)) : 0;
      return (isLeast ? -order : order) || (isOldFirst ? -later : later);
    });
    // Sums of one row each say less than the rows.
    const isSum = (subject: Subject) => groupsOf(list, found, subject, says).length < found.length * 0.9;
    const each = eachOf(list, asked).filter(isSum);
    // "The last payment" is one, "the five biggest" are five.
    const most = first ?? (says.includes('last') ? 1 : undefined);
    const shown = each.length === 0 && most !== undefined ? rows.slice(0, most) : rows;
    const isOverview = shown.length > 1 && !isRanked && most === undefined && !says.includes('longest');
    const groups = each.length > 0 || !isOverview ? each : (list.sums?.(asked) ?? []).filter(isOfMany(asked));
    const count = joinFilled(
      [
        list.count ? list.count(shown) : `${shown.length}`,
        moneyOf && moneyText(shown.map((row) => moneyOf(row, says))),
      ],
      ' · ',
    );
    const lines =
      groups.length > 0
        ? groups.flatMap((subject) => ['', ...sumsOf(list, shown, subject, says, first ?? MOST_SUMS)])
        : firstLines(
            list.isTold && shown.length === 1
              ? []
              : shown.map((row) => `• ${list.lineOf(row, says)}${waited(list, [row], says)}`),
            Math.max(asksOnlySum(says) ? FEW_LINES : MOST_LINES, first ?? 0),
          );
    const rank = most === undefined && shown.length > 1 ? rankIn(says) : undefined;
    const [best = '', ...others] = lines.filter(Boolean);
    const [subject] = each;
    // "Wateja wangapi?" counts them, and not their invoices.
    const called = says.includes('count') && EACH.find(([word, of]) => of === subject && says.includes(word))?.[2];
    const people = called && subject && `${called} ${groupsOf(list, shown, subject, says).length}`;
    const told = shown.length === 1 ? toldOf(list, shown, says) : subject && toldOf(list, shown, says, subject);
    return {
      message: rank
        ? [`${title}, ${rank}:`, best, '', ...others, `Jumla: ${count}`].join('\n')
        : [`${title}: ${joinFilled([people, count], ' · ')}`, ...(list.more?.(shown, asked) ?? []), ...lines].join(
            '\n',
          ),
      ...(subject && each.length === 1
        ? rowsBehind(moduleId, title, groupsOf(list, shown, subject, says).map(sumCells))
        : rowsBehind(moduleId, title, shown.map(list.cellsOf))),
      told,
    };
  };
}

/** Who asks for the largest is told of that one first. */
const RANK_NAMES = { most: 'kubwa zaidi', least: 'ndogo zaidi', longest: 'ya zamani zaidi' } as const;

function rankIn(says: Said): string | undefined {
  const [rank] = (['longest', 'least', 'most'] as const).filter((word) => says.includes(word));
  return rank && RANK_NAMES[rank];
}

/** "Ngapi?" and "kiasi gani?" are answered by the first line. */
function asksOnlySum(says: Said): boolean {
  return (
    ['count', 'amount'].some((word) => says.includes(word)) && !['which', 'who'].some((word) => says.includes(word))
  );
}

/** Of a single row, everybody whom it names; of sums, whose is the first. */
function toldOf<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said, first?: Subject): ToldOf | undefined {
  const { of = {} } = list;
  const row = first ? groupsOf(list, rows, first, says)[0]?.rows[0] : rows[0];
  if (row === undefined) return undefined;
  const asked = EACH.flatMap(([word, subject]) => (says.includes(word) && subject !== 'truck' ? subject : []));
  const subjects = subjectsIn(of).filter(
    (subject) => asked.length === 0 || !isNameKind(subject) || asked.includes(subject),
  );
  const named = (first ? [first] : subjects).map((subject) => ({ subject, texts: of[subject]?.(row, says) ?? [] }));
  const textOf = (wanted: Subject) => named.flatMap(({ subject, texts }) => (subject === wanted && texts[0]) || []);
  return {
    names: named.flatMap(({ subject, texts: [name = '', id = ''] }) =>
      name && isNameKind(subject) ? { kind: subject, name, id } : [],
    ),
    plates: textOf('truck'),
    numbers: textOf('number'),
  };
}

/** Two people may have one name. */
function namesOf(names: AskedRecords['names'], subject: Subject): readonly string[] {
  return [...new Set(names.flatMap(({ kind, name }) => (kind === subject ? name : [])))];
}

function isOfMany({ names, plate }: AskedRecords) {
  return (subject: Subject) => (subject === 'truck' ? !plate : namesOf(names, subject).length !== 1);
}

/** "Which truck burns the most?" asks for a sum of each, and so does whoever names two customers. */
function eachOf<Row>(list: RecordList<Row>, asked: AskedRecords): readonly Subject[] {
  const { of = {}, only = [], sums } = list;
  const { says, names } = asked;
  const isRanked = RANKS.some((rank) => says.includes(rank));
  const ranked = EACH.flatMap(([word, subject]) => {
    const isAsked = subject in of && says.includes(word) && isOfMany(asked)(subject);
    // "Suppliers wa matairi", "wateja wangapi wanadaiwa": they are what is asked for.
    const isCounted = says.includes('count') && subject !== 'truck';
    const isSum = sums !== undefined && list.moneyOf !== undefined;
    return isAsked && (isRanked || isSum || isCounted) ? subject : [];
  });
  const isSummed = list.moneyOf !== undefined;
  const compared = subjectsIn(of).filter((subject) => isSummed && namesOf(names, subject).length > 1);
  // "Kati ya diesel na posho ipi inakula hela zaidi?"
  const isOfKinds = isRanked && 'kind' in of && only.some((states) => saidOf(states, says).length > 1);
  if (isOfKinds && ranked.length === 0) return ['kind'];
  // "Nani anadaiwa zaidi?"
  const isOfSums = isRanked || (list.moneyOf !== undefined && sums !== undefined && sums(asked).length > 0);
  const who =
    isOfSums && says.includes('who') && !says.includes('longest')
      ? subjectsIn(of).find((subject) => isNameKind(subject))
      : undefined;
  return [...new Set([...ranked, ...compared, ...(ranked.length === 0 && who && isOfMany(asked)(who) ? [who] : [])])];
}

interface Group<Row> {
  readonly name: string;
  readonly rows: readonly Row[];
  readonly money: readonly Money[];
}

/** The rows of each, the largest first. */
function groupsOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: Subject,
  says: Said,
): readonly Group<Row>[] {
  const { of = {}, moneyOf } = list;
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const [name = ''] = of[subject]?.(row, says) ?? [];
    groups.set(name, [...(groups.get(name) ?? []), row]);
  }
  const sizeOf = ({ rows: own, money }: Group<Row>) => (moneyOf ? sumOf(money, ({ worth }) => worth) : own.length);
  return [...groups]
    .map(([name, own]) => ({ name, rows: own, money: moneyOf ? own.map((row) => moneyOf(row, says)) : [] }))
    .sort((a, b) => (says.includes('least') ? sizeOf(a) - sizeOf(b) : sizeOf(b) - sizeOf(a)));
}

function sumCells<Row>({ name, rows, money }: Group<Row>): JsonRecord {
  const sums = { amount_tzs: sumOf(money, ({ tzs }) => tzs), amount_usd: sumOf(money, ({ usd }) => usd) };
  return { name, count: rows.length, ...(money.length > 0 && sums) };
}

/** What the rows of each come to. */
function sumsOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: Subject,
  says: Said,
  most: number,
): readonly string[] {
  const lines = groupsOf(list, rows, subject, says).map(({ name, rows: own, money }) => {
    const what = money.length > 0 ? `${moneyText(money)} · ${own.length}` : `${own.length}`;
    return `• ${name || '—'}: ${what}${list.ofSum?.(own, says) ?? ''}${waited(list, own, says)}`;
  });
  return firstLines(lines, most);
}

/** For how long the oldest of some rows has waited. */
function waited<Row>({ isAged, dayOf }: RecordList<Row>, rows: readonly Row[], says: Said): string {
  if (!dayOf || !isAged?.(says)) return '';
  const days = rows
    .map((row) => dayOf(row, says))
    .filter(Boolean)
    .sort();
  return days[0] ? ` · siku ${daysBetween(days[0], businessDay())}` : '';
}
