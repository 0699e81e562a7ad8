/*
 * Reads the `counts` record of an inbox into a map, and adds its numbers up.
 */
import { isJsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

/** How many requests are waiting in each category. */
export function readRequestCounts(inbox: unknown): ReadonlyMap<string, number> {
  // Without a `counts` record the map is empty, and its sum is 0.
  const counts = Object.entries((isJsonRecord(inbox) && nestedRecord(inbox, 'counts')) || {});
  // Leaves "all" out, or `countAllRequests` would add it on top of the categories.
  return new Map(counts.filter(([name]) => name !== 'all').map(([name, count]) => [name, amountOrZero(count)]));
}

export function countAllRequests(counts: ReadonlyMap<string, number>): number {
  return [...counts.values()].reduce((sum, count) => sum + count, 0);
}
