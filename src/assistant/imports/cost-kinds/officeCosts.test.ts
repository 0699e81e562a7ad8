/*
 * Checks which lines without a truck are taken as the office's or the yard's, judged by their
 * description, their title, the lines around them and the accounts and drivers known. Lines mostly
 * go through `withOfficesOwn` first, whose mark `isOfficeCost` then reads; one test follows a
 * workbook through `asBoughtForDesk` instead.
 */
import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { parseWorkbookExpenseRows } from '@/records/documents/cost-tables/expenseSheet';
import { asBoughtForDesk, isOfficeCost, withOfficesOwn } from './officeCosts';

/**
 * The payer is a cash account and the total is above zero, so neither stops `isOfficeCost`, and
 * the words and the plate decide.
 */
const lineOf = (description: string, truckHint = '', letterhead = 'Yard Dar') =>
  ({
    file: { description, truckHint, letterhead, total: 18_000 },
    paidBy: { id: 'dar', label: 'Petty cash Dar es Salaam', isCash: true },
  }) as unknown as ExpenseImportRow;

// An errand's destination is cut before its cost kind is read, so "Pwani Clearing" is no clearing;
// the cut stops at "na", so "parking" still counts as a truck's cost.
test.each([
  ['Grisi ndoo 1', 'Yard Dar', true],
  ['Grisi ndoo 1', 'Safari za Desemba', false],
  // These lack their truck.
  ['Parking', 'Yard Dar', false],
  ['Faini ya polisi', 'Yard Dar', false],
  ['Boda kupeleka documents Pwani Clearing', 'Safari za Desemba', true],
  ['Boda kupeleka documents na parking', 'Safari za Desemba', false],
  ['Nauli ya Halima kwenda benki', 'Safari za Desemba', true],
  ['Chakula cha mafundi', 'Matumizi ya gereji', true],
  ['Posho', 'Matumizi ya gereji', false],
  // Salum drives a truck.
  ['Amepewa Salum', 'Safari za Desemba', false],
  ['Hospital', 'Matumizi ya wamiliki', false],
])('"%s" without a truck, below "%s", is bought for office or yard: %s', (description, letterhead, isOffice) => {
  const rows = [lineOf('Kuosha gari', 'T 945 DUC', letterhead), lineOf(description, '', letterhead)];
  // "Salum" alone is enough to name the driver, as any word of four letters or more from his name
  // counts.
  expect(withOfficesOwn(rows, { drivers: ['Salum Kapinga'] }).map(isOfficeCost)).toEqual([false, isOffice]);
});

test.each([
  ['Taxi to port, release papers', true],
  ['Mlinzi wa usiku yard', true],
  // A truck's guard, a truck's parking, and somebody who got money for whatever it was
  ['Mlinzi wa usiku', false],
  ['Parking', false],
  ['Hassan Kileo', false],
])('"%s" without a truck, beside what an office has bought, is the office\'s: %s', (description, isOffice) => {
  // The first line is needed: a plain description is given to the office only where the list has
  // more than one line.
  const rows = [lineOf('Photocopies', '', 'Week 52'), lineOf(description, '', 'Week 52')];
  expect(withOfficesOwn(rows).map(isOfficeCost)).toEqual([true, isOffice]);
});

test('where most lines have their truck, the one above lends it only to what a trip needs', () => {
  const rows = [
    ['Tarehe', 'Gari', 'Kitu', 'Sh'],
    ['24/12/2025', 'T 476 DMU', 'Bulb', 18_000],
    ['26/12/2025', '', 'Grisi na pamba', 45_000],
    ['28/12/2025', 'T 457 DRK', 'Fan belt', 65_000],
    ['28/12/2025', '', 'Posho', 50_000],
  ];
  const lines = parseWorkbookExpenseRows([{ name: 'Sheet1', rows }], 'workshop.xlsx').map(asBoughtForDesk);
  expect(lines.map(({ truckHint }) => truckHint)).toEqual(['T 476 DMU', '', 'T 457 DRK', 'T 457 DRK']);
});

test('what only names an account of the company was moved from there, and has bought nothing', () => {
  const payers = [
    { id: 'a', label: 'HARBO operations', isCash: false, words: ['Benki', 'ya', 'Pwani', 'HARBO', 'operations'] },
  ];
  const lines = [lineOf('HARBO operations, Benki ya Pwani'), lineOf('HARBO calendars')];
  expect(withOfficesOwn(lines, { title: 'Yard Dar', payers }).map(isOfficeCost)).toEqual([false, true]);
});
