import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

/** Row ids made unique, because some reports have several rows for one record. */
export function buildUniqueRowKeys(list: OpenList, rows: readonly Row[]): readonly string[] {
  const seen = new Map<string, number>();
  return rows.map((row) => {
    const id = list.rowId(row);
    const times = seen.get(id) ?? 0;
    seen.set(id, times + 1);
    return times === 0 ? id : `${id} (${times})`;
  });
}
