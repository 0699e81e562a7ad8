import { businessDay } from '@/core/time/businessTime';
import { formatLocalYmd } from '@/core/time/deviceDay';

import { commitPickedDate, getInitialCalendarDate } from './pickedDate';

it('opens the calendar on the day of the field, else today', () => {
  const today = businessDay();
  const days = ['2024-05-09', '2024-02-31', '', 'tomorrow', '2024-00-10'].map((value) =>
    formatLocalYmd(getInitialCalendarDate(value)),
  );
  expect(days).toEqual(['2024-05-09', '2024-03-02', today, today, today]);
});

it.each([
  ['2024-05-01', '2024-06-01', false, '2024-05-01'],
  ['next week', '2024-06-01', false, '2024-06-01'],
  ['', '2024-6-1', true, null],
  ['  ', '', true, ''],
  ['', '', false, 'as before'],
])('commits typed %j and picked %j (may be empty: %j) as %j', (typed, picked, allowEmpty, committed) => {
  expect(commitPickedDate(typed, picked, allowEmpty, 'as before')).toBe(committed);
});
