import { expenseRowInDateRange, supplierPaySkipLabel } from '@/records/expenses/lists/expenseDates';
import {
  expenseListAmountLine,
  expenseListRouteContextLine,
  resolveExpenseTypeDisplayName,
} from '@/records/expenses/lists/expenseLabels';
import { readMonthlyExpenseTruckPlate } from '@/records/expenses/monthly/monthlyExpenses';
import { supplierDepositGap } from '../suppliers/depositGap';
import {
  expenseOverpaymentTzs,
  filterSupplierExpensesByPayStatus,
  rollupExpenseRowAmounts,
  rollupSupplierExpenseRows,
} from './expenseAmounts';
import { FINANCIAL_EXPORT_LEDGER_ASSIGNMENTS, ledgerCategoryForExpenseTypeName } from './ledgerCategories';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

it.each([
  ['overpaid', { total_amount: '100,000', paid_amount: 120_000 }, 100_000, 120_000, -20_000],
  ['without a total', { unpaid_amount: 500, paid_amount: 300 }, 500, 300, 500],
  ['only overpaid', { unpaid_amount: -5000, paid_amount: 5000 }, 0, 5000, -5000],
  ['partly paid, under other names', { amount: 900, amount_paid: 500, remaining_amount: 400 }, 900, 500, 400],
  ['unpaid, which nobody wrote down', { total_amount: 900, unpaid_amount: null }, 900, 0, 900],
])('works out an expense that is %s', (_case, expense, total, paid, unpaid) => {
  expect(rollupExpenseRowAmounts(expense)).toEqual({ total, paid, unpaid });
});

it('adds up and sorts out the expenses of a supplier', () => {
  const [over, open, empty] = [{ total_amount: 10, paid_amount: 15 }, { total_amount: 20 }, {}];
  expect(rollupSupplierExpenseRows([over, open, empty])).toEqual({ total: 30, paid: 15, unpaid: 15 });
  expect(rollupSupplierExpenseRows([])).toBeNull();
  expect(filterSupplierExpensesByPayStatus([over, open, empty], 'paid')).toEqual([over]);
  expect(filterSupplierExpensesByPayStatus([over, open, empty], 'unpaid')).toEqual([open]);
  expect([over, open].map(expenseOverpaymentTzs)).toEqual([5, 0]);
  expect([supplierDepositGap(500, 800), supplierDepositGap(500, null)]).toEqual([-300, null]);
});

it('describes an expense without ever inventing a fact', () => {
  const types = [{ id: UUID, label: 'Fuel' }];
  expect(resolveExpenseTypeDisplayName({ expense_type: UUID }, types)).toBe('Fuel');
  expect(resolveExpenseTypeDisplayName({ expense_type: UUID })).toBe('Expense');
  expect([{ total_amount: 0 }, { amount: 'half' }, {}].map(expenseListAmountLine)).toEqual(['TZS 0', 'TZS half', '']);
  expect(readMonthlyExpenseTruckPlate({ id: UUID })).toBe('Truck');
  const route = { initial_location: 'Dar', final_location: 'Kigali', route_type: 'going', start_date: '2026-01-05' };
  expect(expenseListRouteContextLine({ start_date: '2025-01-01', route })).toBe(
    'Dar → Kigali · GOING · 📅 2026-01-05 → ?',
  );
  expect(supplierPaySkipLabel({ date: '2026-01-05', type_name: 'Fuel' })).toBe('2026-01-05 · Fuel');
});

it('places an expense by its first readable date', () => {
  const expense = { expense_date: 'soon', date: '2026-03-05', created_at: '2026-05-01' };
  expect(expenseRowInDateRange(expense, '2026-03-01', '2026-03-31')).toBe(true);
  expect(expenseRowInDateRange({}, '2026-03-01')).toBe(false);
});

it.each([
  ['Detention Charges', 'Detection'],
  ['BORDER / TUNDUMA', 'Boarder'],
  ['A/C Labour', 'Spare'],
  ['Oil & Gas', 'Others'],
  [' (/.) ', 'Others'],
])('books "%s" under %s', (type, ledger) => {
  expect(ledgerCategoryForExpenseTypeName(type)).toBe(ledger);
  expect(FINANCIAL_EXPORT_LEDGER_ASSIGNMENTS.size).toBe(545);
});
