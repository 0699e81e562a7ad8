import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoney, formatWhole } from '@/core/money/moneyText';
import { readExpenseDay, readExpenseStatus } from '@/records/expenses/expense';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpenseSupplierName } from '@/records/expenses/expensePayment';
import { monthlyIndirectAmount, readMonthlyExpensePaid } from '@/records/expenses/monthly/monthlyExpenses';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';

export { expenseExportFileSlug } from './routeExpenseSheets';

const HEADER = [
  'Expense',
  'Supplier',
  'Truck',
  'Month',
  'Expense date',
  'Amount TZS',
  'Paid TZS',
  'Unpaid TZS',
  'Status',
  'Description',
];
const LONGEST_DESCRIPTION = 100;

function amountsOf(expense: JsonRecord): readonly number[] {
  return [
    Math.round(monthlyIndirectAmount(expense)),
    Math.round(readMonthlyExpensePaid(expense)),
    routeExpenseUnpaidBalanceTzs(expense),
  ];
}

function truckOf(expense: JsonRecord): string {
  return readTruckNumber(expense) || fieldText(expense.truck_id) || '—';
}

function shortened(text: string): string {
  return text.length > LONGEST_DESCRIPTION ? `${text.slice(0, LONGEST_DESCRIPTION - 3)}…` : text;
}

/** A table of monthly expenses with totals. `titleOf` names expenses that have no name of their own. */
export function* buildIndirectExpenseListSheet<Expense extends JsonRecord>(
  expenses: readonly Expense[],
  titleOf: (expense: Expense) => string,
): Generator<void, readonly ReportRow[]> {
  const table: ReportRow[] = [HEADER];
  const sums = [0, 0, 0];
  const cellOf = (amount: number) => amountCell(formatWhole(amount), amount);
  for (const expense of expenses) {
    const amounts = amountsOf(expense);
    for (const [place, amount] of amounts.entries()) sums[place] = (sums[place] ?? 0) + amount;
    table.push([
      fieldText(expense.expense_name) || titleOf(expense) || '—',
      readExpenseSupplierName(expense) || '—',
      truckOf(expense),
      fieldText(expense.month),
      readExpenseDay(expense),
      ...amounts.map(cellOf),
      readExpenseStatus(expense),
      shortened(fieldText(expense.description)),
    ]);
    yield;
  }
  return [...table, ['TOTAL', '', '', '', '', ...sums.map(cellOf), '', '']];
}

export function buildSingleMonthlyExpenseDetailKvRows(
  expense: JsonRecord,
): readonly (readonly [field: string, value: string])[] {
  const [amount = 0, paid = 0, unpaid = 0] = amountsOf(expense);
  return [
    ['Expense name', fieldText(expense.expense_name) || '—'],
    ['Supplier', readExpenseSupplierName(expense) || '—'],
    ['Truck', truckOf(expense)],
    ['Month', fieldText(expense.month) || '—'],
    ['Expense date', readExpenseDay(expense) || '—'],
    ['Amount TZS', formatMoney(amount)],
    ['Paid TZS', formatMoney(Math.max(0, paid))],
    ['Unpaid TZS', formatMoney(unpaid)],
    ['Status', readExpenseStatus(expense) || '—'],
    ['Description', fieldText(expense.description) || '—'],
    ['Expense ID', readExpenseId(expense) || '—'],
  ];
}
