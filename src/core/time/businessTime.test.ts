import { businessClock, businessDateText, businessDay } from './businessTime';

it.each([
  ['2026-09-04T21:05:00Z', '2026-09-05', '00:05', '5 Sep 2026'],
  ['2026-12-31T20:59:59Z', '2026-12-31', '23:59', '31 Dec 2026'],
  ['2026-12-31T21:00:00Z', '2027-01-01', '00:00', '1 Jan 2027'],
])('reads %s on the company clock', (iso, day, clock, text) => {
  const at = new Date(iso);
  expect([businessDay(at), businessClock(at), businessDateText(at)]).toEqual([day, clock, text]);
});
