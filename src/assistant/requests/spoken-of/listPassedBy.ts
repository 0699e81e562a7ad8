import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isOfUnnamedThing } from '@/assistant/requests/reader/unnamedSubject';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { CHOOSES, isBrief, NO_SUBJECT } from '@/assistant/requests/talkBefore';
import { understand } from '@/assistant/requests/understand';
import type { AskedBefore, ConversationMemory } from '@/assistant/turn/conversationMemory';
import type { Turn } from '@/assistant/turn/turn';

export const BY_SERVER: readonly string[] = ['ask_question', 'smart_query', 'research_query'];

const wasPassedOn = ({ lastActionKind = '' }: ConversationMemory) => BY_SERVER.includes(lastActionKind);

const namesNothing = ({ names, plates, numbers, periods }: ReadRequest) =>
  names.length + plates.length + numbers.length + periods.length === 0;

/** "Mbona yameshuka?", "yamekaa siku ngapi kila moja": it is about what stands on the screen, and about nothing else. */
export function isOfListAbove(read: ReadRequest, { says }: AskedBefore): boolean {
  const isSame = [...read.says].every(
    (said) => NO_SUBJECT.includes(said) || CHOOSES.includes(said) || OF_ANY.includes(said) || says.includes(said),
  );
  return namesNothing(read) && isSame && (read.pointsBack || read.says.has('why') || isOfUnnamedThing(read));
}

const OF_ANY: readonly string[] = ['why', 'least', 'each', 'changed', 'standing', 'average'];

/** Rows were told of it, and no question that was passed on has taken their place. */
const isTold = (memory: ConversationMemory, { says, shown, answered }: AskedBefore) =>
  says.length > 0 && (!wasPassedOn(memory) || shown !== undefined || answered !== undefined);

/** What was told before a question that only the company's server can answer, where that was about it: it is still spoken of. */
export async function listPassedBy(turn: Turn, after: ConversationMemory): Promise<AskedBefore | undefined> {
  const { conversationMemory: before } = turn.session;
  const list = before.lastAsked;
  if (!wasPassedOn(after) || !list || !isTold(before, list) || !turn.options.token) return undefined;
  return isOfListAbove(await readMessage(turn), list) ? list : undefined;
}

/** "Na Kabanga je?", "ya QIM peke yake ni mangapi hayo" behind such a question: the list before it, of another one. */
export async function withListPassedBy(turn: Turn): Promise<Turn['session']> {
  const { session, words, options } = turn;
  const { conversationMemory: memory } = session;
  const { lastAsked: list } = memory;
  if (!list || !wasPassedOn(memory) || !isTold(memory, list) || !options.token) return session;
  const ofList = { ...session, conversationMemory: { ...memory, lastActionKind: undefined } };
  const read = await readMessage({ ...turn, session: ofList });
  const asksMore = [...read.says].some((said) => !NO_SUBJECT.includes(said));
  // "Madereva wao ni nani?" is asked of the same rows.
  const goesOn =
    (namesNothing(read) ? read.pointsBack && asksMore : !asksMore) &&
    (isBrief(read) || hasQuestionWord(words)) &&
    read.left.length === 0;
  return goesOn && understand(read, list, 'loosely')?.isCompleted ? ofList : session;
}
