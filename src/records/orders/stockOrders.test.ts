import { calendarDaysBetween, summarizeDebtAgeBuckets } from './orderAges';
import { proposeOrdersWithinBudget, proposeSuggestedPaymentPlan } from './orderBudget';
import { parseSupplierStockOrderPage, supplierStockOrdersPath } from './orderPages';
import {
  formatSupplierOrderPayLabel,
  isSupplierOrderPayable,
  mergeSupplierOrderPages,
  readOrderUnpaidTzs,
} from './stockOrders';

it.each([
  [{ unpaid_amount: 0, total_order_price: 900 }, 0],
  [{ unpaid_amount: '', total_order_price: 900 }, 0],
  [{ unpaid_amount: -5, total_order_price: '900', paid_amount: 100 }, 800],
  [{ unpaid_amount: 'abc', totalOrderPrice: 900, paid_amount: 'abc' }, 900],
  [{ total_order_price: 900, paid_amount: 1000 }, 0],
  [{ unpaid_amount: '1250.50' }, 1251],
  [{}, 0],
])('reads what %j still owes', (order, unpaid) => {
  expect(readOrderUnpaidTzs(order)).toBe(unpaid);
});

it('never counts a paid order as debt, whatever its amounts say', () => {
  expect(isSupplierOrderPayable({ payment_status: ' PAID ', unpaid_amount: 100 })).toBe(false);
});

it('names an order without a number by its id', () => {
  const order = { id: '3f2a9c1e-77', order_date: '2024-05-02', order_person_name: 'Example Transport' };
  expect(formatSupplierOrderPayLabel({ ...order, order_type: 'stock' })).toBe(
    '#3f2a9c1e · 2024-05-02 · Example Transport · stock',
  );
});

it('groups debt by the age of its papers, not by when it was entered', () => {
  const dates = ['2026-06-01', '2026-05-31', '2026-03-03', '2026-03-02', '2027-01-01', '01/02/2026'];
  const orders = dates.map((invoice_date, id) => ({ id, invoice_date, unpaid_amount: 10, created_at: '2026-01-01' }));
  const counts = summarizeDebtAgeBuckets(orders, '2026-07-01').map(({ id, count }) => [id, count]);
  expect(Object.fromEntries(counts)).toEqual({
    '0_30': 2,
    '31_60': 1,
    '61_90': 0,
    '91_120': 1,
    '121_plus': 1,
    undated: 1,
  });
  expect(calendarDaysBetween('2026-13-45', '2026-07-01')).toBeNull();
});

it('asks for one supplier, whatever stands in its id, and reads both sorts of pages', () => {
  expect(supplierStockOrdersPath('a b/c', { scope: 'paid', search: ' cement ' })).toBe(
    '/stock-orders/suppliers/a%20b%2Fc?limit=50&offset=0&paid=1&search=cement',
  );
  expect(parseSupplierStockOrderPage([{}, {}], 2).hasMore).toBe(true);
  expect(parseSupplierStockOrderPage({ items: [{}], offset: 50, total: 120 }).hasMore).toBe(true);
  expect(parseSupplierStockOrderPage({ items: [{}], total: 120, has_more: false }).hasMore).toBe(false);
  expect(mergeSupplierOrderPages([{ id: 1 }], [{ id: 1 }, { id: 2 }, { id: 2 }, {}])).toEqual([{ id: 1 }, { id: 2 }]);
});

const DEBTS = [
  { id: 'C', order_date: '2026-03-01', unpaid_amount: 100, order_person_name: 'X' },
  { id: 'A', order_date: '2026-01-01', unpaid_amount: 300, order_person_name: 'Y' },
  { id: 'B', order_date: '2026-02-01', unpaid_amount: 500, order_person_name: 'X' },
];

it.each([
  [700, {}, 'none', [['A', 300]], 400],
  [
    700,
    { allowPartialLast: true },
    'none',
    [
      ['A', 300],
      ['B', 400],
    ],
    0,
  ],
  [200, {}, 'no_fit', [], 200],
  [0, {}, 'budget_zero', [], 0],
  [700, { excludeOrderIds: ['A', 'B', 'C'] }, 'no_outstanding', [], 700],
  [
    700,
    { registrationName: 'x ' },
    'none',
    [
      ['B', 500],
      ['C', 100],
    ],
    100,
  ],
])('spends %d on the oldest debt first (%j)', (budget, options, reason, lines, unused) => {
  const proposal = proposeOrdersWithinBudget(DEBTS, budget, options);
  expect(proposal.lines.map(({ orderId, proposed }) => [orderId, proposed])).toEqual(lines);
  expect([proposal.emptyReason, proposal.unusedBudget]).toEqual([reason, unused]);
});

it('tells what each registration name would get, the one of the oldest order first', () => {
  const { byRegistration } = proposeSuggestedPaymentPlan(DEBTS, 900);
  expect(byRegistration).toEqual([
    { name: 'Y', proposed: 300, orderCount: 1, outstanding: 300 },
    { name: 'X', proposed: 600, orderCount: 2, outstanding: 600 },
  ]);
});
