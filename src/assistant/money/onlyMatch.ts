import type { JsonRecord } from '@/core/json/jsonRecord';

/** Is no record of another name as like what was typed as the one that was found? */
export function hasNoEqual(
  rows: readonly JsonRecord[],
  found: JsonRecord,
  score: (row: JsonRecord) => number,
  nameOf: (row: JsonRecord) => string,
): boolean {
  const best = score(found);
  return rows.every((row) => score(row) !== best || nameOf(row) === nameOf(found));
}
