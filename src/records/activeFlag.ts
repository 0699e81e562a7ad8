import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';

const FLAG = fieldList('is_active', 'isActive');
const YES = ['true', '1', 'active'];
const NO = ['false', '0', 'inactive'];

/** Whether a record is active, in any of the server's spellings. Null if the record doesn't say. */
export function readActiveFlag(row: JsonRecord): boolean | null {
  const word = String(firstPresent(row, FLAG)).trim().toLowerCase();
  if (YES.includes(word)) return true;
  return NO.includes(word) ? false : null;
}
