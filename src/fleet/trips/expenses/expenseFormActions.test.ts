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

it("puts other amounts over a colleague's only after it has shown them", async () => {
  const expense = { id: 'e1', truck_id: 'k1', expense_type_id: 't', expense_date: '2026-03-02', item_number: 2 };
  answerRequests(({ method }) => ({ data: method === 'GET' ? { data: [{ ...expense, item_price: 700 }] } : {} }));
  const viewModel = createTripsViewModel('token');
  const close = viewModel.start();
  startRouteExpenseEdit(viewModel, { ...expense, item_price: 500 });
  updateTripForms(viewModel, { expenseEdit: { ...viewModel.read().forms.expenseEdit, quantity: '3' } });
  const save = async () => {
    void saveRouteExpenseEdit(viewModel, { trip: {}, tripId: 't1', route: {}, routeId: 'r1', expense });
    await jest.advanceTimersByTimeAsync(60_000);
    return sentRequests.flatMap(({ method, body }) => (method === 'PUT' ? [body] : []));
  };
  expect(await save()).toEqual([]);
  expect(viewModel.read().forms.expenseEditErrors.price).toMatch(/changed this to .*700/);
  expect(await save()).toEqual([{ item_number: 3, item_price: 700, total_amount: 2100 }]);
  close();
});
