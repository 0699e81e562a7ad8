/*
 * Checks which of two equal payments a reversal cancels: a receipt number or payee in its text
 * decides, and without either all three lines wait for the user.
 */
import type { BankReconFinding } from './reconciliationTypes';
import { withoutReversed } from './reversedLines';

/**
 * The sign picks the side: -500 becomes debit 500 and credit 0.
 */
const finding = ([narration, amount, receipt]: readonly [string, number, string?], at: number): BankReconFinding => ({
  status: 'unmatched_bank',
  note: '',
  bankLine: {
    ...{ id: String(at), number: at + 1, date: '2026-03-02', narration, words: `${receipt} ${narration}` },
    ...{ debit: Math.max(0, -amount), credit: Math.max(0, amount) },
  },
});
const payeeIn = (text: string) => /Chalinze|Makambako|Kibaha/.exec(text)?.[0] ?? '';

test.each([
  ['Reversal of ZP62A9M wrong till', ['out', 'back', 'back']],
  // Either of them may have come back.
  ['Reversal wrong till', ['waits', 'waits', 'waits']],
  ['Refund', ['waits', 'waits', 'waits']],
  ['Refund Mkuki Makambako', ['out', 'back', 'back']],
  ['Refund from Kibaha', ['out', 'out', 'out']],
])('"%s" of one of two equal payments', (narration, expected) => {
  // All three share one date and the reversal stands between the payments, so neither the amount
  // nor the day can decide.
  const lines = [
    ['Till 109 Mkuki Chalinze', -500, 'ZP62B4D'],
    [narration, 500, 'ZP62B1T'],
    ['Till 127 Mkuki Makambako', -500, 'ZP62A9M'],
  ] as const;
  const stateOf = ({ isUndone, isDoubtful }: BankReconFinding) => (isUndone ? 'back' : isDoubtful ? 'waits' : 'out');
  const findings = lines.map(finding);
  expect(withoutReversed(findings, payeeIn, {}).map(stateOf)).toEqual(expected);
  // What its user says of it settles the others.
  const said = { 1: { lineIndex: 2, kind: 'ignored' } } as const;
  // Key 1 is the id of the reversal, the second line, because ids count from 0.
  expect(withoutReversed(findings, payeeIn, said).map(stateOf)).not.toContain('waits');
});
