import { isJsonRecord } from '@/core/json/jsonRecord';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { readCostGroup } from './costGroups';
import { type GroupEntries, keptWithOldShare, openedGroupSelection, saveComplaint } from './groupEntries';
import { saveOpenedGroup } from './saveGroup';

beforeEach(() => setBuildConfig({ settings: {} }));

const person = (employeeId: string, employeePercent: number | null = null) => ({
  employeeId,
  employeeName: employeeId,
  employeeCode: '',
  employeePercent,
  effectiveFrom: '2026-03-01',
});
const stored = () => ({
  id: 'g',
  name: 'Yard',
  method: 'fixed',
  effectiveFrom: '2026-03-01',
  trucks: [{ truckId: 't1' }, { truckId: 't2' }],
  members: [person('Asha'), person('Juma')],
});

/** A server that does what it is told, and loses the answers that `isLost` names. */
function serve(isLost: (path: string) => boolean = () => false) {
  const group = stored();
  answerRequests(({ method, url = '', body }) => {
    const sent = isJsonRecord(body) ? body : {};
    const id = String(sent.hr_employee_id);
    if (method === 'POST') {
      if (url.endsWith('/end')) group.members = group.members.filter(({ employeeId }) => employeeId !== id);
      else if (url.endsWith('/members')) group.members.push(person(id, Number(sent.employee_percent) || null));
      else if (url.endsWith('/name')) group.name = String(sent.name);
      if (isLost(url)) return new TransportFailure('ERR_NETWORK', 'Network Error');
    }
    return { data: { success: true, data: group } };
  });
  return group;
}

const writes = () => sentRequests.filter(({ method }) => method === 'POST').map(({ url = '' }) => url.split('/').pop());
const opened = readCostGroup(stored());
const entriesWith = (names: readonly string[], part: Partial<GroupEntries> = {}): GroupEntries => ({
  ...openedGroupSelection(opened),
  employees: names.map((id) => ({ id, label: id, code: '', sharePercent: '' })),
  ...part,
});

it('sends only what the user has changed, and leaves whom a colleague has added', async () => {
  const group = serve();
  group.members.push(person('Neema'));
  const entries = entriesWith(['Juma'], { name: 'Night yard' });
  expect(saveComplaint(entries, opened)).toBeNull();
  const saved = await saveOpenedGroup('token', opened, entries);
  expect([saved.name, saved.members.map(({ employeeId }) => employeeId)]).toEqual(['Night yard', ['Juma', 'Neema']]);
  expect(writes()).toEqual(['end', 'name']);
});

it('moves the day of a group with the trucks that a colleague has given it meanwhile', async () => {
  serve().trucks.push({ truckId: 't3' });
  await saveOpenedGroup('token', opened, entriesWith(['Asha', 'Juma'], { effectiveOn: '2026-04-01' }));
  const split = sentRequests.find(({ url }) => url?.endsWith('/split'))?.body;
  expect(split).toMatchObject({
    effective_on: '2026-04-01',
    trucks: ['t1', 't2', 't3'].map((id) => ({ truck_id: id })),
  });
});

it('puts somebody in once though the answer is lost, and goes on from there after a failure', async () => {
  let isBroken = true;
  const group = serve((url) => url.endsWith('/members') || (url.endsWith('/name') && isBroken));
  const amounts = { 'Neema t1': '100', 'Neema t2': '0' };
  const entries = entriesWith(['Asha', 'Juma', 'Neema'], { name: 'Night yard', amounts });
  await expect(saveOpenedGroup('token', opened, entries)).rejects.toThrow();
  isBroken = false;
  await saveOpenedGroup('token', opened, entries);
  expect(group.members.map(({ employeeId }) => employeeId)).toEqual(['Asha', 'Juma', 'Neema']);
  expect(writes().filter((write) => write === 'members')).toHaveLength(1);
});

it('asks for amounts of newcomers only, and names whose new share was not sent', () => {
  expect(saveComplaint(entriesWith(['Asha', 'Neema']), opened)).toMatch(/^The split is not ready/);
  expect(saveComplaint(entriesWith(['Asha'], { name: 'N' }), opened)).toMatch(/^Enter a group name/);
  const entries = entriesWith(['Asha', 'Juma']);
  const typed = { ...entries, employees: entries.employees.map((one) => ({ ...one, sharePercent: '40' })) };
  const now = readCostGroup({ ...stored(), members: [person('Asha', 40), person('Juma')] });
  expect(keptWithOldShare(typed, opened, now)).toEqual(['Juma']);
});
