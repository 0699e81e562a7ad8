import { RANKS } from '@/assistant/answers/records/recordList';
import { readRequest } from '@/assistant/requests/readRequest';
import { DEBTS, NO_SUBJECT } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantSession } from '@/assistant/turn/session';

const ASKS: readonly string[] = [...NO_SUBJECT, ...RANKS];
const OF_DEBT: readonly string[] = [...DEBTS, 'unpaid'];

/** "Madeni" are what is owed, and what isn't paid. */
const subjectsIn = (says: Iterable<string>): ReadonlySet<string> =>
  new Set([...says].filter((said) => !ASKS.includes(said)).map((said) => (OF_DEBT.includes(said) ? 'debt' : said)));

const FIRST_ONE = /\b(?:hiyo|ile|huyo|yule|hilo|lile)\s+[ywl]a\s+kwanza\b|\b(?:the|that)\s+first\s+one\b/i;
const cameDownToOne = ({ told }: AskedBefore) => told !== undefined && told.plates.length + told.names.length === 1;

function oneAskedBeside(words: string, last: AskedBefore): AskedBefore | undefined {
  const { beside = [] } = last;
  if (beside.length === 0) return undefined;
  if (FIRST_ONE.test(words)) return [...beside, last].every(cameDownToOne) ? beside[0] : undefined;
  const { says, left, plates, numbers } = readRequest(words);
  // Whoever is named is asked about by himself.
  if (left.length + plates.length + numbers.length > 0) return undefined;
  const subjects = subjectsIn(says);
  const shares = (asked: AskedBefore) => [...subjectsIn(asked.says)].some((said) => subjects.has(said));
  const [one, another] = shares(last) ? [] : beside.filter(shares);
  return another ? undefined : one;
}

/**
 * Which of the questions that were answered together a message goes on with: "hapo kwenye madeni, nani mbaya zaidi?" below
 * the debts and the diesel. Below two rankings, "hiyo ya kwanza" leads the first one.
 */
export function withQuestionMeant(words: string, session: AssistantSession): AssistantSession {
  const { conversationMemory: memory } = session;
  const lastAsked = memory.lastAsked && oneAskedBeside(words, memory.lastAsked);
  return lastAsked ? { ...session, conversationMemory: { ...memory, lastAsked } } : session;
}
