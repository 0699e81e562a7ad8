import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, firstFilledText } from '@/core/json/recordFields';

/** The date of a row. Empty if it has none. */
export function ymdFromRow(row: JsonRecord, fields: FieldList): string {
  return firstFilledText(row, fields).slice(0, 10);
}

/** The rows in a period. The first group of fields with a date counts. Rows without a date stay. */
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
