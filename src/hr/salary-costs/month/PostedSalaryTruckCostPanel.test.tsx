import { fireEvent, render, screen } from '@testing-library/react-native';

import { createSide } from '../../../../review-service/side';
import { openScreen, press, settle, type, WithToken } from '../../../../test/openScreen';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { MonthlyCostBatchPanel } from './MonthlyCostBatchPanel';
import { PostedSalaryTruckCostPanel } from './PostedSalaryTruckCostPanel';

beforeAll(() => jest.useFakeTimers());

const sent = () => sentRequests.flatMap(({ method, body }) => (method === 'GET' ? [] : [body]));

it('confirms the month whose costs are on view, whatever the field says by then', async () => {
  const panel = (token: string) => <PostedSalaryTruckCostPanel token={token} month="2026-08" />;
  await openScreen(<WithToken draw={panel} />, 'Accountant', createSide('live'));
  await type(/^Payroll month/, '2026-0');
  await press('Confirm monthly review');
  expect(sent()).toEqual([{ month: '2026-08' }]);
});

it('approves no month under the figures of another one', async () => {
  const live = createSide('live');
  const awaiting = { status: 'Awaiting approval', preparedBy: 'Asha', submittedBy: 'Asha', approvedBy: '' } as const;
  for (const month of ['2026-08', '2026-09']) {
    live.records.hr.costs.batches.push({ ...awaiting, id: month, month, revision: '', inserted: null });
  }
  const panel = (token: string) => <MonthlyCostBatchPanel token={token} month="2026-08" />;
  const faults = await openScreen(<WithToken draw={panel} />, 'Accountant', live);
  faults.add({ path: '/hr/monthly-cost-batch', fault: { kind: 'status', status: 403 } });
  await type(/^Payroll month/, '2026-09');
  fireEvent.press(screen.getByRole('button', { name: /^3\. Approve/ }));
  await settle();
  expect(sent()).toEqual([]);
});

it('leaves no cost of the month before on screen, even if two of them read the same', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  const rent = (expenseDate: string) => ({ expenseDate, description: 'Rent', amount: 50_000 });
  answerRequests(({ url }) => {
    const excludedPersonal = url.includes('2026-08') ? [rent('2026-08-05'), rent('2026-08-05')] : [rent('2026-09-05')];
    return { data: { data: { monthCosts: { excludedPersonal } } } };
  });
  render(<PostedSalaryTruckCostPanel token="token" month="2026-08" />);
  await settle();
  await type(/^Payroll month/, '2026-09');
  expect(JSON.stringify(screen.toJSON()).match(/Not a truck cost · [\d-]+/g)).toEqual([
    'Not a truck cost · 2026-09-05',
  ]);
});
