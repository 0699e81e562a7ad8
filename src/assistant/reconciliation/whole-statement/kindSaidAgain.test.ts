/*
 * Checks that wording which only repeats a kind the lines already have is cut, and that the rest
 * of the message stays.
 */
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { withoutKindAgain } from './kindSaidAgain';

/**
 * The bank_charge finding is what allows the clause about fees to be cut.
 */
const draft = { findings: [{ status: 'bank_charge' }] } as unknown as BankReconDraft;

test.each([
  ['zingine post kama withdrawal, ada iwe bank charge', 'zingine post'],
  ['post the rest as withdrawals and the fee as a bank charge', 'post the rest'],
  ['the 1200 is cash for the border, put it as a withdrawal', 'the 1200 is cash for the border'],
  ['ile 1200 ni ya border, iweke kama withdrawal', 'ile 1200 ni ya border'],
  ['mstari 3 ni bank charge', 'mstari 3 ni bank charge'],
  ['toa 200,000 kama withdrawal ya ofisi', 'toa 200,000 ya ofisi'],
])('what lines are already changes none: "%s" is "%s"', (words, left) => {
  expect(withoutKindAgain(words, draft)).toBe(left);
});
