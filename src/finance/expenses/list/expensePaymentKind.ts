import { fieldText } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { readExpense } from '@/records/expenses/expense';
import { verifiedPaymentDate } from '@/records/orders/paymentDates';
import { readFirstDualAmount } from '@/records/rowAmounts';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { loadAllMatchingRows, type MatchingRows } from '@/resource-list/engine/matchingRows';
import {
  buildExportInfoTable,
  createMatchingExportBuilder,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { generalCsvExport, generalPictureExport } from '@/resource-list/exports/generalExports';

import { createShillingAmountReader } from './expenseMoney';

const HEADER = ['Payment date', 'Expense', 'Supplier', 'Account', 'Truck', 'Amount paid', 'Description'];

/** A payment may also contain the expense's total and unpaid balance. */
const paidAmount = (payment: Row) => readFirstDualAmount(payment, 'amount_paid', 'paid_amount')?.tzs ?? null;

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
  const { title } = list.getSetup().props;
  return {
    title: `${title} (${rows.length})`,
    fileBase: `${listTitleForFileName(list)}-list`,
    tables: [
      buildExportInfoTable(list, ['Rows', rows.length]),
      { heading: title, sheet: 'Rows', rows: [HEADER, ...rows.map(paymentLine)] },
    ],
  };
}

const exportOf = createMatchingExportBuilder(loadAllMatchingRows);

/** Payments of route expenses and of monthly expenses. */
export const expensePaymentKind: RecordKind = {
  money: { readAmount: createShillingAmountReader(paidAmount) },
  exports: [
    generalCsvExport,
    exportOf('PDF', { format: 'pdf', label: 'Export PDF' }, paymentContent),
    exportOf('Excel file', { format: 'xlsx', label: 'Excel' }, paymentContent),
    generalPictureExport,
  ],
};
