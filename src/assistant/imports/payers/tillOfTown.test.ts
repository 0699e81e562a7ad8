/*
 * Checks which town's petty cash ends up as payer on lines that name none. The tests build bare
 * rows, hand them over with the two tills and compare the payers' ids row by row. In the first two
 * the letterhead above each line decides, in the last the balances and heads of money that costs
 * were taken off.
 */
import type { ExpenseImportRow, Payer } from '@/assistant/imports/importTypes';
import { paidFromTillOfSheet } from './tillOfTown';

/**
 * In the first two tests 5000 is less than the 9000 of a single line, so no till has enough for
 * the rule on lists of several trucks, and a payer can come only from the letterheads.
 */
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
  ['Ofisi ya Tunduma', 'Tunduma'],
  ['Tunduma', undefined],
  ['Ofisi ya Tunduma - haijalipwa, cash', undefined],
  ['Dar es Salaam - Tunduma, imelipwa cash', undefined],
])('below "%s", the till that has paid is that of %s, whatever has paid another sheet', (letterhead, town) => {
  // Two rows make a list, which is why "Ofisi ya Tunduma" is enough without a word of payment.
  const rows = [lineBelow('Ofisi ya Dar es Salaam - imelipwa cash'), lineBelow(letterhead)];
  const paid = paidFromTillOfSheet(rows, { payers, title: 'Dar na Tunduma', heads: '' });
  expect(paid.map(({ paidBy }) => paidBy?.id)).toEqual(['Dar es Salaam', town]);
});

test('"kila ofisi petty cash yake", beside sheets of two towns, is the till of each', () => {
  const rows = ['MATUMIZI DAR ES SALAAM', 'MATUMIZI TUNDUMA', 'MATUMIZI'].map(lineBelow);
  const paid = paidFromTillOfSheet(rows, { payers, title: 'wiki.xlsx kila ofisi petty cash yake', heads: '' });
  expect(paid.map(({ paidBy }) => paidBy?.id)).toEqual(['Dar es Salaam', 'Tunduma', undefined]);
});

test.each([
  ['which the books still have in it', [9000, 5000], 'Matumizi', ['Dar es Salaam', 'Dar es Salaam']],
  ['and are called after its town', [9000, 7000], 'OFISI YA TUNDUMA', ['Tunduma', 'Tunduma']],
  ['of which nobody says where it is', [9000, 7000], 'Matumizi', [undefined, undefined]],
])('costs that are taken off money %s were paid from that till', (_, balances, heads, expected) => {
  // Of [9000, 5000], the 5000 equals the first till's balance, which settles it before a town is
  // looked for. Of [9000, 7000] neither till's balance is found, so the town in the heads decides,
  // even though 800 is far below the costs of 18000.
  const tills = payers.map((payer, at) => ({ ...payer, balance: at === 0 ? 5000 : 800 }));
  const rows = ['T 402 DAB', 'T 744 DBK'].map((truckHint) => {
    // The heads are read for money taken off only when the rows have more than one plate, hence
    // the two trucks.
    const row = lineBelow('');
    return { ...row, file: { ...row.file, truckHint, isTakenOff: true as const, balances } };
  });
  const paid = paidFromTillOfSheet(rows, { payers: tills, title: 'wiki.xlsx', heads });
  expect(paid.map(({ paidBy }) => paidBy?.id)).toEqual(expected);
});
