import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';

const DATE = fieldList('date', 'invoice_date', 'expense_date', 'payment_date', 'created_at');

/** Facts that any record may have, for its details. Status and amount read as on its card. */
export function formatRowFacts(row: Row, { status, amountAfterPrimary }: CardHeader): readonly string[] {
  return [
    `Date: ${formatDisplayDateOnly(firstFilledText(row, DATE), '-')}`,
    `Status: ${status || '-'}`,
    ...(amountAfterPrimary ? [`Amount: ${amountAfterPrimary}`] : []),
  ];
}
