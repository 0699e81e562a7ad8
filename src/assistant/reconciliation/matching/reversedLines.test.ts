/*
 * Feeds short statements to withoutReversed and reads the flags on what it returns. Rows of
 * narration, signed amount and perhaps a receipt become unmatched findings. Amounts are equal on
 * purpose, so that number, payee, words or place must decide. Findings come back in the order of
 * the rows.
 */
import type { BankReconFinding } from '@/assistant/reconciliation/reconciliationTypes';
import { withoutReversed } from './reversedLines';

/**
 * The sign picks the side: -500 gives debit 500 and credit 0. Ids count from 0, numbers from 1.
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

// A receipt number or payee settles it even for a payment listed below the reversal. "Kibaha" got
// neither payment, so nothing is undone and nothing waits.
test.each([
  ['Reversal of ZP62A9M wrong till', ['out', 'back', 'back']],
  // Either of them may have come back.
  ['Reversal wrong till', ['waits', 'waits', 'waits']],
  ['Refund', ['waits', 'waits', 'waits']],
  ['Refund Mkuki Makambako', ['out', 'back', 'back']],
  ['Refund from Kibaha', ['out', 'out', 'out']],
])('"%s" of one of two equal payments', (narration, expected) => {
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
  // Key 1 is the reversal itself: once answered, it raises no doubts, so the payments beside it
  // stop waiting too.
  expect(withoutReversed(findings, payeeIn, said).map(stateOf)).not.toContain('waits');
});

test('a bank that begins with the newest line has sent what came back below it', () => {
  const lines = [
    ['Kutuma: CHARLES TARIMO', -500],
    ['Muamala umerudishwa (namba isiyo sahihi)', 500],
    ['Kutuma: JUMA MWINYI', -500],
    ['Parking', -20],
  ] as const;
  // Only the older date of the last row shows that the list runs backwards. Read from the top, the
  // first payment would be taken for the one returned.
  const findings = lines
    .map(finding)
    .map((each, at) =>
      at === 3 && each.bankLine ? { ...each, bankLine: { ...each.bankLine, date: '2026-03-01' } } : each,
    );
  expect(withoutReversed(findings, payeeIn, {}).map(({ isUndone }) => isUndone === true)).toEqual([
    false,
    true,
    true,
    false,
  ]);
});

test('what came back with its fee leaves the payment that was sent again', () => {
  const lines = [
    ['Tuma kwa J MSIGWA', -500],
    ['Rejesho muamala 07:40', 510],
    ['Tuma kwa J MSIGWALE', -500],
    ['Ada ya muamala Tuma kwa J MSIGWA', -10],
    ['Ada ya muamala Tuma kwa J MSIGWALE', -10],
  ] as const;
  const findings = lines.map(finding).map((each, at) => (at > 2 ? { ...each, status: 'bank_charge' as const } : each));
  const undone = withoutReversed(findings, payeeIn, {}).map(({ isUndone }) => isUndone === true);
  // 510 is 500 with its fee of 10. Both payments fit, but only the first was sent before the
  // return. Both fees are 10 as well, so the fee's narration picks the fourth row.
  expect(undone).toEqual([true, true, false, true, false]);
});
