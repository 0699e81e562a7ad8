import { firstLines, sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import {
  EACH,
  isNameKind,
  type Money,
  moneyText,
  RANKS,
  type RecordList,
  type Said,
  type Subject,
  saidOf,
  subjectsIn,
  sumText,
  TIMES,
} from '@/assistant/answers/records/recordList';
import { type RecordsAnswer, rowsBehind, scopeOf } from '@/assistant/answers/records/recordsAnswer';
import { type Period, periodBefore, thisMonth } from '@/assistant/language/periods/calendarPeriods';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { onScreen } from './onScreen';
import { daysWaited, eachOf, foundRows, groupsOf, isOfMany, percent, sumsOf } from './recordGroups';

const MOST_GROUPS = 8;

/** How much, or how many, there is of some rows: what two times or parts are held against each other by. */
function sizeOf<Row>({ moneyOf, unitOf, howMany }: RecordList<Row>, rows: readonly Row[], says: Said): number {
  if (unitOf && says.includes('perUnit')) return unitOf(rows).price;
  return moneyOf ? sumOf(rows, (row) => moneyOf(row, says).worth) : (howMany?.(rows) ?? rows.length);
}

export function countText<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said): string {
  const { moneyOf, count, total } = list;
  const money =
    moneyOf &&
    (total?.(rows, says) ??
      sumText(
        list,
        rows.map((row) => moneyOf(row, says)),
      ));
  // A price is the same for one as for many.
  const isPrice = says.includes('perUnit') && total !== undefined;
  return joinFilled([!isPrice && (count ? count(rows) : `${rows.length}`), money], ' · ');
}

type SizeText = (size: number) => string;

/** What is only in dollars is told in them. */
function sizeTextFor<Row>({ moneyOf }: RecordList<Row>, rows: readonly Row[], says: Said): SizeText {
  if (!moneyOf) return String;
  const areInDollars = rows.length > 0 && rows.every((row) => isOnlyDollars(moneyOf(row, says)));
  return areInDollars ? (size) => formatMoneyWhole(size, 'USD') : tzs;
}

const isOnlyDollars = (money: Money) => money.tzs === 0 && money.worth === money.usd;

/** "TZS 2,000 zaidi (+12%)" */
function differenceText(textOf: SizeText, before: number, after: number): string {
  const difference = after - before;
  if (difference === 0) return 'sawa';
  const share =
    before === 0 ? '' : ` (${difference > 0 ? '+' : '−'}${percent(Math.abs(difference), Math.abs(before))})`;
  return `${textOf(Math.abs(difference))} ${difference > 0 ? 'zaidi' : 'pungufu'}${share}`;
}

/** "Diesel imepanda?" holds a time against the one before it, and without any this month against the last. */
export function withTimeBefore(asked: AskedRecords): AskedRecords {
  const { says, names, plates = [], periods = [], period } = asked;
  const isOfOthers =
    plates.length > 1 || names.some(({ kind, name }) => kind === names[0]?.kind && name !== names[0].name);
  if (!says.includes('changed') || periods.length > 1 || isOfOthers) return asked;
  const now = period ?? thisMonth();
  return { ...asked, periods: [periodBefore(now), now] };
}

const FEW_ROWS = 10;
const FEW_SUMS = 3;
const COMPARED: Said = [...RANKS, 'compare', 'changed'];
const ofRows = ({ rows }: { readonly rows: readonly unknown[] }) => rows.length;

/** How much of each time is paid, and how much isn't, was asked for. */
export const HOW_PAID = 'howPaid';

/** The same of several times, beside each other: "diesel ya Septemba na Oktoba", "wiki hii kuliko wiki iliyopita". */
export async function tellTimes<Row>(
  list: RecordList<Row>,
  title: string,
  token: string,
  asked: AskedRecords,
): Promise<RecordsAnswer> {
  const { says } = asked;
  const periods = [...(asked.periods ?? [])].sort((a, b) => a.from.localeCompare(b.from));
  const times = await Promise.all(
    periods.map(async (period) => ({
      period,
      rows: await foundRows(list, token, { ...asked, period, periods: undefined }),
    })),
  );
  const [first, last] = [times[0], times.at(-1)];
  const size = (rows: readonly Row[]) => sizeOf(list, rows, says);
  const isRunning = ({ from, to }: Period) => from <= businessDay() && businessDay() < to;
  // "Transfers za jana na leo" are all of them, and the two days aren't held against each other.
  const isOfEach =
    !COMPARED.some((word) => says.includes(word)) &&
    (says.includes('which') || !['count', 'amount'].some((word) => says.some((said) => said === word))) &&
    sumOf(times, ofRows) <= FEW_ROWS;
  const beside = (rows: readonly Row[]) => (says.includes('perUnit') ? '' : (list.ofSum?.(rows, says) ?? ''));
  const lines = times.flatMap(({ period, rows }) => [
    `• ${period.name}${isRunning(period) ? ' (hadi leo)' : ''}: ${countText(list, rows, says)}${beside(rows)}`,
    ...(says.includes(HOW_PAID) ? (list.more?.(rows, asked) ?? []).map((line) => `  ${line}`) : []),
    ...(isOfEach ? rows.map((row) => `  ${list.lineOf(row, says)}`) : []),
  ]);
  const all = times.flatMap(({ rows }) => rows);
  const textOf = sizeTextFor(list, all, says);
  const change =
    times.length === 2 && first && last
      ? `${last.period.name}: ${differenceText(textOf, size(first.rows), size(last.rows))}`
      : `Kubwa zaidi: ${[...times].sort((a, b) => size(b.rows) - size(a.rows))[0]?.period.name}`;
  const isSummed = says.includes('amount') && !COMPARED.some((word) => says.includes(word));
  const [subject] = eachOf(list, asked).filter((each) => !TIMES.includes(each) && isOfMany(asked)(each));
  const { names, plates = [] } = asked;
  // "Ipi imetumia zaidi, T 103 DNG au T 103 DQC, Septemba na Oktoba?" ranks the two, and not the months.
  const isOfSeveral = subject && RANKS.some((rank) => says.includes(rank)) && names.length + plates.length > 1;
  const ranked = isOfSeveral
    ? groupsOf(list, all, subject, says).map(({ name, rows }) => `• ${name}: ${countText(list, rows, says)}`)
    : [];
  // "Ipi ilitumia zaidi kila mwezi?" ranks in each.
  const isOfEachTime = subject && says.includes('months') && RANKS.some((rank) => says.includes(rank));
  // "Nani wamelipa jana na leo?" wants their names, and neither day held against the other.
  const asksWho = !isOfEach && says.includes('who') && !COMPARED.some((word) => says.includes(word));
  const inEach = isOfEachTime ? subject : asksWho ? subjectsIn(list.of ?? {}).find(isNameKind) : undefined;
  const sumsInEach = inEach
    ? times.flatMap(({ period, rows }) => {
        const sums = sumsOf(list, rows, inEach, says);
        return sums.length > 0 ? ['', `${period.name}:`, ...firstLines(sums, asksWho ? MOST_GROUPS : FEW_SUMS)] : [];
      })
    : [];
  const changes = subject && !inEach && first && last ? changesOf(list, subject, first.rows, last.rows, says) : [];
  // "Kwa kila supplier, kwenye Excel": the file holds the times against each other, as the answer does.
  const areParts = changes.length > 0 && !isOfEach;
  const column = list.moneyOf ? 'amount_' : '';
  const cells = areParts
    ? changes.map(({ name, from, to }) => ({
        name,
        ...(first && { [`${column}${first.period.name}`]: from }),
        ...(last && { [`${column}${last.period.name}`]: to }),
        [`${column}difference`]: to - from,
      }))
    : times.flatMap(({ rows }) => rows.map(list.cellsOf));
  return {
    message: [
      `${joinFilled([title, scopeOf({ ...asked, period: undefined })], ' — ')}:`,
      ...(ranked.length > 0 ? [...ranked, ''] : []),
      ...lines,
      ...(isSummed ? [`Jumla: ${countText(list, all, says)}`] : []),
      ...(isOfEach || asksWho ? [] : [change]),
      ...changesText(textOf, changes),
      ...sumsInEach,
    ].join('\n'),
    ...rowsBehind(
      list.moduleId,
      joinFilled([title, scopeOf({ ...asked, period: undefined }), periods.map(({ name }) => name).join(', ')], ' — '),
      cells,
    ),
    ...(isOfEach && { shown: onScreen(list, all, asked, []) }),
  };
}

/** What a part of the records came to in each of two times. */
interface Change {
  readonly name: string;
  readonly from: number;
  readonly to: number;
}

/** What went up and down most between two times. */
function changesOf<Row>(
  list: RecordList<Row>,
  subject: Subject,
  before: readonly Row[],
  after: readonly Row[],
  says: Said,
): readonly Change[] {
  const sizes = (rows: readonly Row[]) =>
    new Map(groupsOf(list, rows, subject, says).map((group) => [group.name, sizeOf(list, group.rows, says)]));
  const [old, now] = [sizes(before), sizes(after)];
  const rose = ({ from, to }: Change) => {
    // "Nani kapungua sana?" asks for whoever fell most.
    if (says.includes('least')) return from - to;
    return says.includes('most') ? to - from : Math.abs(to - from);
  };
  return [...new Set([...old.keys(), ...now.keys()])]
    .map((name) => ({ name, from: old.get(name) ?? 0, to: now.get(name) ?? 0 }))
    .sort((a, b) => rose(b) - rose(a));
}

function changesText(textOf: SizeText, changes: readonly Change[]): readonly string[] {
  const lines = changes.map(
    ({ name, from, to }) => `• ${name || '—'}: ${textOf(from)} → ${textOf(to)} · ${differenceText(textOf, from, to)}`,
  );
  return lines.length > 0 ? ['', ...firstLines(lines, MOST_GROUPS)] : [];
}

/** Some in dollars, of which nothing tells what they are in shillings, or put in order by their litres. */
function mixesMoney<Row>({ moneyOf, knowsRate, litresOf }: RecordList<Row>, rows: readonly Row[], says: Said): boolean {
  const sums = moneyOf && !knowsRate ? rows.map((row) => moneyOf(row, says)) : [];
  return sums.some(({ tzs, usd, worth }) => usd !== 0 || (litresOf !== undefined && worth !== tzs));
}

/** What lies between two sums that are held against each other: "tofauti ya mafuta ya 504 na 103", "nani anadaiwa zaidi?" */
export function differenceOf<Row>(
  list: RecordList<Row>,
  groups: readonly { readonly name: string; readonly rows: readonly Row[] }[],
  says: Said,
): readonly string[] {
  const [one, other, another] = groups;
  const isHeldAgainst = ['compare', 'most', 'least'].some((word) => says.includes(word));
  if (!isHeldAgainst || !one || !other || another || mixesMoney(list, [...one.rows, ...other.rows], says)) return [];
  const [size, otherSize] = [one, other].map(({ rows }) => sizeOf(list, rows, says));
  const textOf = sizeTextFor(list, [...one.rows, ...other.rows], says);
  return [`Tofauti: ${one.name} ${differenceText(textOf, otherSize ?? 0, size ?? 0)}`];
}

/** "Diesel na posho ngapi?", "ngapi zinapakia na ngapi zinashusha?": the rows of each state that was named beside another. */
export function partsOf<Row>(
  { only = [] }: RecordList<Row>,
  rows: readonly Row[],
  says: Said,
): readonly { readonly name: string; readonly rows: readonly Row[]; readonly says: Said }[] {
  return only.flatMap((states) => {
    const names = [...new Set(saidOf(states, says).map(([name]) => name))];
    if (names.length < 2) return [];
    return names.map((name) => {
      const others = Object.entries(states).flatMap(([word, state]) => (state?.[0] === name ? [] : word));
      const own = says.filter((said) => !others.includes(said));
      const isSo = saidOf(states, own)[0]?.[1];
      return { name, rows: rows.filter((row) => isSo?.(row, own)), says: own };
    });
  });
}

/** "Safari ya Lusaka huchukua siku ngapi?", "wastani wa diesel kwa safari": null where nothing is left to share. */
export function averageOf<Row>(list: RecordList<Row>, rows: readonly Row[], asked: AskedRecords): string | null {
  const { daysOf, moneyOf } = list;
  const { says } = asked;
  const isOfTime = ['lasts', 'howLong'].some((said) => says.includes(said)) || !moneyOf;
  const waits = isOfTime && moneyOf !== undefined && rows.some((row) => daysWaited(list, [row], says) !== undefined);
  if (isOfTime && (daysOf || waits)) {
    const days = rows.flatMap((row) => (daysOf ? daysOf(row) : daysWaited(list, [row], says)) ?? []);
    if (days.length === 0) return null;
    const mean = sumOf(days, (each) => each) / days.length;
    return `siku ${mean.toFixed(1)} · za ${days.length} (${Math.min(...days)} hadi ${Math.max(...days)})`;
  }
  if (!moneyOf || rows.length === 0) return null;
  const each = EACH.find(
    ([word, subject]) => says.includes(word) && subject in (list.of ?? {}) && isOfMany(asked)(subject),
  );
  if (each) {
    const groups = groupsOf(list, rows, each[1], says).filter(({ name }) => name);
    const { length } = groups;
    const share = ({ tzs: inTzs, usd, worth }: Money): Money => ({
      tzs: inTzs / length,
      usd: usd / length,
      worth: worth / length,
    });
    // "Diesel kwa safari" is also told in litres: as most have got them, whatever was entered twice.
    const quantities = says.includes('diesel')
      ? groups.map((group) => list.unitOf?.(group.rows).quantity ?? 0).sort((a, b) => a - b)
      : [];
    const usual = Math.round(quantities[Math.floor(quantities.length / 2)] ?? 0);
    const litres = usual > 0 ? ` · lita ${usual}` : '';
    return `${moneyText(rows.map((row) => share(moneyOf(row, says))))}${litres} kwa kila moja (${each[2]} ${length})`;
  }
  // Those in shillings and those in dollars have an average each.
  const money = rows.map((row) => moneyOf(row, says));
  const mean = (part: 'tzs' | 'usd') => {
    const own = money.filter((amount) => amount[part] !== 0);
    return own.length === 0 ? 0 : sumOf(own, (amount) => amount[part]) / own.length;
  };
  return `${moneyText([{ tzs: mean('tzs'), usd: mean('usd'), worth: 0 }])} kwa moja (${rows.length})`;
}

/** "Invoice zisizolipwa ni asilimia ngapi?": of all that would be meant without what chooses some of them. */
export async function shareOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  token: string,
  asked: AskedRecords,
): Promise<string> {
  const { only = [], moneyOf } = list;
  const { says } = asked;
  const states = only.filter((each) => saidOf(each, says).length > 0).flatMap(Object.keys);
  // "Asilimia ngapi ya madeni ni ya Kopa Ridge?" is a part of all debts, "invoice zao zisizolipwa" one of their invoices.
  const isNamed = asked.names.length > 0 || asked.plate !== undefined;
  const isOfState = states.length > 0 && !(isNamed && !['paid', 'unpaid'].some((said) => says.includes(said)));
  const found = await foundRows(list, token, {
    ...asked,
    says: isOfState ? says.filter((said) => !states.includes(said)) : says,
    ...(!isOfState && { names: [], plate: undefined, plates: undefined }),
  });
  // Trucks that are out of use stand idle for no trip: they count on both sides, or on none.
  const isOfUnused = rows.some((row) => list.isUnused?.(row));
  const all = isOfUnused ? found : found.filter((row) => !list.isUnused?.(row));
  const unused = found.length - all.length;
  const [part, whole] = [sizeOf(list, rows, says), sizeOf(list, all, isOfState ? [] : says)];
  const counts = `${rows.length} kati ya ${all.length} (${percent(rows.length, all.length)})${unused > 0 ? `, bila ${unused} zisizotumika` : ''}`;
  return moneyOf ? `${percent(part, whole)} ya pesa · ${counts}` : counts;
}
