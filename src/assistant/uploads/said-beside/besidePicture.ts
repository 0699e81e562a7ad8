import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { ASKS_IF_COST_PAID, hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { takesAll } from '@/assistant/requests/action-rules/heldToAccount';
import { understandRequest } from '@/assistant/requests/action-rules/understandRequest';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import { createTurn, type Turn } from '@/assistant/turn/turn';
import type { HeldFiles } from '@/assistant/uploads/heldFiles';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** "Hii", "hiyo faini", "on this one", "kwenye picha" */
const POINTS_TO_IT =
  /(?<!\p{L})(?:h(?:ii|iyo|izi|izo|ilo|uyu|awa)|this|these|that|it|picha|slip|risiti|receipt|karatasi|paper)(?!\p{L})/iu;

/** What is said of a picture, and what is asked of it, or of whatever else it names. */
interface SaidOfPicture {
  readonly told: string;
  readonly asked: string;
  readonly isAskedOfOthers: boolean;
}

/** Does a message name somebody, a truck, a number or an amount that stands on the picture? */
function namesWhatIsOn(printed: string, { names, plates, numbers }: ReadRequest, words: string): boolean {
  const text = normalizeAssistantText(printed);
  const digits = printed.replace(/\D/g, '');
  const called = names.flatMap(({ meant }) => meant.map(({ name }) => normalizeAssistantText(name)));
  const sums = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  return (
    called.some((name) => name !== '' && text.includes(name)) ||
    [...plates, ...numbers].some((number) => digits.includes(number.replace(/\D/g, ''))) ||
    sums.some((sum) => digits.includes(String(sum)))
  );
}

/** "Withdraw ya petty cash Dar", behind the slip of a withdrawal */
function saysWhatIsOn(printed: string, words: string): boolean {
  const [said, shown] = [words, printed].map((text) => parseSlipHintsFromText(text).transactionKind);
  return said !== undefined && said !== 'unknown' && said === shown && !hasQuestionWord(words);
}

/** Somebody, a truck or a number: without any, a question beside a picture is about the picture. */
function namesSomething({ names, plates, numbers }: ReadRequest): boolean {
  return names.length + plates.length + numbers.length > 0;
}

/** "Angalia kama imeshaingia", "ni invoice zipi": what is meant isn't named. How many there are is asked of the books. */
function leavesOpenWhat(read: ReadRequest): boolean {
  const { says, periods, pointsBack } = read;
  const asksOnlyWhich = says.has('which') && says.size <= 2;
  return !namesSomething(read) && periods.length === 0 && (asksOnlyWhich || (pointsBack && !says.has('count')));
}

/** The books or the app have an answer to all of it. */
function isUnderstoodAlone({ words, session }: Turn, read: ReadRequest): boolean {
  const { action } = understandRequest(words, session.conversationMemory);
  const isOfServer = ['ask_question', 'smart_query'].includes(action.kind);
  return (read.left.length === 0 && findAnswer(read) !== null) || (!isOfServer && takesAll(action, read));
}

/** "Latra ya T 379 DMG imelipwa" asks the books, and beside its receipt it tells. */
const asTold = (clause: string) =>
  ASKS_IF_COST_PAID.test(clause) && !clause.includes('?') ? `${clause.replace(/\W+$/, '')} tayari` : clause;

/**
 * "Hii tumeshalipa au?", "weka malipo ya Gurudumu", "which truck is this one?": whatever is said right behind a picture is said of
 * it, and the picture is read before anybody answers. Null for what is understood without it, and names nothing on it.
 */
export async function saidOfPicture(turn: Turn, { files }: HeldFiles): Promise<SaidOfPicture | null> {
  const { words, session } = turn;
  const isReply = readAnswer(words) !== null || isAssistantChitchat(words) || isAnythingOpen(session);
  if (isReply || files.some(({ kind }) => kind !== 'image')) return null;
  const read = await readMessage(turn);
  const isOrder = words.search(PUTS_IN) === 0 && readNamedAmounts(words).length === 0;
  const pointsToIt = POINTS_TO_IT.test(words) || leavesOpenWhat(read);
  const isOther = !isOrder && !pointsToIt && isUnderstoodAlone(turn, read);
  const isOnPicture = async (asked: ReadRequest, said: string) => {
    const texts = await Promise.all(files.map((file) => recognizeDocumentTextFromAsset(file).catch(() => '')));
    return namesWhatIsOn(texts.join('\n'), asked, said) || texts.some((text) => saysWhatIsOn(text, said));
  };
  if (isOther && !(await isOnPicture(read, words))) return null;
  const clauses = words
    .split(/(?<=[?.!;])\s+|,\s+/)
    .filter(Boolean)
    .map(asTold);
  const isAsked = (clause: string) => clause.includes('?') || hasQuestionWord(clause);
  const [asked, told] = [clauses.filter(isAsked), clauses.filter((clause) => !isAsked(clause))];
  const question = asked.join(', ');
  const alone = createTurn(question, session, turn.options);
  const readAlone = await readMessage(alone);
  // "Twiga wamelipa, Mlima wanadaiwa ngapi?"
  const isOfAnother = async () =>
    !POINTS_TO_IT.test(question) && isUnderstoodAlone(alone, readAlone) && !(await isOnPicture(readAlone, question));
  // "Twiga wamelipa, angalia ni invoice gani": the paper tells, and nobody wants the invoices of all customers.
  const isAskedOfOthers = namesSomething(readAlone) && (isOther || (await isOfAnother()));
  return { told: told.join(', '), asked: question, isAskedOfOthers };
}
