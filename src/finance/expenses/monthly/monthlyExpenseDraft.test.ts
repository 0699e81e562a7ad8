import { buildMonthlyExpensePostings } from './monthlyExpenseBody';
import {
  createNextMonthlyExpenseDraft,
  EMPTY_MONTHLY_EXPENSE,
  type MonthlyExpenseDraft,
  validateMonthlyExpense,
} from './monthlyExpenseDraft';
import { buildMonthlyExpenseEditBody, buildMonthlyExpenseEditDraft } from './monthlyExpenseEdit';

const payment = {
  ...EMPTY_MONTHLY_EXPENSE.payment,
  intent: 'record_payment',
  sourceId: 's',
  amount: '40,000',
} as const;
const DRAFT: MonthlyExpenseDraft = {
  ...EMPTY_MONTHLY_EXPENSE,
  target: 'multiple_trucks',
  trucks: ['b', 'a', 'c'].map((id) => ({ id, label: id })),
  splitMode: 'split_total',
  month: '3',
  amount: '100,000',
  expense_name: 'Permit',
  expense_date: '2026-03-05',
};

it('splits a total over trucks in the order in which they were picked', () => {
  expect(buildMonthlyExpensePostings(DRAFT, null).map(({ body }) => [body.truck_id, body.amount])).toEqual([
    ['b', 33_334],
    ['a', 33_333],
    ['c', 33_333],
  ]);
});

it.each<[string, Partial<MonthlyExpenseDraft>, readonly string[]]>([
  ['complete', {}, []],
  ['without a month', { month: '13' }, ['month']],
  ['with a part paid for several trucks', { payment }, ['payment_amount']],
  ['with a part paid for one truck', { payment, target: 'truck', truck_id: 'a' }, []],
  [
    'with nothing paid, which would book all of it',
    { payment: { ...payment, amount: '0' }, target: 'truck', truck_id: 'a' },
    ['payment_amount'],
  ],
  ['with less than a shilling for each truck', { amount: '2' }, ['amount']],
  ['with a source that was never chosen', { payment: { ...payment, sourceId: '', amount: '' } }, ['funding_source_id']],
  ['that may be booked on other trucks', { sentTo: 'registration_name' }, ['target']],
])('checks a cost %s', (_case, change, fields) => {
  expect(Object.keys(validateMonthlyExpense({ ...DRAFT, ...change }))).toEqual(fields);
});

it('hides a form without what it said, save how it is paid', () => {
  const hidden = createNextMonthlyExpenseDraft({ ...DRAFT, payment });
  expect(hidden).toEqual({ ...EMPTY_MONTHLY_EXPENSE, splitMode: 'split_total', payment: { ...payment, amount: '' } });
});

it('fills the form of a cost, and says what was emptied', () => {
  const expense = {
    truck_id: 't',
    month: 14,
    amount: '60000',
    supplier: { id: 5 },
    description: 'Old',
    expense_name: 'X',
  };
  const draft = buildMonthlyExpenseEditDraft(expense);
  expect(draft).toMatchObject({ truck_query: 't', month: '1', amount: '60,000', supplier_id: '5' });
  const emptied = buildMonthlyExpenseEditBody({ ...draft, supplier_id: '', description: '' });
  expect(emptied).toMatchObject({ supplier_id: null, amount: 60_000, description: '' });
});
