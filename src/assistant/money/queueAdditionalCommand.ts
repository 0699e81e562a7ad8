import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { isQuestionMessage } from '../language/questionChecks';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';
import { findOpenDraftSlots, findSlotAwaitingConfirmation, suspendDrafts } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isAdditionalAmount, isAdditionalCommand, removeJoiningWords } from './additionalCommands';
import { loadPartyNames } from './knownNames';
import { readAddedTrucks } from './monthly-expense/truckChanges';
import { readCommandParts } from './namedParties';
import { answerRecognizedCommand, type MoneyStage } from './recognizedCommands';
import { withDraftAccount } from './resolveReferences';

/** Does the message pay another invoice than the open draft? */
function paysOther(words: string, invoice: unknown): boolean {
  const [number, another] = findAllInvoiceReferences(words);
  return !another && number !== undefined && normalizeAssistantText(number) !== normalizeAssistantText(String(invoice));
}

/**
 * True for "na Morogoro Diesel Clinic 1.5m" (and 1.5m for Morogoro Diesel Clinic), if the draft is for somebody else.
 */
async function paysSomebodyElse(turn: Turn, draft: JsonRecord): Promise<boolean> {
  const order = removeJoiningWords(turn.typedText);
  const [first, amount, more] = readCommandParts(order, await loadPartyNames(turn));
  const { name = '', sorts = [] } = first?.party ?? {};
  const isPair = amount?.is === 'amount' && !more && `${name} ${order.slice(amount.from, amount.to)}` === order;
  const isOpen = Object.values(draft).some((value) => fieldText(value).toLowerCase().includes(name.toLowerCase()));
  return isPair && !isOpen && (sorts.includes('supplier') || sorts.includes('owner'));
}

/**
 * Puts a further order behind the draft that waits for a yes, such as "na topup Gurudumu 500k pia" (and top up Gurudumu
 * with 500k too).
 */
export async function queueAdditionalCommand(
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  const { typedText, session } = turn;
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  const isWaiting = open !== undefined && findSlotAwaitingConfirmation(session) === open.conversation.slot;
  // If a batch or a statement has opened this draft, it decides what comes next.
  if (
    !isWaiting ||
    findOpenDraftSlots(session).length > 1 ||
    !isAdditionalCommand(typedText) ||
    isQuestionMessage(typedText)
  )
    return null;
  const { slot } = open.conversation;
  // These trucks join the open cost.
  if (slot === 'monthlyExpenseDraft' && readAddedTrucks(typedText).length > 0) return null;
  const draft = session[slot] ?? {};
  const isPaid = slot === 'invoicePaymentDraft' && paysOther(typedText, draft.invoiceNumber);
  const isAdded =
    slot !== 'invoicePaymentDraft' && (isAdditionalAmount(typedText) || (await paysSomebodyElse(turn, draft)));
  const order = isPaid ? await withDraftAccount(draft, turn) : isAdded ? typedText : removeJoiningWords(typedText);
  const alone = { ...turn, typedText: order, normalizedText: order, session: suspendDrafts(session).session };
  if (!isPaid && !isAdded && !(await answerRecognizedCommand(alone, stages, { isWhole: true }))) return null;
  const next = await open.conversation.answer({ ...turn, typedText: '', normalizedText: '' });
  return (
    next && {
      ...next,
      message: `${next.message}\n\nBaada ya hii: "${order}".`,
      session: { ...next.session, laterRequests: [...session.laterRequests, order] },
    }
  );
}
