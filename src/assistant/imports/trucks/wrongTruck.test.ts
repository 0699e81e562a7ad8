/*
 * Checks that naming the right plate for a misread truck gives an order for each line that carries
 * the wrong one.
 */
import { normTruckPlate } from '@/records/trucks/plates';
import type { ExpenseImportSession } from '../importTypes';
import { linesOfWrongTruck } from './wrongTruck';

const row = (truckHint: string, likelyTruck?: string) => ({
  ...{ file: { truckHint }, ...(likelyTruck && { likelyTruck, unknownPlate: normTruckPlate(truckHint) }) },
});
const LIST = {
  rows: [row('T 105 DYL'), row('T 105 DYL'), row('T 379 DGM', 'T 379 DMG'), row('T 379 DGM', 'T 379 DMG')],
} as unknown as ExpenseImportSession;
const BOTH = ['mstari 3 lori T 379 DMG', 'mstari 4 lori T 379 DMG'];

test.each([
  ['T 379 DGM hatuna, ni T 379 DMG', BOTH],
  ['hiyo DGM ni DMG', BOTH],
  // The second truck, which isn't that of the second line
  ['mstari 2 kwenye bill ni T 379 DMG sio DGM', BOTH],
  ['mstari 4 ni T 379 DMG sio DGM', BOTH.slice(1)],
  ['T 379 DGM hatuna, itoe', []],
  ['T 105 DYL ni T 105 DLY', []],
  ['ni T 379 DGM, sio T 379 DMG', []],
  ['posho za T 379 DGM na T 105 DYL zimetoka petty cash Dar', []],
])('a truck that is written wrong is put right on all its lines: "%s"', (words, orders) => {
  expect(linesOfWrongTruck(words, LIST)).toEqual(orders);
});
