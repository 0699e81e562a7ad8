/*
 * Checks the total and unit price that a reply, in Swahili or English, leaves on a receipt's
 * single row.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { costsOfReceipts } from '@/records/documents/receiptCosts';
import { withPartBought } from './partBought';

/**
 * The items add up to the total: 249,600 + 3,000 + 11,400 = 264,000.
 */
const RECEIPT = `RUAHA ENERGY & SHOP
EFD RECEIPT 20931 28/12/2026
DIESEL 80.00 L x 3,120 249,600
MAJI 1.5L x 2 3,000
BISKUTI x 4 11,400
TOTAL 264,000`;

// While diesel is kept, its 80 litres stay the quantity: 252,600 / 80 = 3,157.5, expected as 3158.
// The last three replies single out no item, so all 264,000 stays.
test.each([
  ['weka dizeli tu', 249_600, 3120],
  ['futa maji na biskut', 249_600, 3120],
  ['book just the 249,600, not the 264,000', 249_600, 3120],
  ['toa biskuti', 252_600, 3158],
  ['bila biskuti', 252_600, 3158],
  ['dizeli ni yetu, yale maji na biskuti alilipa dereva, yatoe', 249_600, 3120],
  ['remove the biscuits', 252_600, 3158],
  ['dizeli na maji tu', 252_600, 3158],
  ['futa biskuti ibaki dizeli na maji', 252_600, 3158],
  ['toa soda', 264_000, 3300],
  ['dizeli ililipwa, bila risiti', 264_000, 3300],
  ['weka moja tu', 264_000, 3300],
])('of a receipt with diesel and food, "%s" leaves %d', (words, total, unitPrice) => {
  // With a second row, `withPartBought` would return the session unchanged.
  const rows = costsOfReceipts(RECEIPT, []).map((file) => ({ file, status: 'not_posted' }));
  const open = { rows, routesCatalog: [], systemExpenses: [], payers: [] } as unknown as ExpenseImportSession;
  const [row] = withPartBought(open, words).open.rows;
  expect(row?.file).toMatchObject({ total, unitPrice });
});
