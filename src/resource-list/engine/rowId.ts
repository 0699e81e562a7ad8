import { fieldList, firstPresent } from '@/core/json/recordFields';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

const ID = fieldList('id', 'uuid', 'code');

/** Under which id a row is drawn, opened and kept in the kinds' slices. */
export function rowIdOf(list: OpenList, row: Row): string {
  for (const { card } of list.kinds()) {
    const own = card?.rowId?.(row);
    if (own) return own;
  }
  const { endpoint, primaryKey = 'name' } = list.opening().props;
  return String(firstPresent(row, ID) ?? endpointAwarePrimary(row, endpoint, primaryKey));
}
