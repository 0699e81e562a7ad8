import { trackingStayHeadline } from './gpsStay';
import { combineStageInput, formatStageClock } from './stageClock';
import { isPendingNotPostedTodayTrackingRow, trackingRowInDateRange } from './trackingDays';
import {
  readOpenTrackingRowTruckKey,
  readRouteFromToCorridor,
  readRouteRowDateRange,
  readTrackingCustomerName,
  trackingStageFact,
} from './trackingFacts';
import { trackingDriverSearchText } from './trackingSearch';
import { trackingIdleDays } from './trackingSummary';

it.each([
  ['2026-05-03 14:20', '03 May 2026, 14:20 Tanzania'],
  ['2026-03-01T10:20:00.000000Z', '01 Mar 2026, 10:20 Tanzania'],
  ['2026-03-01T00:00', '01 Mar 2026, 00:00 Tanzania'],
  ['2026-03-01 00:00:00', '01 Mar 2026 (Tanzania date)'],
  ['2026-03-01', '01 Mar 2026 (Tanzania date)'],
  ['2026-03-01 24:00', ''],
  ['01/03/2026', ''],
])('shows the stage time %s', (stored, shown) => {
  expect(formatStageClock(stored)).toBe(shown);
});

it('sends a typed stage time only with its day', () => {
  expect([combineStageInput(' 2026-03-01', '07:30 '), combineStageInput('2026-03-01', '')]).toEqual([
    '2026-03-01T07:30',
    '2026-03-01',
  ]);
  expect(combineStageInput('', '07:30')).toBe('');
});

it('reads a tracked route from the row, its records and its summary', () => {
  const row = {
    tracking_summary: {
      client_name: 'Beta',
      driver_name: 'Asha',
      route: 'Dar - Tunduma-Lusaka',
      start_date: '2026-03-01 00:00',
      loading_when: ' ',
      loading_date: 'N/A',
      iddle_time_depart: 2.6,
      iddle_time_offloading: '1',
    },
    truck: { id: 'ABC-12' },
    driver: { name: 'Juma' },
  };
  expect(readTrackingCustomerName(row)).toBe('Beta');
  expect(readRouteFromToCorridor(row)).toBe('Dar → Tunduma → Lusaka');
  expect(readRouteFromToCorridor({ ...row, route: { origin: 'Dar' } })).toBe('Dar → —');
  expect(readRouteRowDateRange(row)).toEqual({ start: '2026-03-01', end: '' });
  expect(readRouteRowDateRange({ tracking_date: '2026-03-05T08:00' })).toEqual({
    start: '2026-03-05',
    end: '2026-03-05',
  });
  expect(trackingStageFact(row.tracking_summary, 'loading_when', 'loading_date')).toBe('N/A');
  expect(trackingDriverSearchText(row)).toBe('asha juma');
  expect(readOpenTrackingRowTruckKey(row)).toBe('abc-12');
  expect([row, {}].map(trackingIdleDays)).toEqual([3, 0]);
});

it.each([
  ['stopped', '', '5 h', 'Tunduma', 'Tunduma — 5 h'],
  ['stopped', '', '5 h', '', ''],
  ['offline', '', '', 'Tunduma', 'Last known: Tunduma — GPS offline'],
  ['offline', 'Silent since noon', '', 'Tunduma', 'Silent since noon'],
  ['moving', 'On its way', '', 'Tunduma', ''],
])('says where a truck stands: %s, "%s"', (gps_stay_status, gps_stay_line, gps_stay_compact, place, headline) => {
  expect(trackingStayHeadline({ gps_stay_status, gps_stay_line, gps_stay_compact }, place)).toBe(headline);
});

it('keeps routes by any of their days', () => {
  const row = { trackingSummary: { loading_date: '2026-03-01', arrive_date: '2026-03-09 10:00' } };
  const isKept = (from: string, to: string) => trackingRowInDateRange(row, from, to);
  expect(isKept('2026-03-05', '2026-03-07')).toBe(false);
  expect(isKept('2026-03-09', '')).toBe(true);
  expect(isKept('2026-03-07', '2026-03-05')).toBe(true);
  expect(trackingRowInDateRange({}, '2026-03-05', '')).toBe(true);
});

it('waits for today of open routes only', () => {
  jest.useFakeTimers({ now: new Date(2026, 2, 5, 9) });
  const isPending = (row: object) => isPendingNotPostedTodayTrackingRow({ ...row });
  expect(isPending({ status: 'closed', route: { status: ' Open ' } })).toBe(true);
  expect(isPending({ status: 'open', tracking_date: '2026-03-05T07:00:00Z' })).toBe(false);
  expect(isPending({ status: 'closed' })).toBe(false);
  jest.useRealTimers();
});
