import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { formatDisplayDateOnly } from '../rowDates';

const DATE = fieldList('date', 'transfer_date', 'created_at');

export function transferVoucherDateLabel(transfer: JsonRecord, fallback = '—'): string {
  return formatDisplayDateOnly(firstFilledText(transfer, DATE), fallback);
}
