import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';

import { closeTestLists, openTestList, type TestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { expenseKind } from '../list/expenseKind';
import {
  closeExpenseComposer,
  getRouteExpenseForm,
  openExpenseComposer,
  routeExpensePostingForm,
} from './routeExpenseForm';
import { saveRouteExpense } from './saveRouteExpense';

const id = (digit: number) => `${digit}1111111-1111-4111-8111-111111111111`;
const GIVEN = {
  id: id(1),
  truck_id: id(8),
  registration_number: 'T 1',
  start_date: '2026-03-01',
  end_date: '2026-03-04',
};
/** The first route belongs to another truck and must not be offered. */
const ROUTES = [
  { ...GIVEN, id: id(3), truck_id: id(9), registration_number: 'T 9', end_date: '2026-03-31' },
  { ...GIVEN, id: id(2), start_date: '2026-03-05', end_date: '2026-03-09' },
];
const TYPED = { expense_type_id: '4', supplier_id: id(5), amount: '120,000', expense_date: '2026-03-02' };
const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const settle = () => jest.advanceTimersByTimeAsync(300_000);

let posted: JsonRecord[] = [];
let corrected: JsonRecord[] = [];

function answer(save: Answer): void {
  answerRequests(({ method, url, body }) => {
    if (method !== 'GET') {
      (method === 'POST' ? posted : corrected).push(isJsonRecord(body) ? body : {});
      return save;
    }
    if (url.endsWith(`/routes/${GIVEN.id}`)) return { data: { data: GIVEN } };
    return { data: { data: url.endsWith('/routes') ? ROUTES : [] } };
  });
}

async function openForRoute(): Promise<TestList> {
  answer(LOST);
  posted = [];
  corrected = [];
  const list = openTestList({ endpoint: '/expenses', kinds: [expenseKind], initialCreateRouteId: GIVEN.id });
  await settle();
  getRouteExpenseForm(list).updateDraft(TYPED);
  return list;
}

function close(choice = 0): string {
  const dialog = currentDialog();
  const pressed = dialog?.choices[choice];
  if (pressed) dialog?.answer(pressed);
  return `${dialog?.title}: ${dialog?.message}`;
}

it('books a cost once when its answer was lost, and says what the books hold', async () => {
  const list = await openForRoute();
  expect(getRouteExpenseForm(list).state.draft).toMatchObject({ route_id: GIVEN.id, truck_query: 'T 1' });
  void saveRouteExpense(list, 'save');
  await jest.advanceTimersByTimeAsync(10);
  // While the expense is being saved, the form can't be closed or opened again.
  openExpenseComposer(list);
  void closeExpenseComposer(list);
  await settle();
  expect(close()).toMatch(/^Not confirmed/);
  expect(getRouteExpenseForm(list).state).toMatchObject({ isOpen: true, draft: TYPED });

  getRouteExpenseForm(list).updateDraft({ amount: '150,000', supplier_id: id(6) });
  const record = { id: 'E1', total_amount: '120000.00', route_id: GIVEN.id, supplier_id: id(5) };
  answer({ data: { data: record } });
  void saveRouteExpense(list, 'save');
  await settle();
  expect(close(1)).toMatch(/^Booked before: .*TZS 120,000/s);
  await settle();
  expect(close()).toMatch(/^Corrected/);
  expect(new Set(posted.map(({ client_request_id }) => client_request_id)).size).toBe(1);
  expect(corrected).toMatchObject([{ total_amount: 150_000, supplier_id: id(6), expense_type_id: '4' }]);
  expect(getRouteExpenseForm(list).state.isOpen).toBe(false);
});

it('asks about a day on another way of the same truck, and posts where the user says', async () => {
  const list = await openForRoute();
  getRouteExpenseForm(list).updateDraft({ expense_date: '2026-03-20' });
  answer({ status: 422, data: { message: 'No.', errors: { route_id: ['Closed.'] } } });
  void saveRouteExpense(list, 'save');
  await settle();
  expect(close()).toMatch(/^Create failed: No\./);
  expect(getRouteExpenseForm(list).state.errors).toEqual({ route_id: 'Closed.' });

  getRouteExpenseForm(list).updateDraft({ expense_date: '2026-03-05' });
  void saveRouteExpense(list, 'save');
  await settle();
  expect(close(1)).toMatch(/^Expense date matches another route: .*\nT 1\n/);
  await settle();
  close();
  expect(posted.map(({ route_id }) => route_id)).toEqual([GIVEN.id, id(2)]);
});

it('has nothing to lose in what the next cost took over', async () => {
  const list = await openForRoute();
  answer({ data: { data: { id: 'E1', total_amount: '120000.00', route_id: GIVEN.id, supplier_id: id(5) } } });
  void saveRouteExpense(list, 'addAnother');
  await settle();
  expect(getRouteExpenseForm(list).state).toMatchObject({ isOpen: true, draft: { route_id: GIVEN.id, amount: '' } });
  expect(routeExpensePostingForm.hasUnsavedChanges(list)).toBe(false);
  getRouteExpenseForm(list).updateDraft({ amount: '5,000' });
  expect(routeExpensePostingForm.hasUnsavedChanges(list)).toBe(true);
});

it('books no route twice if another one was refused', async () => {
  const list = await openForRoute();
  getRouteExpenseForm(list).updateDraft({ allocation: 'multiple_routes', routeIds: [id(1), id(2)] });
  const refusals: Answer[] = [
    { status: 422, data: { message: 'Closed.' } },
    { status: 422, data: { message: 'No.' } },
  ];
  answerRequests(({ method, body }) => {
    if (method === 'GET' || !isJsonRecord(body)) return { data: { data: [] } };
    posted.push(body);
    const refusal = body.route_id === id(2) && refusals.shift();
    return refusal || { data: { data: { ...body, id: 'E1' } } };
  });
  for (const _time of ['refused', 'refused again', 'booked']) {
    void saveRouteExpense(list, 'save');
    await settle();
    close();
  }
  const keysOf = (route: string) =>
    posted.filter(({ route_id }) => route_id === route).map((one) => one.client_request_id);
  expect(new Set(keysOf(id(1))).size).toBe(1);
  expect(keysOf(id(2))).toHaveLength(3);
});
