import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { hasQuestionWord } from '../language/questionTests';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { besideDrafts, openDrafts, waitingIn } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { addsAmount, isFurtherOrder, withoutJoiningWords } from './additions';
import { answerFramed, type MoneyStage } from './framedOrders';
import { partyNames } from './knownNames';
import { trucksJoiningIn } from './monthly-expense/leftOutTrucks';
import { orderPartsIn } from './namedParties';
import { withAccountOf } from './pointedOut';

/** Does the message pay another invoice than the open draft? */
function paysOther(words: string, invoice: unknown): boolean {
  const [number, another] = invoiceRefsIn(words);
  return !another && number !== undefined && normalizeAssistantText(number) !== normalizeAssistantText(String(invoice));
}

/**
 * True for "na Morogoro Diesel Clinic 1.5m" (and 1.5m for Morogoro Diesel Clinic), if the draft is for somebody else.
 */
async function paysSomebodyElse(turn: Turn, draft: JsonRecord): Promise<boolean> {
  const order = withoutJoiningWords(turn.words);
  const [first, amount, more] = orderPartsIn(order, await partyNames(turn));
  const { name = '', sorts = [] } = first?.party ?? {};
  const isPair = amount?.is === 'amount' && !more && `${name} ${order.slice(amount.from, amount.to)}` === order;
  const isOpen = Object.values(draft).some((value) => fieldText(value).toLowerCase().includes(name.toLowerCase()));
  return isPair && !isOpen && (sorts.includes('supplier') || sorts.includes('owner'));
}

/**
 * Puts a further order behind the draft that waits for a yes, such as "na topup Gurudumu 500k pia" (and top up Gurudumu
 * with 500k too).
 */
export async function queueFurtherOrder(
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  const isWaiting = open !== undefined && waitingIn(session) === open.conversation.slot;
  // If a batch or a statement has opened this draft, it decides what comes next.
  if (!isWaiting || openDrafts(session).length > 1 || !isFurtherOrder(words) || hasQuestionWord(words)) return null;
  const { slot } = open.conversation;
  // These trucks join the open cost.
  if (slot === 'monthlyExpenseDraft' && trucksJoiningIn(words).length > 0) return null;
  const draft = session[slot] ?? {};
  const isPaid = slot === 'invoicePaymentDraft' && paysOther(words, draft.invoiceNumber);
  const isAdded = slot !== 'invoicePaymentDraft' && (addsAmount(words) || (await paysSomebodyElse(turn, draft)));
  const order = isPaid ? await withAccountOf(draft, turn) : isAdded ? words : withoutJoiningWords(words);
  const alone = { ...turn, words: order, text: order, session: besideDrafts(session).session };
  if (!isPaid && !isAdded && !(await answerFramed(alone, stages, { isWhole: true }))) return null;
  const next = await open.conversation.answer({ ...turn, words: '', text: '' });
  return (
    next && {
      ...next,
      message: `${next.message}\n\nBaada ya hii: "${order}".`,
      session: { ...next.session, laterRequests: [...session.laterRequests, order] },
    }
  );
}
