/*
 * Checks that payee names, not list order, decide which of two equal bank lines takes the only
 * booked entry.
 */
import { pairEqual } from './pairEntries';
import type { BankReconLine, BankReconSystemLine } from './reconciliationTypes';

const DAY = { date: '2026-03-02' };
const payeeIn = (text: string) => /Fundi|Gurudumu/.exec(text)?.[0] ?? '';

test('of two equal payments on a day, the books have the one to whom theirs went', () => {
  const lines = ['Fundi', 'Gurudumu'].map(
    (name, at): BankReconLine => ({
      ...DAY,
      id: name,
      number: at + 1,
      narration: `Cheque ${name}`,
      debit: 640,
      credit: 0,
    }),
  );
  const entry: BankReconSystemLine = {
    ...{ ...DAY, id: 'k1', reference: '', category: '' },
    ...{ narration: 'Topup Gurudumu', amount: -640 },
  };
  // Fundi is first in the list, yet must stay open, as the entry names Gurudumu.
  expect(pairEqual(lines, [entry], 'TZS', payeeIn).lines).toEqual([lines[0]]);
});
