/*
 * Checks which entry in the books a statement line is paired with when the amount alone can't
 * decide: text, payee, truck or order number has to. pairEqual is judged by its findings or by the
 * lines it leaves over, areOfOthers by its plain answer.
 */
import type { BankReconLine, BankReconSystemLine } from '@/assistant/reconciliation/reconciliationTypes';
import { areOfOthers, pairEqual } from './pairEntries';

const DAY = { date: '2026-03-02' };
/**
 * Empty means that nobody is named, and such a row takes no part in the pairing by payer.
 */
const payeeIn = (text: string) => /Fundi|Gurudumu/.exec(text)?.[0] ?? '';

test.each([
  ['Topup Gurudumu', ['Cheque Fundi', 'Cheque Gurudumu']],
  // As it was booked off the statement itself
  ['Petty cash Dar float', ['Rusumo advance', 'Petty cash Dar float']],
])('of two equal payments on a day, the books have the one of which "%s" tells', (booked, narrations) => {
  const lines = narrations.map(
    (narration, at): BankReconLine => ({ ...DAY, id: narration, number: at + 1, narration, debit: 640, credit: 0 }),
  );
  const entry: BankReconSystemLine = {
    ...{ ...DAY, id: 'k1', reference: '', category: '' },
    ...{ narration: booked, amount: -640 },
  };
  // The second line got the entry, by payer or by equal text, before the looser ways could give it
  // to the first.
  expect(pairEqual(lines, [entry], 'TZS', payeeIn).lines).toEqual([lines[0]]);
});

test.each([
  ['PARKING T103DQC', 'T103DQC', '2026-03-02', 'matched'],
  ['PARKING T103DQC', 'T742DZG', '2026-03-02', undefined],
  ['Airtime purchase', 'T742DZG', '2026-03-01', undefined],
  ['Sent to its driver', 'T103DQC', '2026-03-02', 'matched'],
  ['Sent to its driver', 'T742DZG', '2026-03-02', undefined],
])('%s, and the same amount for %s on %s: %s', (narration, truck, date, status) => {
  const line = { ...DAY, id: 'a', number: 1, narration, debit: 15_000, credit: 0 };
  const truckNamed = {
    ...(/T103DQC/.test(narration) ? { truck: 'T103DQC' } : /driver/.test(narration) && { driven: 'T103DQC' }),
  };
  const named = { ...line, ...truckNamed };
  const entry = { id: 'k1', reference: '', category: 'expense', narration: 'Parking', amount: -15_000, date, truck };
  // Undefined means no finding: the line is left open. A doubt would read "unmatched_bank", so the
  // airtime of the day before is ruled out by its owner, the office.
  expect(pairEqual([named], [entry], 'TZS').findings[0]?.status).toBe(status);
});

test('a payment with the number of an order is that in the books, though it was booked before the first day of the file', () => {
  const line = { ...DAY, id: 'a', number: 1, narration: 'EFT Gurudumu / SO-0116', debit: 850, credit: 0 };
  const entry = { id: 'k1', reference: '', category: '', narration: 'Order SO-0116', amount: -850, date: '2026-03-01' };
  const statusWith = (narration: string) => pairEqual([line], [{ ...entry, narration }], 'TZS').findings[0]?.status;
  // The entry lies outside the statement's days, where only a shared number makes a match; with
  // SO-0117 the pair stays a doubt.
  expect(['Order SO-0116', 'Order SO-0117'].map(statusWith)).toEqual(['matched', 'unmatched_bank']);
});

test.each([
  ['transfer_out', true],
  ['supplier_topup', false],
])('nearly as much, booked that day as %s, is no payment of the supplier who is named: %s', (category, isOther) => {
  const line = { ...DAY, id: 'a', number: 1, narration: 'Gurudumu on account', debit: 4750, credit: 0 };
  const entry = { ...DAY, id: 'k1', reference: '', category, narration: 'Petty cash', amount: -4700 };
  // A transfer stays within the company, so a named supplier rules it out. The top-up names no
  // payee, and nothing else sets the two apart.
  expect(areOfOthers(line, entry, payeeIn)).toBe(isOther);
});
