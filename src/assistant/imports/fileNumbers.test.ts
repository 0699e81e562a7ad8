/*
 * Checks how a typed line number, which may count in the file or in the list, becomes the list's.
 */
import { withListNumbers } from './fileNumbers';
import type { ExpenseImportSession } from './importTypes';

/** The file's first line is a payment, and its last cost is booked. */
const open = {
  rows: [2, 3, 4].map((ownNumber) => ({ file: { ownNumber }, status: ownNumber === 4 ? 'posted_ok' : 'not_posted' })),
} as unknown as ExpenseImportSession;

// "3" is the file's number of the 2nd row, and the 3rd is booked, so 2 is left. "2" fits rows 1
// and 2, both open, so both are unclear.
test.each([
  ['toa mstari 3', 'toa mstari 2', []],
  ['mstari 1 ni 175,000', 'mstari 1 ni 175,000', []],
  ['mstari 2 ni 175,000', 'mstari 2 ni 175,000', [1, 2]],
  ['ya T 742 DZG ni 3,000', 'ya T 742 DZG ni 3,000', []],
])('"%s" of a file that counts its payments, too, is "%s"', (typed, words, unclear) => {
  expect(withListNumbers(typed, open)).toEqual({ words, unclear });
});

test.each([{ heldEdit: 'jumla 175,000' }, { awaitingBulkConfirm: true }])(
  'below %j, a number is that of the list',
  (shown) => {
    expect(withListNumbers('mstari 2', { ...open, ...shown }).unclear).toEqual([]);
  },
);

// "toa" makes this more than a bare number, so it isn't taken as the answer to the held edit.
test('what is ordered while another line is asked about has the number of the file, too', () => {
  expect(withListNumbers('toa mstari 3', { ...open, heldEdit: 'jumla 175,000' }).words).toBe('toa mstari 2');
});
