import { groupSupplierExpensesByTruck, groupTruckExpensesBySupplier } from '@/records/expenses/lists/expenseGroups';
import {
  expenseLooksPaidOrLinked,
  presentRouteExpenseFields,
  presentRouteExpenseFunding,
} from '@/records/expenses/lists/expensePresentation';
import { filterExpensesForSearch } from '@/records/expenses/lists/expenseSearch';
import { readExpenseRowTotalTzs } from './expense';
import { isRouteExpenseSupplierPayable, routeExpenseUnpaidBalanceTzs } from './expenseBalance';
import {
  readExpenseRowPayeeLabel,
  readExpenseRowPostedBy,
  readExpenseRowTruck,
  readExpenseRowTypeName,
} from './expenseNames';
import { readExpensePaymentDisplay } from './expensePayment';
import { readExpenseTripRouteLink } from './expenseTripRoute';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';
const route = { customer_name: 'Beta Freight' };
const supplier = { id: 's1', supplier_name: 'Alpha Diesel Ltd' };
const account = { id: 'a1', bank_name: 'CRDB', account_name: 'Fuel float' };
const invoiced = { invoice_id: UUID, invoice_number: 'INV-17', route };

it.each([
  [invoiced, 'Imekatwa kwenye invoice #INV-17', 'Mteja: Beta Freight', 'Invoice #INV-17', 'customer_invoice'],
  [{ invoice_id: UUID }, 'Imelipwa na mteja (invoice)', '', 'Mteja (invoice)', 'customer_invoice'],
  [
    { ...invoiced, supplier },
    'Invoice #INV-17 imekatwa',
    'Supplier: Alpha Diesel Ltd · Mteja: Beta Freight',
    'Inv #INV-17',
    'customer_invoice',
  ],
  [
    { ...invoiced, supplier, description: 'Customer Direct payment' },
    'Imekatwa kwenye invoice #INV-17',
    'Mteja: Beta Freight',
    'Invoice #INV-17',
    'customer_invoice',
  ],
  [{ supplier }, 'Supplier: Alpha Diesel Ltd', '', 'Alpha Diesel Ltd', 'supplier'],
  [{ account }, 'Benki: CRDB - Fuel float', '', 'CRDB - Fuel float', 'bank_account'],
  [{ supplier_name: 'Invoice Tyres' }, 'Supplier: Invoice Tyres', '', 'Invoice Tyres', 'supplier'],
  [{ account_name: 'Invoices' }, 'Benki: Invoices', '', 'Invoices', 'bank_account'],
  [{}, '', '', '', undefined],
])('says who paid expense %#', (expense, primary, secondary, short, meaning) => {
  expect(readExpensePaymentDisplay(expense)).toEqual({ primary, secondary, short });
  expect(presentRouteExpenseFunding(expense)?.meaning).toBe(meaning);
});

it.each([
  ['the unpaid amount counts', { unpaid_amount: '12,500', total_amount: 1 }, 12_500],
  ['also when it is 0', { unpaid_amount: '0', total_amount: 900, paid_amount: 100 }, 0],
  ['totals with commas', { total_amount: '1,200,000', paid_amount: '200,000' }, 1_000_000],
  ['a blank unpaid amount', { unpaid_amount: ' ', amount: 900.4, paid_amount: 100 }, 800],
  ['a total that says no number', { total_amount: 'see receipt' }, 0],
  ['a payment that says no number', { total_amount: 900, paid_amount: 'half' }, 0],
  ['other names', { total: 900, amount_paid: 300 }, 600],
  ['another name for the unpaid amount', { total_amount: 900, remaining_amount: 300 }, 300],
  ['a row that was just paid', { total_amount: 900, unpaid_amount: 0, balance_amount: 900 }, 0],
])('reads what is unpaid: %s', (_case, amounts, balance) => {
  const expense = { supplier_id: 's1', ...amounts };
  expect(routeExpenseUnpaidBalanceTzs(expense)).toBe(balance);
  expect(isRouteExpenseSupplierPayable(expense)).toBe(balance > 0);
});

it('pays nothing that is paid, deducted from an invoice, or linked to nobody', () => {
  const unpaid = { unpaid_amount: 500 };
  const rows = [
    { ...unpaid, supplier, status: 'Paid' },
    { ...unpaid, supplier, payment_status: 'paid' },
    { ...unpaid, invoice_id: 'i1' },
    unpaid,
  ];
  expect(rows.map(isRouteExpenseSupplierPayable)).toEqual([false, false, false, false]);
});

it('reads truck and type from the first field that names them', () => {
  expect(readExpenseRowTruck({ truck_no: 'T 123 ABC', truck: { registration_number: 'T 9' } })).toBe('T 123 ABC');
  expect(readExpenseRowTruck({ registration_number: 4521 })).toBe('4521');
  expect(readExpenseRowTypeName({ expense_type: UUID, expenseType: { type_name: 'Diesel' } })).toBe('Diesel');
  expect(readExpenseRowTypeName({ expense_type: 12, type_name: 'Toll' })).toBe('Toll');
});

it.each([
  [{ added_by_name: 'Staff Alpha', added_by_role_name: 'Accountant' }, 'Staff Alpha (Accountant)'],
  [{ added_by_name: 'Staff Alpha', role_name: 'alpha' }, 'Staff Alpha'],
  [{ addedBy: { first_name: 'Staff', last_name: 'Beta', role_name: 'clerk' } }, 'Staff Beta (clerk)'],
  [{ added_by_name: UUID, added_by_first_name: 'Gamma' }, 'Gamma'],
  [{ added_by_name: UUID }, ''],
])('says who recorded expense %#', (expense, recorder) => {
  expect(readExpenseRowPostedBy(expense)).toBe(recorder);
});

it.each([
  [{ total_amount: '12,500', amount: 900 }, 12_500],
  [{ total_amount: '12,500' }, 12_500],
  [{ total_amount: null, amount: 900 }, 900],
  [{ total: 1500.5 }, 1501],
  [{ amount: 'free' }, 0],
])('totals %j', (expense, total) => {
  expect(readExpenseRowTotalTzs(expense)).toBe(total);
});

it('groups a truck by payee and a supplier by truck, the largest group first', () => {
  const expenses = [
    { truck_no: 'T 2', account, amount: 10 },
    { truck_no: 'T 1', supplier_id: 's1', amount: 20 },
    { truck_no: 'T 1', supplier_id: 's2', amount: 30 },
    { amount: 5 },
  ];
  const shown = (groups: ReturnType<typeof groupTruckExpensesBySupplier>) =>
    groups.map(({ label, count, totalTzs }) => [label, count, totalTzs]);
  expect(shown(groupTruckExpensesBySupplier(expenses))).toEqual([
    ['Supplier', 2, 50],
    ['Bank: CRDB - Fuel float', 1, 10],
    ['No supplier / bank recorded', 1, 5],
  ]);
  expect(shown(groupSupplierExpensesByTruck(expenses))).toEqual([
    ['T 1', 2, 50],
    ['No truck', 1, 5],
    ['T 2', 1, 10],
  ]);
  expect(expenses.map(readExpenseRowPayeeLabel)).toEqual([
    'Bank: CRDB - Fuel float',
    'Supplier: (linked — name loading)',
    'Supplier: (linked — name loading)',
    'Paid to: not recorded',
  ]);
});

it('searches expenses by text and by plate', () => {
  const diesel = { truck_no: 'T 123 ABC', type_name: 'Diesel' };
  const toll = { truck_no: 'T 456 ABC', type_name: 'Toll' };
  const rent = { type_name: 'Rent' };
  const expenses = [diesel, toll, rent];
  const found = (query: string, plate?: string) => filterExpensesForSearch(expenses, query, plate);
  expect(found(' ', ' ')).toBe(expenses);
  expect(found('t-123')).toEqual([diesel]);
  expect(found('-')).toEqual([]);
  expect(found('', 'abc')).toEqual([diesel, toll]);
  expect(found('TOLL', 't456')).toEqual([toll]);
  expect(found('rent', 't')).toEqual([]);
});

it('presents a route expense for its review card', () => {
  const card = presentRouteExpenseFields({
    id: UUID,
    expense_name: 'Night parking',
    itemNumber: 2,
    item_price: '12.50',
    total_amount: '12,500',
    created_at: '2026-09-05T10:00:00Z',
    account,
    narration: 'Tunduma',
    description: 'Night parking',
    receipt: 'https://files.example/1.pdf',
    route_id: 9,
  });
  expect(card).toEqual({
    id: UUID,
    title: 'Night parking',
    quantity: '2',
    unitPrice: '12.5',
    totalAmount: '12500',
    currency: null,
    totalAmountUsd: null,
    expenseDate: '2026-09-05',
    recordedBy: null,
    funding: { label: 'Paid from account: CRDB - Fuel float', meaning: 'bank_account' },
    paymentStatus: null,
    paidAmount: null,
    remainingAmount: null,
    note: 'Tunduma',
    attachmentLabel: 'Receipt',
    attachmentUrl: 'https://files.example/1.pdf',
  });
  expect(presentRouteExpenseFields({ id: 1042 })).toMatchObject({ title: 'Expense', note: null });
});

it('tells expenses that are paid or linked', () => {
  const rows = [{ status: 'Partially Paid' }, { paid: '1,000' }, { invoiceId: 3 }, { status: 'open', paid_amount: 0 }];
  expect(rows.map(expenseLooksPaidOrLinked)).toEqual([true, true, true, false]);
});

it('leads from an expense to its route and trip', () => {
  const nested = { id: 'r1', trip: { id: 't1', status: 'closed' } };
  expect(readExpenseTripRouteLink({ route: nested })).toEqual({ routeId: 'r1', tripId: 't1', tripStatus: 'closed' });
  expect(readExpenseTripRouteLink({ route_id: ' ' })).toEqual({ routeId: null, tripId: null, tripStatus: null });
});
