import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readExpenseDay } from '@/records/expenses/expense';
import type { ExpensePaymentFilter } from '@/records/expenses/expenseAmounts';
import { numericCell } from '@/reports/writers/recordSheet';
import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';

import {
  expenseQuantityCell,
  expenseUnitPriceCell,
  readExpenseNarration,
  readExpenseOrderNumberForExport,
  readExpensePaymentTotals,
  readExpenseStockOrOrderLabel,
  readExpenseTruckReg,
  readExpenseTypeLabel,
} from './expensePaymentTotals';

/** An expense with its supplier's name, for tables of several suppliers. */
export interface SupplierExpenseExportEntry {
  readonly supplierName: string;
  readonly expense: JsonRecord;
}

const HEADING = 'Supplier expenses - clear payment status';
const COLUMNS = [
  'Date',
  'Expense type',
  'Narration / description',
  'Expense amount (TZS)',
  'Paid amount (TZS)',
  'Unpaid / balance (TZS)',
  'Overpaid (TZS)',
  'Status',
  'Truck number',
  'Order #',
  'Stock / item',
  'Quantity',
  'Unit price (TZS)',
];

function expenseCells(expense: JsonRecord): ReportRow {
  const { amount, paid, unpaid, overpaid } = readExpensePaymentTotals(expense);
  return [
    readExpenseDay(expense) || '—',
    readExpenseTypeLabel(expense),
    readExpenseNarration(expense) || '—',
    amount === null ? '—' : numericCell(amount),
    numericCell(paid),
    numericCell(unpaid),
    numericCell(overpaid),
    fieldText(expense.status) || (unpaid === 0 ? 'paid' : 'unpaid'),
    readExpenseTruckReg(expense) || '—',
    readExpenseOrderNumberForExport(expense) || '—',
    readExpenseStockOrOrderLabel(expense) || '—',
    expenseQuantityCell(expense) || '—',
    expenseUnitPriceCell(expense) || '—',
  ];
}

export function buildExpensesSection(expenses: readonly JsonRecord[], label = ''): ReportSection {
  return {
    heading: label ? `Supplier expenses — ${label}` : HEADING,
    rows: [COLUMNS, ...expenses.map(expenseCells)],
  };
}

/** Expenses of 0 count as neither paid nor unpaid. */
export function filterSupplierExpensesByPayStatusExport(
  expenses: readonly JsonRecord[],
  status: ExpensePaymentFilter,
): readonly JsonRecord[] {
  if (status === 'all') return expenses;
  return expenses.filter((expense) => {
    const { paid, unpaid } = readExpensePaymentTotals(expense);
    return status === 'unpaid' ? unpaid > 0 : paid > 0 && unpaid === 0;
  });
}

export function buildMultiSupplierExpensesListSheet(
  entries: readonly SupplierExpenseExportEntry[],
): readonly ReportRow[] {
  const rows = entries.map(({ supplierName, expense }) => [supplierName, ...expenseCells(expense)]);
  const none = ['(no expense rows in this date range)', ...COLUMNS.map(() => '')];
  return [['Supplier name', ...COLUMNS], ...(rows.length > 0 ? rows : [none])];
}
