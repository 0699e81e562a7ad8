/*
 * Checks that the balance of the books decides which entries can't belong to the statement's
 * lines.
 */
import { findUnrelatedEntries } from './findUnrelatedEntries';
import type { BankReconLine, BankReconSystemLine } from './reconciliationTypes';

/** The account held 1,000 before these lines. */
const LINES = [
  { id: 'a', date: '2026-03-02', narration: 'KOPEL INV-3017', debit: 0, credit: 300 },
  { id: 'b', date: '2026-03-03', narration: 'FEE', debit: 5, credit: 0, balance: 1295 },
] as const satisfies readonly BankReconLine[];

const entry = (id: string, date: string, amount: number): BankReconSystemLine => ({
  ...{ id, date, amount },
  ...{ reference: '', narration: 'KOPEL', category: '' },
});

// The statement closes at 1,295. Books at 1,000 lack both lines, as 1,000 + 300 - 5 = 1,295, so
// even an equal entry is unrelated. Books at 1,300 lack only the fee, so one entry of 300 is the
// line and the other is not.
it.each([
  ['the books stand where the statement begins', 1000, [entry('later', '2026-03-04', 300)], ['later']],
  ['even with one like it on its day', 1000, [entry('same day', '2026-03-02', 300)], ['same day']],
  ['all but the fee is there', 1300, [entry('it', '2026-03-02', 300), entry('other', '2026-03-03', 300)], ['other']],
  ['it may have been booked two days late', 1300, [entry('late', '2026-03-04', 300)], []],
  ['nobody knows the balance of the books', null, [entry('late', '2026-03-04', 300)], []],
])('tells entries from lines by the balance: %s', (_, balance, entries, apart) => {
  expect(findUnrelatedEntries(LINES, entries, balance, 'TZS')).toEqual(apart);
});
