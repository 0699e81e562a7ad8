import { currentDialog } from '@/platform/dialogs';

import { answerRequests } from '../../../../test/platform/httpTransport';
import { writeForms } from '../forms/sendTripChange';
import { createTripsDesk } from '../screen/tripsDesk';
import { EMPTY_EXPENSE } from './expenseDraft';
import { openExpenseForm } from './expenseWrites';

beforeAll(() => {
  jest.useFakeTimers();
});

it.each([
  ['Keep editing', 'leg 1', '7,000'],
  ['Discard', 'leg 2', ''],
])('asks before a half-typed expense gives way to one on another leg: %s', async (answer, routeId, price) => {
  answerRequests(() => ({ data: {} }));
  const desk = createTripsDesk('token');
  const close = desk.start();
  await openExpenseForm(desk, 'leg 1');
  writeForms(desk, { newExpense: { ...EMPTY_EXPENSE, price: '7,000' } });
  await openExpenseForm(desk, 'leg 1');

  const opening = openExpenseForm(desk, 'leg 2');
  const dialog = currentDialog();
  dialog?.choices.filter(({ label }) => label === answer).forEach(dialog.answer);
  await opening;
  expect(desk.read().forms).toMatchObject({ newExpenseRouteId: routeId, newExpense: { price } });
  close();
});
