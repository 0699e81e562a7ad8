/*
 * Pins down how a told payment is judged against a book entry, as same, maybe or nothing, and how
 * entries are shared out among several payments. The table cases vary one base pair, so a changed
 * threshold or word rule shows up as a changed verdict.
 */
import { type BookedPayment, heldAgainstBooks, likenessOf, OFFICE, type Payment } from './paymentsInBooks';

const TOLD: Payment = { accountId: 'till', day: '2026-12-19', amount: 290_000, words: 'Mafuta ya jenereta' };
/**
 * These words don't match the told ones, so the unaltered pair reaches "maybe" only through the
 * equal day and account and a sum of at least 50,000.
 */
const BOOKED: BookedPayment = { ...TOLD, words: 'Generator' };

test.each([
  ['as somebody else calls it', {}, {}, 'maybe'],
  ['in its own words', { owner: OFFICE }, { words: 'jenereta ya ofisi' }, 'same'],
  ['a day later, in its own words', {}, { words: 'jenereta ya ofisi', day: '2026-12-20' }, 'maybe'],
  ['as something else, of a small sum', { amount: 20_000 }, { amount: 20_000 }, null],
  ['a day later, as something else', {}, { day: '2026-12-20' }, null],
  ['a week later', {}, { words: 'jenereta', day: '2026-12-26' }, null],
  ['out of another account', {}, { accountId: 'bank', words: 'jenereta' }, null],
  ['of another amount', {}, { amount: 290_500, words: 'jenereta' }, null],
  ['for a truck', { owner: OFFICE }, { owner: 'T904DSY', words: 'jenereta' }, null],
  ['for another truck', { owner: 'T103DQC' }, { owner: 'T904DSY', words: 'jenereta' }, null],
  ['as a top-up of somebody who is not named', {}, { to: 'Mkuki Energies' }, null],
  ['as a top-up of whoever is named', { words: 'Mkuki, deni' }, { to: 'Mkuki Energies' }, 'same'],
] as const)('a payment that the books have %s', (_, told, booked, likeness) => {
  expect(likenessOf({ ...TOLD, ...told }, { ...BOOKED, ...booked })).toBe(likeness);
});

test('an entry stands for one payment, and first for what is surely it', () => {
  const own = { ...TOLD, owner: OFFICE };
  // The vaguer payment comes first in the list, yet the "same" pass runs before the "maybe" pass
  // and gives the only entry to the second.
  const [vague, sure] = heldAgainstBooks([{ ...own, words: 'Vifaa' }, own], [{ ...BOOKED, words: 'jenereta' }]);
  expect([vague, sure?.likeness]).toEqual([undefined, 'same']);
});
