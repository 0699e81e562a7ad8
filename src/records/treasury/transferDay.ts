import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { formatDisplayDateOnly } from '../rowDates';

const DATE = fieldList('date', 'transfer_date', 'created_at');

/** The day of a transfer, between suppliers or between accounts, as its voucher and its row show it. */
export function transferVoucherDateLabel(transfer: JsonRecord, missing = '—'): string {
  return formatDisplayDateOnly(firstFilledText(transfer, DATE), missing);
}
