import { importIn } from '@/assistant/imports/importState';
import { waitingIn } from '@/assistant/imports/line-orders/lineCommand';
import { leavingWord } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { paymentsLacking } from '@/assistant/statements/payments/paidByCustomer';
import { openStatement } from '@/assistant/statements/statementDraft';
import { describeActiveAssistantDraft, isOnlyWorkOpen, openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { leftOutIn } from '@/assistant/uploads/line-orders/linesLeftOut';
import { linesOpen } from './linesOpen';
import type { Answer } from './orderBesideRemark';

/** Those that a yes may book. */
function linesWaiting(session: AssistantSession) {
  const [costs, list] = [importIn(session), openStatement(session)];
  if (costs) return waitingIn(costs);
  const paid = list ? paymentsLacking(list) : [];
  return linesOpen(session).filter(({ number }) => paid.length === 0 || paid.some((each) => each.number === number));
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
export async function leaveOut({ words, session }: Turn, hear: Answer): Promise<AssistantTurnResult | null> {
  const left = isOnlyWorkOpen(session) ? leftOutIn(words, linesWaiting(session)) : null;
  const command = left && commandFor(left.lines, left.order, session);
  if (!left || !command || command === words) return null;
  const told = await hear(command, session);
  if (!left.question) return told;
  const beside = await hear(left.question, told.session);
  const [slot] = openDrafts(told.session);
  if (slot && beside.session[slot] !== told.session[slot]) return beside;
  const [answer = ''] = beside.message.split(`\n\n(${describeActiveAssistantDraft(told.session)} `);
  return { ...told, message: `${answer}\n\n${told.message}` };
}
