/*
 * Runs two topics through `answerOpsBrief` against replies set per address, and compares the whole
 * text of each answer.
 */
import { answerAddresses } from '../../../../test/platform/httpTransport';
import { answerOpsBrief } from './operationsBrief';

const rows = (data: unknown) => ({ data: { data } });

test('funds pay the oldest orders, and none is passed over for a smaller one', async () => {
  const order = (order_number: string, order_date: string, unpaid_amount: number) => ({
    ...{ order_number, order_date, unpaid_amount },
    supplier: { supplier_name: 'Korvel Tyre' },
  });
  // The orders come unsorted, the balance is text with commas, and the names differ in case. No
  // ids are given, so orders must be matched to the supplier by name.
  answerAddresses({
    '/supplier-balances': rows([{ supplier_name: 'KORVEL TYRE', available_balance: '1,000,000' }]),
    '/stock-orders': rows([
      order('3', '2026-03-03', 100_000),
      order('1', '2026-03-01', 400_000),
      order('2', '2026-03-02', 700_000),
    ]),
  });
  // After order 1, 600,000 is left. Order 2 needs 700,000, so order 3 isn't paid either, although
  // 100,000 would fit.
  expect((await answerOpsBrief('payer', 'pay_fit', 'korvel')).split('\n')).toEqual([
    'KORVEL TYRE',
    'Available balance: TZS 1,000,000',
    'Can pay now: 1 order · TZS 400,000',
    'Balance left after that: TZS 600,000',
    'Unpaid orders on this supplier: 3',
    '• 1 · 2026-03-01 · TZS 400,000',
  ]);
});

test('an instalment of an earlier month is still to be posted', async () => {
  const plan = { expense_name: 'Insurance', monthly_amount: 500_000, installments_posted: 2, installment_count: 5 };
  answerAddresses({
    '/monthly-expense-installment-plans': rows([
      { ...plan, next_post_date: '2020-01-05' },
      { ...plan, status: 'Active', next_post_date: '2999-01-05' },
      { ...plan, status: 'paused' },
    ]),
  });
  // The paused plan drops out, and the one without a status counts as active: 2 × 500,000. Only
  // the plan of 2020 is due.
  expect(await answerOpsBrief('payer', 'installments', 'insurance')).toBe(
    [
      'Installment — insurance',
      'TZS 1,000,000 · 2 active plans',
      'Still to post this month: TZS 500,000 (1)',
      '',
      '• Truck · Insurance · TZS 500,000 · 2/5',
      '• Truck · Insurance · TZS 500,000 · 2/5',
    ].join('\n'),
  );
});
