import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { getMonthlyExpenseForm, openMonthlyExpenseForm } from './monthlyExpenseForm';
import { buildRegistrationSplitQuery, loadRegistrationSplitTrucks } from './registrationSplit';
import { submitIndirectExpense } from './saveMonthlyExpense';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const settle = () => jest.advanceTimersByTimeAsync(300_000);

function close(): string {
  const dialog = currentDialog();
  const [ok] = dialog?.choices ?? [];
  if (ok) dialog?.answer(ok);
  return `${dialog?.title}: ${dialog?.message}`;
}

const COST = { amount: '100,000', expense_name: 'Insurance' };

it('never charges the trucks of the company that was chosen before', async () => {
  const posted: JsonRecord[] = [];
  answerRequests(({ method, url, body }) => {
    if (method === 'POST' && isJsonRecord(body)) posted.push(body);
    const company = new URL(url, 'http://api.test').searchParams.get('registration_name_id');
    return { data: { data: company ? [{ id: `truck of ${company}` }] : [] } };
  });
  const list = openTestList({ endpoint: '/monthly-expenses' });
  openMonthlyExpenseForm(list);
  const choose = (id: string) =>
    getMonthlyExpenseForm(list).updateDraft({ ...COST, registration_name_id: id, registration_name_query: id });
  const load = () =>
    loadRegistrationSplitTrucks(list, buildRegistrationSplitQuery(getMonthlyExpenseForm(list).state.draft));
  getMonthlyExpenseForm(list).updateDraft({ target: 'registration_name' });
  choose('A');
  void load();
  await settle();
  choose('B');
  void submitIndirectExpense(list);
  expect(close()).toMatch(/still loading/);
  void load();
  await settle();
  void submitIndirectExpense(list);
  await settle();
  expect(close()).toMatch(/^Success/);
  expect(posted.map(({ truck_ids }) => truck_ids)).toEqual([['truck of B']]);
});

it('charges each truck once when one of them is refused at first', async () => {
  const keys: unknown[] = [];
  let refusesB = true;
  answerRequests(({ method, body }) => {
    if (method !== 'POST' || !isJsonRecord(body)) return { data: { data: [] } };
    keys.push(body.client_request_id);
    const isRefused = refusesB && body.truck_id === 'b';
    return isRefused ? { status: 422, data: { message: 'No.', errors: {} } } : { data: { data: body } };
  });
  const list = openTestList({ endpoint: '/monthly-expenses' });
  openMonthlyExpenseForm(list);
  const trucks = ['a', 'b', 'c'].map((id) => ({ id, label: id }));
  getMonthlyExpenseForm(list).updateDraft({ ...COST, target: 'multiple_trucks', trucks });
  void submitIndirectExpense(list);
  await settle();
  expect(close()).toBe('Create failed: No.');
  refusesB = false;
  void submitIndirectExpense(list);
  await settle();
  expect(close()).toBe('Success: 3 indirect expense(s) created (TZS 100,000 on each truck).');
  expect([keys.length, new Set(keys).size]).toEqual([5, 3]);
});
