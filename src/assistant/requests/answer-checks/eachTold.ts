import { placeNames } from '@/assistant/lists/companyNames';
import { answerAsked } from '@/assistant/requests/answerAsked';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { asOneReply } from '@/assistant/requests/several-questions/severalAnswers';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { NONE } from './unknownTrucks';

/** "Simu haijaandikwa" says that there is none. */
const PHONES = /\d{9}|\b(?:simu|namba) (?![yz])|hakuna simu|email/i;

const ON_ROAD = ['trucks', 'trips'] as const;
const NAMED_BACK = /\n+Sijazingatia: "[^"\n]*"\.$/;

/** How a message behind the answer would ask for what that leaves out of each row. */
async function askedOfEach({ message, session }: AssistantTurnResult, turn: Turn, { says }: ReadRequest) {
  const { lastAsked } = session.conversationMemory;
  if (says.has('contact') && !PHONES.test(message)) return 'namba zao za simu';
  // "Spea zilinunuliwa wapi?" asks for the supplier.
  const isOnRoad = ON_ROAD.some((about) => about === lastAsked?.answered?.about);
  if (!says.has('where') || !isOnRoad) return null;
  const isHeeded = lastAsked?.says.includes('where') || lastAsked?.beside?.some((one) => one.says.includes('where'));
  const isTold = isHeeded && (await placeNames(turn)).some(({ name }) => name && message.includes(name));
  return isTold ? null : 'ziko wapi';
}

/** "Hizo zingine zimesimama wapi", "… na simu zao": what was asked of each row, and isn't in the answer, is told with it. */
export async function withEachTold(
  result: AssistantTurnResult,
  turn: Turn,
  read: ReadRequest,
): Promise<AssistantTurnResult> {
  const isList = result.session.conversationMemory.lastAsked?.answered !== undefined && !NONE.test(result.message);
  const words = isList && !result.exported ? await askedOfEach(result, turn, read) : null;
  const more = words && (await answerAsked({ ...turn, words, session: result.session }));
  if (!more || NONE.test(more.message)) return result;
  // Of the same rows, these lines say more.
  const [title, again] = [result, more].map(({ message }) => message.split('\n', 1)[0]);
  if (title === again) return more;
  return asOneReply([{ ...result, message: result.message.replace(NAMED_BACK, '') }, more], more, turn);
}
