import { currentDialog } from '@/platform/dialogs';

import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { updateTripForms } from '../forms/sendTripChange';
import { createTripsViewModel } from '../screen/tripsViewModel';
import { openNewExpenseForm, saveRouteExpenseEdit, startRouteExpenseEdit } from './expenseFormActions';
import { EMPTY_TRIP_EXPENSE_DRAFT } from './tripExpenseDraft';

beforeAll(() => {
  jest.useFakeTimers();
});

it.each([
  ['Keep editing', 'leg 1', '7,000'],
  ['Discard', 'leg 2', ''],
])('asks before a half-typed expense gives way to one on another leg: %s', async (answer, routeId, price) => {
  answerRequests(() => ({ data: {} }));
  const viewModel = createTripsViewModel('token');
  const close = viewModel.start();
  await openNewExpenseForm(viewModel, 'leg 1');
  updateTripForms(viewModel, { newExpense: { ...EMPTY_TRIP_EXPENSE_DRAFT, price: '7,000' } });
  await openNewExpenseForm(viewModel, 'leg 1');

  const opening = openNewExpenseForm(viewModel, 'leg 2');
  const dialog = currentDialog();
  dialog?.choices.filter(({ label }) => label === answer).forEach(dialog.answer);
  await opening;
  expect(viewModel.read().forms).toMatchObject({ newExpenseRouteId: routeId, newExpense: { price } });
  close();
});

it('asks before a new expense replaces a half-typed correction', async () => {
  answerRequests(() => ({ data: {} }));
  const viewModel = createTripsViewModel('token');
  const close = viewModel.start();
  startRouteExpenseEdit(viewModel, { id: 'e1', item_price: 500 });
  updateTripForms(viewModel, { expenseEdit: { ...viewModel.read().forms.expenseEdit, quantity: '3' } });
  const opening = openNewExpenseForm(viewModel, 'leg 2');
  const dialog = currentDialog();
  dialog?.choices.filter(({ label }) => label === 'Keep editing').forEach(dialog.answer);
  await opening;
  expect(viewModel.read().forms.expenseEdit.quantity).toBe('3');
  close();
});

const PLAIN = { item_price: 500 };
const IN_DOLLARS = { item_price: 500, account_id: 'usd', exchange_rate_tzs_per_usd: 2000, account_book_amount: 0.5 };

it.each([
  [
    'price, after the user has typed another quantity',
    PLAIN,
    { item_price: 700 },
    { quantity: '3' },
    { item_number: 3, item_price: 700, total_amount: 2100 },
  ],
  [
    'price, after the user has typed another exchange rate',
    IN_DOLLARS,
    { item_price: 700, account_book_amount: 0.7 },
    { rate: '1,000', dollars: '1' },
    { account_id: 'usd', exchange_rate_tzs_per_usd: 1000, account_book_amount: 1.4 },
  ],
  [
    'account and rate, after the user has typed another quantity',
    IN_DOLLARS,
    { account_id: 'usd 2', exchange_rate_tzs_per_usd: 1000, account_book_amount: 1 },
    { quantity: '4', dollars: '1' },
    {
      account_id: 'usd 2',
      exchange_rate_tzs_per_usd: 1000,
      account_book_amount: 2,
      item_number: 4,
      item_price: 500,
      total_amount: 2000,
    },
  ],
  [
    'dollar account in place of a supplier, after the user has typed another quantity',
    { item_price: 500, supplier_id: 's' },
    { supplier_id: null, ...IN_DOLLARS },
    { quantity: '4' },
    {
      exchange_rate_tzs_per_usd: 2000,
      account_id: 'usd',
      account_book_amount: 1,
      item_number: 4,
      item_price: 500,
      total_amount: 2000,
    },
  ],
  [
    'supplier in place of a dollar account, after the user has typed another quantity',
    IN_DOLLARS,
    { supplier_id: 's', account_id: null, exchange_rate_tzs_per_usd: null, account_book_amount: null },
    { quantity: '4', dollars: '1' },
    { item_number: 4, item_price: 500, total_amount: 2000 },
  ],
])("keeps a colleague's new %s", async (_case, opened, colleague, typed, sent) => {
  const expense = { id: 'e1', truck_id: 'k1', expense_type_id: 't', expense_date: '2026-03-02', item_number: 2 };
  const accounts = ['usd', 'usd 2'].map((id) => ({ id, currency: 'USD' }));
  answerRequests(({ method, url }) => {
    if (method !== 'GET') return { data: {} };
    return { data: { data: url.includes('/bank-accounts') ? accounts : [{ ...expense, ...opened, ...colleague }] } };
  });
  const viewModel = createTripsViewModel('token');
  const close = viewModel.start();
  await jest.advanceTimersByTimeAsync(60_000);
  startRouteExpenseEdit(viewModel, { ...expense, ...opened });
  updateTripForms(viewModel, { expenseEdit: { ...viewModel.read().forms.expenseEdit, ...typed } });
  const save = async () => {
    void saveRouteExpenseEdit(viewModel, { trip: {}, tripId: 't1', route: {}, routeId: 'r1', expense });
    await jest.advanceTimersByTimeAsync(60_000);
    return sentRequests.flatMap(({ method, body }) => (method === 'PUT' ? [body] : []));
  };
  expect(await save()).toEqual([]);
  expect(viewModel.read().forms.expenseEditErrors.price).toMatch(/changed this to/);
  expect(await save()).toEqual([sent]);
  close();
});
