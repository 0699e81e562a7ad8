import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const ID = fieldList('id', 'uuid');

/** The id by which the server changes a record. Empty if it can't be changed. */
export function genericRecordId(record: JsonRecord): string {
  return firstFilledText(record, ID);
}
