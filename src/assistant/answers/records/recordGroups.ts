import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { sumOf, truncateLines } from '../reading/answerTexts';
import { daysBetween } from '../reading/days';
import {
  buildShillingAmount,
  countRecords,
  createAmountComparator,
  findMentionedStates,
  formatMonthAndYear,
  formatTotalWithShillings,
  GROUPING_WORDS,
  isNameKind,
  isWithinLimit,
  loadMatchingRows,
  type Money,
  type QuestionMeanings,
  RANKING_WORDS,
  type RecordList,
  type RecordSubject,
  readListSubjects,
  TIME_SUBJECTS,
} from './recordList';

/** Rows that belong together, such as those of one customer, truck or month. */
export interface RecordGroup<Row> {
  readonly name: string;
  readonly rows: readonly Row[];
  readonly count: number;
  readonly money: readonly Money[];
}

/** Names of one kind in the question, without duplicates: two people may have the same name. */
function namesOf(names: RecordQuestionDetails['names'], subject: RecordSubject): readonly string[] {
  return [...new Set(names.flatMap(({ kind, name }) => (kind === subject ? name : [])))];
}

export function createSeveralSubjectsCheck({ names, plate, plates = [] }: RecordQuestionDetails) {
  return (subject: RecordSubject) =>
    subject === 'truck' ? !plate || plates.length > 1 : namesOf(names, subject).length !== 1;
}

const OF_LIMIT: readonly RecordSubject[] = ['trip', ...TIME_SUBJECTS];

/** Chooses how the answer groups the rows. "Which truck burns the most?" asks for a total per truck. */
export function findGroupingSubjects<Row>(
  list: RecordList<Row>,
  asked: RecordQuestionDetails,
): readonly RecordSubject[] {
  const { of = {}, only = [], sums } = list;
  const { says, names, plates = [], limit } = asked;
  const isRanked = RANKING_WORDS.some((rank) => says.includes(rank)) || limit?.isCount === true;
  const ranked = GROUPING_WORDS.flatMap(([word, subject]) => {
    const isAsked = subject in of && says.includes(word) && createSeveralSubjectsCheck(asked)(subject);
    // "Wateja wangapi wanadaiwa" (how many customers owe us) asks for customers, so their invoices are grouped by
    // customer.
    const isCounted = says.includes('count') && !['truck', ...OF_LIMIT].includes(subject);
    const isSum = sums !== undefined && list.moneyOf !== undefined && subject !== 'trip';
    return isAsked && (isRanked || isSum || isCounted || TIME_SUBJECTS.includes(subject) || says.includes('share'))
      ? subject
      : [];
  });
  const isSummed = list.moneyOf !== undefined;
  const compared = [
    ...readListSubjects(of).filter((subject) => isSummed && namesOf(names, subject).length > 1),
    ...(isSummed && plates.length > 1 ? (['truck'] as const) : []),
  ];
  // "Kati ya diesel na posho ipi inakula hela zaidi?" (which costs more, diesel or allowances?) compares types of cost.
  const isOfKinds = isRanked && 'kind' in of && only.some((states) => findMentionedStates(states, says).length > 1);
  if (isOfKinds && ranked.length === 0) return ['kind'];
  // "Nani anadaiwa zaidi?" (who owes the most?) compares people or companies.
  const isOfSums = isRanked || (list.moneyOf !== undefined && sums !== undefined && sums(asked).length > 0);
  const who =
    isOfSums && says.includes('who') && !['longest', 'last'].some((word) => says.includes(word))
      ? readListSubjects(of).find((subject) => isNameKind(subject))
      : undefined;
  // "Nani alilipwa zaidi?" (who was paid most?) names no other group, so "who" decides.
  if (ranked.length === 0 && who && createSeveralSubjectsCheck(asked)(who)) return [who];
  return [...new Set([...ranked, ...compared])];
}

const allOf = (money: readonly Money[]): Money => ({
  tzs: sumOf(money, ({ tzs }) => tzs),
  usd: sumOf(money, ({ usd }) => usd),
  worth: sumOf(money, ({ worth }) => worth),
});

const PEOPLE: readonly RecordSubject[] = ['employee', 'driver', 'owner'];

/** Groups the rows, the largest group first. Months and days stay in order. */
export function groupRowsBySubject<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: RecordSubject,
  says: QuestionMeanings,
): readonly RecordGroup<Row>[] {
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
  const inOrder = createAmountComparator(list, says);
  const way = says.includes('least') ? -1 : 1;
  const isInTime = TIME_SUBJECTS.includes(subject) && !says.includes('most') && !says.includes('least');
  return [...groups.values()]
    .sort((a, b) => (isInTime ? a.name.localeCompare(b.name) : 0))
    .map(({ name, own }) => ({
      name: subject === 'month' && name ? formatMonthAndYear(name) : name,
      rows: own,
      count: countRecords(list, own),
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
export async function loadRowsWithinLimit<Row>(
  list: RecordList<Row>,
  token: string,
  asked: RecordQuestionDetails,
): Promise<readonly Row[]> {
  const { limit, says } = asked;
  const [subject] =
    limit && limit.exactly === undefined && (list.moneyOf || limit.isCount) ? findGroupingSubjects(list, asked) : [];
  if (!limit || !subject) return loadMatchingRows(list, token, asked);
  const rows = await loadMatchingRows(list, token, { ...asked, limit: undefined });
  return groupRowsBySubject(list, rows, subject, says).flatMap(({ money, count, rows: own }) => {
    const size = limit.isCount ? buildShillingAmount(count) : allOf(money);
    return isWithinLimit(size, limit) ? own : [];
  });
}

export function buildGroupCells<Row>({ name, count, money }: RecordGroup<Row>): JsonRecord {
  const sums = { amount_tzs: sumOf(money, ({ tzs }) => tzs), amount_usd: sumOf(money, ({ usd }) => usd) };
  return { name, count, ...(money.length > 0 && sums) };
}

export function percent(part: number, whole: number): string {
  return whole === 0 ? '0%' : `${Math.round((part / whole) * 100)}%`;
}

/** One line for each group, with its total. */
export function formatGroupTotals<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: RecordSubject,
  says: QuestionMeanings,
  most: number,
): readonly string[] {
  // A ranking leaves out rows that belong to nobody.
  const isRanked = says.includes('most') || says.includes('least');
  const groups = groupRowsBySubject(list, rows, subject, says).filter(({ name }) => name !== '' || !isRanked);
  const sizeOf = ({ count, money }: RecordGroup<Row>) =>
    money.length > 0 ? sumOf(money, ({ worth }) => worth) : count;
  const all = sumOf(groups, sizeOf);
  const lines = groups.map((group) => {
    const { name, rows: own, money } = group;
    const count = list.count ? list.count(own) : `${group.count}`;
    const what = joinFilled(
      [money.length > 0 && (list.total?.(own, says) ?? formatTotalWithShillings(list, money)), count],
      ' · ',
    );
    const share = says.includes('share') ? ` · ${percent(sizeOf(group), all)}` : '';
    return `• ${name || '—'}: ${what}${share}${list.ofSum?.(own, says) ?? ''}${formatWaitingDays(list, own, says)}`;
  });
  return truncateLines(lines, most);
}

/** Tells how many days the oldest row has been waiting. */
export function formatWaitingDays<Row>(
  { isAged, dayOf, daysOf }: RecordList<Row>,
  rows: readonly Row[],
  says: QuestionMeanings,
): string {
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
