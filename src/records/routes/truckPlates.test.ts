import { answerAddresses, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { enrichRouteRowsWithTruck } from './truckPlates';

const LISTS = {
  '/trucks': { data: [{ id: 7, registration_number: 'T 123 ABC' }] },
  '/trips': { data: [{ id: 41, truck_registration_number: 'T 900 XYZ' }] },
};
const known = { id: 1, truck_number: 'T 5' };
const byTruck = { id: 2, truck: { uuid: '', truck_id: 7 } };
const byTrip = { id: 3, trip: { id: 41 } };

it('finds the plates of routes by their truck, else by their trip', async () => {
  answerAddresses(LISTS);
  const rows = [known, byTruck, byTrip, { id: 4 }];
  const plates = (await enrichRouteRowsWithTruck(rows, 'a')).map((row) => row.registration_number);
  expect(plates).toEqual([undefined, 'T 123 ABC', 'T 900 XYZ', undefined]);
  await enrichRouteRowsWithTruck(rows, 'a');
  expect(sentRequests).toHaveLength(2);
  await enrichRouteRowsWithTruck([byTruck], 'b');
  expect(sentRequests).toHaveLength(3);
});

it('leaves the routes alone when nothing is missing or nothing can be read', async () => {
  answerRequests();
  const [complete, unreadable] = [[known], [byTruck]];
  expect(await enrichRouteRowsWithTruck(complete, 'c')).toBe(complete);
  expect(sentRequests).toHaveLength(0);
  expect(await enrichRouteRowsWithTruck(unreadable, 'c')).toBe(unreadable);
});
