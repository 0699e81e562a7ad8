import { render, screen } from '@testing-library/react-native';

import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { HeaderParts } from '@/resource-list/frame/HeaderParts';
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

it.each([
  ['tells', '/expenses', 1],
  ["doesn't tell", '/reports/expenses?mode=expense_type_export', 0],
])('%s users in %s why they cannot post expenses', (_does, endpoint, texts) => {
  const list = openTestList({ endpoint, kinds: [expenseKind], role: 'Invoice Submission' });
  render(
    <OpenListContext value={list}>
      <HeaderParts place="quickActions" />
    </OpenListContext>,
  );
  expect(screen.queryAllByText(/^This account cannot create expenses/)).toHaveLength(texts);
});
