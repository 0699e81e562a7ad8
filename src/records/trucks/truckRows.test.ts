/*
 * Checks how ids, plates and owners are read from rows of different shapes, mostly which value
 * wins when a row offers several. The functions get plain objects, so no server answers are
 * needed.
 */
import { trailerValueInputFromItem } from './trailerRows';
import { readTrailerNumber, readTruckNumber } from './truckNumber';
import {
  isPersonalTruckOwnerRow,
  mergePersonalTruckOwnerRows,
  readTruckOwnerDisplay,
  readTruckOwnerId,
} from './truckOwner';
import { findExistingTruckRowByPlate, truckListRowId } from './truckRows';

/**
 * Has capitals, which truckListRowId must lower and readTruckOwnerId must leave alone.
 */
const UUID = '0D9E1C52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

// A UUID wins even from a nested record, so 17 loses. A blank id is passed over, which leaves the
// code.
it.each([
  [{ id: 17, truck: { id: UUID } }, UUID.toLowerCase()],
  [{ id: ' ', code: 'TRK-9' }, 'trk-9'],
  [{}, ''],
])('knows the truck %j by one id', (truck, id) => {
  expect(truckListRowId(truck)).toBe(id);
});

it('finds the truck and the trailer of any record', () => {
  expect(readTruckNumber({ route: { trip: { truck: { plate_number: 'T 5' } } } })).toBe('T 5');
  expect(readTrailerNumber({ trailer: null, trailers: [{ plate_number: 'T 6' }] })).toBe('T 6');
});

it.each([
  [{ owner_id: 12, owner: { id: 99, name: 'Asha' } }, '99', 'Asha'],
  [{ owner_id: 12, owner: 'Juma' }, '12', 'Juma'],
  [{ ownerId: UUID, owner: UUID }, UUID, ''],
])('reads the owner of %j', (truck, id, name) => {
  expect(readTruckOwnerId(truck)).toBe(id);
  expect(readTruckOwnerDisplay(truck)).toBe(name);
});

it('takes a truck owner from the list that is trusted', () => {
  const trusted = { id: 7, name: 'Asha' };
  // The uuid "7" is the owner with id 7, so "A." gives way to "Asha". The row without an id is
  // dropped, and only { id: 8 } is added.
  const reported = [{ uuid: '7', name: 'A.' }, { id: 8 }, { name: 'No id' }];
  expect(mergePersonalTruckOwnerRows([trusted], reported)).toEqual([trusted, reported[1]]);
  expect([isPersonalTruckOwnerRow({ id: 1 }), isPersonalTruckOwnerRow({ id: 1 }, true)]).toEqual([false, true]);
  expect(isPersonalTruckOwnerRow({ id: 1, roleName: 'Truck_Owner' })).toBe(true);
});

it('tells plates apart by their blanks', () => {
  const truck = { registrationNumber: 'T 123 ABC' };
  // Case, outer blanks and the length of a gap don't count, but a missing gap does.
  expect(findExistingTruckRowByPlate([truck], ' t  123 abc')).toBe(truck);
  expect(findExistingTruckRowByPlate([truck], 't123abc')).toBeNull();
});

it('writes a stored value as the form takes it', () => {
  // Further decimals are cut off. Rounding would give 45,000.46.
  expect(trailerValueInputFromItem({ trailer_value: '45000.456' })).toBe('45,000.45');
});
