import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import {
  type ExportDateRange,
  filterRecordsByStatementRange,
  formatExportGeneratedDate,
} from '@/reports/writers/exportDates';
import { amountCell, type ReportCell, type ReportSection } from '@/reports/writers/reportModel';

import { readExpensePaymentTotals } from './expensePaymentTotals';
import { buildExpensesSection } from './expenseTables';
import { buildSupplierMovementSections } from './supplierMovements';
import { EXPENSE_DATE_FIELDS, type SupplierStatementExportData } from './supplierStatementData';

export interface SupplierProfile {
  readonly name: string;
  readonly phone: string;
  readonly email: string;
  readonly location: string;
  readonly status: string;
}

const TRANSFER_DATES = ['date', 'transfer_date', 'created_at', 'updated_at'];

/** One supplier's statement. `range` limits the tables, but not the balances, which are always the current ones. */
export function buildSupplierStatementSections(
  profile: SupplierProfile,
  data: SupplierStatementExportData,
  range: ExportDateRange | null,
): readonly ReportSection[] {
  const { fromYmd = null, toYmd = null } = range ?? {};
  const isBounded = Boolean(fromYmd || toYmd);
  const within = (rows: readonly JsonRecord[], dates: readonly string[]) =>
    filterRecordsByStatementRange(rows, dates, fromYmd, toYmd);
  const expenses = within(data.expenses, EXPENSE_DATE_FIELDS);
  const transactions = within(data.transactions, ['payment_date', 'date', 'created_at', 'updated_at']);
  const orders = within(data.orders, ['created_at', 'order_date', 'date', 'updated_at']);
  const { balance } = data;
  const period = [
    ['Statement period (detail rows)', `${fromYmd ?? '…'} → ${toYmd ?? '…'} (inclusive)`],
    [
      'Balance totals (TZS)',
      'Total / used / available are current account figures from the server; tables below are filtered by the statement period.',
    ],
  ];
  const inPeriod = (metric: string) => (isBounded ? `${metric} — in period` : metric);
  const totals = totalsOf(expenses);
  return [
    {
      heading: 'Supplier profile',
      rows: [
        ['Field', 'Value'],
        ['Supplier', profile.name],
        ['Phone', profile.phone || '—'],
        ['Email', profile.email || '—'],
        ['Location', profile.location || '—'],
        ['Status', profile.status || '—'],
        ['Statement generated', formatExportGeneratedDate()],
        ...(isBounded ? period : []),
      ],
    },
    {
      heading: 'Balances & summary',
      rows: [
        ['Metric', 'Value'],
        ['Total (TZS)', money(balance.total_amount)],
        ['Used / current (TZS)', money(balance.used_amount)],
        ['Available (TZS)', money(balance.available_amount)],
        [inPeriod('Transactions (count)'), transactions.length],
        [inPeriod('Expenses (count)'), expenses.length],
        [inPeriod('Stock orders (count)'), orders.length],
        [inPeriod('Expenses total (TZS)'), money(totals.amount)],
        [inPeriod('Expenses paid (TZS)'), money(totals.paid)],
        [inPeriod('Expenses unpaid (TZS)'), money(totals.unpaid)],
        [inPeriod('Expenses overpaid (TZS)'), money(totals.overpaid)],
      ],
    },
    buildExpensesSection(expenses),
    ...buildSupplierMovementSections({
      transactions,
      orders,
      history: within(balance.balance_history, ['date', 'created_at', 'updated_at']),
      topups: within(balance.bank_topups, ['created_at', 'updated_at', 'date']),
      transfersOut: within(balance.out_transfered_balance, TRANSFER_DATES),
      transfersIn: within(balance.in_transfered_balance, TRANSFER_DATES),
    }),
  ];
}

/** Shows an unknown amount as "—", not as 0. */
function money(amount: number | null): ReportCell {
  return amount === null ? '—' : amountCell(formatMoney(amount), amount);
}

/** Skips expenses without an amount above 0. */
function totalsOf(expenses: readonly JsonRecord[]) {
  const totals = { amount: 0, paid: 0, unpaid: 0, overpaid: 0 };
  for (const expense of expenses) {
    const { amount, paid, unpaid, overpaid } = readExpensePaymentTotals(expense);
    if (!amount || amount <= 0) continue;
    totals.amount += amount;
    totals.paid += paid;
    totals.unpaid += unpaid;
    totals.overpaid += overpaid;
  }
  return totals;
}
