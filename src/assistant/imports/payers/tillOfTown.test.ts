import type { ExpenseImportRow, Payer } from '@/assistant/imports/importTypes';
import { paidFromTillOfSheet } from './tillOfTown';

const till = (town: string): Payer => ({
  id: town,
  label: `Petty cash ${town}`,
  isCash: true,
  words: [],
  balance: 5000,
});
const payers = [till('Dar es Salaam'), till('Tunduma')];
const lineBelow = (letterhead: string) =>
  ({ file: { letterhead, description: 'Parking', truckHint: '', routeHint: '', total: 9000 } }) as ExpenseImportRow;

test.each([
  ['Ofisi ya Tunduma - imelipwa cash', 'Tunduma'],
  ['Tunduma office, paid in cash', 'Tunduma'],
  ['Matumizi ya Tunduma. Malipo: taslimu', 'Tunduma'],
  ['Ofisi ya Tunduma', undefined],
  ['Ofisi ya Tunduma - haijalipwa, cash', undefined],
  ['Dar es Salaam - Tunduma, imelipwa cash', undefined],
])('below "%s", the till that has paid is that of %s, whatever has paid another sheet', (letterhead, town) => {
  const rows = [lineBelow('Ofisi ya Dar es Salaam - imelipwa cash'), lineBelow(letterhead)];
  const paid = paidFromTillOfSheet(rows, { payers, title: 'Dar na Tunduma' });
  expect(paid.map(({ paidBy }) => paidBy?.id)).toEqual(['Dar es Salaam', town]);
});
