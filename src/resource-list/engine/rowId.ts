import { fieldList, firstFilledText } from '@/core/json/recordFields';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

const ID = fieldList('id', 'uuid', 'code');

/** The record's own id, or empty if it has none. */
export function readOwnRowId(kinds: readonly RecordKind[], row: Row): string {
  for (const { rowId } of kinds) {
    const own = rowId?.(row);
    if (own) return own;
  }
  return firstFilledText(row, ID);
}

const standIns = new WeakMap<Row, string>();
let lastStandIn = 0;

/** A made-up id for a row without one. No other row gets the same. */
export function createFallbackRowId(row: Row): string {
  let id = standIns.get(row);
  if (id === undefined) {
    lastStandIn += 1;
    id = `row ${lastStandIn}`;
    standIns.set(row, id);
  }
  return id;
}
