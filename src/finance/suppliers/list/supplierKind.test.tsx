import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { supplierKind } from './supplierKind';
import { supplierRollupSlice } from './supplierRollupSlice';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('loads the sums of all suppliers, and never takes a failed read for zero', async () => {
  answerRequests(({ url }) => {
    if (url.includes('by-supplier')) return { status: 500, data: {} };
    return { data: { data: url.includes('rollup') ? { total: '1,500', unpaid: 500.4 } : [{ id: 's' }] } };
  });
  const list = openTestList({ endpoint: '/suppliers', kinds: [supplierKind] });
  await jest.advanceTimersByTimeAsync(60_000);
  expect(list.read(supplierRollupSlice)).toEqual({
    supplierModuleRollup: { status: 'ready', value: { total: 1500, paid: 0, unpaid: 500 } },
    supplierExpenseRollups: { status: 'failed', message: expect.any(String) },
  });
});
