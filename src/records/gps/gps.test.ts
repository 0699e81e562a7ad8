/*
 * Checks the GPS functions against one fixed clock, from the age of a position up to the finished
 * location message. Small builders make a vehicle and its last update, and most tests run a table
 * of such vehicles through functions that depend on each other. Age, labels, marker tone and
 * motion are compared for the same vehicle, so a changed limit or text in one of them shows up
 * here. Matching by plate and the full message come last, since they rest on the parts tested
 * before.
 */
import { acceptFleetPayload, classifyGpsInstant, formatDurationSince, liveFleetMotion } from './freshness';
import {
  formatWialonOnlineOfflineSuffix,
  liveFleetListStatusDetail,
  liveFleetSignalLabel,
  liveGpsPhrase,
  liveMarkerTone,
} from './liveLabels';
import { formatLiveLocationFromVehicle, liveGpsIsFresh } from './liveLocation';
import { type LiveVehicle, parseLiveFleetPayload } from './liveVehicle';
import { pickLiveVehicleForTruck } from './liveVehicleMatch';
import { buildTruckLocationSnapshot, formatTruckLocationMessage } from './truckLocation';

/**
 * Ages are counted back from this instant and it is handed in as `nowMs`, so the results don't
 * depend on the day the tests run.
 */
const NOW = Date.parse('2026-09-05T12:00:00Z');
const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;

/**
 * By default online, on the map and standing still, but without a last update. `fields` is spread
 * last, so `latitude: undefined` takes the default away instead of keeping it.
 */
function vehicle(name: string, fields: Partial<LiveVehicle> = {}): LiveVehicle {
  return { id: 1, name, status: 'online', latitude: -6.8, longitude: 39.2, speed: 0, ...fields };
}
/**
 * A negative age gives a time ahead of the clock: `seen(-SECOND)` lies one second in the future.
 */
const seen = (ageMs: number) => ({ lastUpdate: new Date(NOW - ageMs).toISOString() });

// The limit belongs to the stale side: one second under 30 minutes is fresh, exactly 30 minutes is
// not. Durations are cut, not rounded, so 61 seconds read as 1m. Hours last until 48, then days
// take over and minutes disappear: 50h 10m becomes 2d 2h. A time that is missing, unreadable or
// even 1 ms ahead has no duration.
it.each([
  [undefined, 'missing', null],
  ['soon', 'invalid', null],
  [NOW + 1, 'future', null],
  [NOW - 59 * SECOND, 'fresh', '59s'],
  [NOW - 61 * SECOND, 'fresh', '1m'],
  [new Date(NOW - 30 * MINUTE + SECOND), 'fresh', '29m'],
  [NOW - 30 * MINUTE, 'stale', '30m'],
  [NOW - HOUR, 'stale', '1h'],
  [NOW - 48 * HOUR + MINUTE, 'stale', '47h 59m'],
  [NOW - 48 * HOUR, 'stale', '2d'],
  [NOW - 50 * HOUR - 10 * MINUTE, 'stale', '2d 2h'],
])('judges a fix of %s', (instant, freshness, age) => {
  expect([classifyGpsInstant(instant, NOW), formatDurationSince(instant, NOW)]).toEqual([freshness, age]);
});

// The expected texts stand in the order of the calls below. The stale row has speed 12 and still
// isn't moving, because an old speed tells nothing about now. The last row keeps the status
// "online" and yet has no live position, since the age decides.
it.each([
  ['fresh', seen(MINUTE), ['Online', '1m ago', 'Recent signal', 'Position updated 1m ago', 'fresh', 'stopped']],
  [
    'fresh without a place',
    { ...seen(MINUTE), latitude: undefined, status: 'no_location' },
    ['Online', '1m ago', 'Not on map', 'Position updated 1m ago', 'unavailable', 'stale'],
  ],
  [
    'stale',
    { ...seen(125 * MINUTE), speed: 12 },
    ['Offline · 2h 5m ago', '2h 5m ago', 'No recent signal', 'Last seen: 2h 5m ago', 'stale', 'stale'],
  ],
  ['future', seen(-SECOND), ['Untrusted', 'Untrusted', 'Untrusted', 'Untrusted', 'unavailable', 'stale']],
  [
    'missing',
    {},
    ['No live position', 'Time not recorded', 'Time not recorded', 'Time not recorded', 'unavailable', 'stale'],
  ],
] as const)('says the same everywhere of a fix: %s', (_case, fields, expected) => {
  const truck = vehicle('T 1', fields);
  expect([
    formatWialonOnlineOfflineSuffix(truck, NOW),
    liveGpsPhrase(truck, NOW),
    liveFleetSignalLabel(truck, NOW),
    liveFleetListStatusDetail(truck, NOW),
    liveMarkerTone(truck, NOW),
    liveFleetMotion(truck, NOW),
  ]).toEqual(expected);
});

// Starts from an answer that passes and breaks one condition at a time: a newer request has gone
// out, another customer is shown, or the request was aborted.
it('applies only the latest answer, for the customer still shown', () => {
  const answer = { aborted: false, requestId: 2, latestRequestId: 2, customerId: 'c', requestCustomerId: 'c' };
  expect(
    [answer, { ...answer, latestRequestId: 3 }, { ...answer, customerId: 'd' }, { ...answer, aborted: true }].map(
      acceptFleetPayload,
    ),
  ).toEqual([true, false, false, false]);
});

// Only a missing id or an unknown status removes an entry; the first one has no longitude and
// stays. `toEqual` ignores undefined fields, so its empty longitude and blank speed must come out
// as missing and not as 0. The mileage is rounded to one decimal: 120.25 becomes 120.3.
it('reads the live fleet and leaves out what it can not place', () => {
  const { vehicles, source } = parseLiveFleetPayload({
    vehicles: [
      { id: '17', status: 'online', latitude: '-6.8', longitude: '', speed: ' ', mileage_counter_km: '120.25' },
      { id: 18, status: 'moving' },
      { status: 'online' },
      null,
    ],
  });
  expect(source).toBe('unknown');
  expect(vehicles).toEqual([{ id: 17, name: 'Truck', status: 'online', latitude: -6.8, mileageCounterKm: 120.3 }]);
  expect(parseLiveFleetPayload([{ id: 1 }])).toEqual({ vehicles: [], source: 'unknown' });
});

// A comma alone doesn't make coordinates: "Morogoro, 12" is kept, and only its outer spaces go.
it('takes a label of bare coordinates for no place', () => {
  const labels = ['-6.8, 39.2', '—', ' Morogoro, 12 '].map((locationLabel) => vehicle('T 1', { locationLabel }));
  expect(labels.map(formatLiveLocationFromVehicle)).toEqual(['', '', 'Morogoro, 12']);
});

// After the first truck, each one fails a single condition: its status, its latitude, or its age,
// which lies exactly on the limit.
it('calls a fix fresh only when the vehicle is online and on the map', () => {
  const fix = seen(10 * MINUTE);
  const trucks = [fix, { ...fix, status: 'offline' }, { ...fix, latitude: Number.NaN }, seen(30 * MINUTE)] as const;
  expect(trucks.map((fields) => liveGpsIsFresh(vehicle('T 1', fields), NOW))).toEqual([true, false, false, false]);
});

const navirec = { provider_name: 'NaviRec Ltd' };
// The last column is the index of the expected vehicle in the fleet, or null for no match. "T124"
// is one edit from a part of the plate but too short for the search for typing mistakes.
it.each([
  ['the same plate', 'T 123 ABC', [vehicle('T123AB'), vehicle('T123ABC')], 1],
  ['the provider that knows best', 'T 123 ABC', [vehicle('T123ABC'), vehicle('T123ABC', navirec)], 1],
  ['a part of the plate', 'T123', [vehicle('T 123 ABC (spare)')], 0],
  ['a typing mistake', 'T123ABD', [vehicle('T999XYZ'), vehicle('T123ABC')], 1],
  ['a short plate with a mistake', 'T124', [vehicle('T123ABC')], null],
  ['two that are as close', 'T123ABD', [vehicle('T123ABC'), vehicle('T123ABE')], null],
  ['two as close, one known best', 'T123ABD', [vehicle('T123ABC'), vehicle('T123ABE', navirec)], 1],
  ['a truck that is nowhere', 'T123ABC', [vehicle('T123ABC', { latitude: undefined })], null],
  ['no plate', '-', [vehicle('T123ABC')], null],
])('finds the live vehicle: %s', (_case, plate, fleet, index) => {
  // `toBe` asks for the very object from the fleet, not an equal one. Rows with vehicles that look
  // alike depend on that.
  expect(pickLiveVehicleForTruck(plate, fleet)).toBe(index === null ? null : fleet[index]);
});

it('tells where a truck is', () => {
  // The blank `current_location` is passed over for the stage, and the missing customer leaves a
  // dash in the route line.
  const routeRow = {
    tracking_summary: { current_location: ' ', active_stage: 'At border' },
    tracking_date: '2026-09-04T08:00:00Z',
    route_type: 'going',
    initial_location: 'Dar es Salaam',
    final_location: 'Lusaka',
  };
  const liveVehicle = vehicle('T123ABC', { ...seen(HOUR), locationLabel: 'Tunduma' });
  const snapshot = buildTruckLocationSnapshot({ displayPlate: 'T 123 ABC', routeRow, liveVehicle, nowMs: NOW });
  expect(formatTruckLocationMessage(snapshot).split('\n')).toEqual([
    'Lori T 123 ABC',
    '',
    'Posted (last posted):',
    '• At border · 2026-09-04',
    '• Route: GOING · — · Dar es Salaam → Lusaka',
    '',
    'Live GPS:',
    '• Tunduma',
    '• -6.80000, 39.20000',
    '• Offline · 1h ago',
  ]);
  // With neither a route nor a vehicle, both headings stay and each gets one line that says there
  // is nothing.
  expect(formatTruckLocationMessage(buildTruckLocationSnapshot({ displayPlate: 'T 9' })).split('\n')).toEqual([
    'Lori T 9',
    '',
    'Posted (last posted):',
    '• Hakuna posted position kwenye mfumo.',
    '',
    'Live GPS:',
    '• Hakuna GPS live kwa sasa.',
  ]);
});
