import { addCalendarDays } from './calendarDays';

it.each([
  ['2026-02-28', 3, '2026-03-03'],
  ['2026-02-28T10:00', 3, ''],
  ['', 7, ''],
])('adds to %s %i days', (date, days, later) => {
  expect(addCalendarDays(date, days)).toBe(later);
});
