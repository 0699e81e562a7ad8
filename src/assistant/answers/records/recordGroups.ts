import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

import type { AskedRecords } from '../../requests/assistantAction';
import { firstLines, sumOf } from '../reading/answerTexts';
import { daysBetween } from '../reading/days';
import {
  bySize,
  EACH,
  howMany,
  inShillings,
  isNameKind,
  isWithinLimit,
  type Money,
  monthName,
  RANKS,
  type RecordList,
  rowsOf,
  type Said,
  type Subject,
  saidOf,
  subjectsIn,
  sumText,
  TIMES,
} from './recordList';

/** Rows that belong together, such as those of one customer, truck or month. */
export interface Group<Row> {
  readonly name: string;
  readonly rows: readonly Row[];
  readonly count: number;
  readonly money: readonly Money[];
}

/** Names of one kind in the question, without duplicates: two people may have the same name. */
function namesOf(names: AskedRecords['names'], subject: Subject): readonly string[] {
  return [...new Set(names.flatMap(({ kind, name }) => (kind === subject ? name : [])))];
}

export function isOfMany({ names, plate, plates = [] }: AskedRecords) {
  return (subject: Subject) =>
    subject === 'truck' ? !plate || plates.length > 1 : namesOf(names, subject).length !== 1;
}

const OF_LIMIT: readonly Subject[] = ['trip', ...TIMES];

/** Chooses how the answer groups the rows. "Which truck burns the most?" asks for a total per truck. */
export function eachOf<Row>(list: RecordList<Row>, asked: AskedRecords): readonly Subject[] {
  const { of = {}, only = [], sums } = list;
  const { says, names, plates = [], limit } = asked;
  const isRanked = RANKS.some((rank) => says.includes(rank)) || limit?.isCount === true;
  const ranked = EACH.flatMap(([word, subject]) => {
    const isAsked = subject in of && says.includes(word) && isOfMany(asked)(subject);
    // "Wateja wangapi wanadaiwa" (how many customers owe us) asks for customers, so their invoices are grouped by
    // customer.
    const isCounted = says.includes('count') && !['truck', ...OF_LIMIT].includes(subject);
    const isSum = sums !== undefined && list.moneyOf !== undefined && subject !== 'trip';
    return isAsked && (isRanked || isSum || isCounted || TIMES.includes(subject) || says.includes('share'))
      ? subject
      : [];
  });
  const isSummed = list.moneyOf !== undefined;
  const compared = [
    ...subjectsIn(of).filter((subject) => isSummed && namesOf(names, subject).length > 1),
    ...(isSummed && plates.length > 1 ? (['truck'] as const) : []),
  ];
  // "Kati ya diesel na posho ipi inakula hela zaidi?" (which costs more, diesel or allowances?) compares types of cost.
  const isOfKinds = isRanked && 'kind' in of && only.some((states) => saidOf(states, says).length > 1);
  if (isOfKinds && ranked.length === 0) return ['kind'];
  // "Nani anadaiwa zaidi?" (who owes the most?) compares people or companies.
  const isOfSums = isRanked || (list.moneyOf !== undefined && sums !== undefined && sums(asked).length > 0);
  const who =
    isOfSums && says.includes('who') && !['longest', 'last'].some((word) => says.includes(word))
      ? subjectsIn(of).find((subject) => isNameKind(subject))
      : undefined;
  // "Nani alilipwa zaidi?" (who was paid most?) names no other group, so "who" decides.
  if (ranked.length === 0 && who && isOfMany(asked)(who)) return [who];
  return [...new Set([...ranked, ...compared])];
}

const allOf = (money: readonly Money[]): Money => ({
  tzs: sumOf(money, ({ tzs }) => tzs),
  usd: sumOf(money, ({ usd }) => usd),
  worth: sumOf(money, ({ worth }) => worth),
});

const PEOPLE: readonly Subject[] = ['employee', 'driver', 'owner'];

/** Groups the rows, the largest group first. Months and days stay in order. */
export function groupsOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: Subject,
  says: Said,
): readonly Group<Row>[] {
  const { of = {}, moneyOf } = list;
  const groups = new Map<string, { readonly name: string; readonly own: Row[] }>();
  for (const row of rows) {
    const [name = '', id = ''] = of[subject]?.(row, says) ?? [];
    // Several employees may have the same name, so people are grouped by id.
    const key = PEOPLE.includes(subject) ? id || name : name;
    const group = groups.get(key) ?? { name, own: [] };
    group.own.push(row);
    groups.set(key, group);
  }
  const inOrder = bySize(list, says);
  const way = says.includes('least') ? -1 : 1;
  const isInTime = TIMES.includes(subject) && !says.includes('most') && !says.includes('least');
  return [...groups.values()]
    .sort((a, b) => (isInTime ? a.name.localeCompare(b.name) : 0))
    .map(({ name, own }) => ({
      name: subject === 'month' && name ? monthName(name) : name,
      rows: own,
      count: howMany(list, own),
      money: moneyOf ? own.map((row) => moneyOf(row, says)) : [],
    }))
    .sort((a, b) => {
      if (isInTime) return 0;
      return moneyOf ? inOrder(allOf(a.money), allOf(b.money)) : way * (b.count - a.count);
    });
}

/**
 * Loads the matching rows. "Nani anadaiwa zaidi ya dola 30,000?" (who owes more than 30,000 dollars?) is about each
 * customer's total, not single invoices.
 */
export async function foundRows<Row>(
  list: RecordList<Row>,
  token: string,
  asked: AskedRecords,
): Promise<readonly Row[]> {
  const { limit, says } = asked;
  const [subject] = limit && limit.exactly === undefined && (list.moneyOf || limit.isCount) ? eachOf(list, asked) : [];
  if (!limit || !subject) return rowsOf(list, token, asked);
  const rows = await rowsOf(list, token, { ...asked, limit: undefined });
  return groupsOf(list, rows, subject, says).flatMap(({ money, count, rows: own }) => {
    const size = limit.isCount ? inShillings(count) : allOf(money);
    return isWithinLimit(size, limit) ? own : [];
  });
}

export function sumCells<Row>({ name, count, money }: Group<Row>): JsonRecord {
  const sums = { amount_tzs: sumOf(money, ({ tzs }) => tzs), amount_usd: sumOf(money, ({ usd }) => usd) };
  return { name, count, ...(money.length > 0 && sums) };
}

export function percent(part: number, whole: number): string {
  return whole === 0 ? '0%' : `${Math.round((part / whole) * 100)}%`;
}

/** One line for each group, with its total. */
export function sumsOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: Subject,
  says: Said,
  most: number,
): readonly string[] {
  // A ranking leaves out rows that belong to nobody.
  const isRanked = says.includes('most') || says.includes('least');
  const groups = groupsOf(list, rows, subject, says).filter(({ name }) => name !== '' || !isRanked);
  const sizeOf = ({ count, money }: Group<Row>) => (money.length > 0 ? sumOf(money, ({ worth }) => worth) : count);
  const all = sumOf(groups, sizeOf);
  const lines = groups.map((group) => {
    const { name, rows: own, money } = group;
    const count = list.count ? list.count(own) : `${group.count}`;
    const what = joinFilled([money.length > 0 && (list.total?.(own, says) ?? sumText(list, money)), count], ' · ');
    const share = says.includes('share') ? ` · ${percent(sizeOf(group), all)}` : '';
    return `• ${name || '—'}: ${what}${share}${list.ofSum?.(own, says) ?? ''}${waited(list, own, says)}`;
  });
  return firstLines(lines, most);
}

/** Tells how many days the oldest row has been waiting. */
export function waited<Row>({ isAged, dayOf, daysOf }: RecordList<Row>, rows: readonly Row[], says: Said): string {
  if (!dayOf || !isAged?.(says)) return '';
  const [row, another] = rows;
  const took = row !== undefined && another === undefined ? daysOf?.(row) : undefined;
  if (took !== undefined) return ` · siku ${took}`;
  const days = rows
    .map((row) => dayOf(row, says))
    .filter(Boolean)
    .sort();
  return days[0] ? ` · siku ${daysBetween(days[0], businessDay())}` : '';
}
