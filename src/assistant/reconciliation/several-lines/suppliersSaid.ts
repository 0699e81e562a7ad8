/*
 * Notes on the draft which suppliers a message names for its lines. Each clause is read as a
 * command for one or more lines, and withPartySaid looks up the party for every line that has a
 * finding. What it tells is gathered under the key of that finding, and only where it has a
 * supplier.
 */
import { withPartySaid } from '@/assistant/reconciliation/booked-as/partySaid';
import { withSaid } from '@/assistant/reconciliation/line-fixes/explainedLines';
import { parseBankReconLineFixCommand } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { lineFixIn } from '@/assistant/reconciliation/reconciliationCommands';
import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import { type BankReconDraft, findingKey } from '@/assistant/reconciliation/reconciliationTypes';
import { withLineSaid } from '@/assistant/reconciliation/which-line/lineSaid';
import type { Turn } from '@/assistant/turn/turn';

const CLAUSES = /[.,;]\s+/;

/** "Za Mkuki zote mbili ni Makambako", written beside the file: whose money lines were that fit several suppliers. */
export async function withSuppliersSaid(draft: BankReconDraft, turn: Turn): Promise<BankReconDraft> {
  let { said } = draft;
  for (const clause of turn.words.split(CLAUSES)) {
    const command = withLineSaid(clause, draft) ?? '';
    const fix = parseBankReconLineFixCommand(command);
    if (!fix) continue;
    // One clause may speak of several lines, and each is looked up with its own number in place of
    // the first.
    for (const lineIndex of [fix.lineIndex, ...(lineFixIn(command)?.others ?? [])]) {
      const finding = findingAt(draft, lineIndex);
      if (!finding) continue;
      const told = await withPartySaid({ ...fix, lineIndex }, finding, turn);
      if (told.supplier) said = withSaid(said, findingKey(finding), told);
    }
  }
  // The same draft comes back where no supplier was noted, so a caller can tell by identity.
  return said === draft.said ? draft : { ...draft, said };
}
