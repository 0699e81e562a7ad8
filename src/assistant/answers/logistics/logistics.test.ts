/*
 * Checks the lines about arrival, borders, standing trucks and Zambian trip costs. Plain records
 * go through the real readers and grouping, so the cases also cover how fields are read, without
 * any network access.
 */
import type { FleetVehicle } from '../reading/companyLists';
import { normPlate } from '../reading/plates';
import { readRouteFacts } from '../reading/routeFacts';
import { groupExpensesByRoute } from '../trip-costs/routeGroups';
import { readTripCost } from '../trip-costs/tripCost';
import { nearDestinationLines } from './nearDestination';
import { borderAndStationaryLines } from './tripWatch';
import { zambiaCostNotes } from './zambiaCosts';

const PLATE = 'T 123 ABC';
const HOUR_MS = 60 * 60 * 1000;

const vehicle = (fields: Partial<FleetVehicle>): FleetVehicle => ({
  id: 1,
  name: PLATE,
  plate: normPlate(PLATE),
  status: 'online',
  ...fields,
});
const route = (fields: object) => readRouteFacts({ id: 'r', truck_registration_number: PLATE, ...fields });

// One degree of latitude is about 111.2 km, so the two Kitwe cases lie 40 km and 46 km from the
// town, on either side of the 45 km limit. "Nakonde, Zambia" shares only the country with its
// destination, which must not count as arrival.
test.each([
  ['Lusaka', { locationLabel: 'Lusaka depot' }, 'Lusaka depot'],
  ['Lusaka, Zambia', { locationLabel: 'Nakonde, Zambia' }, null],
  ['Kitwe', { locationLabel: 'Chingola road', latitude: -12.8024 + 40 / 111.2, longitude: 28.2132 }, 'kitwe'],
  ['Kitwe', { locationLabel: 'Chingola road', latitude: -12.8024 + 46 / 111.2, longitude: 28.2132 }, null],
  ['Dar es Salaam', { locationLabel: 'Morogoro' }, null],
])('on the way to %s, a truck at %j is near %s', (final_location, position, place) => {
  const lines = nearDestinationLines([route({ final_location })], [vehicle(position)]);
  expect(lines).toEqual(place === null ? [] : [expect.stringContaining(`yuko karibu na ${place} (`)]);
});

// At a border the truck is reported even while it moves at 20 km/h, but with other words.
// Elsewhere it must be slow, with a known speed and update time, and 37 hours is already too old
// to say that it stands there.
test.each([
  ['Tunduma border', 3, 5, 'yuko mpakani (tunduma) kwa takriban saa 5'],
  ['Tunduma border', 20, 5, 'amefika mpakani (tunduma)'],
  ['Iringa', 3, 5, 'amekaa mahali pamoja takriban saa 5 (Iringa)'],
  ['Iringa', 3, 37, null],
  ['Iringa', undefined, 5, null],
  ['Iringa', 3, null, null],
])('at %s with %s km/h, seen %s hours ago', (locationLabel, speed, hours, said) => {
  // Counted back from the current time, because the tested code measures the hours up to now.
  const lastUpdate = hours === null ? undefined : new Date(Date.now() - hours * HOUR_MS).toISOString();
  const { atBorder, standing } = borderAndStationaryLines([vehicle({ locationLabel, speed, lastUpdate })]);
  expect([...atBorder, ...standing]).toEqual(said === null ? [] : [expect.stringContaining(said)]);
});

const costs = (routeId: string, ...types: readonly string[]) =>
  types.map((expense_type) =>
    readTripCost({
      route_id: routeId,
      expense_type,
      total_amount: 1000,
      initial_location: 'Dar es Salaam',
      final_location: 'Ndola',
    }),
  );

// Two earlier trips are enough to learn the usual types, so only the border fee is missing. With a
// single earlier trip, fixed names are expected instead. Diesel is missing in neither case, since
// the fuel advance covers it.
test.each([
  ['learned from earlier trips', [...costs('1', 'Diesel', 'Border fee'), ...costs('2', 'Diesel', 'Border fee')]],
  ['known from the start', costs('1', 'Diesel', 'Border fee')],
])('an open trip to Zambia lacks what is usual: %s', async (_case, earlier) => {
  const groups = await groupExpensesByRoute([...earlier, ...costs('r', 'Fuel advance')]);
  const trip = route({ final_location: 'Ndola', start_date: '2026-03-01' });
  const [note] = zambiaCostNotes([trip], groups, '2026-03-05');
  // The first case has four earlier costs and the second has two, so the length tells which result
  // to expect.
  expect(note?.missing).toEqual(earlier.length > 2 ? ['Border fee'] : ['border', 'millage']);
  // On its first day a trip isn't reported yet.
  expect(zambiaCostNotes([trip], groups, '2026-03-01')).toEqual([]);
});
