import { fireEvent, render, screen } from '@testing-library/react-native';

import { OpenListContext } from '@/resource-list/engine/useOpenList';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { setHasCalendar } from '../../../test/platform/datePicker';
import { answerRequests } from '../../../test/platform/httpTransport';
import { DateFilterBar } from './DateFilterBar';

beforeAll(() => jest.useFakeTimers());
afterEach(() => {
  closeTestLists();
  setHasCalendar(true);
});

const ROWS = [
  { id: 1, date: '2026-03-01' },
  { id: 2, date: '2026-03-05' },
];

it('filters by whole days alone, and by no range that ends before it starts', async () => {
  setHasCalendar(false);
  answerRequests(() => ({ data: { data: ROWS } }));
  const list = openTestList({ endpoint: '/transactions' });
  await jest.advanceTimersByTimeAsync(1000);
  render(
    <OpenListContext value={list}>
      <DateFilterBar />
    </OpenListContext>,
  );
  fireEvent.press(screen.getByText('Custom'));
  await screen.findByPlaceholderText('All past');
  const type = (field: string, text: string) => {
    fireEvent.changeText(screen.getByPlaceholderText(field), text);
    return list
      .rows('visible')
      .map(({ id }) => id)
      .sort();
  };
  expect(type('All past', '2026-03-0')).toEqual([1, 2]);
  expect(type('All past', '2026-03-02')).toEqual([2]);
  expect(type('Through today', '2026-03-01')).toEqual([1, 2]);
  screen.getByText(/^Start date must be on or before end date/);
  fireEvent.press(screen.getByText('Clear range'));
  expect(screen.queryByText(/^Start date/)).toBeNull();
});
