import { formatTripRouteDurationLabel } from './tripDuration';

/** Half past midnight on 3 March in Tanzania. */
const NOW = new Date('2026-03-02T21:30:00Z');

it.each([
  ['trip', { start_date: '2026-03-01T22:30:00Z', status: 'open' }, '3 days (open)'],
  ['trip', { start_date: '2026-03-03', status: 'not_complete' }, '1 day (open)'],
  ['trip', { start_date: '', trip_date: '2026-03-01' }, ''],
  ['trip', { start_date: '1 Mar 2026', status: 'open' }, '3 days (open)'],
  ['route', { start_date: '2026-02-01', end_date: '2026-02-03', status: 'closed' }, '3 days'],
  ['route', { start_date: '2026-02-03', end_date: '2026-02-01', trip_status: 'ended' }, '1 day'],
] as const)('counts the days of a %s: %j', (kind, row, label) => {
  expect(formatTripRouteDurationLabel(row, kind, NOW)).toBe(label);
});
