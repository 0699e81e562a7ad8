import { buildCreateTripTruckPickOptions } from './truckPick';

const TRUCKS = [
  { id: 1, registration_number: 'T 900 ZZZ', open_trip_count: 0, is_on_trip: true, truck_model: 'TX 440' },
  { id: 2, registration_number: 'T 100 AAA' },
  { id: 3, registration_number: 'T 200 BBB', is_on_trip: '1' },
  { id: 4, registration_number: 't 800 yyy' },
  { id: 5, registration_number: 'T 001 AAA', is_active: 0 },
];
const TRIPS = [
  { id: 'old', truck_id: 2, status: 'not_complete', updated_at: '2026-03-01' },
  { id: 'new', truck_id: 2, status: 'open', updated_at: '2026-03-02' },
  { id: 'same', truck_id: 2, status: 'open', updated_at: '2026-03-02' },
  ...['closed', 'failed', 'cancelled', 'ended', ''].map((status) => ({ id: status, truck_id: 4, status })),
];
const ROUTES = [
  { route_type: 'going', customer_name: 'Ziwa', initial_location: 'Dar', final_location: 'Lusaka' },
  { status: 'closed', customer_name: 'Not under way' },
  { status: 'open' },
  { status: 'open', customer_name: 'One too many' },
];

test('free trucks come first, inactive ones last; a busy one tells what its latest open trip does', () => {
  const options = buildCreateTripTruckPickOptions(TRUCKS, TRIPS, new Map([['new', ROUTES]]));
  const busy = 'On trip — tap to close & use · ';
  expect(options.map(({ id, subtitle, selectable }) => [id, selectable, subtitle])).toEqual([
    ['4', true, undefined],
    ['1', true, 'TX 440'],
    ['2', false, `${busy}going · Ziwa · Dar → Lusaka; Route`],
    ['3', false, `${busy}No active routes`],
    ['5', true, 'Inactive'],
  ]);
});
