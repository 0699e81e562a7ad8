/*
 * Checks how a yes is taken once it was asked whether several trucks were on no trip. A yes with
 * more behind it marks the rows and hands on the rest, while an order to leave a line out marks
 * nothing.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { saysNoTrip, withNoTripAgreed } from './noTripSaid';

/**
 * Two rows, so that the answer is read for a whole list and not for a single receipt.
 */
const rows = [1, 2].map((truckId) => ({ status: 'missing_route', truckId: `${truckId}`, file: {} }));

test.each([
  ['ndio, zimetoka petty cash Dar', true, 'zimetoka petty cash Dar'],
  ['zimetoka petty cash Dar', false, 'zimetoka petty cash Dar'],
  ['ndio, ya pili iache', false, 'ndio, ya pili iache'],
])('where it is asked whether trucks were on no trip, "%s" agrees: %s', (said, isAgreed, rest) => {
  const { open, words } = withNoTripAgreed(said, { rows, asksIfOffTrip: true } as unknown as ExpenseImportSession);
  expect([open.rows.every(({ isOffTrip }) => isOffTrip), words]).toEqual([isAgreed, rest]);
});

test.each([
  ['haya post', true],
  ['ndio', true],
  ['post mstari 1 tu', false],
])('"%s" answers whether trucks were on no trip: %s', (said, isAnswer) => {
  expect(saysNoTrip(said, { rows, asksIfOffTrip: true } as unknown as ExpenseImportSession)).toBe(isAnswer);
});
