import { importIn } from '@/assistant/imports/importState';
import { isPutIn } from '@/assistant/imports/importWords';
import { buildBulkReviewPlan, rowsAt } from '@/assistant/imports/review/bulkPlan';
import { shownOf } from '@/assistant/imports/unheard/agreesToShown';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLineFix,
  findingKey,
  isReconDraft,
} from '@/assistant/reconciliation/reconciliationTypes';
import { ordersPayments } from '@/assistant/statements/saidOfStatement';
import { numbersThatAre, openStatement } from '@/assistant/statements/statementDraft';
import { isWork, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { goAheadIn } from '@/assistant/uploads/line-orders/goAhead';
import { textDigest } from '@/core/text/textDigest';
import { isOfAllLines, namesOpenLine } from './linesOpen';

const digestOf = (line: unknown) => textDigest(JSON.stringify(line));

/** What a yes would book of the file that lies open, line by line; none where none of its summaries waits for one. */
function plannedIn(session: AssistantSession): readonly string[] {
  const waiting = waitingIn(session);
  const { bankReconDraft: bank } = session;
  if (waiting === null && isReconDraft(bank) && bank.proposal) {
    const { lines, ...beside } = bank.proposal;
    const planned = bank.findings.filter((finding) => lines.includes(findingKey(finding)));
    return [
      [bank.accountId, beside.others, beside.truckCosts],
      ...planned.map((each) => saidOfFinding(each, bank)),
    ].map(digestOf);
  }
  if (waiting === null || waiting === 'pendingAction' || !isWork(waiting)) return [];
  const costs = waiting === 'expenseImport' ? importIn(session) : null;
  if (costs)
    return costs.awaitingBulkConfirm
      ? rowsAt(costs, buildBulkReviewPlan(costs).ready).map((row) => digestOf(shownOf(row)))
      : [];
  const list = waiting === 'customerInvoiceStatementDraft' ? openStatement(session) : null;
  // A yes to the rate that was proposed is another one.
  if (list?.askedRate !== undefined) return [];
  return [digestOf(list ? [list.asks, list.lines, numbersThatAre(list, 'not_posted')] : session[waiting])];
}

/** What its user has said of a bank's line: he has read it in the reply to that, and what it moved, the bank knows. */
const toldOf = (key: string, { ref, said, day, amount }: BankReconLineFix) => [key, ref, said, day, amount];

function saidOfFinding(finding: BankReconFinding, { said }: BankReconDraft): unknown {
  const key = findingKey(finding);
  const fix = said[key];
  return fix?.ref ? toldOf(key, fix) : [finding, fix];
}

const toldIn = ({ bankReconDraft: bank }: AssistantSession) =>
  isReconDraft(bank) ? Object.entries(bank.said).map(([key, fix]) => digestOf(toldOf(key, fix))) : [];

/** The lines that were summed up last, also below what was asked or told since; a no ends it. */
export function summedUpAfter(words: string, before: AssistantSession, after: AssistantSession): readonly string[] {
  const planned = after.isSummaryPast ? [] : plannedIn(after);
  if (planned.length > 0) return planned;
  return readAnswer(words) === 'no' ? [] : before.summedUp;
}

/** Does a message order to book the lines, and does it say anything else? */
function orderIn(words: string, session: AssistantSession): 'plain' | 'with more' | null {
  const isOfAll = isOfAllLines(session);
  if (isPutIn(words) || saysPutIn(words, isOfAll)) return 'plain';
  const ahead = goAheadIn(words, isOfAll, (clause) => namesOpenLine(clause, session));
  if (ahead) return ahead.rest ? 'with more' : 'plain';
  const list = openStatement(session);
  return list && ordersPayments(words, list) ? 'with more' : null;
}

/**
 * "Post zilizobaki", whatever was said since the summary: where all that it would book has been shown, it is the yes to that.
 * One that leaves out lines itself is summed up first. A bare yes is for the reply right above it alone.
 */
export function ordersAsSummedUp(words: string, before: AssistantSession, heard: AssistantTurnResult): boolean {
  const isSummary = heard.suggestions?.some((chip) => readAnswer(chip) === 'yes') === true;
  if (!isSummary || before.summedUp.length === 0 || before.unheard !== null || heard.unheard !== undefined)
    return false;
  const order = orderIn(words, before);
  const planned = plannedIn(heard.session);
  const shown = [...before.summedUp, ...toldIn(before)];
  return (
    planned.length > 0 &&
    planned.every((line) => shown.includes(line)) &&
    (order === 'plain' || (order !== null && planned.length === before.summedUp.length))
  );
}
