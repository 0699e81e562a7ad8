import { buildSupplierExpenseLine, validateSupplierExpense } from './supplierExpenseBody';
import { EMPTY_SUPPLIER_EXPENSE, type SupplierExpenseDraft } from './supplierExpenseDraft';

const id = (digit: number) => `${digit}1111111-1111-4111-8111-111111111111`;
const draft: SupplierExpenseDraft = {
  ...EMPTY_SUPPLIER_EXPENSE,
  route_id: id(1),
  supplier_id: id(2),
  account_id: id(3),
  invoice_id: id(4),
  invoice_credit_amount: '40,000',
  expense_type_id: '5',
  item_number: '3',
  amount: '90,000',
  expense_date: '2026-03-05',
};

it('sends with each kind of bill only what its form shows', () => {
  const on = { routeId: id(1), day: '2026-03-05', key: 'sup-k' };
  const sent = (kind: SupplierExpenseDraft['kind']) => buildSupplierExpenseLine({ ...draft, kind }, on).body;
  const shared = {
    route_id: id(1),
    expense_type_id: '5',
    item_number: 3,
    item_price: 30_000,
    total_amount: 90_000,
    expense_date: '2026-03-05',
    expense_currency: 'tzs',
  };
  expect(sent('supplier')).toEqual({ ...shared, supplier_id: id(2) });
  expect(sent('invoice')).toEqual({
    ...shared,
    supplier_id: id(2),
    account_id: id(3),
    invoice_id: id(4),
    invoice_credit_amount: 40_000,
  });
  expect(sent('customer')).toEqual({ ...shared, invoice_payment_from_customer: true, invoice_id: id(4) });
});

it.each<[string, Partial<SupplierExpenseDraft>, string | undefined]>([
  ['a bill without a route', { route_id: '' }, 'Missing details'],
  ['a month of trucks, which needs none', { route_id: '', mode: 'batch' }, undefined],
  [
    'an invoice bill in batch mode, which needs one',
    { route_id: '', mode: 'batch', kind: 'invoice' },
    'Missing details',
  ],
  ['no supplier', { supplier_id: '' }, 'Supplier'],
  ['no invoice', { kind: 'customer', invoice_id: '' }, 'Invoice'],
  ['more off the invoice than the bill', { kind: 'invoice', invoice_credit_amount: '120,000' }, 'Invoice credit'],
  ['dollars without a rate', { expense_currency: 'usd' }, 'Exchange rate'],
  ['a dollar invoice without a rate', { kind: 'customer', invoice_currency: 'usd' }, 'Exchange rate'],
])('judges %s', (_name, change, title) => {
  expect(validateSupplierExpense({ ...draft, ...change }, null)?.title).toBe(title);
});
