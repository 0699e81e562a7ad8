/*
 * Hands an order about a statement's lines to the sorter that uploads use, with the draft's open
 * lines and the reconciliation's own ways to read a clause.
 */
import { ordersAll } from '@/assistant/reconciliation/reconciliationCommands';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { withLineSaid } from '@/assistant/reconciliation/which-line/lineSaid';
import { openLines } from '@/assistant/reconciliation/which-line/lineWords';
import { cameInFor, saidOtherwise } from '@/assistant/reconciliation/which-line/movedTold';
import { ordersAllOfAccount, withoutTitle } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { type SortedLines, sortedLines } from '@/assistant/uploads/line-orders/sortedLines';

/**
 * The joining word goes too: "linganisha salio kwa zingine" becomes "weka zingine", an order that
 * the sorter is given like any other.
 */
const LEVELS = /\bi?linganisha(?:\s+salio)?(?:\s+(?:kwa|ya|za|la))?\b/gi;

/** "Linganisha salio kwa zingine" books them. */
export function sortedOf(words: string, draft: BankReconDraft): SortedLines | null {
  return sortedLines(withoutTitle(words, draft).replace(LEVELS, 'weka'), {
    lines: openLines(draft),
    meansAll: (clause) => ordersAll(clause) || ordersAllOfAccount(clause, draft),
    // The later readers are asked only where those before them give null, so their order decides.
    commandFor: (clause) => withLineSaid(clause, draft) ?? cameInFor(clause, draft) ?? saidOtherwise(clause, draft),
  });
}
