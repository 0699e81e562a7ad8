import { buildRouteExpenseLines, validateRouteExpense } from './routeExpenseBody';
import { EMPTY_ROUTE_EXPENSE, type RouteExpenseDraft } from './routeExpenseDraft';

const id = (digit: number) => `${digit}1111111-1111-4111-8111-111111111111`;
const DRAFT: RouteExpenseDraft = {
  ...EMPTY_ROUTE_EXPENSE,
  route_id: id(1),
  truck_filter_id: 'T',
  expense_type_id: '4',
  supplier_id: 'S',
  amount: '90,000',
  expense_date: '2026-03-02',
};
const KNOWN = { knowsTruck: false, invoiceRate: null };
const CUSTOMER: Partial<RouteExpenseDraft> = { postMode: 'customer', invoice_id: id(2), supplier_id: '' };

it.each<[Partial<RouteExpenseDraft>, readonly string[]]>([
  [{}, []],
  [{ supplier_id: '', truck_filter_id: '' }, ['truck_filter_id', 'supplier_id']],
  [{ allocation: 'multiple_routes', route_id: '' }, ['route_id']],
  [{ allocation: 'multiple_routes', amount: '2', routeIds: ['a', 'b', 'c'] }, ['amount']],
  [{ payment: { ...DRAFT.payment, intent: 'record_payment' } }, ['funding_source_id']],
  [{ expense_currency: 'usd' }, ['exchange_rate_tzs_per_usd']],
  [{ ...CUSTOMER, invoice_credit_amount: '90,001' }, ['invoice_credit_amount']],
  // The credit is in dollars and the cost in shillings, so the two amounts can't be compared.
  [{ ...CUSTOMER, invoice_credit_amount: '35', invoice_currency: 'usd' }, ['exchange_rate_tzs_per_usd']],
])('finds what is wrong with %j', (change, fields) => {
  expect(Object.keys(validateRouteExpense({ ...DRAFT, ...change }, KNOWN))).toEqual(fields);
});

it.each<[string, Partial<RouteExpenseDraft['payment']>, readonly unknown[]]>([
  ['a request for all of it', { intent: 'request_payment', amount: '50,000' }, [45_000, 45_000]],
  ['a part that is paid', { intent: 'record_payment', amount: '50,001' }, [25_001, 25_000]],
  ['no payment', {}, [undefined, undefined]],
])('splits a payment like its cost: %s', (_what, payment, amounts) => {
  const lines = buildRouteExpenseLines(
    { ...DRAFT, payment: { ...DRAFT.payment, ...payment } },
    ['C', 'A'],
    ['k1', 'k2'],
  );
  expect(lines.map(({ body }) => body.payment_amount)).toEqual(amounts);
  expect(lines.map(({ key, body }) => [body.route_id, body.total_amount, key])).toEqual([
    ['C', 45_000, 'k1'],
    ['A', 45_000, 'k2'],
  ]);
});

it('asks for a payment at the saved account of its own supplier only', () => {
  const payTo = {
    ...DRAFT.payTo,
    collection: '/suppliers/S/payout-destinations',
    institutionCode: 'CRDB',
    account: '0150',
  };
  const payment = { ...DRAFT.payment, intent: 'request_payment' } as const;
  const destinationFor = (supplier_id: string) =>
    buildRouteExpenseLines({ ...DRAFT, payTo, payment, supplier_id }, ['A'], ['k'])[0]?.body.destination;
  expect(destinationFor('S')).toMatchObject({ account: '0150', recipient_kind: 'supplier' });
  expect(destinationFor('other')).toBeUndefined();
});
