import { createSide } from '../../../../review-service/side';
import { openScreen, press, type, WithToken } from '../../../../test/openScreen';
import { sentRequests } from '../../../../test/platform/httpTransport';
import { PostedSalaryTruckCostPanel } from './PostedSalaryTruckCostPanel';

beforeAll(() => jest.useFakeTimers());

it('confirms the month whose costs are on view, whatever the field says by then', async () => {
  const panel = (token: string) => <PostedSalaryTruckCostPanel token={token} month="2026-08" />;
  await openScreen(<WithToken draw={panel} />, 'Accountant', createSide('live'));
  await type(/^Month/, '2026-0');
  await press('Confirm monthly review');
  expect(sentRequests.flatMap(({ method, body }) => (method === 'GET' ? [] : [body]))).toEqual([{ month: '2026-08' }]);
});
