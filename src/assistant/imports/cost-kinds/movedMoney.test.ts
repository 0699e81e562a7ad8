/*
 * Checks `isMovedMoney` on descriptions with and without a plate beside them: money handed to
 * another supplier or deposited counts as moved, a purchase does not.
 */
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { isMovedMoney } from './movedMoney';

const otherIn = (text: string) =>
  ['Mkuki Energies Chalinze', 'Iringa Roadside Garage'].find((name) => text.includes(name));

// Without the name and "To", nothing is left of "To Mkuki Energies Chalinze", so its plate is
// ignored.
test.each([
  ['To Mkuki Energies Chalinze', '', true],
  // The truck of the line above it
  ['To Mkuki Energies Chalinze', 'T 379 DMG', true],
  ['TRF to Mkuki Energies Chalinze on your request', '', true],
  ['Deposit at 14.10.2026', '', true],
  ['Towing to Iringa Roadside Garage', 'T 379 DMG', false],
  ['Diesel from Mkuki Energies Chalinze', '', false],
  ['Wheel stud', '', false],
])('"%s" beside "%s" is moved money: %s', (description, truckHint, isMoved) => {
  expect(isMovedMoney({ description, truckHint, qty: 1 } as ExpenseFileRow, otherIn)).toBe(isMoved);
});
