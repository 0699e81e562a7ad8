import { tripTrackingLines } from './trackingLines';

const TRIP = { truck_registration_number: 'T 123 ABC' };

it.each([
  ['nothing', [], '—'],
  ['a day alone', [{ tracking_date: '2026-03-05' }], '2026-03-05'],
  [
    'an older row with a position before a newer one without',
    [
      { tracking_date: '2026-03-09' },
      { tracking_date: '2026-03-04', current_position_name: 'Mbeya' },
      { tracking_date: '2026-03-05', current_position_name: 'Tunduma' },
    ],
    'Tunduma · 2026-03-05',
  ],
])('says where staff last posted the truck: %s', (_case, rows, lastPosted) => {
  expect(tripTrackingLines(TRIP, rows, [])).toEqual({ lastPosted, gps: '—' });
});

it.each([
  ['Chalinze', 'Chalinze'],
  ['-6.638, 38.354', '-6.63800, 38.35400'],
])('says where the tracker sees the truck: %s', (locationLabel, gps) => {
  const vehicle = {
    id: 1,
    name: 'T123ABC',
    status: 'online',
    latitude: -6.638,
    longitude: 38.354,
    locationLabel,
  } as const;
  expect(tripTrackingLines(TRIP, [], [vehicle]).gps).toBe(gps);
});
