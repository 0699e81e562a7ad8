import { isQuestionMessage, isRecordViewRequest } from '../language/questionChecks';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';
import { hasClosableDraft, keepOnlyParentDrafts } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { closedDraftNote, withClosedDraft } from '../turn/waitingAnswers';
import { isMoneyActionRequest, mentionsMoneyAction } from './command-frame/commandWords';
import type { FrameMatch } from './command-frame/findFrameMatches';
import { findOnlyLikelyMatch } from './command-frame/findOnlyLikelyMatch';
import { readCommandInPieces } from './command-frame/readCommandInPieces';
import { CONDITIONAL_COMMAND_MESSAGE, INFORMATION_ONLY_MESSAGE } from './isInformationOnly';
import type { MoneyConversation } from './moneyConversation';

export interface MoneyStage {
  readonly name: string;
  readonly conversation: MoneyConversation<unknown>;
}

/** If the lists of names can't be loaded, no order is recognised: we couldn't be sure who is meant. */
async function readFramed(turn: Turn, stages: readonly MoneyStage[]) {
  const order = await readCommandInPieces(turn, turn.typedText).catch(() => null);
  return { pieces: order?.pieces ?? [], chosen: order && (await findOnlyLikelyMatch(order, stages, turn)) };
}

/** Is the order clear without an amount? If it names a cost, trucks and a supplier, it's no request for a list. */
function isClearWithoutAmount({ filled, frame }: FrameMatch, words: string): boolean {
  const isNamed = Object.keys(filled.parties).length > 1 || /\bkwa ajili ya\b/i.test(words);
  // A truck with a monthly cost is enough: "T 617 DAR mizani ya mwezi" (the month's weighbridge cost).
  const isMonthly = /\bya mwezi\b(?! (?:huu|uliopita|jana))/i.test(words);
  if (isMonthly && filled.trucks.length > 0 && filled.purposes.length > 0) return true;
  // "Invoice HL-0388 Nyota T 617 DAR" creates an invoice if none has this number yet.
  const isNewInvoice = filled.number !== undefined && filled.trucks.length > 0;
  // "Gurudumu topup kutoka collections" (top up Gurudumu from collections) is an order. "Topup za Gurudumu" (Gurudumu's
  // top-ups) asks for a list.
  const isTopup = filled.day === undefined && /\btop-? ?up\b(?!\s+(?:[yz]a|zote|of)\b)/i.test(words);
  if (isMoneyActionRequest(words) || (isNamed && isTopup)) return true;
  return frame.isOwed === true || (isNamed && (filled.purposes.length > 0 || isNewInvoice));
}

/** Is the message an order, although it has no amount? */
export async function isCommandWithoutAmount(turn: Turn, stages: readonly MoneyStage[]): Promise<boolean> {
  const hasDeed = mentionsMoneyAction(turn.typedText);
  // "HL-0382 yote, HARBO operations" (all of HL-0382, into HARBO operations) says all that a payment needs.
  const mayBeWhole = hasDeed || findAllInvoiceReferences(turn.typedText).length > 0;
  if (!mayBeWhole || isQuestionMessage(turn.typedText) || isRecordViewRequest(turn)) return false;
  const { chosen } = await readFramed(turn, stages);
  if (!chosen) return false;
  const { isPriced, filled } = chosen.fit;
  return hasDeed
    ? isPriced || isClearWithoutAmount(chosen.fit, turn.typedText)
    : isPriced && filled.parties.source !== undefined;
}

/** Starts the draft for an order. It replaces the open draft. */
async function answerAs(
  { name, conversation }: MoneyStage,
  fit: FrameMatch,
  turn: Turn,
  message: string,
): Promise<AssistantTurnResult | null> {
  const isClosing = hasClosableDraft(turn.session) || turn.session.slipBatchDraft !== null;
  const session = isClosing ? keepOnlyParentDrafts(turn.session) : turn.session;
  const result = await conversation.answerFit(fit, { ...turn, session }, message);
  const note = closedDraftNote(isClosing ? withClosedDraft(turn) : turn);
  return result && { ...result, message: result.message + note, answeredBy: name };
}

/**
 * Recognises an order by its names and the words around them. Null if that isn't clear. While a draft is open, only a
 * complete order counts, because anything less may be a reply. `message` is the whole text as typed.
 */
export async function answerRecognizedCommand(
  turn: Turn,
  stages: readonly MoneyStage[],
  {
    isWhole = false,
    isOrder = isWhole,
    message = turn.typedText,
  }: { readonly isWhole?: boolean; readonly isOrder?: boolean; readonly message?: string },
): Promise<AssistantTurnResult | null> {
  const { chosen, pieces } = await readFramed(turn, stages);
  const mayLack = !isWhole && !hasClosableDraft(turn.session);
  if (!chosen || (chosen.fit.lacks > 0 && !mayLack)) return null;
  if (!chosen.fit.isPriced && !isOrder && !isClearWithoutAmount(chosen.fit, turn.typedText)) return null;
  const has = (is: 'condition' | 'denial') => pieces.some((piece) => piece.is === is);
  const refusal = has('condition') ? CONDITIONAL_COMMAND_MESSAGE : has('denial') ? INFORMATION_ONLY_MESSAGE : '';
  return refusal ? { message: refusal, session: turn.session } : answerAs(chosen, chosen.fit, turn, message);
}
