import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney, formatWhole } from '@/core/money/moneyText';
import { readExpenseDay, readExpensePaid, readExpenseStatus } from '@/records/expenses/expense';
import {
  expenseOverpaymentTzs,
  readExpenseQtyPriceTotal,
  sumExpenseOverpaymentTzs,
} from '@/records/expenses/expenseAmounts';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import {
  readExpenseAccountLabel,
  readExpenseCustomerName,
  readExpenseInvoiceNumber,
  readExpensePaymentDisplay,
  readExpenseSupplierName,
} from '@/records/expenses/expensePayment';
import {
  type ExpenseTypeOption,
  expenseListRouteContextLine,
  resolveExpenseTypeDisplayName,
} from '@/records/expenses/lists/expenseLabels';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

const HEADER = [
  'Expense type',
  'Description',
  'Supplier',
  'Truck',
  'Route',
  'Expense date',
  'Qty',
  'Unit price TZS',
  'Total TZS',
  'Paid TZS',
  'Unpaid TZS',
  'Status',
  'Payment',
  // Explains why paid plus unpaid can be more than the total.
  'Overpaid TZS',
];
const TRIP_NUMBER = fieldList('trip_number', 'trip.trip_number');

function whole(amount: number): ReportCell {
  return amountCell(formatWhole(amount), amount);
}

function paidAmount(expense: JsonRecord): number {
  return Math.max(0, Math.round(amountOrZero(readExpensePaid(expense))));
}

/** A table of route expenses with totals. Run it with `runInSlices`. */
export function* buildRouteExpenseListSheet(
  expenses: readonly JsonRecord[],
  types?: readonly ExpenseTypeOption[],
): Generator<void, readonly ReportRow[]> {
  const table: ReportRow[] = [HEADER];
  const sums = [0, 0, 0];
  for (const expense of expenses) {
    const { qty, unitPrice, total } = readExpenseQtyPriceTotal(expense);
    const amounts = [total ?? 0, paidAmount(expense), routeExpenseUnpaidBalanceTzs(expense)];
    for (const [place, amount] of amounts.entries()) sums[place] = (sums[place] ?? 0) + amount;
    table.push([
      resolveExpenseTypeDisplayName(expense, types),
      fieldText(expense.description) || '—',
      readExpenseSupplierName(expense) || '—',
      readTruckNumber(expense) || '—',
      expenseListRouteContextLine(expense) || '—',
      readExpenseDay(expense) || '—',
      qty ?? '—',
      unitPrice === null ? '—' : whole(unitPrice),
      ...amounts.map(whole),
      readExpenseStatus(expense),
      readExpensePaymentDisplay(expense).primary || '—',
      whole(expenseOverpaymentTzs(expense)),
    ]);
    yield;
  }
  return [
    ...table,
    ['TOTAL', '', '', '', '', '', '', '', ...sums.map(whole), '', '', whole(sumExpenseOverpaymentTzs(expenses))],
  ];
}

type Fact = readonly [field: string, value: string];

export function buildRouteExpenseDetailKvRows(
  expense: JsonRecord,
  types?: readonly ExpenseTypeOption[],
): readonly Fact[] {
  const { qty, unitPrice, total } = readExpenseQtyPriceTotal(expense);
  const payment = readExpensePaymentDisplay(expense);
  const money = (amount: number | null) => (amount === null ? '' : formatMoney(amount));
  const always: readonly Fact[] = [
    ['Expense type', resolveExpenseTypeDisplayName(expense, types)],
    ['Description', fieldText(expense.description)],
    ['Expense date', readExpenseDay(expense)],
    ['Status', readExpenseStatus(expense)],
    ['Truck', readTruckNumber(expense)],
    ['Supplier', readExpenseSupplierName(expense)],
    ['Bank account', readExpenseAccountLabel(expense)],
  ];
  const whenKnown: readonly Fact[] = [
    ['Route', expenseListRouteContextLine(expense)],
    ['Trip #', firstPresentText(expense, TRIP_NUMBER)],
    ['Route #', fieldText(expense.route_number)],
    ['Quantity', qty === null ? '' : String(qty)],
    ['Unit price', money(unitPrice)],
    ['Total', money(total)],
    ['Paid', money(paidAmount(expense))],
    ['Unpaid', money(routeExpenseUnpaidBalanceTzs(expense))],
    ['Payment', payment.primary],
    ['Payment detail', payment.secondary],
    ['Invoice #', readExpenseInvoiceNumber(expense)],
    ['Customer', readExpenseCustomerName(expense)],
    ['Line currency', fieldText(expense.expense_currency ?? 'TZS').toUpperCase()],
    ['FX (1 USD = TZS)', fieldText(expense.exchange_rate_tzs_per_usd)],
  ];
  return [
    ...always.map(([field, value]): Fact => [field, value || '—']),
    ...whenKnown.filter(([, value]) => value !== ''),
    ['Expense ID', readExpenseId(expense) || '—'],
  ];
}

/** File name for one expense: its truck or supplier, and the beginning of its id. */
export function expenseExportFileSlug(expense: JsonRecord, prefix: 'expense' | 'monthly-expense'): string {
  const about = readTruckNumber(expense) || readExpenseSupplierName(expense) || 'expense';
  const name = about
    .replace(/\s+/g, '-')
    .replace(/[^\w-]/g, '')
    .slice(0, 24);
  return `${prefix}-${name || 'row'}-${readExpenseId(expense).slice(0, 8) || 'x'}`;
}
