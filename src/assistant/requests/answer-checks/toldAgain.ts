import { EACH } from '@/assistant/answers/records/recordList';
import { canTell, choicesIn } from '@/assistant/answers/records/tellRecords';
import { buildAssistantContext } from '@/assistant/language/guessed-commands/completeFromTalk';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer, listOf } from '@/assistant/requests/question-frame/findAnswer';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { textWords } from '@/records/matching/mentions';
import { NONE } from './unknownTrucks';
import { choosesAnew } from './wantedTold';

export const lastReply = ({ options }: Pick<Turn, 'options'>): string | undefined =>
  options.conversationContext?.findLast(({ role }) => role === 'assistant')?.text;

/** Is the reply the one that was given last, or the one before a reply that told of no records? */
export function isToldAgain(
  { message }: Pick<AssistantTurnResult, 'message'>,
  { options }: Pick<Turn, 'options'>,
): boolean {
  const [told] = buildAssistantContext([{ id: '', role: 'assistant', text: message }]);
  const replies = options.conversationContext?.flatMap(({ role, text }) => (role === 'assistant' ? text : [])) ?? [];
  const [before, last] = [replies.at(-2), replies.at(-1)];
  return told !== undefined && (told.text === last || (told.text === before && !last?.includes('•')));
}

/** "Wangapi wamesema hivyo?": what somebody did, and no list tells; "zilizopo" only are there. */
const DEED = /^(?!\w+[kp]o$)(?:a|wa|i|zi|li|ya)(?:me|mesha|li|na)[a-z]{3,}$/;
const asksOfDeed = (words: string) =>
  textWords(words).some(({ word }) => DEED.test(word) && (meaningAt([word])?.says ?? null) === null);

const ASKS_COUNT = /(?<!\p{L})\p{L}*ngapi(?!\p{L})|\bhow many\b/iu;
const tellsCount = (message: string) => /^[^\n]*:.*\d|^•.*\d|\n•.*\d/.test(message) || NONE.test(message);

/** What any reply says along: whoever asks for it reads it there. */
const SAID_ALONG: readonly string[] = [
  ...['which', 'details', 'count', 'amount', 'money', 'paid', 'unpaid', 'each', 'that', 'balance', 'call'],
];
const NOTHING = readRequest('');
const IS_FILE = /^✓/;

/** "Ni ya mteja gani?" below one invoice: its line tells it. Sums have no lines of their own. */
function isToldThere(said: Meaning, { answered, shown }: AskedBefore): boolean {
  if (!answered) return false;
  if (said === 'trucks') return shown?.each === undefined && (shown?.plates.length ?? 0) > 0;
  const isItsNoun = listOf(findAnswer({ ...NOTHING, says: new Set([said]) }, 'loosely')) === answered.about;
  const chooses = choicesIn(answered.about).some((words) => words.includes(said));
  return isItsNoun || (!chooses && shown?.each === undefined && canTell(answered.about, [said]));
}

/** "Kila kampuni peke yake", "break it down per truck", where each of them has its line already */
export function asksForPartsTold({ says }: Pick<ReadRequest, 'says'>, { session }: Pick<Turn, 'session'>): boolean {
  const { shown, says: before = [] } = session.conversationMemory.lastAsked ?? {};
  const by = EACH.find(([word]) => says.has(word))?.[1];
  const isNew = (said: Meaning) => !SAID_ALONG.includes(said) && !before.includes(said);
  return by !== undefined && by === shown?.each && [...says].filter(isNew).length < 2;
}

/** "Wako kwenye gari sasa?", "ndo anaongoza?", "nitumie copy": with the same rows, that isn't answered. */
function asksSomethingElse({ says }: ReadRequest, turn: Turn): boolean {
  const before = turn.session.conversationMemory.lastAsked;
  // "Tumeshalipa kiasi gani?": how much of it is paid stands there.
  const tellsPaid = /(?<!\p{L})z?imelipwa:? (?:TZS|USD|\d)/iu.test(lastReply(turn) ?? '');
  // All that is known of a single record has been told.
  if (before?.numbers.length === 1) return false;
  return [...says].some(
    (said) =>
      !SAID_ALONG.includes(said) &&
      !(said === 'paidOut' && tellsPaid) &&
      !before?.says.includes(said) &&
      !(before !== undefined && isToldThere(said, before)),
  );
}

export const NO_REASON = 'Kwa nini, rekodi hazisemi. Hizi ndizo zilizoandikwa';
export const NOTHING_AHEAD = 'Ya mbele, rekodi hazisemi. Hizi ndizo zilizoandikwa';
/** The reply says itself what it doesn't tell. */
export const saysWhatLacks = (message: string) => [NO_REASON, NOTHING_AHEAD].some((said) => message.startsWith(said));

const WHY = /^\W*(?:(?:na|lakini|but|and|so)\s+)?(?:mbona|kwa\s?nini|why)(?!\p{L})/iu;
const rowsIn = (text: string) => text.split('\n').filter((line) => line.startsWith('• '));

/** "Mbona imeandikwa near Dar na gari iko Kigali?": the row at which somebody wonders tells no reason. */
function wondersAtSame({ message }: AssistantTurnResult, turn: Turn): boolean {
  const [row] = rowsIn(lastReply(turn) ?? '');
  return WHY.test(turn.words) && row !== undefined && rowsIn(message)[0] === row && !saysWhatLacks(message);
}

/** Whoever asks for something else and is told the same again wasn't heard; whoever wants it repeated was. */
export function wasNotHeard(result: AssistantTurnResult, turn: Turn, read: ReadRequest): boolean {
  if (wondersAtSame(result, turn)) return true;
  const [now, before] = [result, turn].map(({ session }) => session.conversationMemory.lastAsked);
  // They stood in that order already.
  const isInOrder = now?.orderedBy !== before?.orderedBy;
  if (isInOrder || !isToldAgain(result, turn) || IS_FILE.test(result.message)) return false;
  // Of the same days, there is still none.
  if (NONE.test(result.message)) return read.names.length + read.periods.length === 0;
  if (asksForPartsTold(read, turn)) return false;
  return (
    choosesAnew(turn.words) ||
    asksOfDeed(turn.words) ||
    asksSomethingElse(read, turn) ||
    (ASKS_COUNT.test(turn.words) && !tellsCount(result.message))
  );
}
