import { fieldText } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { readExpense } from '@/records/expenses/expense';
import { verifiedPaymentDate } from '@/records/orders/paymentDates';
import { statedAmount } from '@/records/rowAmounts';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { type MatchingRows, matchingRows } from '@/resource-list/engine/matchingRows';
import { exportInfoTable, matchingExports, titleInFileName } from '@/resource-list/exports/exportParts';
import { generalCsv, generalPicture } from '@/resource-list/exports/generalExports';

import { shillingsOf } from './costMoney';

const HEADER = ['Payment date', 'Expense', 'Supplier', 'Account', 'Truck', 'Amount paid', 'Description'];

/** A payment may also contain the expense's total and unpaid balance. */
const paidAmount = (payment: Row) => statedAmount(payment, 'amount_paid', 'paid_amount')?.tzs ?? null;

function paymentLine(payment: Row): ReportRow {
  const { typeName, supplierName, accountLabel, truck, description } = readExpense(payment);
  const paid = paidAmount(payment);
  return [
    verifiedPaymentDate(payment).label,
    fieldText(payment.expense_name) || typeName,
    supplierName,
    accountLabel,
    truck,
    paid === null ? '' : amountCell(formatMoney(paid), paid),
    description,
  ];
}

function paymentContent(list: OpenList, { rows }: MatchingRows): ExportContent {
  const { title } = list.opening().props;
  return {
    title: `${title} (${rows.length})`,
    fileBase: `${titleInFileName(list)}-list`,
    tables: [
      exportInfoTable(list, ['Rows', rows.length]),
      { heading: title, sheet: 'Rows', rows: [HEADER, ...rows.map(paymentLine)] },
    ],
  };
}

const exportOf = matchingExports(matchingRows);

/** Payments of route expenses and of monthly expenses. */
export const expensePaymentKind: RecordKind = {
  money: { amount: shillingsOf(paidAmount) },
  exports: [
    generalCsv,
    exportOf('PDF', { format: 'pdf', label: 'Export PDF' }, paymentContent),
    exportOf('Excel file', { format: 'xlsx', label: 'Excel' }, paymentContent),
    generalPicture,
  ],
};
