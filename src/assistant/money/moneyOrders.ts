import { bankIn } from '../language/bankWords';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { correctOpening } from '../language/spelling';
import { asMeant } from '../reading/moneyWords';
import { readNamedAmounts } from '../reading/namedAmounts';
import { readNote } from '../reading/readNote';
import { hasClosableDraft, onlyOpenWork } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { closedDraftNote, closing } from '../turn/waitingAnswers';
import type { MoneyConversation, ReadOrder } from './moneyConversation';

interface MoneyStage {
  readonly name: string;
  readonly conversation: MoneyConversation<unknown>;
}

const WISHES =
  /^(?:(?:habari(?: za \w+)?|hello|hi|hey|(?:good )?(?:morning|afternoon|evening)|mambo|shikamoo|salaam|samahani|naomba|nataka|ninataka|tunataka|ningependa|nahitaji|tafadhali|please|pls|kindly|sasa|hebu|nisaidie|i (?:want|need|would like)(?: to)?|can you|could you|let'?s|okay|ok|sawa|basi|boss|bosi)\b[\s,]*)+/i;

/** "Nimetumia 50000 kwa mafuta" */
const TELLS_PAYMENT = /^(?:(?:nime|tume)[a-z]{2,}|(?:i|we)(?: have)? (?:paid|spent|bought|sent|used))\b/i;
/** "Mafuta 200000 kutoka CRDB" */
const NAMES_SOURCE = /\s(?:kutoka|from)\s/i;
const WHICH_KIND =
  'Sijarekodi kitu: sijui pesa hiyo ni ya aina gani, au imetoka wapi. Chagua aina, kisha taja kiasi na majina.';
const KINDS = ['Cash withdraw', 'Personal expense', 'Monthly expense', 'Supplier topup'];

function hasMoney(words: string): boolean {
  return readNamedAmounts(words).some(({ value, isDoubtful }) => !isDoubtful && (value === null || value >= 100));
}

/**
 * An order with an amount: "toa 500000 NMB", "topup PUMA 2m kutoka NMB". Of the kinds of money that its words or its verb
 * allow, it goes to the one that takes every word of it.
 */
export async function answerMoneyOrder(
  asked: Turn,
  stages: readonly MoneyStage[],
  isForOthers: (turn: Turn, modules: readonly string[]) => boolean,
): Promise<AssistantTurnResult | null> {
  const words = correctOpening(asMeant(asked.words));
  const { rest } = readNote(words);
  if (hasQuestionWord(rest) || asksForRecords({ text: rest, words: rest }) || !hasMoney(rest)) return null;
  const turn = { ...asked, words, text: asMeant(asked.text) };
  const started = stages.filter(({ conversation }) => conversation.starts(turn));
  const wish = correctOpening(words.replace(WISHES, ''));
  const allowed = stages.flatMap(({ name, conversation }) =>
    conversation.asOrders(wish).map(({ words: meant, hasVerb }) => {
      return { name, conversation, hasVerb, turn: { ...turn, words: meant, text: meant } };
    }),
  );
  const closed = hasClosableDraft(turn.session) ? closing(turn) : turn;
  const session = closed === turn ? turn.session : onlyOpenWork(turn.session);
  const answer = async (name: string, order: ReadOrder) => {
    const result = await order.answer(session);
    return result && { ...result, message: result.message + closedDraftNote(closed), answeredBy: name };
  };
  const orders: { readonly stage: MoneyStage; readonly order: ReadOrder }[] = [];
  for (const stage of [...started.map((each) => ({ ...each, turn, hasVerb: false })), ...allowed]) {
    const order = await stage.conversation.readOrder(stage.turn);
    if (order.isWhole || (order.isUnderstood && started.some(({ name }) => name === stage.name))) {
      return answer(stage.name, order);
    }
    if (stage.hasVerb) orders.push({ stage, order });
  }
  const [nearest] = orders.sort((a, b) => a.order.faults - b.order.faults);
  const [first] = started;
  if (first) return answer(first.name, await first.conversation.readOrder(turn));
  const modules = orders.flatMap(({ stage }) => stage.conversation.modules);
  if (isForOthers(turn, modules)) return null;
  if (nearest) return answer(nearest.stage.name, nearest.order);
  const isOrder = TELLS_PAYMENT.test(wish) || NAMES_SOURCE.test(wish) || bankIn(wish) !== undefined;
  return isOrder ? { message: WHICH_KIND, session: turn.session, suggestions: KINDS } : null;
}
