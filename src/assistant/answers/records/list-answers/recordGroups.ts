import { sumOf } from '@/assistant/answers/reading/answerTexts';
import { daysBetween } from '@/assistant/answers/reading/days';
import {
  bySize,
  EACH,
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
} from '@/assistant/answers/records/recordList';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { type Column, withColumnsTold } from './columns';

/** The rows of one of them: of a customer, a truck, a month. */
export interface Group<Row> {
  readonly name: string;
  readonly rows: readonly Row[];
  readonly money: readonly Money[];
}

/** Two people may have one name. */
function namesOf(names: AskedRecords['names'], subject: Subject): readonly string[] {
  return [...new Set(names.flatMap(({ kind, name }) => (kind === subject ? name : [])))];
}

export function isOfMany({ names, plate, plates = [], number, numbers = [] }: AskedRecords) {
  return (subject: Subject) => {
    if (subject === 'truck') return !plate || plates.length > 1;
    return subject === 'trip' ? !number || numbers.length > 1 : namesOf(names, subject).length !== 1;
  };
}

const OF_LIMIT: readonly Subject[] = ['trip', ...TIMES];

/** "Which truck burns the most?" asks for a sum of each, and so does whoever names two customers. */
export function eachOf<Row>(list: RecordList<Row>, asked: AskedRecords): readonly Subject[] {
  const { of = {}, only = [], sums } = list;
  const { says, names, plates = [], limit } = asked;
  const isRanked = RANKS.some((rank) => says.includes(rank)) || limit?.isCount === true;
  const limitsSums = limit !== undefined && !limit.exactly && !limit.isOfEach;
  const ranked = EACH.flatMap(([word, subject]) => {
    const isAsked = subject in of && says.includes(word) && isOfMany(asked)(subject);
    // "Suppliers wa matairi", "wateja wangapi wanadaiwa": they are what is asked for.
    const isCounted = says.includes('count') && !['truck', ...OF_LIMIT].includes(subject);
    const isSum = sums !== undefined && list.moneyOf !== undefined && subject !== 'trip';
    // "Wateja waliolipa zaidi ya milioni 10" is about all that each has paid.
    const isLimited = (isNameKind(subject) || subject === 'trip') && limitsSums;
    return isAsked &&
      (isRanked ||
        isSum ||
        isCounted ||
        isLimited ||
        TIMES.includes(subject) ||
        subject === 'way' ||
        subject === 'company' ||
        says.includes('compare') ||
        says.includes('share'))
      ? subject
      : [];
  });
  // "Excel ya invoice za Kopa Ridge na Twiga" has the invoices of both.
  const isOfRows = says.includes('file') && !isRanked && !says.includes('compare');
  // "Which one has waited longest?" below the requests of two suppliers is a single one.
  const isOfOldest = says.includes('longest') && !says.includes('who');
  const isSummed = list.moneyOf !== undefined && !isOfRows;
  // "Magari ya HARBO CARRIERS mangapi na ya QIM mangapi?" and "nani ana magari mengi, Twiga au Safina?" ask for the number of
  // each, but a trip has many towns.
  const isCountedOf = (subject: Subject) =>
    (says.includes('count') || isRanked) && !isOfRows && isNameKind(subject) && !isPlace(subject);
  const compared = [
    ...subjectsIn(of).filter(
      (subject) => !isOfOldest && (isSummed || isCountedOf(subject)) && namesOf(names, subject).length > 1,
    ),
    ...((isSummed || (isRanked && !isOfRows)) && plates.length > 1 ? (['truck'] as const) : []),
  ];
  // "Kati ya diesel na posho ipi inakula hela zaidi?"
  const isOfKinds =
    isRanked && 'kind' in of && only.some((states) => new Set(saidOf(states, says).map(([name]) => name)).size > 1);
  if (isOfKinds && ranked.length === 0) return ['kind'];
  // "Nani anadaiwa zaidi?", "nani amelipa zaidi ya milioni 20?"
  const isOfSums =
    isRanked || limitsSums || (list.moneyOf !== undefined && sums !== undefined && sums(asked).length > 0);
  const who =
    isOfSums && says.includes('who') && !['longest', 'last'].some((word) => says.includes(word))
      ? subjectsIn(of).find((subject) => isNameKind(subject))
      : undefined;
  // "Nani alilipwa zaidi kutoka petty cash?"
  // "Kati ya Harbo na QIM, nani anadai zaidi?" asks for one of those.
  if (ranked.length + compared.length === 0 && who && isOfMany(asked)(who)) return [who];
  // "Harbo Logistics na Harbo Carriers, nani ana magari mengi?": it is one of these.
  const asksWho = says.includes('who') || (says.includes('owners') && compared.includes('company'));
  return [...new Set(compared.length > 0 && asksWho ? compared : [...ranked, ...compared])];
}

export const allOf = (money: readonly Money[]): Money => ({
  tzs: sumOf(money, ({ tzs }) => tzs),
  usd: sumOf(money, ({ usd }) => usd),
  worth: sumOf(money, ({ worth }) => worth),
});

const firstDay = <Row>(rows: readonly Row[], dayOf: (row: Row, says: Said) => string, says: Said) =>
  rows.map((row) => dayOf(row, says)).sort()[0] ?? '';

const howMany = <Row>({ howMany }: RecordList<Row>, rows: readonly Row[]) => howMany?.(rows) ?? rows.length;

const PEOPLE: readonly Subject[] = ['employee', 'driver', 'owner'];

/** The rows of each, the largest first; months in their order. */
export function groupsOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: Subject,
  says: Said,
): readonly Group<Row>[] {
  const { of = {}, moneyOf, unitOf, dayOf } = list;
  const groups = new Map<string, { readonly name: string; readonly own: Row[] }>();
  for (const row of rows) {
    const [name = '', id = ''] = of[subject]?.(row, says) ?? [];
    // Four of those who work here are called Thomas Ngowi.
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
      money: moneyOf ? own.map((row) => moneyOf(row, says)) : [],
    }))
    .sort((a, b) => {
      if (isInTime) return 0;
      if (dayOf && says.includes('longest'))
        return firstDay(a.rows, dayOf, says).localeCompare(firstDay(b.rows, dayOf, says));
      // The lowest price is no smallest sum.
      if (unitOf && says.includes('perUnit')) return way * (unitOf(b.rows).price - unitOf(a.rows).price);
      const isByMoney = moneyOf !== undefined && !says.includes('often');
      if (isByMoney) return inOrder(allOf(a.money), allOf(b.money));
      return way * (howMany(list, b.rows) - howMany(list, a.rows) || b.rows.length - a.rows.length);
    });
}

/** Whose sums a limit is about: "nani anadaiwa zaidi ya dola 30,000?" means all that somebody owes. */
function limitedSums<Row>(list: RecordList<Row>, asked: AskedRecords): Subject | undefined {
  const { limit } = asked;
  const isOfSums = limit && !limit.isOfEach && limit.exactly === undefined && (list.moneyOf || limit.isCount);
  return isOfSums ? eachOf(list, asked)[0] : undefined;
}

/**
 * Names whose sums are held against the limit. Those are meant, too, where no single record is within it: "wateja wenye
 * invoice zaidi ya milioni 10".
 */
export async function withLimitMeant<Row>(
  list: RecordList<Row>,
  token: string,
  asked: AskedRecords,
): Promise<AskedRecords> {
  if (!asked.limit) return asked;
  const { isOfEach, ...limit } = asked.limit;
  const ofSums = { ...asked, limit };
  const subject = limitedSums(list, ofSums);
  if (!subject || (isOfEach && (await foundRows(list, token, asked)).length > 0)) return asked;
  const rows = await foundRows(list, token, ofSums);
  // There is only one balance of each supplier.
  if (rows.length > 0 && groupsOf(list, rows, subject, asked.says).length === rows.length) return ofSums;
  const [, , , called] = EACH.find(([, of]) => of === subject) ?? [];
  return { ...asked, limit: { ...limit, name: joinFilled([called && `kila ${called}`, limit.name], ' ') } };
}

export async function foundRows<Row>(
  list: RecordList<Row>,
  token: string,
  asked: AskedRecords,
): Promise<readonly Row[]> {
  const { limit, says } = asked;
  const subject = limitedSums(list, asked);
  if (!limit || !subject) return rowsOf(list, token, asked);
  const rows = await rowsOf(list, token, { ...asked, limit: undefined });
  return groupsOf(list, rows, subject, says).flatMap(({ money, rows: own }) => {
    const size = limit.isCount ? inShillings(howMany(list, own)) : allOf(money);
    return isWithinLimit(size, limit) ? own : [];
  });
}

export function sumCells<Row>(list: RecordList<Row>, { name, rows, money }: Group<Row>, says: Said): JsonRecord {
  const { quantity = 0 } = (says.includes('diesel') && list.unitOf?.(rows)) || {};
  const sums = { amount_tzs: sumOf(money, ({ tzs }) => tzs), amount_usd: sumOf(money, ({ usd }) => usd) };
  return {
    name,
    count: howMany(list, rows),
    ...(quantity > 0 && { litres: Math.round(quantity) }),
    ...(money.length > 0 && sums),
    ...list.cellsOfSum?.(rows, says),
    ...ageCell(list, rows, says),
  };
}

/** How old the debt is, or the oldest of them. */
export function ageCell<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said): JsonRecord {
  const age = daysWaited(list, rows, says);
  return age === undefined ? {} : { age_days: age };
}

export function percent(part: number, whole: number): string {
  return whole === 0 ? '0%' : `${Math.round((part / whole) * 100)}%`;
}

/** What the rows of each come to. */
export function sumsOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subject: Subject,
  says: Said,
  columns: readonly Column<Row>[] = [],
): readonly string[] {
  // What belongs to nobody is in no ranking.
  const isRanked = says.includes('most') || says.includes('least');
  const groups = groupsOf(list, rows, subject, says).filter(({ name }) => name !== '' || !isRanked);
  const sizeOf = ({ rows: own, money }: Group<Row>) =>
    money.length > 0 ? sumOf(money, ({ worth }) => worth) : own.length;
  const all = sumOf(groups, sizeOf);
  return groups.map((group) => {
    const { name, rows: own, money } = group;
    const count = list.count ? list.count(own) : `${own.length}`;
    const what = joinFilled([money.length > 0 && (list.total?.(own, says) ?? sumText(list, money)), count], ' · ');
    const share = says.includes('share') ? ` · ${percent(sizeOf(group), all)}` : '';
    // Of a trip, people know the truck.
    const truck = subject === 'trip' && name && own[0] && list.of?.truck?.(own[0], says)[0];
    const line = `• ${joinFilled([name || '—', truck], ' · ')}: ${what}${share}${list.ofSum?.(own, says) ?? ''}`;
    return `${withColumnsTold(line, own, columns)}${waited(list, own, says)}`;
  });
}

/** For how long the oldest of some rows has waited. */
export function waited<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said): string {
  const days = daysWaited(list, rows, says);
  return days === undefined ? '' : ` · siku ${days}`;
}

/** How many days the oldest of them has waited, where that matters. */
export function daysWaited<Row>({ isAged, dayOf, daysOf }: RecordList<Row>, rows: readonly Row[], says: Said) {
  if (!dayOf || !isAged?.(says)) return undefined;
  const [row, another] = rows;
  const took = row !== undefined && another === undefined ? daysOf?.(row) : undefined;
  if (took !== undefined) return took;
  const days = rows
    .map((row) => dayOf(row, says))
    .filter(Boolean)
    .sort();
  return days[0] ? daysBetween(days[0], businessDay()) : undefined;
}
