import { importIn } from '@/assistant/imports/importState';
import { waitingIn } from '@/assistant/imports/line-orders/lineCommand';
import { leavingWord } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { accountsLeavingOut } from '@/assistant/reconciliation/which-line/accountSpokenOf';
import { paymentsLacking } from '@/assistant/statements/payments/paidByCustomer';
import { openStatement } from '@/assistant/statements/statementDraft';
import { describeActiveAssistantDraft, isOnlyWorkOpen, openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { leftOutIn } from '@/assistant/uploads/line-orders/linesLeftOut';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { besideSaid } from './askedOfRecords';
import { plannedIn } from './lastSummary';
import { isOfAllLines, linesOpen } from './linesOpen';
import type { Answer } from './orderBesideRemark';

/** Those that a yes may book. */
function linesWaiting(session: AssistantSession) {
  const [costs, list] = [importIn(session), openStatement(session)];
  if (costs) return waitingIn(costs);
  const paid = list ? paymentsLacking(list) : [];
  return linesOpen(session).filter(({ number }) => paid.length === 0 || paid.some((each) => each.number === number));
}

/** "Subscription zote ziache", where the books have them: no yes would book what is named. */
export function leavesOnlySettled(said: string, session: AssistantSession): boolean {
  const waiting = linesWaiting(session).map(({ line }) => line);
  const named = linesNamedIn(said, linesOpen(session));
  return leaves(said) && named.length > 0 && !named.some(({ lines }) => lines.some((line) => waiting.includes(line)));
}

/** As the list itself has it: an invoice by its number, any other line by that of the list. */
function commandFor(lines: readonly number[], order: string, session: AssistantSession): string {
  const numbers = linesOpen(session).flatMap(({ line, number }) => (lines.includes(line) && number ? number : []));
  return openStatement(session) && numbers.length === lines.length
    ? `${numbers.join(' na ')} iache`
    : `mstari ${lines.join(' na ')} ${leavingWord(order)}`;
}

/**
 * "Tairi 4 za store ziache, mzigo haujafika": whichever list lies open, the same words leave out the same lines, before anybody
 * reads the reason as something else. What is asked beside it is answered above what is left.
 */
export async function leaveOut(turn: Turn, hear: Answer): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const isOfOneList = isOnlyWorkOpen(session) && accountsLeavingOut(turn).length === 0;
  const left = isOfOneList ? leftOutIn(words, linesWaiting(session)) : null;
  const command = left && commandFor(left.lines, left.order, session);
  if (!left || !command || command === words) return null;
  const told = await hear(command, session);
  if (!left.question) return told;
  const beside = await hear(left.question, await besideSaid({ ...turn, session: told.session }, left.order));
  const [slot] = openDrafts(told.session);
  if (slot && beside.session[slot] !== told.session[slot]) return beside;
  const [answer = ''] = beside.message.split(`\n\n(${describeActiveAssistantDraft(told.session)} `);
  return { ...told, message: `${answer}\n\n${told.message}` };
}

const CLAUSES = /(?<=[,;.!])\s+/;

/**
 * "Ya John Mushi iache, nitamuuliza. Zingine zote post": what is left of the summary was shown with it, and is booked as if both had been
 * said one after the other.
 */
export async function leaveOutAndPost({ words, session }: Turn, hear: Answer): Promise<AssistantTurnResult | null> {
  if (!isOnlyWorkOpen(session) || session.summedUp.length === 0 || session.unheard) return null;
  const isOfAll = isOfAllLines(session);
  const clauses = words.split(CLAUSES).map((clause) => clause.replace(/[,;.!]+$/, ''));
  const orders = clauses.filter((clause) => saysPutIn(clause, isOfAll));
  const rest = clauses.filter((clause) => !orders.includes(clause)).join(', ');
  const left = orders.length === 1 ? leftOutIn(rest, linesWaiting(session)) : null;
  if (!left || left.question) return null;
  const told = await hear(rest, session);
  const shown = plannedIn(told.session);
  const wasShown = shown.length > 0 && shown.every((each) => session.summedUp.includes(each));
  return wasShown ? hear(orders.join(), { ...told.session, summedUp: shown }) : null;
}
