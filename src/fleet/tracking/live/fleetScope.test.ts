import {
  customerFleetKeysFromTrackingRows,
  filterLiveVehiclesByMatchKeys,
  fleetSearchHintsFromTrackingRows,
  vehicleMatchesFleetSearch,
} from './fleetScope';
import { readLiveMapFleet } from './liveMapVehicle';

const vehicles = (...entries: readonly object[]) =>
  readLiveMapFleet({ vehicles: entries.map((entry, id) => ({ id: 900 + id, status: 'online', ...entry })) }).vehicles;

const ROWS = [
  { trip: { truck: { gps_device_id: '0042', tracking_provider_profile_id: 7 } } },
  { truck: { gps_device_id: 55 } },
  { truck_registration_number: 'T123ABC' },
];

it.each([
  ['the unit of the same provider', { unitId: 42, tracking_provider_profile_id: '7' }, true],
  ['a unit without a provider', { unit_id: '42' }, true],
  ['the same number at another provider', { unitId: 42, tracking_provider_profile_id: 8 }, false],
  ['a truck whose provider nobody knows', { unitId: 55, tracking_provider_profile_id: 8 }, true],
  ['the plate, whatever the unit', { unitId: 1, tracking_provider_profile_id: 8, name: 'T 123 ABC' }, true],
  ['no truck of these routes', { name: 'T 999 ZZZ' }, false],
])('matches %s', (_what, vehicle, isFound) => {
  const found = filterLiveVehiclesByMatchKeys(vehicles(vehicle), customerFleetKeysFromTrackingRows(ROWS));
  expect(found).toHaveLength(isFound ? 1 : 0);
});

it('shows nothing for routes that name no truck', () => {
  const keys = customerFleetKeysFromTrackingRows([{}]);
  expect(filterLiveVehiclesByMatchKeys(vehicles({ name: '' }, { name: 'T 1' }), keys)).toEqual([]);
});

it('finds a truck by its plate, its place, and the people of all its routes', () => {
  const plate = { truck_registration_number: 'T 123 ABC' };
  const hints = fleetSearchHintsFromTrackingRows([
    { ...plate, driver_name: 'Juma', trip_number: 1041 },
    { ...plate, tracking_summary: { driver_name: 'Asha Said', client_name: 'Twiga Tiles' } },
  ]);
  const finds = (query: string) => vehicleMatchesFleetSearch('T 123 ABC', 'Near Mbeya', query, hints.get('t123abc'));
  for (const query of ['', '123', 't123abc', ' T  123 ', 'mbeya', 'juma', 'asha s', '1041', 'twigatiles']) {
    expect([query, finds(query)]).toEqual([query, true]);
  }
  expect(finds('kigali')).toBe(false);
});
