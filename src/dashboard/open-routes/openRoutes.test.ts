/*
 * Checks the open routes from raw records to exported cells: status and type, the figures, the
 * matching of trackers, and the joined rows with their search. The records are small literals in
 * the shapes the readers accept, and the clock is fixed, so the online and offline texts don't
 * depend on when the tests run.
 */
import type { LiveVehicle } from '@/records/gps/liveVehicle';

import { NO_OPERATIONAL_COUNTS } from '../load/dashboardData';
import { formatLiveGpsLine, pickLiveVehiclesForTruck } from './liveVehicles';
import { buildOpenRouteRows, getOpenRouteCounts } from './openRouteRows';
import { dashboardRouteOpenBucket, readOpenRouteType } from './openRouteStatus';
import { openRoutesExportTable, searchOpenRoutes } from './openRoutesExport';

/**
 * The default unit reported ten minutes before this and counts as online. The one that reported at
 * 10:00 is two hours old and offline.
 */
const NOW = Date.parse('2026-09-05T12:00:00Z');
const going = { status: 'open', route_type: 'going' };

/**
 * Later fields win, so passing an undefined locationLabel really removes the default place.
 */
const unit = (name: string, fields: Partial<LiveVehicle> = {}): LiveVehicle => ({
  id: 1,
  name,
  status: 'online',
  locationLabel: 'Morogoro',
  lastUpdate: '2026-09-05T11:50:00Z',
  ...fields,
});

// The underscore matters: "NOT_COMPLETED" is open, but "Not completed" has a blank there and falls
// through to "completed".
it.each([
  ['in_progress', 'open'],
  ['not_started', 'open'],
  ['NOT_COMPLETED', 'open'],
  ['Not completed', 'closed'],
  ['Completed', 'closed'],
  ['pending', 'other'],
  ['', 'other'],
])('takes a route that is "%s" for %s', (status, bucket) => {
  expect(dashboardRouteOpenBucket(status)).toBe(bucket);
});

// The first row has a blank status and takes the one from its trip. The second has its type only
// in the tracking summary.
it.each([
  [{ status: ' ', trip: { status: 'open' }, route_type: 'Returning' }, 'return'],
  [{ current_stage: 'ongoing', trackingSummary: { route_type: 'GOING' } }, 'going'],
  [{ status: 'open', route_type: 'other' }, null],
  [{ status: 3, route_type: 'going' }, null],
])('finds status and type where they stand: %j', (row, type) => {
  expect(readOpenRouteType(row)).toBe(type);
});

// The cases keep null and 0 apart: null is unknown, 0 is counted. In the last one, the number 1 as
// id and the text "1" as uuid are the same route.
it.each([
  ['nothing loaded', {}, null, [null, null, null]],
  ['loaded, and none is open', {}, [], [0, 0, 0]],
  ['none is open, though the server counts some', { openRoutes: 5 }, [], [null, null, null]],
  ['one count of the server', { openGoing: 7 }, [{ id: 1, status: 'open', route_type: 'service' }], [7, 0, 1]],
  ['one count, and no rows yet', { openGoing: 7 }, null, [7, null, null]],
  [
    'a route that comes twice',
    {},
    [
      { id: 1, ...going },
      { uuid: '1', ...going },
    ],
    [1, 0, 0],
  ],
])('says how many routes are open: %s', (_case, counts, rows, expected) => {
  const figures = getOpenRouteCounts({ ...NO_OPERATIONAL_COUNTS, ...counts }, rows);
  expect([figures.going, figures.return, figures.service]).toEqual(expected);
});

describe('the trackers of a truck', () => {
  // Two plates that are equally close give no match, because either could be the wrong truck. "T
  // 12 AB" has only five letters and digits, fewer than the seven that a guess needs.
  it.each([
    ['written another way, or with more behind it', 'T-123 abc', ['T 123 ABC (KENWORTH)'], 1],
    ['one letter off', 'T 123 ABC', ['T 123 ABD', 'T 999 XYZ'], 1],
    ['one letter off from two', 'T 123 ABC', ['T 123 ABD', 'T 123 ABE'], 0],
    ['too short to guess', 'T 12 AB', ['T 12 AC'], 0],
    ['none', '-', ['T 123 ABC'], 0],
  ])('%s', (_case, plate, names, found) => {
    expect(
      pickLiveVehiclesForTruck(
        plate,
        names.map((name) => unit(name)),
      ),
    ).toHaveLength(found);
  });

  it('gives one line for each provider, Navirec first', () => {
    // Four units give two lines. The second Navirec unit is dropped because the first in the list
    // wins, even with an older report. The last unit has neither a place nor coordinates. The
    // Wialon unit has a blank place and falls back to its coordinates.
    const units = [
      unit('T 123 ABC', { provider_name: 'Wialon', locationLabel: ' ', latitude: -6.8, longitude: 39.25 }),
      unit('T 123 ABC', { provider_name: 'NAVIREC EU', lastUpdate: '2026-09-05T10:00:00Z' }),
      unit('T 123 ABC', { provider_name: 'navirec', locationLabel: 'Iringa' }),
      unit('T 123 ABC', { locationLabel: undefined }),
    ];
    const lines = pickLiveVehiclesForTruck('T 123 ABC', units).map((each) => formatLiveGpsLine(each, NOW));
    expect(lines).toEqual([
      'Live (Navirec): Morogoro · Offline · 2h ago',
      'Live (Tracking unavailable): -6.80000, 39.25000 · Online',
    ]);
  });
});

it('lists the routes of a type with what invoices and trackers know, and finds them by loose text', () => {
  // The routes are out of order on purpose: r1 must come first by truck, and the closed r3 must be
  // missing.
  const tripRouteRows = [
    { id: 'r2', ...going, truck_number: 'T 200 BBB', current_position_name: 'Tunduma' },
    { id: 'r1', ...going, truck_number: 'T 100 AAA', customer_name: 'Beta  Freight' },
    { id: 'r3', status: 'closed', route_type: 'going' },
  ];
  // Each invoice names route r2 in a different way. The first has no number and shows part of its
  // ID, and the other two share a number that must appear once. Route r2 has no customer, so it
  // takes the one from the first invoice.
  const invoices = [
    { id: '12345678-9', route_id: 'r2', customer: { name: 'Kilimo Traders' } },
    { invoice_number: 'HC-1', route: { id: 'r2' } },
    { invoice_number: 'HC-1', trip_route_id: 'r2' },
  ];
  const rows = buildOpenRouteRows({ tripRouteRows, invoices, liveVehicles: [unit('T 200 BBB')] }, 'going', NOW);
  // Skips the header row.
  expect(openRoutesExportTable(rows).slice(1)).toEqual([
    ['T 100 AAA', 'going', 'Beta  Freight', '—', 'Lori T 100 AAA · going · mteja Beta  Freight', '—', '—'],
    [
      'T 200 BBB',
      'going',
      'Kilimo Traders',
      '12345678, HC-1',
      'Lori T 200 BBB · going · mteja Kilimo Traders',
      'Tunduma',
      'Live (GPS): Morogoro · Online',
    ],
  ]);
  const found = (search: string) => searchOpenRoutes(rows, search).map(({ routeId }) => routeId);
  // A blank search keeps both rows. "beta freight" matches despite the double blank in the name,
  // and "t200b" matches the registration without its blanks.
  expect([' ', 'beta freight', 't200b', 'hc-1', 'x'].map(found)).toEqual([['r1', 'r2'], ['r1'], ['r2'], ['r2'], []]);
});
