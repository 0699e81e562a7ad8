/*
 * Checks lowestBalance on three daily movements that start from 500, for an account that is
 * overdrawn and recovers, stays overdrawn, or never falls below 0.
 */
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { lowestBalance } from './statementRows';

const line = (date: string, moved: number, balance?: number): BankReconLine => ({
  ...{ id: date, number: 1, date, narration: '' },
  ...{ debit: Math.max(0, -moved), credit: Math.max(0, moved), balance },
});

test.each([
  [[-900, -50, 700], { balance: -450, date: '2026-03-03', since: '2026-03-02', until: '2026-03-04' }],
  [[-900, 100, 200], { balance: -400, date: '2026-03-02', since: '2026-03-02', until: undefined }],
  [[-100, 50, 20], { balance: 400, date: '2026-03-02' }],
])('of 500, %j leave at least %j', (moved, lowest) => {
  const closing = moved.reduce((sum, each) => sum + each, 500);
  // Just the last line has a balance, so the start is worked back: closing 250 less moved -250
  // gives 500.
  const lines = moved.map((each, at) => line(`2026-03-0${at + 2}`, each, at === 2 ? closing : undefined));
  expect(lowestBalance(lines)).toEqual(lowest);
});
