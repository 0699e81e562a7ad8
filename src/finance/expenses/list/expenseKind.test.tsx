import { readCardHeader } from '@/resource-list/frame/readCardHeader';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { expenseKind } from './expenseKind';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('names the type of an expense that knows only its id', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(({ url }) => ({
    data: { data: url.endsWith('/expense-types') ? [{ id: 4, type_name: 'Diesel' }] : [] },
  }));
  const list = openTestList({ endpoint: '/expenses', kinds: [expenseKind] });
  const titles = () =>
    [{ expense_type_id: 4 }, { description: 'Tyre', expense_type: 4 }].map((expense) => {
      const { primary, secondary } = readCardHeader(list, expense);
      return [primary, secondary];
    });
  expect(titles()).toEqual([
    ['Expense', ''],
    ['Tyre', ''],
  ]);
  await jest.advanceTimersByTimeAsync(1000);
  expect(titles()).toEqual([
    ['Diesel', ''],
    ['Tyre', 'Type: Diesel'],
  ]);
});
