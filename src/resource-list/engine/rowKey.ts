import { fieldList, firstPresentText } from '@/core/json/recordFields';
import type { Row } from '@/resource-list/contract/row';

const KEY = fieldList('id', 'transfer_id', 'uuid');

/** By which two answers' copies of one record are known; empty when the row has no id. */
export function rowKey(row: Row): string {
  return firstPresentText(row, KEY);
}
