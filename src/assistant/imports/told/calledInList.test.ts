/*
 * Runs sentences through withLinesCalled against one shared list and expects the exact rewritten
 * wording. As uniqueness within that list decides what gets replaced, a changed row can alter the
 * outcome of other cases.
 */
import type { ExpenseImportSession } from '../importTypes';
import { withLinesCalled } from './calledInList';

/**
 * With a quantity of 1 the unit price equals the total, so it adds no second amount that bare
 * digits could match.
 */
const row = (truckHint: string, total: number, documentNumber?: string, description = '') => ({
  file: { truckHint, total, qty: 1, unitPrice: total, documentNumber, description },
});
/**
 * The 379,000 also counts as 379 thousand, which keeps a bare "379" from becoming T 379 DMG; no
 * figure matches 381.
 */
const LIST = {
  rows: [
    row('T 381 DZB', 300_000),
    row('T 103 DQC', 379_000),
    row('', 40_000),
    row('T 381 DZB', 0),
    row('T 379 DMG', 5000, 'PV 304', 'Yard fee'),
    row('T 379 DMG', 410_000, undefined, 'Entry Rwanda'),
    row('T 103', 20_000),
  ],
} as unknown as ExpenseImportSession;

// In the last case 2 x 640 gives 1,280, which matches 1,280,000 once taken as thousands.
test.each([
  ['the second one of T 381 DZB was 80 litres', 'mstari 4 was 80 litres'],
  ['ya mwisho ya T 381 DZB ni 90,000', 'mstari 4 ni 90,000'],
  ['isiyo na gari ni ya T 742 DZG', 'mstari 3 ni ya T 742 DZG'],
  ['the cash without a truck is for T 742 DZG', 'the cash mstari 3 is for T 742 DZG'],
  ['cash for 381 came from petty cash Dar', 'cash for T 381 DZB came from petty cash Dar'],
  // One line says no more than that itself, whatever truck another has.
  ['T 103 ya Jackson ni DQC', 'mstari 7 ya Jackson ni DQC'],
  // It may as well be the amount of another line.
  ['379 ilitoka petty cash', '379 ilitoka petty cash'],
  ['pv304 iwe 6,000', 'mstari 5 iwe 6,000'],
  ['the yard fee of T 379 DMG is parking, not clearance', 'mstari 5 is parking, not clearance'],
  ['the tyres are 2 x 640 = 1,280,000', 'the tyres are jumla 1,280,000'],
])('lines are named as people call them: "%s"', (said, named) => {
  expect(withLinesCalled(said, LIST)).toBe(named);
});
