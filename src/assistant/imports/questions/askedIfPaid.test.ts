/*
 * Checks the answers on whether lines of an open file are paid and what is still owed for them.
 * One session serves all the tests, with a line for each state: booked and partly owed, booked and
 * paid, not booked, and an order with a rest.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { tellStillOwed, tellWhetherPaid } from './askedIfPaid';

/**
 * What is known of a line is spread last, so it replaces the default status.
 */
const row = (truckHint: string, known: object) => ({
  file: { truckHint, description: 'tyre', total: 740_000, qty: 1, unitPrice: 740_000, expenseDate: '2026-12-21' },
  ...{ expenseTypeLabel: 'Tyres', status: 'not_posted', ...known },
});
/**
 * Only e1 stands in the list of what is owed, so the booked e2 counts as paid.
 */
const open = {
  fileName: 'tyres.xlsx',
  supplierLabel: 'Gurudumu Tyres',
  rows: [
    row('T 575 DRU', { status: 'posted_ok', matchedExpenseId: 'e1' }),
    row('T 321 DVG', { status: 'posted_ok', matchedExpenseId: 'e2' }),
    row('T 742 DZG', {}),
    row('SO-0118', { status: 'posted_ok', order: { number: 'SO-0118', total: 740_000, unpaid: 240_000 } }),
  ],
  owed: [{ id: 'e1', unpaid: 370_000 }],
  routesCatalog: [],
} as unknown as ExpenseImportSession;

test.each([
  ['hiyo ya T 575 DRU tumeshalipa?', /bado tunadaiwa TZS 370,000/],
  ['ya T 321 DVG imelipwa?', /imelipwa$/],
  ['zote zimelipwa?', /370,000\n.*imelipwa\n.*bado\n.*bado tunadaiwa TZS 240,000$/],
  ['have we paid T 742 DZG?', /haijaandikwa bado$/],
])('"%s" is answered from the line of the open file', (words, answer) => {
  expect(tellWhetherPaid(words, open)).toMatch(answer);
});

// A period, a question of place and a plain statement each get null, though all name a truck of
// the file.
test.each(['tumelipa T 575 DRU mwezi huu?', 'T 575 DRU iko wapi?', 'tumelipa T 575 DRU'])(
  '"%s" is for others',
  (words) => {
    expect(tellWhetherPaid(words, open)).toBeNull();
  },
);

test('what is still owed for the lines of a paper, the books tell; what a supplier says of it is asked otherwise', () => {
  // The 610,000 is 370,000 of the first line and 240,000 of the order; the line that isn't booked
  // is named, but its 740,000 isn't in the sum.
  const told = tellStillOwed('how much do we still owe them for the trucks on this paper?', open);
  expect(told).toMatch(/tunadaiwa TZS 610,000 [\s\S]*T 575 DRU[\s\S]*T 742 DZG.*haijaandikwa bado\n/);
  expect(tellStillOwed('kwa mujibu wao bado tunadaiwa ngapi kwa gari hizi?', open)).toBeNull();
});
