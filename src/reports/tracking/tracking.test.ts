import { trackingStageEvents } from './stageEvents';
import { buildTrackingStageSheetRows, buildTrackingSummaryCsvContent, TRACKING_STAGE_CSV_HEADERS } from './stageSheet';
import { exportStageStamp } from './stageStamp';
import { buildTrackingSummaryCsvRow, TRACKING_SUMMARY_CSV_HEADERS } from './summaryRow';
import { stringifyTrackingPhone } from './trackedRoute';
import { buildTrackingReportHtml } from './trackingReportHtml';

const route = {
  route_type: 'going',
  trip: { trip_number: 1204, truck: { plate_number: 'T 123 ABC', trailer: { plate_number: 'T 9 X' } } },
  initial_location: 'Dar es Salaam',
  final_location: 'Lusaka',
  route_status: 'in-progress',
  current_position: { description: 'Near <Mbeya>' },
  stages: [
    { name: 'Offloading', started_at: '2026-01-08T10:00:00Z' },
    { name: 'Loading', started_at: '2026-01-01 07:00:00', completed_at: '2026-01-01' },
    { stage: 'Depature', started_at: '2026-01-04' },
  ],
  tracking_summary: {
    route_type: '',
    driver_phone: '["0754 1", "", "null", 255]',
    border_dates: 'Tunduma arrive 2026-01-05 depart 2026-01-06; Nakonde arrive 2026-01-06',
    offloading_end_date: '2026-01-09',
  },
};

function cellsOf(headers: readonly string[], cells: readonly string[] | undefined) {
  return Object.fromEntries(headers.map((header, column) => [header, cells?.[column]]));
}

it.each([
  ['2026-01-03T08:15:00', '2026-01-03', '2026-01-03T08:15:00'],
  ['2026-01-04 08:15', '2026-01-03', '2026-01-03'],
  [null, '2026-01-03T08:15', '2026-01-03 08:15 Tanzania'],
  [null, '2026-01-03 00:00:00', '2026-01-03'],
  ['2026-01-03T08:15', '', '03 Jan 2026, 08:15 Tanzania'],
  ['about noon', null, 'about noon'],
])('stamps a stage with the clock %p and the date %p', (clock, date, stamp) => {
  expect(exportStageStamp(clock, date)).toBe(stamp);
});

it('counts idle days from the last stage that has a day', () => {
  expect(trackingStageEvents(route).map(({ stage, date, idle }) => [stage, date, idle].join(', '))).toEqual([
    'Loading start, 2026-01-01, —',
    'Loading end, 2026-01-01, 0 days',
    'Departure, 2026-01-04, 3 days',
    'Tunduma arrive, 2026-01-05, 1 day',
    'Tunduma depart, 2026-01-06, 1 day',
    'Nakonde arrive, 2026-01-06, 0 days',
    'Nakonde depart, —, —',
    'Arrive, —, —',
    'Offloading start, 2026-01-08, 2 days',
    'Offloading end, 2026-01-09, 1 day',
  ]);
});

it('puts a truck and its way on one line', () => {
  const [, line] = buildTrackingStageSheetRows([route]);
  expect(line).toHaveLength(TRACKING_STAGE_CSV_HEADERS.length);
  expect(cellsOf(TRACKING_STAGE_CSV_HEADERS, line)).toMatchObject({
    'TRIP NUMBER': '1204',
    'TRUCK NUMBER': 'T 123 ABC',
    'TRAILER NUMBER': 'T 9 X',
    'DRIVER PHONE': '0754 1, 255',
    ROUTE: 'Dar es Salaam - Lusaka',
    'TOTAL ROUTE DAYS': '8 days',
    BORDER: 'Tunduma | Nakonde',
    'BORDER ARRIVE': '2026-01-05 | 2026-01-06',
    'BORDER DEPART': '2026-01-06',
    ARRIVE: '',
    'OFFLOADING END': '2026-01-09',
    STATUS: 'Active',
  });
  const undated = { stages: [{ borders: [{ name: 'Tunduma' }, { name: 'Nakonde' }] }] };
  expect(cellsOf(TRACKING_STAGE_CSV_HEADERS, buildTrackingStageSheetRows([undated])[1])).toMatchObject({
    'TOTAL ROUTE DAYS': '',
    BORDER: 'Tunduma | Nakonde',
    'BORDER ARRIVE': '',
  });
  expect(buildTrackingSummaryCsvContent([]).split('\n')[1]).toMatch(/^"—","No routes match the current filters.",""/);
});

it('counts a route without an end up to today in Tanzania', () => {
  jest.useFakeTimers({ now: new Date('2026-01-11T21:30:00Z') });
  const daysOf = (summary: object) => buildTrackingStageSheetRows([{ trackingSummary: summary }])[1]?.[9];
  expect(daysOf({ loading_date: '2026-01-10' })).toBe('2 days');
  expect(daysOf({ loading_date: '2026-01-10', arrive_date: '2026-01-12', offloading_end_date: '2026-01-09' })).toBe(
    '0 days',
  );
  jest.useRealTimers();
});

it('sums up a route with its borders and all its stages', () => {
  const stage_timeline = [
    { stage: 'Border', side: 'Tunduma', duration_confirmed_ms: 90_000, duration_unverified_ms: 60_000, source: 'GPS' },
  ];
  const borders = [{ name: 'Tunduma', arrive_at: '2026-01-05T09:00', depart_date: '2026-01-06' }];
  const summary = { loading_date: '2026-01-01', depature_date: '2026-01-04', borders };
  const row = { ...route, stages: [{ name: 'Border', borders }], tracking_summary: summary, stage_timeline };
  expect(cellsOf(TRACKING_SUMMARY_CSV_HEADERS, buildTrackingSummaryCsvRow(row, 0))).toMatchObject({
    'ROUTE TYPE': 'going',
    'INVOICE NUMBER': 'N/A',
    'IDDLE TIME DEPART(Days)': '3',
    'BORDER DATES': 'Tunduma arrive 2026-01-05 09:00 Tanzania depart 2026-01-06',
    'TOTAL ROUTE DAYS': '0',
    'ALL STAGE DATES': 'Border · Tunduma · 2m confirmed + 1m unverified · GPS',
  });
  const [, type] = buildTrackingSummaryCsvRow(route, 0);
  expect(type).toBe('');
  expect(buildTrackingSummaryCsvRow(route, 0)[21]).toBe(
    'Offloading 2026-01-08 | Loading 2026-01-01 | Depature 2026-01-04',
  );
});

it('prints long waits so that they are seen, and every text as text', () => {
  const filters = { title: 'A & B', customer: 'All', generated: '2026-01-11', routeTypes: 'All types' };
  const html = buildTrackingReportHtml({ ...filters, items: [route] });
  expect(html).toContain('Customer: All · Generated 2026-01-11 · All types · 1 truck · Landscape');
  expect(html.match(/class="long">[^<]*/g)).toEqual(['class="long">3 days']);
  expect(html).toContain('Near &lt;Mbeya&gt;');
  expect(buildTrackingReportHtml({ ...filters, items: [] })).toContain('No routes match the current filters.');
});

it.each([
  [',, 0754 1', '0754 1'],
  ['[0754', '[0754'],
  [['0754', null, 'NULL'], '0754'],
  [754, '754'],
  [null, ''],
])('reads the phone %p', (value, phone) => {
  expect(stringifyTrackingPhone(value)).toBe(phone);
});
