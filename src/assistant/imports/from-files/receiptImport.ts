/*
 * Turns costs that are already known, from receipts or from plain words, into an open import whose
 * review the user sees straight away. Receipts pass through a chain in which the words beside them
 * settle the rows first, then the bill, then the rate, and last whatever is still unheard. Both
 * ways end in one shared step that asks for the review and holds the import in the session, from
 * which the review can be listed again later.
 */
import { withRateSaid } from '@/assistant/imports/amounts/exchangedLines';
import { buildExpenseImportSession } from '@/assistant/imports/importSession';
import { chipsFor, holdImport, importIn } from '@/assistant/imports/importState';
import { handleExpenseImportTurn } from '@/assistant/imports/importTurn';
import type { ExpenseImportSession as Open } from '@/assistant/imports/importTypes';
import { tellPaidInPart } from '@/assistant/imports/payers/paidInPart';
import { buildBulkReviewPlan } from '@/assistant/imports/review/bulkPlan';
import { readyLines } from '@/assistant/imports/review/linesReady';
import { issueLines } from '@/assistant/imports/review/linesWaiting';
import { withBillSaid } from '@/assistant/imports/split-join/billSaid';
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { heardBeside, withSaid } from './besideReceipt';

/** Receipts that were read already: what a yes will book is summed up at once. */
export async function importReceipts(
  name: string,
  costs: readonly ExpenseFileRow[],
  words: string,
  { session, options }: Turn,
): Promise<AssistantTurnResult> {
  const token = options.token ?? '';
  const rows = await withSaid(costs, words, token);
  // The words are heard after the session is built, since the bill and the rate are settled on its
  // lines, not on the raw rows.
  const asOne = withBillSaid(await buildExpenseImportSession(token, name, rows, { words }), words);
  const { open, rest } = withRateSaid(asOne.open, asOne.rest);
  // The turn is made with empty words because what is still to be heard goes in as `rest`; the
  // full words would bring back what the steps above have dealt with.
  const built = await heardBeside(open, rest, createTurn('', session, options));
  const result = await reviewed(built, session, token);
  return { ...result, message: paragraphs(tellPaidInPart(words, built.rows), result.message) };
}

/**
 * Puts POST_ALL to the import as if the user had typed it, so the reply is the review that a yes
 * then answers.
 */
async function reviewed(built: Open, session: AssistantSession, token: string): Promise<AssistantTurnResult> {
  const { message, session: open } = await handleExpenseImportTurn(POST_ALL, built, token);
  // Where the turn gives back no session, the import as built is held, so the costs and their
  // chips aren't lost.
  return { message, session: holdImport(session, open ?? built), suggestions: chipsFor(open ?? built) };
}

/** A cost that its user tells without any paper. The file that lies open goes on after it. */
export async function importSpokenCost(cost: ExpenseFileRow, { session, options }: Turn): Promise<AssistantTurnResult> {
  const token = options.token ?? '';
  const open = importIn(session);
  // An import that already has a `behind` is replaced and only its `behind` is carried on, so two
  // spoken costs in a row don't stack: with a file open, the second still has that file behind it,
  // not the first cost.
  const behind = open?.behind === undefined ? open : open.behind;
  const built = await buildExpenseImportSession(token, `${cost.description} ${cost.truckHint}`.trim(), [cost], {
    words: '',
  });
  return reviewed({ ...built, behind }, session, token);
}

/** What a yes to the review of these costs would book, and what it would leave out; nothing where none is ready. */
export function reviewedIn(session: AssistantSession): readonly string[] {
  const open = importIn(session);
  const { ready, issues } = open ? buildBulkReviewPlan(open) : { ready: [], issues: [] };
  // Lines with issues alone give an empty list too; they are told only below lines that are ready.
  if (!open || ready.length === 0) return [];
  const left = issues.length > 0 ? ['⚠ Hizi hazimo bado:', ...issueLines(open, issues)] : [];
  return [...readyLines(open, ready), ...left];
}
