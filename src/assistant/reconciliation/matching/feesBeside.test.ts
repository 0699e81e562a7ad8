/*
 * Sets a payment and a smaller sum on one day and checks whether withFeesBeside turns the smaller
 * into a charge.
 */
import type { BankReconFinding } from '@/assistant/reconciliation/reconciliationTypes';
import { withFeesBeside } from './feesBeside';

/**
 * A minus is money out and becomes the debit; a plus becomes the credit.
 */
const finding = ([narration, amount]: readonly [string, number], at: number): BankReconFinding => ({
  status: 'unmatched_bank',
  note: '',
  bankLine: {
    ...{ id: String(at), number: at + 1, date: '2026-03-02', narration },
    ...{ debit: Math.max(0, -amount), credit: Math.max(0, amount) },
  },
});

test.each([
  ['TT HANDLING', -15, 'INWARD TT UMOJA', 3900, 'bank_charge'],
  ['FT2610588 MADENI', -12, 'FT2610588 KARANGA', 1950, 'bank_charge'],
  // A payment of its own, and one that is no small part of the other.
  ['OFFICE TEA', -15, 'INWARD TT UMOJA', 3900, 'unmatched_bank'],
  ['TT BARAKA', -50, 'INWARD TT UMOJA', 700, 'unmatched_bank'],
])('"%s" of %d beside "%s" of %d is %s', (narration, amount, payment, moved, status) => {
  const findings = [finding([payment, moved], 0), finding([narration, amount], 1)];
  // 15 × 20 = 300 fits into 3,900 and both say "TT", but 50 × 20 = 1,000 exceeds 700.
  expect(withFeesBeside(findings, 'USD')[1]?.status).toBe(status);
});
