import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { isOfficeCost, withOfficesOwn } from './officeCosts';

const lineOf = (description: string, truckHint = '', letterhead = 'Yard Dar') =>
  ({
    file: { description, truckHint, letterhead, total: 18_000 },
    paidBy: { id: 'dar', label: 'Petty cash Dar es Salaam', isCash: true },
  }) as unknown as ExpenseImportRow;

test.each([
  ['Grisi ndoo 1', 'Yard Dar', true],
  ['Grisi ndoo 1', 'Safari za Desemba', false],
  // These lack their truck.
  ['Parking', 'Yard Dar', false],
  ['Faini ya polisi', 'Yard Dar', false],
  ['Boda kupeleka documents Pwani Clearing', 'Safari za Desemba', true],
  ['Boda kupeleka documents na parking', 'Safari za Desemba', false],
])('"%s" without a truck, below "%s", is bought for office or yard: %s', (description, letterhead, isOffice) => {
  const rows = [lineOf('Kuosha gari', 'T 945 DUC', letterhead), lineOf(description, '', letterhead)];
  expect(withOfficesOwn(rows).map(isOfficeCost)).toEqual([false, isOffice]);
});

test.each([
  ['Taxi to port, release papers', true],
  ['Mlinzi wa usiku yard', true],
  // A truck's guard, a truck's parking, and somebody who got money for whatever it was
  ['Mlinzi wa usiku', false],
  ['Parking', false],
  ['Hassan Kileo', false],
])('"%s" without a truck, beside what an office has bought, is the office\'s: %s', (description, isOffice) => {
  const rows = [lineOf('Photocopies', '', 'Week 52'), lineOf(description, '', 'Week 52')];
  expect(withOfficesOwn(rows).map(isOfficeCost)).toEqual([true, isOffice]);
});
