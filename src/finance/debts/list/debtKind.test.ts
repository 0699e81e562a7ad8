import { readCardHeader } from '@/resource-list/frame/readCardHeader';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { debtKind } from './debtKind';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('puts the largest debt first, also in dollars or where the sum comes as a text', async () => {
  const debts = [
    { id: 'settled', unpaid_amount: 0, total_amount: 900 },
    { id: 'small', unpaid_amount: 5000 },
    { id: 'large', unpaid_amount: '60,000' },
    { id: 'dollars', unpaid_amount: 0, unpaid_amount_usd: 500 },
  ];
  answerRequests(() => ({ data: { data: debts } }));
  const list = openTestList({ endpoint: '/reports/debtors', kinds: [debtKind] });
  await jest.advanceTimersByTimeAsync(1000);
  expect(list.rows('visible').map(({ id }) => id)).toEqual(['dollars', 'large', 'small', 'settled']);
  expect(readCardHeader(list, list.rows('visible')[0] ?? {}).lines[0]).toMatchObject({ value: 'USD 500' });
});
