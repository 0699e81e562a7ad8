/*
 * Checks which words about a payment are dropped beside a named account, and which stay because
 * they pick out lines.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { withoutBesidesPayer } from './besidesPayer';

const costOf = (truckHint: string, expenseDate: string) => ({
  file: { truckHint, expenseDate, description: 'Parking', total: 9000, qty: 1, unitPrice: 9000 },
});
/**
 * No row is marked `isUndated`, as one undated row would keep the day in the words.
 */
const LIST = {
  rows: [costOf('T 103 DQC', '2026-12-28'), costOf('T 726 DLK', '2026-12-29')],
  payers: [
    { id: 'till', label: 'Petty cash Dar es Salaam', words: ['petty', 'cash', 'dar', 'es', 'salaam'], isCash: true },
  ],
} as unknown as ExpenseImportSession;

// "Leo" after a verb goes, but "za jana" stays, since it calls lines by their day. The last case
// names no account and comes back as typed.
test.each([
  ['ya 726 niliilipa leo kwa petty cash dar', 'ya 726 niliilipa kwa petty cash dar'],
  ['subiri, ya 726 ni petty cash dar siyo akaunti hii', 'ya 726 ni petty cash dar'],
  ['petty cash ya ofisi dar leo na jana', 'petty cash dar'],
  ['za jana zimetoka petty cash dar', 'za jana zimetoka petty cash dar'],
  ['parking ya leo ni 10,000', 'parking ya leo ni 10,000'],
])('what is said of a payment besides its account names no lines: %s', (said, left) => {
  expect(withoutBesidesPayer(said, LIST)).toBe(left);
});
