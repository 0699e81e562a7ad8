import { importIn } from '@/assistant/imports/importState';
import { isPutIn } from '@/assistant/imports/importWords';
import { buildBulkReviewPlan, rowsAt } from '@/assistant/imports/review/bulkPlan';
import { shownOf } from '@/assistant/imports/unheard/agreesToShown';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { findingKey, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { ordersPayments } from '@/assistant/statements/saidOfStatement';
import { numbersThatAre, openStatement } from '@/assistant/statements/statementDraft';
import { isWork, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { goAheadIn } from '@/assistant/uploads/line-orders/goAhead';
import { textDigest } from '@/core/text/textDigest';
import { isOfAllLines, namesOpenLine } from './linesOpen';

/** What a yes would book of the file that lies open; null where none of its summaries waits for one. */
function plannedIn(session: AssistantSession): unknown {
  const waiting = waitingIn(session);
  const { bankReconDraft: bank } = session;
  if (waiting === null && isReconDraft(bank) && bank.proposal) {
    const { proposal, said, findings } = bank;
    const planned = findings.filter((finding) => proposal.lines.includes(findingKey(finding)));
    return [bank.accountId, proposal, planned.map((finding) => [finding, said[findingKey(finding)]])];
  }
  if (waiting === null || waiting === 'pendingAction' || !isWork(waiting)) return null;
  const costs = waiting === 'expenseImport' ? importIn(session) : null;
  if (costs) return costs.awaitingBulkConfirm ? rowsAt(costs, buildBulkReviewPlan(costs).ready).map(shownOf) : null;
  const list = waiting === 'customerInvoiceStatementDraft' ? openStatement(session) : null;
  // A yes to the rate that was proposed is another one.
  if (list?.askedRate !== undefined) return null;
  return list ? [list.asks, list.lines, numbersThatAre(list, 'not_posted')] : session[waiting];
}

function digestOf(session: AssistantSession): string {
  const planned = plannedIn(session);
  return planned ? textDigest(JSON.stringify(planned)) : '';
}

/** The summary that was shown last, also below what was asked or told since; a no ends it. */
export const summedUpAfter = (words: string, before: AssistantSession, after: AssistantSession): string =>
  (after.isSummaryPast ? '' : digestOf(after)) || (readAnswer(words) === 'no' ? '' : before.summedUp);

function ordersToBook(words: string, session: AssistantSession): boolean {
  const isOfAll = isOfAllLines(session);
  const list = openStatement(session);
  return (
    isPutIn(words) ||
    saysPutIn(words, isOfAll) ||
    goAheadIn(words, isOfAll, (clause) => namesOpenLine(clause, session)) !== null ||
    (list !== null && ordersPayments(words, list))
  );
}

/**
 * "Post zilizobaki", whatever was said since the summary: where the order would only bring the same one again, it is the yes to
 * it. A bare yes is for the reply right above it alone.
 */
export function ordersAsSummedUp(words: string, before: AssistantSession, heard: AssistantTurnResult): boolean {
  const isSummary = heard.suggestions?.some((chip) => readAnswer(chip) === 'yes') === true;
  return (
    isSummary &&
    before.summedUp !== '' &&
    before.unheard === null &&
    heard.unheard === undefined &&
    ordersToBook(words, before) &&
    digestOf(heard.session) === before.summedUp
  );
}
