import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { paragraphs } from '../money/talk/moneyTexts';
import type { AssistantSession } from '../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { heardBeside, withSaid } from './besideReceipt';
import { withBillSaid } from './billSaid';
import { buildBulkReviewPlan, issueLines, readyLines } from './bulkReview';
import { withRateSaid } from './dollarLines';
import { buildExpenseImportSession } from './importSession';
import { chipsFor, holdImport, importIn } from './importState';
import { handleExpenseImportTurn } from './importTurn';
import { tellPaidInPart } from './paidInPart';
import { POST_ALL } from './saidOfFile';

/** Receipts that were read already: what a yes will book is summed up at once. */
export async function importReceipts(
  name: string,
  costs: readonly ExpenseFileRow[],
  words: string,
  { session, options }: Turn,
): Promise<AssistantTurnResult> {
  const token = options.token ?? '';
  const rows = await withSaid(costs, words, token);
  const asOne = withBillSaid(await buildExpenseImportSession(token, name, rows, { words }), words);
  const { open, rest } = withRateSaid(asOne.open, asOne.rest);
  const built = await heardBeside(open, rest, createTurn('', session, options));
  const { message, session: reviewed } = await handleExpenseImportTurn(POST_ALL, built, token);
  return {
    message: paragraphs(tellPaidInPart(words, built.rows), message),
    session: holdImport(session, reviewed ?? built),
    suggestions: chipsFor(reviewed ?? built),
  };
}

/** What a yes to the review of these costs would book, and what it would leave out; nothing where none is ready. */
export function reviewedIn(session: AssistantSession): readonly string[] {
  const open = importIn(session);
  const { ready, issues } = open ? buildBulkReviewPlan(open) : { ready: [], issues: [] };
  if (!open || ready.length === 0) return [];
  const left = issues.length > 0 ? ['⚠ Hizi hazimo bado:', ...issueLines(open, issues)] : [];
  return [...readyLines(open, ready), ...left];
}
