import { presentTimelineEvent } from './timeline';
import { formatTimelineWhen } from './timelineClock';

it.each([
  ['2026-03-05', '5 Mar 2026'],
  ['2026-03-05 10:00:00', '5 Mar 2026, 13:00'],
  ['2026-03-05T10:00:00.123456Z', '5 Mar 2026, 13:00'],
  ['2026-03-05T10:00:00+0300', '5 Mar 2026, 10:00'],
  ['2026-03-05T21:05:00Z', '6 Mar 2026, 00:05'],
  ['2026-03-05T00:00:00+03:00', '5 Mar 2026'],
  ['Thu Mar 05 2026 00:00:00 GMT+0000 (Coordinated Universal Time)', '5 Mar 2026'],
  [new Date('2026-09-04T21:00:00Z'), '5 Sep 2026, 00:00'],
  ['no timestamp', ''],
  ['soon', ''],
  [null, ''],
])('writes %s by the clock in Dar es Salaam', (value, text) => {
  expect(formatTimelineWhen(value)).toBe(text);
});

it.each([
  [
    { kind: 'border', borderName: 'Tunduma', at: '2026-03-05T08:30:00Z', quality: 'RECORDED' },
    'Border · Tunduma · 5 Mar 2026, 11:30 · Confirmed',
  ],
  [{ kind: 'arrival', at: '2026-03-05T08:30:00Z', quality: 'missing' }, 'Arrival · Not recorded'],
  [
    { kind: 'loading', at: '2026-03-05T22:00:00Z', dateOnly: true, qualityLabel: 'Estimated' },
    'Loading cargo · 5 Mar 2026 · Estimated',
  ],
  [{ line: 'Loading · Thu Mar 05 2026 10:00 GMT+0300', title: 'Loading' }, 'Loading · Not recorded'],
  [{ line: 'Waiting at the gate', kind: 'arrival' }, 'Waiting at the gate'],
])('puts an event into one line: %j', (event, line) => {
  expect(presentTimelineEvent(event, 0).line).toBe(line);
});

it('keeps for the details what the line does not say', () => {
  const event = { line: 'Arrived', label: 'Arrived', detail: 'estimated', durationFromPrevious: '4 h', routeId: 7 };
  expect(presentTimelineEvent(event, 2)).toEqual({ key: 'tl-2', line: 'Arrived', detail: '4 h · 7' });
});
