import { hasQuestionWord, namesSeveral } from '../language/questionTests';
import { readAnswer } from '../reading/readAnswer';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { readCorrection } from './corrections';
import { answerFramed, type MoneyStage } from './framedOrders';
import { readOrderInPieces } from './order-frame/readOrder';
import { hasMoney } from './orderTests';

export const WHICH_KIND =
  'Sijarekodi kitu: sijui pesa hiyo ni ya aina gani, au imetoka wapi. Chagua aina, kisha taja kiasi na majina.';

/** Of more messages, the first are about something else. */
const MOST_BEFORE = 2;

/** The user's last messages, newest first, as far as they may belong to this order: a yes, a no and a question don't. */
function saidBefore({ options }: Turn): readonly string[] {
  const said = (options.conversationContext ?? []).flatMap(({ role, text }) => (role === 'user' ? text : [])).reverse();
  const end = said.findIndex((text) => readAnswer(text) !== null || hasQuestionWord(text) || namesSeveral(text));
  return said.slice(0, Math.min(end < 0 ? said.length : end, MOST_BEFORE));
}

/** "T 617 DAR mizani ya mwezi", and then "60,000": an order that comes in several messages. */
export async function answerWithBefore(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  // What is said beside a draft completes nothing that was said before it.
  if (isAnythingOpen(turn.session) || turn.isBeside || hasQuestionWord(turn.words)) return null;
  let words = turn.words;
  for (const before of saidBefore(turn)) {
    words = `${before.replace(/[\s.,;!]+$/, '')}, ${words}`;
    const answered = await answerFramed({ ...turn, words, text: words }, stages, { isOrder: true });
    if (answered) return answered;
  }
  return null;
}

/** Below the question what kind of money it is, "Supplier topup" and "kutoka operations" complete what was asked about. */
export async function answerWhichKind(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const last = turn.options.conversationContext?.findLast(({ role }) => role === 'assistant')?.text ?? '';
  const isAsked = last.startsWith(WHICH_KIND) && turn.words !== '' && readAnswer(turn.words) === null;
  return isAsked && !hasMoney(turn.words) ? answerWithBefore(turn, stages) : null;
}

/** "Ni kuongeza salio lao", "ilikuwa topup sio withdraw": nothing but the kind of money that was meant. */
async function namesOnlyKind(turn: Turn): Promise<boolean> {
  const words = readCorrection(turn.words).meant;
  const { pieces = [], note } = (await readOrderInPieces({ ...turn, words }, words).catch(() => null)) ?? {};
  const topics = pieces.flatMap((piece) => (piece.is === 'topic' ? piece.topic : []));
  const hasDeed = pieces.some(({ is }) => is === 'verb');
  const isOnly = pieces.every(({ is }) => ['topic', 'verb', 'small', 'stop', 'label'].includes(is));
  const [topic, another] = new Set(topics);
  // "Salio" alone asks for it.
  return topic !== undefined && !another && isOnly && note === null && (topic !== 'balance' || hasDeed);
}

/** The order that is open was understood as another kind of money than was meant. */
export async function answerOtherKind(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { session, words } = turn;
  const open = stages.find(({ conversation }) => conversation.openIn(session));
  if (!open || !words || hasQuestionWord(words) || readAnswer(words) !== null) return null;
  // What was changed since would be lost.
  const [order = ''] = saidBefore(turn);
  if (!hasMoney(order) || !(await namesOnlyKind(turn))) return null;
  const whole = `${order}, ${readCorrection(words).meant}`;
  const answered = await answerFramed({ ...turn, words: whole, text: whole }, stages, { isWhole: true });
  if (answered?.answeredBy !== open.name) return answered;
  // It is that kind already; a revenue may still be an expense.
  const kindIn = (held: AssistantSession) => held[open.conversation.slot]?.kind;
  const isSame = kindIn(answered.session) === kindIn(session);
  return isSame ? open.conversation.answer({ ...turn, words: '', text: '' }) : null;
}
