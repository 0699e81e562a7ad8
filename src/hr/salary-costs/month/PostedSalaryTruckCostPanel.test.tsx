import { fireEvent, screen } from '@testing-library/react-native';

import { createSide } from '../../../../review-service/side';
import { openScreen, press, settle, type, WithToken } from '../../../../test/openScreen';
import { sentRequests } from '../../../../test/platform/httpTransport';
import { MonthlyCostBatchPanel } from './MonthlyCostBatchPanel';
import { PostedSalaryTruckCostPanel } from './PostedSalaryTruckCostPanel';

beforeAll(() => jest.useFakeTimers());

const sent = () => sentRequests.flatMap(({ method, body }) => (method === 'GET' ? [] : [body]));

it('confirms the month whose costs are on view, whatever the field says by then', async () => {
  const panel = (token: string) => <PostedSalaryTruckCostPanel token={token} month="2026-08" />;
  await openScreen(<WithToken draw={panel} />, 'Accountant', createSide('live'));
  await type(/^Month/, '2026-0');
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
