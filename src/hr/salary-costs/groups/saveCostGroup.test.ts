import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

import { fastForward } from '../../../../test/fastForward';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import {
  type CostGroupDraft,
  formatAffectedPastMonths,
  openedGroupSelection,
  validateCostGroupDraft,
  validateCostGroupPreview,
} from './costGroupDraft';
import { readCostGroup, type SalaryCostGroup } from './costGroups';
import { createCostGroupsViewModel } from './costGroupsViewModel';
import { fetchUnsavedGroupPreview } from './groupAllocation';
import { saveCostGroupChanges } from './saveCostGroup';

beforeAll(() => jest.useFakeTimers({ now: new Date('2026-10-20T12:00+03:00') }));
beforeEach(() => setBuildConfig({ settings: {} }));

const amounts = (...shillings: readonly number[]) =>
  shillings.map((amount, index) => ({ truckId: `t${index + 1}`, amount }));
const person = (employeeId: string, fixedAmounts = amounts(50, 50), employeePercent: number | null = null) => ({
  employeeId,
  employeeName: employeeId,
  employeeCode: '',
  employeePercent,
  effectiveFrom: '2026-03-01',
  fixedAmounts,
});
const stored = () => ({
  id: 'g',
  name: 'Yard',
  method: 'fixed',
  effectiveFrom: '2026-03-01',
  trucks: [{ truckId: 't1' }, { truckId: 't2' }],
  members: [person('Asha'), person('Juma')],
});

/** A server with one group. `answerTo` can replace the reply to a request. */
function serve(answerTo: (path: string, sent: JsonRecord) => object | undefined = () => undefined) {
  const group = stored();
  answerRequests(({ method, url = '', body }) => {
    const sent = isJsonRecord(body) ? body : {};
    const id = String(sent.hr_employee_id);
    const answer = method === 'POST' ? answerTo(url, sent) : undefined;
    if (method === 'POST' && (!answer || answer instanceof TransportFailure)) {
      if (url.endsWith('/end')) group.members = group.members.filter(({ employeeId }) => employeeId !== id);
      else if (url.endsWith('/members')) {
        const fixed = readRecords(sent.fixed_amounts).map((each) => ({
          truckId: String(each.truck_id),
          amount: Number(each.amount),
        }));
        group.members.push(person(id, fixed, Number(sent.employee_percent) || null));
      } else if (url.endsWith('/name')) group.name = String(sent.name);
      else if (url.endsWith('/split')) {
        group.method = String(sent.method);
        group.effectiveFrom = String(sent.effective_on);
      }
    }
    return answer ?? { data: { success: true, data: group } };
  });
  return group;
}

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const REFUSED = { status: 422, data: { success: false } };
const sent = () =>
  sentRequests
    .filter(({ method }) => method === 'POST')
    .map(({ url = '', body }) => [url.split('/').pop(), isJsonRecord(body) ? body : {}] as const);
const writes = () => sent().map(([write]) => write);
const opened = readCostGroup(stored());
const save = (group: SalaryCostGroup, entries: CostGroupDraft) =>
  fastForward(saveCostGroupChanges('token', group, entries));
const entriesWith = (names: readonly string[], part: Partial<CostGroupDraft> = {}): CostGroupDraft => ({
  ...openedGroupSelection(opened),
  employees: names.map((id) => ({ id, label: id, code: '', sharePercent: '' })),
  ...part,
});

it('takes somebody out from this month on, moves nothing else, and leaves whom a colleague has added', async () => {
  const group = serve();
  group.members.push(person('Neema'));
  const entries = entriesWith(['Juma'], { name: 'Night yard' });
  expect(validateCostGroupDraft(entries, opened)).toBeNull();
  const saved = await save(opened, entries);
  expect([saved.name, saved.members.map(({ employeeId }) => employeeId)]).toEqual(['Night yard', ['Juma', 'Neema']]);
  expect(sent()).toMatchObject([
    ['end', { hr_employee_id: 'Asha', effective_to: '2026-09-30' }],
    ['name', { name: 'Night yard' }],
  ]);
});

it('begins a membership anew for the amounts that were typed for the trucks', async () => {
  serve();
  const trucks = openedGroupSelection(opened).trucks.map((truck) => ({ ...truck, share: '60,000' }));
  await save(opened, entriesWith(['Asha', 'Juma'], { trucks, amounts: { 'Juma t2': '5' } }));
  const begun = (hr_employee_id: string, ...shillings: readonly number[]) => [
    ['end', { hr_employee_id, effective_to: '2026-09-30' }],
    [
      'members',
      {
        hr_employee_id,
        employee_percent: null,
        fixed_amounts: shillings.map((amount, index) => ({ truck_id: `t${index + 1}`, amount })),
        effective_on: '2026-10-01',
      },
    ],
  ];
  expect(sent()).toMatchObject([...begun('Asha', 60_000, 60_000), ...begun('Juma', 60_000, 5)]);
});

it('names whose amounts are missing once a group is split by amounts', async () => {
  const equal = readCostGroup({ ...stored(), method: 'equal', members: [person('Asha', []), person('Juma', [])] });
  const entries: CostGroupDraft = {
    ...openedGroupSelection(equal),
    method: 'fixed',
    amounts: { 'Asha t1': '9', 'Asha t2': '0' },
  };
  expect(validateCostGroupDraft(entries, equal)).toBe('Enter an amount for each truck for Juma. Nothing was saved.');
  expect(validateCostGroupDraft({ ...entries, employees: [] }, equal)).toBeNull();
  // A colleague has added an employee since the editor was opened.
  serve().members.push(person('Neema', []));
  const typed = { ...entries.amounts, 'Juma t1': '9', 'Juma t2': '9' };
  await expect(save(equal, { ...entries, amounts: typed })).rejects.toThrow(/^Neema joined/);
  expect(writes()).toEqual([]);
});

it('puts somebody in once though the answer is lost, and goes on from there after a failure', async () => {
  let isBroken = true;
  const group = serve((path) => (path.endsWith('/members') || (path.endsWith('/name') && isBroken) ? LOST : undefined));
  const entries = entriesWith(['Asha', 'Juma', 'Neema'], { name: 'Night yard' });
  await expect(save(opened, entries)).rejects.toThrow();
  isBroken = false;
  await save(opened, entries);
  expect(group.members.map(({ employeeId }) => employeeId)).toEqual(['Asha', 'Juma', 'Neema']);
  expect(writes().filter((write) => write === 'members')).toHaveLength(1);
});

it.each(['equal', 'percent'])(
  'with the method "%s", a group charges no truck that a colleague has taken out',
  async (method) => {
    const isEqual = method === 'equal';
    const trucks = ['t1', 't2', 't3', 't4'].map((truckId) => ({ truckId, ...(!isEqual && { percent: 20 }) }));
    const group = serve();
    Object.assign(group, { method, trucks, members: [] });
    const viewModel = createCostGroupsViewModel('token');
    await fastForward(viewModel.open('g', 'edit'));
    viewModel.change({ trucks: viewModel.store.getState().entries.trucks.slice(0, 3) });
    Object.assign(group, { trucks: trucks.slice(1) });
    await fastForward(viewModel.save());
    if (!isEqual) {
      // Percentages depend on each other, so the user checks them first.
      expect(viewModel.store.getState().message.text).toContain('changed this meanwhile: t2 20, t3 20, t4 20.');
      expect(writes()).toEqual([]);
      await fastForward(viewModel.save());
    }
    expect(sent()).toMatchObject([['split', { trucks: [{ truck_id: 't2' }, { truck_id: 't3' }] }]]);
  },
);

it('names who is missing after a saving that broke off, and once more to whoever leaves it so', async () => {
  serve((path, { hr_employee_id: id }) => (path.endsWith('/members') && id === 'Neema' ? REFUSED : undefined));
  const viewModel = createCostGroupsViewModel('token');
  const told = () => viewModel.store.getState().message.text;
  await fastForward(viewModel.open('g', 'edit'));
  const entries = entriesWith(['Juma', 'Rehema', 'Neema', 'Zuhura']);
  viewModel.change({
    employees: entries.employees,
    amounts: Object.fromEntries(
      ['Rehema', 'Neema', 'Zuhura'].flatMap((name) => [
        [`${name} t1`, '5'],
        [`${name} t2`, '5'],
      ]),
    ),
  });
  await fastForward(viewModel.save());
  expect(told()).toContain('Not saved: Neema, Zuhura.');
  expect(viewModel.store.getState().unsaved.map(({ id }) => id)).toEqual(['Neema', 'Zuhura']);
  viewModel.cancel();
  expect(told()).toContain('Not saved: Neema, Zuhura.');
});

it('leaves a member in the group whose new share is refused', async () => {
  const group = serve((_, { employee_percent: share }) => (share === 70 ? REFUSED : undefined));
  const entries = entriesWith(['Asha', 'Juma']);
  const employees = entries.employees.map((one) => (one.id === 'Asha' ? { ...one, sharePercent: '70' } : one));
  await expect(save(opened, { ...entries, employees })).rejects.toThrow();
  expect(group.members).toMatchObject([{ employeeId: 'Juma' }, { employeeId: 'Asha', fixedAmounts: amounts(50, 50) }]);
});

it('previews what would be saved, or says what is wrong with it', async () => {
  serve();
  await fastForward(
    fetchUnsavedGroupPreview('token', '2026-10', entriesWith(['Asha', 'Neema'], { amounts: { 'Neema t1': '7' } })),
  );
  expect(sent()[0]?.[1]).toMatchObject({
    members: [
      { hr_employee_id: 'Asha', fixed_amounts: [{ amount: 50 }, { amount: 50 }] },
      { hr_employee_id: 'Neema', fixed_amounts: [{ amount: 7 }, { amount: 50 }] },
    ],
  });
  const { trucks } = openedGroupSelection(opened);
  const shared = trucks.map((truck, index) => ({ ...truck, share: ['70', '50'][index] ?? '' }));
  expect(validateCostGroupPreview(entriesWith(['Asha'], { method: 'percent', trucks: shared }))).toBe(
    'Percentages cannot exceed 100.',
  );
});

it.each([
  ['2026-10-01', ''],
  ['2026-09-30', 'of September 2026'],
  ['2026-07-15', 'from July 2026 to September 2026'],
])('a change on %s changes the costs "%s" too', (day, months) => {
  expect(formatAffectedPastMonths(day)).toBe(months);
});
