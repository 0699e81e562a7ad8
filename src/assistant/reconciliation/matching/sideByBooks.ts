import type { Run } from '@/assistant/reconciliation/reconciliationRun';
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { closingBalanceFromUpload, onSide } from '@/assistant/reconciliation/statement-file/statementRows';
import { bankLineAmount } from './matchStatement';

/**
 * No balance stands before the first line of a statement. With the one that the books have, only one of both sides leads to
 * the bank's last balance.
 */
export function withSideByBooks({ draft, ledger }: Run): readonly BankReconLine[] {
  const lines = draft.uploadedLines;
  const closing = closingBalanceFromUpload(lines);
  const [only, another] = lines.filter(({ unclear }) => unclear);
  if (closing === null || ledger.closingBalance === null || !only || another) return lines;
  const lacking = draft.findings.flatMap(({ bankLine, systemLine }) =>
    bankLine && !systemLine ? bankLineAmount(bankLine) : [],
  );
  const moved = closing - lacking.reduce((sum, amount) => sum + amount, ledger.closingBalance);
  const isWhole = Math.abs(Math.abs(moved) - (only.unclear?.size ?? 0)) < 1;
  return isWhole ? lines.map((line) => (line === only ? onSide(line, moved > 0 ? 'credit' : 'debit') : line)) : lines;
}
