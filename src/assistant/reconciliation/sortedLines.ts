/*
 * Rewrites levelling words as a posting order, then has the shared sorter match its clauses to the
 * draft's open lines.
 */
import { type SortedLines, sortedLines } from '../uploads/sortedLines';
import { cameInFor, saidOtherwise } from './cameInFor';
import { withLineSaid } from './lineSaid';
import { openLines } from './lineWords';
import { ordersAll } from './reconciliationCommands';
import type { BankReconDraft } from './reconciliationTypes';
import { ordersAllOfAccount, withoutTitle } from './saidOfStatement';

/**
 * "Linganisha salio kwa zingine" becomes "weka zingine".
 */
const LEVELS = /\bi?linganisha(?:\s+salio)?(?:\s+(?:kwa|ya|za|la))?\b/gi;

/** "Linganisha salio kwa zingine" books them. */
export function sortedOf(words: string, draft: BankReconDraft): SortedLines | null {
  return sortedLines(withoutTitle(words, draft).replace(LEVELS, 'weka'), {
    lines: openLines(draft),
    meansAll: (clause) => ordersAll(clause) || ordersAllOfAccount(clause, draft),
    // The first reading that isn't null wins, so the order of these three matters.
    commandFor: (clause) => withLineSaid(clause, draft) ?? cameInFor(clause, draft) ?? saidOtherwise(clause, draft),
  });
}
