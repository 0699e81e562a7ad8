/*
 * Checks that naming a paper's figure again turns the words into an order for that line, and that
 * other words come back untouched.
 */
import type { ExpenseImportRow } from '../importTypes';
import { withPaperRight } from './paperRight';

const row = (total: number, qty: number, onPaper?: number) =>
  ({ onPaper, file: { total, qty, unitPrice: total / qty, truckHint: '' } }) as ExpenseImportRow;
/**
 * The third line costs 3,088 each, and 300 × 3,088 = 926,400 is its paper's sum, so 300 is read as
 * its quantity. The second has no `onPaper` and nothing to take back.
 */
const rows = [row(35_000, 1, 53_000), row(20_000, 1), row(1_019_040, 330, 926_400)];

test.each([
  ['samahani, 53,000 ni sawa. risiti nimeiona', 'mstari 1 jumla 53000'],
  ['hapana samahani, 53,000 ni sawa nimeona risiti', 'mstari 1 jumla 53000'],
  ['no sorry, it was 53,000 after all', 'mstari 1 jumla 53000'],
  ['no wait, 300 is right, leave it as it is', 'mstari 3 idadi 300'],
  ['put it back to 300', 'mstari 3 idadi 300'],
  ['35,000 ni sawa', '35,000 ni sawa'],
  ['53,000 ni sawa ila iache', '53,000 ni sawa ila iache'],
  ['300 wasn’t right', '300 wasn’t right'],
  ['ya 53,000 imelipwa na petty cash Dar', 'ya 53,000 imelipwa na petty cash Dar'],
])('"%s" takes a correction back only where it names a figure of the paper', (words, heard) => {
  expect(withPaperRight(words, { rows })).toBe(heard);
});
