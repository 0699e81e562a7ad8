import { isQuestionMessage, mentionsSeveralRecords } from '../language/questionChecks';
import { readYesOrNo } from '../reading/readYesOrNo';
import { hasOpenDraftOrAction } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { readCommandInPieces } from './command-frame/readCommandInPieces';
import { mentionsAmount } from './commandChecks';
import { readCorrection } from './corrections';
import { answerRecognizedCommand, type MoneyStage } from './recognizedCommands';

export const PAYMENT_KIND_QUESTION =
  'Sijarekodi kitu, kwa sababu sijui ni malipo ya aina gani. Chagua aina, kisha taja kiasi na majina.';

/** Older messages are probably about something else. */
const MOST_BEFORE = 2;

/** The user's last messages, newest first. The list ends at a yes, a no or a question. */
function saidBefore({ options }: Turn): readonly string[] {
  const said = (options.conversationContext ?? []).flatMap(({ role, text }) => (role === 'user' ? text : [])).reverse();
  const end = said.findIndex(
    (text) => readYesOrNo(text) !== null || isQuestionMessage(text) || mentionsSeveralRecords(text),
  );
  return said.slice(0, Math.min(end < 0 ? said.length : end, MOST_BEFORE));
}

/**
 * Joins an order that comes in several messages: "T 617 DAR mizani ya mwezi" (monthly weighbridge cost), then "60,000".
 */
export async function answerWithEarlierMessages(
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  // While a draft is open, earlier messages belong to that draft.
  if (hasOpenDraftOrAction(turn.session) || turn.isBeside || isQuestionMessage(turn.typedText)) return null;
  let words = turn.typedText;
  for (const before of saidBefore(turn)) {
    words = `${before.replace(/[\s.,;!]+$/, '')}, ${words}`;
    const answered = await answerRecognizedCommand({ ...turn, typedText: words, normalizedText: words }, stages, {
      isOrder: true,
    });
    if (answered) return answered;
  }
  return null;
}

/** Completes the last order with the answer to our question which kind of payment it is. */
export async function answerChosenPaymentKind(
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  const last = turn.options.conversationContext?.findLast(({ role }) => role === 'assistant')?.text ?? '';
  const isAsked =
    last.startsWith(PAYMENT_KIND_QUESTION) && turn.typedText !== '' && readYesOrNo(turn.typedText) === null;
  return isAsked && !mentionsAmount(turn.typedText) ? answerWithEarlierMessages(turn, stages) : null;
}

/** True for "ilikuwa topup sio withdraw" (it was a top-up, not a withdrawal). */
async function namesOnlyKind(turn: Turn): Promise<boolean> {
  const words = readCorrection(turn.typedText).meant;
  const { pieces = [], note } =
    (await readCommandInPieces({ ...turn, typedText: words }, words).catch(() => null)) ?? {};
  const topics = pieces.flatMap((piece) => (piece.is === 'topic' ? piece.topic : []));
  const hasDeed = pieces.some(({ is }) => is === 'verb');
  const isOnly = pieces.every(({ is }) => ['topic', 'verb', 'small', 'stop', 'label'].includes(is));
  const [topic, another] = new Set(topics);
  // "Salio" (balance) alone asks for the balance.
  return topic !== undefined && !another && isOnly && note === null && (topic !== 'balance' || hasDeed);
}

/** Reads the order again if the user says that it was another kind of payment. */
export async function answerChangedPaymentKind(
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  const { session, typedText } = turn;
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  if (!open || !typedText || isQuestionMessage(typedText) || readYesOrNo(typedText) !== null) return null;
  // This works only right after the order. Later, changes to the draft would be lost.
  const [order = ''] = saidBefore(turn);
  if (!mentionsAmount(order) || !(await namesOnlyKind(turn))) return null;
  const whole = `${order}, ${readCorrection(typedText).meant}`;
  const answered = await answerRecognizedCommand({ ...turn, typedText: whole, normalizedText: whole }, stages, {
    isWhole: true,
  });
  if (answered?.answeredBy !== open.name) return answered;
  // The draft is of this kind already, so its summary is shown again. Revenue and expense share one draft, and an
  // ordinary reply changes them.
  const kindIn = (held: AssistantSession) => held[open.conversation.slot]?.kind;
  const isSame = kindIn(answered.session) === kindIn(session);
  return isSame ? open.conversation.answer({ ...turn, typedText: '', normalizedText: '' }) : null;
}
