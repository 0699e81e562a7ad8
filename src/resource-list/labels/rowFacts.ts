import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatDisplayDateOnly } from '@/records/rowDates';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';

const DATE = fieldList('date', 'invoice_date', 'expense_date', 'payment_date', 'created_at');

/** The facts that any record may have, as its open details show them: in the words and amounts of its card. */
export function rowFacts(row: Row, { status, amountAfterPrimary }: CardHeader): readonly string[] {
  return [
    `Date: ${formatDisplayDateOnly(firstFilledText(row, DATE), '-')}`,
    `Status: ${status || '-'}`,
    ...(amountAfterPrimary ? [`Amount: ${amountAfterPrimary}`] : []),
  ];
}
