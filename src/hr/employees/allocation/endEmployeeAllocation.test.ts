import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { endEmployeeAllocation } from './endEmployeeAllocation';

it('charges trucks and groups up to the day before, but never ends what has not begun', async () => {
  setBuildConfig({ settings: {} });
  const began = { yard: '2026-07-01', office: '2026-11-01' };
  answerRequests(({ url = '' }) => {
    const [id, effectiveFrom] = Object.entries(began).find(([name]) => url.endsWith(name)) ?? [];
    const data = id ? { id, members: [{ employeeId: 'asha', effectiveFrom }] } : { directs: [], groups: [] };
    return { data: { success: true, data } };
  });
  const groups = Object.keys(began).map((id) => ({ id, name: id }));
  await endEmployeeAllocation('token', { id: 'asha', allocationKind: 'both', groups }, '2026-11-01');
  const ends = sentRequests
    .filter(({ method }) => method === 'POST')
    .map(({ url = '', body }) => [url.split('/').slice(-3).join('/'), body]);
  expect(ends).toHaveLength(3);
  expect(Object.fromEntries(ends)).toMatchObject({
    'employee-workspace/asha/end-direct': { effective_to: '2026-10-31' },
    'yard/members/end': { hr_employee_id: 'asha', effective_to: '2026-10-31' },
    'office/members/end': { hr_employee_id: 'asha', effective_to: '2026-11-01' },
  });
});
