import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const ID = fieldList('id', 'expense_id', 'uuid');

/** Empty if the record has no id. */
export function readExpenseId(expense: JsonRecord): string {
  return firstFilledText(expense, ID);
}
