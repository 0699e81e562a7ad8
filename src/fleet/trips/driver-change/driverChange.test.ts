/*
 * Checks which roles may change or transfer a driver, how the form's draft key behaves as drivers
 * are picked, and how a handover time is written. The form test drives one shared session from
 * start to end, so its steps can't be reordered.
 */
import {
  closeChangeDriver,
  darHandoverNow,
  getChangeDriverForm,
  markChangeDriverSaving,
  requestOpenChangeDriver,
  selectReplacementDriver,
} from './changeDriverSession';
import { canChangeActiveDriver, canTransferDriverBetweenTrips } from './driverRights';

test.each([
  ['Super_Admin', true, true],
  ['administrator', true, true],
  ['Fleet manager', true, false],
  ['Ceo', true, false],
  ['Fleet admin', true, false],
  ['Senior accountant', false, false],
  ['Admin clerk', false, true],
  ['Truck Owner', false, false],
  ['', false, false],
])('%s may change a driver: %s, and take one from another trip: %s', (role, change, transfer) => {
  expect([canChangeActiveDriver(role), canTransferDriverBetweenTrips(role)]).toEqual([change, transfer]);
});

test('another driver is another change, and no form opens beside one that is saved', () => {
  const key = () => getChangeDriverForm()?.draft.key;
  requestOpenChangeDriver('a', 'token');
  const first = key();
  selectReplacementDriver({ id: '1', label: 'Asha' });
  // An empty id with typed text clears the choice. Picking the same driver afterwards must bring
  // no new key.
  selectReplacementDriver({ id: '', label: 'Ash' });
  selectReplacementDriver({ id: '1', label: 'Asha' });
  expect(key()).toBe(first);
  selectReplacementDriver({ id: '2', label: 'Juma' });
  expect(key()).not.toBe(first);
  markChangeDriverSaving(true);
  closeChangeDriver('a');
  expect(requestOpenChangeDriver('b', 'token')).toBe(false);
  markChangeDriverSaving(false);
  expect(requestOpenChangeDriver('b', 'token')).toBe(true);
  expect(getChangeDriverForm()?.tripId).toBe('b');
});

test('the handover is written by the clock of the company', () => {
  // Months count from zero in Date.UTC, so 2 is March. 21:05 UTC plus three hours is 00:05 on the
  // next day.
  expect(darHandoverNow(Date.UTC(2026, 2, 4, 21, 5))).toBe('2026-03-05 00:05');
});
