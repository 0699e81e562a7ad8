/*
 * Turns the rows of a record list into the figures of an answer: totals, averages, percentages,
 * and changes between periods or groups. Nearly everything rests on one measure, the summed worth
 * of the rows, or their number if the list has no amounts, so two sets of rows can be compared by
 * plain subtraction. For a question about change, the previous period must first be put into
 * `periods`. The comparison then loads the rows of each period itself. The other formatters get
 * their rows from the caller, and only the percentage loads a second set, to have a whole to
 * divide by.
 */
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { currentMonthPeriod, type Period, previousPeriod } from '../../language/periodRanges';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { sumOf, truncateLines, tzs } from '../reading/answerTexts';
import {
  createSeveralSubjectsCheck,
  findGroupingSubjects,
  groupRowsBySubject,
  loadRowsWithinLimit,
  percent,
} from './recordGroups';
import {
  countRecords,
  findMentionedStates,
  formatMoneyTotal,
  formatTotalWithShillings,
  GROUPING_WORDS,
  type Money,
  type QuestionMeanings,
  RANKING_WORDS,
  type RecordList,
  type RecordSubject,
  TIME_SUBJECTS,
} from './recordList';
import { buildAnswerRows, formatQuestionScope, type RecordsAnswer } from './recordsAnswer';

/**
 * Limit for the lines about changed groups. They are sorted before the cut, so the largest changes
 * come first.
 */
const MOST_GROUPS = 8;

/** Total amount of the rows, or their number if they have no amounts. */
function sizeOf<Row>(list: RecordList<Row>, rows: readonly Row[], says: QuestionMeanings): number {
  // Taken out of the list into a constant, because TypeScript keeps the check for undefined inside
  // the callback only for a constant, not for `list.moneyOf`.
  const { moneyOf } = list;
  return moneyOf ? sumOf(rows, (row) => moneyOf(row, says).worth) : countRecords(list, rows);
}

/**
 * Number of rows, followed by their total if the list has amounts. A list can word both parts
 * itself with `count` and `total`. If `count` returns an empty text, the plain number doesn't take
 * its place, because only the presence of the function is tested.
 */
export function countText<Row>(list: RecordList<Row>, rows: readonly Row[], says: QuestionMeanings): string {
  const { moneyOf, count, total } = list;
  // The list's own `total` is asked only if there is a `moneyOf`. If it gives null or undefined,
  // the amounts of the rows are added up instead.
  const money =
    moneyOf &&
    (total?.(rows, says) ??
      formatTotalWithShillings(
        list,
        rows.map((row) => moneyOf(row, says)),
      ));
  return joinFilled([count ? count(rows) : `${countRecords(list, rows)}`, money], ' · ');
}

/**
 * Writes a size in the unit in which `sizeOf` measured it. Both decide by `moneyOf`, so a change
 * to one needs the same change in the other.
 */
const sized = ({ moneyOf }: { readonly moneyOf?: unknown }, size: number) => (moneyOf ? tzs(size) : `${size}`);

/** For example "TZS 2,000 zaidi (+12%)" (2,000 more). */
function differenceText<Row>(list: RecordList<Row>, before: number, after: number): string {
  // The sign goes into the words and the share, while the amount itself is written without one.
  // From 200 to 150 the difference is −50, which gives 50 "pungufu" (less) and a share of 50 out
  // of 200 with a minus.
  const difference = after - before;
  if (difference === 0) return 'sawa';
  // Without a size before there is nothing to divide by, so the share is left out. The size before
  // can be negative, as with a loss, and its absolute value keeps the sign right: from −100 to 50
  // is a rise of 150 out of 100.
  const share =
    before === 0 ? '' : ` (${difference > 0 ? '+' : '−'}${percent(Math.abs(difference), Math.abs(before))})`;
  return `${sized(list, Math.abs(difference))} ${difference > 0 ? 'zaidi' : 'pungufu'}${share}`;
}

/** "Diesel imepanda?" (has diesel gone up?) compares a period with the one before, or this month with the last one. */
export function withPreviousPeriod(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, names, plates = [], periods = [], period } = asked;
  // Two trucks, or two different names of the same kind as the first one, mean that the question
  // compares these with each other and not two periods. A customer together with a place doesn't
  // count as such a pair.
  const isOfOthers =
    plates.length > 1 || names.some(({ kind, name }) => kind === names[0]?.kind && name !== names[0].name);
  // Questions that already name several periods keep them, and the same object is returned if
  // nothing has to be added.
  if (!says.includes('changed') || periods.length > 1 || isOfOthers) return asked;
  const now = period ?? currentMonthPeriod();
  // `period` stays in the question as it was. The comparison replaces it for each load and leaves
  // it out of the titles.
  return { ...asked, periods: [previousPeriod(now), now] };
}

/**
 * Highest number of rows, over all periods together, that are still listed one by one.
 */
const FEW_ROWS = 10;
/**
 * Words that ask for a comparison even beside "which", as in "which month was the highest?". With
 * one of these, the single rows aren't listed.
 */
const COMPARED: QuestionMeanings = [...RANKING_WORDS, 'compare'];
const ofRows = ({ rows }: { readonly rows: readonly unknown[] }) => rows.length;

/** Compares several periods, such as "diesel ya Septemba na Oktoba" (diesel in September and October). */
export async function answerPeriodComparison<Row>(
  list: RecordList<Row>,
  title: string,
  token: string,
  asked: RecordQuestionDetails,
): Promise<RecordsAnswer> {
  const { says } = asked;
  // Sorts a copy, because `sort` changes the array in place and this one belongs to the caller's
  // question. The order matters below: the change is told from the first period to the last.
  const periods = [...(asked.periods ?? [])].sort((a, b) => a.from.localeCompare(b.from));
  // Each load gets a question with one period and without the set of periods. `Promise.all` keeps
  // the order of the periods, and one failed load fails the whole answer.
  const times = await Promise.all(
    periods.map(async (period) => ({
      period,
      rows: await loadRowsWithinLimit(list, token, { ...asked, period, periods: undefined }),
    })),
  );
  const [first, last] = [times[0], times.at(-1)];
  const size = (rows: readonly Row[]) => sizeOf(list, rows, says);
  // The last day belongs to a period, so a period that ends today counts as complete and doesn't
  // get "hadi leo" (until today).
  const isRunning = ({ from, to }: Period) => from <= businessDay() && businessDay() < to;
  // "Jana na leo zipi zimefanyika?" (which ones were done yesterday and today?) asks for the rows of each day.
  const isOfEach =
    says.includes('which') && !COMPARED.some((word) => says.includes(word)) && sumOf(times, ofRows) <= FEW_ROWS;
  const lines = times.flatMap(({ period, rows }) => [
    `• ${period.name}${isRunning(period) ? ' (hadi leo)' : ''}: ${countText(list, rows, says)}`,
    ...(isOfEach ? rows.map((row) => `  ${list.lineOf(row, says)}`) : []),
  ]);
  // With exactly two periods the answer tells the change, otherwise it names the largest period.
  // If sizes are equal, the earlier period wins, because the sort is stable and starts from the
  // order of dates.
  const change =
    times.length === 2 && first && last
      ? `${last.period.name}: ${differenceText(list, size(first.rows), size(last.rows))}`
      : `Kubwa zaidi: ${[...times].sort((a, b) => size(b.rows) - size(a.rows))[0]?.period.name}`;
  // Subjects of time are skipped, because the periods already divide the rows by time.
  const [subject] = findGroupingSubjects(list, asked).filter(
    (each) => !TIME_SUBJECTS.includes(each) && createSeveralSubjectsCheck(asked)(each),
  );
  // The period is taken out of the scope in both titles: the lines of the message name their own
  // periods, and the title of the rows lists them all.
  return {
    message: [
      `${joinFilled([title, formatQuestionScope({ ...asked, period: undefined })], ' — ')}:`,
      ...lines,
      change,
      ...(subject && first && last ? changesOf(list, subject, first.rows, last.rows, says) : []),
    ].join('\n'),
    ...buildAnswerRows(
      list.moduleId,
      joinFilled(
        [title, formatQuestionScope({ ...asked, period: undefined }), periods.map(({ name }) => name).join(', ')],
        ' — ',
      ),
      times.flatMap(({ rows }) => rows.map(list.cellsOf)),
    ),
  };
}

/** Lists what changed most between two periods. */
function changesOf<Row>(
  list: RecordList<Row>,
  subject: RecordSubject,
  before: readonly Row[],
  after: readonly Row[],
  says: QuestionMeanings,
): readonly string[] {
  const sizes = (rows: readonly Row[]) =>
    new Map(groupRowsBySubject(list, rows, subject, says).map((group) => [group.name, sizeOf(list, group.rows, says)]));
  const [old, now] = [sizes(before), sizes(after)];
  // Names from both periods are joined, so a group that is in only one of them counts as 0 in the
  // other. A truck with 500 in the second period alone is shown as 0 → 500.
  const changes = [...new Set([...old.keys(), ...now.keys()])].map((name) => ({
    name,
    from: old.get(name) ?? 0,
    to: now.get(name) ?? 0,
  }));
  // "Most" asks for the largest rise, so the sign counts. Otherwise the largest change in either
  // direction comes first: with changes of −900 and +400, the fall leads without "most" and the
  // rise leads with it.
  const rose = ({ from, to }: (typeof changes)[number]) => (says.includes('most') ? to - from : Math.abs(to - from));
  const lines = changes
    .sort((a, b) => rose(b) - rose(a))
    .map(
      ({ name, from, to }) =>
        `• ${name || '—'}: ${sized(list, from)} → ${sized(list, to)} · ${differenceText(list, from, to)}`,
    );
  return ['', ...truncateLines(lines, MOST_GROUPS)];
}

/** Difference between two groups: "tofauti ya mafuta ya 504 na 103" (difference in fuel between trucks 504 and 103). */
export function formatGroupDifference<Row>(
  list: RecordList<Row>,
  groups: readonly { readonly name: string; readonly rows: readonly Row[] }[],
  says: QuestionMeanings,
): readonly string[] {
  const [one, other, another] = groups;
  // Only a comparison of exactly two groups gets this line. A third group makes the result empty.
  if (!says.includes('compare') || !one || !other || another) return [];
  const [size, otherSize] = [one, other].map(({ rows }) => sizeOf(list, rows, says));
  // The second group serves as the starting point, so the text describes the first one. With 700
  // and 500 it says that the first has 200 more, a share of 200 out of 500.
  return [`Tofauti: ${one.name} ${differenceText(list, otherSize ?? 0, size ?? 0)}`];
}

/**
 * Splits the rows if the question names several states: "ngapi zinapakia na ngapi zinashusha?" (how many are loading,
 * and how many are unloading?).
 */
export function groupRowsByState<Row>(
  { only = [] }: RecordList<Row>,
  rows: readonly Row[],
  says: QuestionMeanings,
): readonly { readonly name: string; readonly rows: readonly Row[]; readonly says: QuestionMeanings }[] {
  // Each entry of `only` holds states that are alternatives to each other, and each is looked at
  // separately. Nothing is split unless the question names at least two states of the same entry.
  return only.flatMap((states) => {
    const names = [...new Set(findMentionedStates(states, says).map(([name]) => name))];
    if (names.length < 2) return [];
    return names.map((name) => {
      // Words of the other states in this entry are removed, so that the remaining question
      // mentions one state only. The shortened words are returned with the rows, for the texts
      // about this group.
      const others = Object.entries(states).flatMap(([word, state]) => (state?.[0] === name ? [] : word));
      const own = says.filter((said) => !others.includes(said));
      const isSo = findMentionedStates(states, own)[0]?.[1];
      return { name, rows: rows.filter((row) => isSo?.(row, own)), says: own };
    });
  });
}

/**
 * Average duration or amount, such as "wastani wa diesel kwa safari" (average diesel per trip). Null if there is
 * nothing to average.
 */
export function formatRecordAverage<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  asked: RecordQuestionDetails,
): string | null {
  const { daysOf, moneyOf } = list;
  const { says } = asked;
  // A list without amounts can only give an average of days. If the question asks for a duration
  // but the list has no `daysOf`, the average falls back to the amounts.
  const isOfTime = ['lasts', 'howLong'].some((said) => says.includes(said)) || !moneyOf;
  if (isOfTime && daysOf) {
    // Rows without a duration are left out and don't count as 0: 2 days, none and 5 days give a
    // mean of 3.5 from two rows.
    const days = rows.flatMap((row) => daysOf(row) ?? []);
    if (days.length === 0) return null;
    const mean = sumOf(days, (each) => each) / days.length;
    return `siku ${mean.toFixed(1)} · za ${days.length} (${Math.min(...days)} hadi ${Math.max(...days)})`;
  }
  if (!moneyOf || rows.length === 0) return null;
  const each = GROUPING_WORDS.find(
    ([word, subject]) =>
      says.includes(word) && subject in (list.of ?? {}) && createSeveralSubjectsCheck(asked)(subject),
  );
  if (each) {
    const { length } = groupRowsBySubject(list, rows, each[1], says).filter(({ name }) => name);
    // Dividing every row and then adding gives the same as dividing the total, and keeps the
    // currencies apart. Rows of 100, 200 and 300 over two trips become 50, 100 and 150, together
    // 300 for each trip.
    const share = ({ tzs: inTzs, usd, worth }: Money): Money => ({
      tzs: inTzs / length,
      usd: usd / length,
      worth: worth / length,
    });
    return `${formatMoneyTotal(rows.map((row) => share(moneyOf(row, says))))} kwa kila moja (${each[2]} ${length})`;
  }
  // Amounts in shillings and amounts in dollars get separate averages.
  const money = rows.map((row) => moneyOf(row, says));
  // Only rows with an amount in this currency count. Rows of TZS 600, TZS 400 and USD 50 give
  // means of TZS 500 and USD 50; dividing the shillings by all three rows would make the average
  // too low.
  const mean = (part: 'tzs' | 'usd') => {
    const own = money.filter((amount) => amount[part] !== 0);
    return own.length === 0 ? 0 : sumOf(own, (amount) => amount[part]) / own.length;
  };
  return `${formatMoneyTotal([{ tzs: mean('tzs'), usd: mean('usd'), worth: 0 }])} kwa moja (${rows.length})`;
}

/** Percentage, such as "invoice zisizolipwa ni asilimia ngapi?" (what percentage of the invoices is unpaid?). */
export async function formatRecordPercentage<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  token: string,
  asked: RecordQuestionDetails,
): Promise<string> {
  const { only = [], moneyOf } = list;
  const { says } = asked;
  // Collects all words of each entry from which the question mentions a state, not just the
  // mentioned ones, so that none of them narrows the whole.
  const states = only.filter((each) => findMentionedStates(each, says).length > 0).flatMap(Object.keys);
  // "Asilimia ngapi ya madeni ni ya Kopa Ridge?" (what percentage of the debts is Kopa Ridge's?) compares with the
  // debts of all customers.
  const isNamed = asked.names.length > 0 || asked.plate !== undefined;
  // Decides what the percentage is a part of. With a state the whole is the same question without
  // that state. With a name or truck and neither "paid" nor "unpaid", the whole is the same
  // question for everyone.
  const isOfState = states.length > 0 && !(isNamed && !['paid', 'unpaid'].some((said) => says.includes(said)));
  const all = await loadRowsWithinLimit(list, token, {
    ...asked,
    says: isOfState ? says.filter((said) => !states.includes(said)) : says,
    ...(!isOfState && { names: [], plate: undefined, plates: undefined }),
  });
  // `moneyOf` also receives the words of the question, so for a state the whole is measured
  // without any words. Otherwise the words that select the part could also affect the amounts of
  // the whole.
  const [part, whole] = [sizeOf(list, rows, says), sizeOf(list, all, isOfState ? [] : says)];
  const [own, ofAll] = [countRecords(list, rows), countRecords(list, all)];
  const counts = `${own} kati ya ${ofAll} (${percent(own, ofAll)})`;
  return moneyOf ? `${percent(part, whole)} ya pesa · ${counts}` : counts;
}
