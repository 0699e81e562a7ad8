import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const ID = fieldList('id', 'uuid');

/** Under which the server changes a record; empty when it has none, and can't be changed. */
export function genericRecordId(record: JsonRecord): string {
  return firstFilledText(record, ID);
}
