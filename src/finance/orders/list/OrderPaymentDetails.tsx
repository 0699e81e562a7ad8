import { readFirstDualAmount } from '@/records/rowAmounts';
import { orderPaymentListRow } from '@/reports/orders/orderPaymentSections';
import { reportCellText } from '@/reports/writers/reportModel';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import { FactLines } from '@/resource-list/frame/FactLines';
import { assignRowCurrency, formatRowAmount } from '@/resource-list/labels/recordAmountReaders';

export function OrderPaymentDetails({ row }: RowViewProps) {
  const [date, , order, , description] = orderPaymentListRow(row).map(reportCellText);
  const paid = readFirstDualAmount(row, 'amount_paid');
  const facts = {
    Amount: paid && formatRowAmount(assignRowCurrency(row, paid)),
    Date: date,
    Order: order,
    Description: description,
  };
  return <FactLines facts={Object.entries(facts).flatMap(([name, value]) => (value ? `${name}: ${value}` : []))} />;
}
