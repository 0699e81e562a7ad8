import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, firstFilledText } from '@/core/json/recordFields';

/** The day that a row is of; empty when it has none. */
export function ymdFromRow(row: JsonRecord, fields: FieldList): string {
  return firstFilledText(row, fields).slice(0, 10);
}

/** The rows of some days, each dated by the first group of fields that says a day. A row without one stays in. */
export function filterRowsByYmdRange(
  rows: readonly JsonRecord[],
  from: string,
  to: string,
  fieldGroups: readonly FieldList[],
): readonly JsonRecord[] {
  const [first, last] = [from.trim(), to.trim()];
  if (!first && !last) return rows;
  return rows.filter((row) => {
    const day = fieldGroups.map((fields) => ymdFromRow(row, fields)).find(Boolean);
    return !day || ((!first || day >= first) && (!last || day <= last));
  });
}
