/*
 * Checks instants around midnight in Tanzania, which is 21:00 UTC, including one that moves into
 * the next year.
 */
import { businessDay, formatBusinessTime } from './businessTime';

it.each([
  ['2026-09-04T21:05:00Z', '2026-09-05', '00:05'],
  ['2026-12-31T20:59:59Z', '2026-12-31', '23:59'],
  ['2026-12-31T21:00:00Z', '2027-01-01', '00:00'],
])('reads %s on the company clock', (iso, day, clock) => {
  const at = new Date(iso);
  expect([businessDay(at), formatBusinessTime(at)]).toEqual([day, clock]);
});
