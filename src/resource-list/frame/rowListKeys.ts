import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

/** The rows' ids, made unique: some reports name one record in several rows. */
export function rowListKeys(list: OpenList, rows: readonly Row[]): readonly string[] {
  const seen = new Map<string, number>();
  return rows.map((row) => {
    const id = list.rowId(row);
    const times = seen.get(id) ?? 0;
    seen.set(id, times + 1);
    return times === 0 ? id : `${id} (${times})`;
  });
}
