import { draftIn as fuelIn } from '@/assistant/imports/customer-expense/expenseDraft';
import { withoutRateSaid } from '@/assistant/imports/customer-expense/knownRate';
import { importIn } from '@/assistant/imports/importState';
import { lacksPayers, namesPayer } from '@/assistant/imports/payers/payerUnheard';
import { withPlanOfFile } from '@/assistant/reconciliation/answering/planBelow';
import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { openStatement } from '@/assistant/statements/statementDraft';
import { isOnlyWorkOpen } from '@/assistant/turn/draftSlots';
import { namesOpenLine } from '@/assistant/turn/open-file/linesOpen';
import { hearMessage, ordersToBook } from '@/assistant/turn/runAssistantTurn';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn } from '@/assistant/turn/turn';
import { isFileOrdered, POST_ALL } from '@/assistant/uploads/line-orders/bookingOrders';
import { mayChangeLine, mayTellOfLines } from '@/assistant/uploads/line-orders/unheard';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import type { Upload, UploadResult } from '@/assistant/uploads/upload';

/**
 * What is known of the lines that lie open, whatever is asked or shown of them. "Jackson amekwama mpakani wiki nzima, hizi ndo
 * gharama zake" only tells what they are: no line waits for more.
 */
function knownOfLines(session: AssistantSession, said: string): string {
  const { bankReconDraft: bank } = session;
  const isHeldBack = restMatters({ facts: [], rest: said }, true);
  const { awaitingConfirmation, isAllOffered, request, ...fuel } = fuelIn(session) ?? {};
  return JSON.stringify([
    importIn(session)?.rows.map(({ unheard, ...row }) => (isHeldBack ? { ...row, unheard } : row)),
    isReconDraft(bank) && [bank.said, bank.accountId],
    fuel,
    openStatement(session)?.result,
    openStatement(session)?.lines,
  ]);
}

/** Has a message something of a line, or of who has paid, that nobody has understood? A rate beside a list changes no single line. */
function isUnclear(said: string, session: AssistantSession): boolean {
  const costs = importIn(session);
  if (costs && lacksPayers(costs) && namesPayer(said, costs)) return true;
  const { words } = withoutRateSaid(said, {});
  return mayChangeLine(words) && namesOpenLine(words, session);
}

/** "M-Pesa ya Petty cash Tunduma. Hamisi …": what the file is may stand before what is said of its lines. */
const BEHIND_FIRST = /^[^.;!]*[.;!]\s+(?=.*\p{L})/su;

/** Has a message changed a line? Whatever closes a customer's list, since nothing of it is missing, has told of none. */
function isHeard(said: string, before: AssistantSession, after: AssistantSession): boolean {
  const isClosed = openStatement(before) !== null && openStatement(after) === null;
  return !isClosed && !after.unheard && knownOfLines(after, said) !== knownOfLines(before, said);
}

/** What a message tells of the lines that lie open; null where it has only said what their file is. */
export async function linesTold(
  words: string,
  session: AssistantSession,
  options: Upload['options'],
): Promise<AssistantTurnResult | null> {
  if (!words || !isOnlyWorkOpen(session)) return null;
  const heard: AssistantTurnResult[] = [];
  for (const part of new Set([words, words.replace(BEHIND_FIRST, '')])) {
    const turn = createTurn(part, session, options);
    if (!ordersToBook(turn) && mayTellOfLines(part)) heard.push(await hearMessage(turn));
  }
  return (
    heard.find((each) => isHeard(words, session, each.session)) ??
    heard.find((each) => each.session.unheard && isUnclear(words, session)) ??
    null
  );
}

/**
 * "Hamisi Minja ni posho ya T 816 DQV", beside a statement: what tells something of its lines is heard as if it came after
 * them. Anything else has only said what the file is.
 */
export async function withLinesTold(read: UploadResult, { words, options }: Upload): Promise<UploadResult> {
  if (read.asksForName || read.isOrderDone) return read;
  const told = await linesTold(read.wordsLeft ?? words, read.session, options);
  return told ? { ...read, ...told, message: `${read.message}\n\n—\n\n${told.message}`, isOrderDone: true } : read;
}

/** Whoever says anything to a statement that he hands over reads below it what a yes would book. */
export async function withPlan(read: UploadResult, upload: Upload): Promise<UploadResult> {
  if (read.asksForName || !isReconDraft(read.session.bankReconDraft)) return read;
  const { words, name, options } = upload;
  const said = isFileOrdered(upload) ? POST_ALL : [words, name].filter(Boolean).join('. ');
  const hear = (order: string, session: AssistantSession) => hearMessage(createTurn(order, session, options));
  return { ...(await withPlanOfFile(said, read, hear)), isOrderDone: true };
}
