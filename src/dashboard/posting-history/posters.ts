/*
 * Groups posted records by user and computes the totals, filters, orders and summary for the list
 * of users. Records are first narrowed by kind and day, then `buildPosterRows` adds totals to the
 * users, and the rows can be filtered, sorted and summed up. The grouping is remembered for each
 * array of records, so totals and a user's own records share it. Such an array must not be changed
 * once it has been used here.
 */
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { compareTexts } from '@/core/text/compareTexts';
import { isReversedRange } from '@/resource-list/engine/dateFilter';

import type { PostedRecordKind, WhoPostedRecord } from './postedRecordKinds';
import type { DirectoryUser } from './userDirectory';

/** A user, with totals of what they entered. */
export interface WhoPostedUser extends DirectoryUser {
  /**
   * Includes records whose amount can't be read, which add nothing to `total`.
   */
  readonly count: number;
  /** In shillings. */
  readonly total: number;
  /**
   * Kinds without records have no entry, rather than 0.
   */
  readonly kinds: Partial<Readonly<Record<PostedRecordKind, number>>>;
}

export type PosterSort = 'amount' | 'posts' | 'name';

/** Dates as YYYY-MM-DD in the device's time zone. An empty one means no limit. */
export interface DayRange {
  readonly from: string;
  readonly to: string;
}

export function hasReversedDates({ from, to }: DayRange): boolean {
  return isReversedRange({ mode: 'range', from, to });
}

/** If a date is set, records without a readable date don't match. A range that ends before it begins is ignored. */
export function isWithinDayRange(time: number | null, range: DayRange): boolean {
  const { from, to } = range;
  if ((!from && !to) || hasReversedDates(range)) return true;
  if (time === null) return false;
  // An empty date makes `Date.parse` return NaN, and comparisons with NaN are false, so the
  // negated tests leave that side open. Writing them as `>=` and `<=` would reject every record
  // there. Without a zone the texts are read as local time, and the last day counts up to its
  // final millisecond.
  return !(time < Date.parse(`${from}T00:00:00`)) && !(time > Date.parse(`${to}T23:59:59.999`));
}

export function filterPostedRecords(
  records: readonly WhoPostedRecord[],
  kinds: ReadonlySet<PostedRecordKind>,
  range: DayRange,
): readonly WhoPostedRecord[] {
  return records.filter(({ kind, time }) => kinds.has(kind) && isWithinDayRange(time, range));
}

/**
 * Remembered by the array itself, not its contents: a newly filtered array is grouped anew, while
 * records pushed into a known one would be missed.
 */
const recordsByUser = memoizeByObject((records: readonly WhoPostedRecord[]) => {
  const byId = new Map<string, WhoPostedRecord[]>();
  const byName = new Map<string, WhoPostedRecord[]>();
  for (const record of records) {
    addTo(byId, record.userId, record);
    // Lowercased, so the lookup by name must lowercase too.
    addTo(byName, record.userName.toLowerCase(), record);
  }
  return { byId, byName };
});

function addTo(groups: Map<string, WhoPostedRecord[]>, key: string, record: WhoPostedRecord): void {
  const group = groups.get(key);
  if (group) group.push(record);
  else groups.set(key, [record]);
}

/** The records that a user has entered. If none has the user's id, those with the user's name. */
export function findPostedRecordsOfUser(
  records: readonly WhoPostedRecord[],
  { id, fullName }: DirectoryUser,
): readonly WhoPostedRecord[] {
  // The name is a fallback, not an addition: a user with three records by id and two more by name
  // gets the three.
  const { byId, byName } = recordsByUser(records);
  return byId.get(id) ?? byName.get(fullName.toLowerCase()) ?? [];
}

/** All users with their totals. Highest amounts come first, users without records last. */
export function buildPosterRows(
  posters: readonly DirectoryUser[],
  records: readonly WhoPostedRecord[],
): readonly WhoPostedUser[] {
  // The totals count records by user id alone, without the fallback to names.
  const { byId } = recordsByUser(records);
  // Whether a user has records is compared before the total, so someone whose amounts are all
  // unreadable, with a total of 0, still comes before those who entered nothing. Equal totals are
  // ordered by name.
  return posters
    .map((user) => ({ ...user, ...totalsOf(byId.get(user.id) ?? []) }))
    .sort(
      (a, b) => Number(b.count > 0) - Number(a.count > 0) || b.total - a.total || compareTexts(a.fullName, b.fullName),
    );
}

function totalsOf(records: readonly WhoPostedRecord[]): Pick<WhoPostedUser, 'count' | 'total' | 'kinds'> {
  const kinds: Partial<Record<PostedRecordKind, number>> = {};
  let total = 0;
  for (const { kind, amount } of records) {
    kinds[kind] = (kinds[kind] ?? 0) + 1;
    // A single NaN would turn the whole total into NaN.
    if (Number.isFinite(amount)) total += amount;
  }
  return { count: records.length, total, kinds };
}

export interface PosterFilter {
  /** Empty means all users. */
  readonly userId: string;
  readonly search: string;
  readonly onlyPosted: boolean;
}

export function filterPosterRows(
  users: readonly WhoPostedUser[],
  { userId, search, onlyPosted }: PosterFilter,
): readonly WhoPostedUser[] {
  const text = search.trim().toLowerCase();
  // The conditions must all hold. The search may match the name or the role, and an empty one
  // matches everybody, since each string includes the empty string.
  return users.filter(
    ({ id, count, fullName, roleName }) =>
      (!userId || id === userId) &&
      (!onlyPosted || count > 0) &&
      [fullName, roleName].some((name) => name.toLowerCase().includes(text)),
  );
}

/**
 * Amount and number of posts break each other's ties. Users equal in both keep their earlier
 * order.
 */
const ORDERS: Readonly<Record<PosterSort, (a: WhoPostedUser, b: WhoPostedUser) => number>> = {
  amount: (a, b) => b.total - a.total || b.count - a.count,
  posts: (a, b) => b.count - a.count || b.total - a.total,
  name: (a, b) => compareTexts(a.fullName, b.fullName),
};

export function sortPosterRows(users: readonly WhoPostedUser[], sort: PosterSort): readonly WhoPostedUser[] {
  // Copied first because `sort` works in place and the rows belong to the caller.
  return [...users].sort(ORDERS[sort]);
}

/**
 * `top` is the first user with records in the order given. It is the one with the highest total
 * only if the rows come in the order of `buildPosterRows` or sorted by amount. Without such users
 * it is "-" and the sums are 0.
 */
export function buildPosterSummary(users: readonly WhoPostedUser[]) {
  const posted = users.filter(({ count }) => count > 0);
  return {
    users: posted.length,
    posts: posted.reduce((sum, { count }) => sum + count, 0),
    total: posted.reduce((sum, { total }) => sum + total, 0),
    top: posted[0]?.fullName ?? '-',
  };
}
