import type { JsonRecord } from '@/core/json/jsonRecord';
import { createGroupMembershipViewModel } from '@/hr/salary-costs/assignment/groupMembershipViewModel';
import { currentDialog } from '@/platform/dialogs';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import type { EmployeeForm } from '../form/employeeForm';
import { createProfilePanel, type ProfilePanelContent } from './profilePanel';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const ok = (data: unknown): Answer => ({ data: { success: true, data } });

beforeEach(() => setBuildConfig({ settings: {} }));

/** Serves two employees. `answers` replaces single replies, by method and path. */
function openPanel(answers: Record<string, (body: JsonRecord) => Answer | Promise<Answer>> = {}) {
  const records: Record<string, JsonRecord> = {
    a: { id: 'a', full_name: 'Asha', phone: '0712 000 001', department: 'Yard' },
    b: { id: 'b', full_name: 'Baraka', phone: '0712 000 002' },
  };
  const salaries: Record<string, JsonRecord> = { a: { payment_schedule: 'monthly' }, b: {} };
  answerRequests(({ method, url, body }) => {
    const path = url.replace(/^.*\/api/, '');
    const own = answers[`${method} ${path}`];
    const sent = typeof body === 'string' ? JSON.parse(body) : (body ?? {});
    if (own) return own(sent);
    const [, id = '', tab] = /employees\/(\w+)\/profile\/(\w+)/.exec(path) ?? [];
    if (tab) return ok(tab === 'salary' ? salaries[id] : records[id]);
    return ok(method === 'POST' && path === '/hr/employees' ? { id: 'new' } : {});
  });
  const line = jest.fn();
  const onEmployeeId = jest.fn();
  const panel = createProfilePanel({ token: 'token', onEmployeeId, onPreview: () => {} }, line);
  const pane = () => panel.store.getState().pane;
  return { panel, pane, line, onEmployeeId, records, salaries };
}

/** Waits until a form is open. */
async function formOf(pane: () => ProfilePanelContent): Promise<EmployeeForm> {
  for (;;) {
    const now = pane();
    const form = now.kind === 'new' ? now.form : now.kind === 'employee' && now.employee.store.getState().form;
    if (form) return form;
    await settled();
  }
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 5));
const writes = () =>
  sentRequests
    .filter(({ method }) => method !== 'GET')
    .map(({ method, url }) => `${method} ${url.replace(/^.*\/api/, '')}`);

it('opens the form on the record of whom it is about, whoever else answers last', async () => {
  let answerLate = (_: Answer) => {};
  const late = new Promise<Answer>((resolve) => {
    answerLate = resolve;
  });
  const { panel, pane } = openPanel({ 'GET /hr/employees/a/profile/employment': () => late });
  panel.open({ id: 'a', isEdited: true });
  panel.open({ id: 'b', isEdited: true });
  await formOf(pane);
  answerLate(ok({ full_name: 'Asha' }));
  await settled();
  expect((await formOf(pane)).store.getState().draft.full_name).toBe('Baraka');
});

it('asks before something typed is lost, and goes along with other tabs only when nothing is', async () => {
  const { panel, pane } = openPanel();
  panel.open({ id: 'a', isEdited: true });
  (await formOf(pane)).type({ phone: '0712 999 999' });
  panel.follow('b');
  panel.startNew();
  await settled();
  const question = currentDialog();
  const [stay] = question?.choices ?? [];
  expect([question?.title, stay?.label]).toEqual(['Unsaved changes', 'Stay']);
  if (stay) question?.answer(stay);
  await settled();
  expect((await formOf(pane)).opened?.id).toBe('a');
  (await formOf(pane)).type({ phone: '0712 000 001' });
  panel.follow('b');
  expect(pane()).toMatchObject({ kind: 'employee', employee: { id: 'b' } });
});

it('sends what was changed here beside what a colleague has changed since', async () => {
  const { panel, pane, records } = openPanel();
  panel.open({ id: 'a', isEdited: true });
  const form = await formOf(pane);
  form.type({ phone: '', employment_status: 'suspended' });
  form.store.setState({ statusOn: '2027-02-03' });
  records.a = { ...records.a, department: 'Workshop' };
  await form.save();
  const put = sentRequests.find(({ method }) => method === 'PUT');
  expect(put?.body).toMatchObject({
    phone: null,
    department: 'Workshop',
    employment_status: 'suspended',
    employment_status_effective_on: '2027-02-03',
  });
  expect(pane()).toMatchObject({
    kind: 'list',
    saved: { id: 'a', note: expect.stringMatching(/2027-02-03 is the date/) },
  });
});

it.each([
  [{ bank_account: '0152 9' }, { bank_name: 'CRDB', bank_account: '0152 9' }, 'CRDB 0152 9 Asha'],
  [{ payout_method: 'cash' }, { bank_name: 'CRDB', bank_account: '0152 1' }, 'cash'],
])('pays no salary to an account that a colleague has replaced with %j', async (correction, paidTo, told) => {
  const { panel, pane, line, records } = openPanel();
  const account = { payout_method: 'bank', bank_name: 'CRDB', bank_account: '0152 1', bank_account_holder: 'Asha' };
  records.a = { ...records.a, ...account };
  panel.open({ id: 'a', isEdited: true });
  const form = await formOf(pane);
  form.type({ bank_account_holder: 'Asha Juma' });
  records.a = { ...records.a, ...correction };
  expect(await form.save()).toBe(false);
  expect(line).toHaveBeenLastCalledWith(expect.stringContaining(`Salary payout method (${told})`), true);
  expect(writes()).toEqual([]);
  await form.save();
  const put = sentRequests.find(({ method }) => method === 'PUT');
  expect(put?.body).toMatchObject({ ...paidTo, bank_account_holder: 'Asha Juma' });
});

it('creates somebody once after a lost answer, and gives the next one another key', async () => {
  const keys: unknown[] = [];
  let isLost = true;
  const { panel, pane } = openPanel({
    'POST /hr/employees': ({ idempotency_key: key }) => {
      keys.push(key);
      return isLost ? LOST : ok({ id: `new ${keys.length}` });
    },
  });
  for (const name of ['Neema', 'Neema']) {
    panel.startNew();
    const form = await formOf(pane);
    form.type({ full_name: name });
    if (isLost) expect(await form.save()).toBe(false);
    isLost = false;
    expect(await form.save()).toBe(true);
  }
  expect(keys.map((key) => keys.indexOf(key))).toEqual([0, 0, 2]);
});

it('says that the employee is there when the salary was refused, and keeps what was typed for it', async () => {
  const refusal = { status: 422, data: { success: false, message: 'This month is closed.' } };
  const { panel, pane, line, onEmployeeId } = openPanel({ 'POST /hr/employees/new/salary': () => refusal });
  panel.startNew();
  const form = await formOf(pane);
  form.type({ full_name: 'Neema' });
  form.typeSalary({ amount: '400,000', date: '2027-01-01', schedule: 'split' });
  await form.save();
  expect(line).toHaveBeenLastCalledWith('The employee was saved, but the salary was not. This month is closed.', true);
  const now = pane();
  if (now.kind !== 'employee') throw new Error('The new employee is not open.');
  expect([now.employee.id, now.employee.store.getState().tab]).toEqual(['new', 'salary']);
  expect(now.employee.salary.store.getState().typed).toMatchObject({ amount: '400,000', date: '2027-01-01' });
  expect(onEmployeeId).toHaveBeenLastCalledWith('new');
});

it('puts somebody into a group once, also from another place after a lost answer', async () => {
  const members: JsonRecord[] = [];
  let isDown = false;
  const { panel, pane, line } = openPanel({
    'GET /hr/salary-cost-groups/g': () => (isDown ? LOST : ok({ id: 'g', name: 'Yard', method: 'equal', members })),
    'POST /hr/salary-cost-groups/g/members': (sent) => {
      members.push({ employeeId: 'a', effectiveFrom: sent.effective_on, employeePercent: sent.employee_percent });
      isDown = true;
      return LOST;
    },
  });
  panel.open({ id: 'a', isEdited: true });
  const form = await formOf(pane);
  const now = pane();
  if (now.kind !== 'employee') throw new Error('Nobody is open.');
  const share = { groupId: 'g', groupName: 'Yard', effectiveOn: '2027-01-01', employeePercent: 40, fixedAmounts: [] };
  now.employee.holdAllocation({ kind: 'group', ...share }, '');
  await form.save();
  expect(line).toHaveBeenLastCalledWith(expect.stringMatching(/^The employee was saved, but the truck or group/), true);

  isDown = false;
  const editor = createGroupMembershipViewModel('token', 'a', { share: '40', effectiveOn: '2027-01-01' }, () => {});
  await editor.open('g');
  expect(await editor.save()).toBe(true);
  expect(members).toHaveLength(1);
});

it('records a salary once, whatever answer of it or of its schedule is lost', async () => {
  let isScheduleLost = true;
  const { panel, pane, line, salaries } = openPanel({
    'POST /hr/employees/a/salary': ({ salary_amount: amount, effective_on: effectiveOn }) => {
      salaries.a = { ...salaries.a, salary_amount: amount, last_recorded_event: { amount, effectiveOn } };
      return LOST;
    },
    'POST /hr/employees/a/salary-schedule': () => (isScheduleLost ? LOST : ok({})),
  });
  panel.open({ id: 'a', tab: 'salary' });
  const now = pane();
  if (now.kind !== 'employee') throw new Error('Nobody is open.');
  const { salary } = now.employee;
  await salary.load();
  salary.type({ amount: '450,000', date: '2027-01-01' });
  expect(await salary.save()).toBe(false);
  expect(line).toHaveBeenLastCalledWith(
    expect.stringMatching(/^Saved TZS 450,000 from 2027-01-01\..*schedule was not/),
    true,
  );
  isScheduleLost = false;
  expect(await salary.save()).toBe(true);
  expect(writes()).toEqual([
    'POST /hr/employees/a/salary',
    'POST /hr/employees/a/salary-schedule',
    'POST /hr/employees/a/salary-schedule',
  ]);
});

it('says whose save has failed once somebody else is open', async () => {
  let refuse = (_: Answer) => {};
  const late = new Promise<Answer>((resolve) => {
    refuse = resolve;
  });
  const { panel, pane, line } = openPanel({ 'POST /hr/employees/a/salary-schedule': () => late });
  panel.open({ id: 'a', tab: 'salary' });
  const now = pane();
  if (now.kind !== 'employee') throw new Error('Nobody is open.');
  await Promise.all([now.employee.load(), now.employee.salary.load()]);
  const saving = now.employee.salary.save();
  panel.open({ id: 'b' });
  refuse({ status: 422, data: { success: false, message: 'This month is closed.' } });
  await saving;
  expect(line).toHaveBeenLastCalledWith('Asha: This month is closed.', true);
});

it('saves a deduction with the schedule that a colleague has chosen meanwhile', async () => {
  const { panel, pane, salaries } = openPanel();
  panel.open({ id: 'a', tab: 'salary' });
  const now = pane();
  if (now.kind !== 'employee') throw new Error('Nobody is open.');
  const { salary } = now.employee;
  await salary.load();
  salary.type({ nssf: '30,000' });
  salaries.a = { payment_schedule: 'split', installment_split: { mode: 'equal' } };
  await salary.save();
  const [sent] = sentRequests.filter(({ method }) => method === 'POST');
  expect(sent?.body).toMatchObject({ payment_schedule: 'split', split_mode: 'equal', nssf: 30_000 });
});

it('saves a custom split only with a first part that the salary can pay', async () => {
  const { panel, pane, line, salaries } = openPanel();
  salaries.a = { salary_amount: 300_000, payment_schedule: 'monthly' };
  panel.open({ id: 'a', tab: 'salary' });
  const now = pane();
  if (now.kind !== 'employee') throw new Error('Nobody is open.');
  const { salary } = now.employee;
  await salary.load();
  salary.type({ schedule: 'split', splitMode: 'custom' });
  await salary.save();
  expect(line).toHaveBeenLastCalledWith(expect.stringMatching(/^Choose an equal split or enter the 15th/), true);
  salary.type({ fifteenth: '1,200,000' });
  await salary.save();
  expect(line).toHaveBeenLastCalledWith('The 15th amount cannot be more than monthly net.', true);
  expect(writes()).toEqual([]);
  salary.type({ fifteenth: '120,000' });
  await salary.save();
  const [sent] = sentRequests.filter(({ method }) => method === 'POST');
  expect(sent?.body).toMatchObject({ split_mode: 'custom', fifteenth_amount: 120_000 });
});
