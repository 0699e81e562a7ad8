import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { debtKind } from './debtKind';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('puts the largest debt first, also where the sum comes as a text', async () => {
  const debts = [
    { id: 'settled', unpaid_amount: 0, total_amount: 900 },
    { id: 'small', unpaid_amount: 5000 },
    { id: 'large', unpaid_amount: '60,000' },
  ];
  answerRequests(() => ({ data: { data: debts } }));
  const list = openTestList({ endpoint: '/reports/debtors', kinds: [debtKind] });
  await jest.advanceTimersByTimeAsync(1000);
  expect(list.rows('visible').map(({ id }) => id)).toEqual(['large', 'small', 'settled']);
});
