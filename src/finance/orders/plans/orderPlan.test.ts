import { buildSupplierPlanSummaries, planIsDue, readOrderPaymentPlan } from './orderPlan';
import { calculateOrderInstallmentTerms, parseInstallmentTerms } from './orderSelection';

it.each([
  [
    'works out what the server leaves out',
    {},
    { totalCommitment: 300_000, paidAmount: 100_000, planRemaining: 200_000 },
  ],
  ['takes a total of 0 as the total', { total_commitment: 0 }, { totalCommitment: 0, planRemaining: 0 }],
  ['pays no more than the order owes', { order_unpaid: '150000.00' }, { payableRemaining: 150_000 }],
])('%s', (_case, stated, expected) => {
  const plan = { installment_amount: 100_000, installment_count: 3, installments_paid: 1, order_unpaid: 900_000 };
  expect(readOrderPaymentPlan({ ...plan, ...stated })).toMatchObject(expected);
});

it('lists suppliers with due plans first, and owes nothing on plans that have ended', () => {
  const rows = [
    { supplier_id: 'b', status: 'active', next_payment_date: '2026-03-11', order_unpaid: 900 },
    { supplier_id: 'a', status: 'active', next_payment_date: '2026-03-10T00:00:00Z', order_unpaid: 100 },
    { supplier_id: 'a', status: 'completed', next_payment_date: '2026-01-01', order_unpaid: 50 },
  ].map(readOrderPaymentPlan);
  expect(rows.map((plan) => planIsDue(plan, '2026-03-10'))).toEqual([false, true, false]);
  const lines = buildSupplierPlanSummaries(rows, 'all', '2026-03-10');
  expect(lines.map(({ supplierId, orderUnpaid }) => [supplierId, orderUnpaid])).toEqual([
    ['a', 100],
    ['b', 900],
  ]);
});

it('gives each of several orders instalments of its own, and pays a part that a budget left at once', () => {
  const typed = parseInstallmentTerms({ amount: '5', count: '3' });
  const selection = new Map([
    ['whole', 1_000_000],
    ['part', 400],
  ]);
  expect(calculateOrderInstallmentTerms({ id: 'whole', unpaid_amount: 1_000_000 }, selection, typed)).toEqual({
    amount: 333_334,
    count: 3,
  });
  expect(calculateOrderInstallmentTerms({ id: 'part', unpaid_amount: 900 }, selection, typed)).toEqual({
    amount: 400,
    count: 1,
  });
  expect(
    calculateOrderInstallmentTerms({ id: 'whole', unpaid_amount: 1_000_000 }, new Map([['whole', 1_000_000]]), typed),
  ).toEqual(typed);
});
