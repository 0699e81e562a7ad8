import { fieldText } from '@/core/json/jsonRecord';

import { assistantErrorMessage } from '../actions/askActions';
import { anywhere } from '../language/phrases';
import { readNamedAmounts } from '../reading/namedAmounts';
import { readAnswer } from '../reading/readAnswer';
import { formatCompoundProgress } from '../requests/compoundCommand';
import { isAnythingOpen, openDrafts, waitingIn } from './draftSlots';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

const MOST_AT_ONCE = 5;
const ALL = anywhere('yote, zote, vyote, both, all, everything');

type AnswerOne = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

/**
 * Answers the requests of one message, one after the other, until one asks something back or fails. Behind a question the
 * others wait for its end, else they become chips; what was done before it stays done.
 */
export async function answerSeveral(
  requests: readonly string[],
  session: AssistantSession,
  answerOne: AnswerOne,
): Promise<AssistantTurnResult> {
  const isOne = requests.length === 1;
  const replies: string[] = isOne ? [] : ['Amri nyingi — nafanya hatua kwa hatua:', ''];
  const left = [...requests];
  let result: AssistantTurnResult = { message: '', session };
  for (const [index, words] of requests.slice(0, MOST_AT_ONCE).entries()) {
    left.shift();
    replies.push(isOne ? `Inayofuata: ${words}` : formatCompoundProgress(index, requests.length, words));
    try {
      const next = await answerOne(words, result.session);
      replies.push(next.message);
      result = {
        ...next,
        navigated: next.navigated || result.navigated,
        exported: next.exported || result.exported,
        suggestions: next.suggestions ?? result.suggestions,
      };
    } catch (error) {
      replies.push(assistantErrorMessage(error));
      break;
    }
    if (isAnythingOpen(result.session)) break;
  }
  if (left.length > 0 && isAnythingOpen(result.session)) {
    replies.push(`Baada ya hii: ${left.map((words) => `"${words}"`).join(', ')}.`);
    return { ...result, message: replies.join('\n\n'), session: { ...result.session, laterRequests: left } };
  }
  const chips = left.length > 0 ? [...(result.suggestions ?? []), ...left] : result.suggestions;
  return { ...result, message: replies.join('\n\n'), suggestions: chips };
}

/** Once what the first of several requests has asked is settled, the next one follows. "Ghairi zote" ends them all. */
export async function goOnWith(
  later: readonly string[],
  words: string,
  result: AssistantTurnResult,
  answerOne: AnswerOne,
): Promise<AssistantTurnResult> {
  const { session } = result;
  if (later.length === 0 || (readAnswer(words) === 'no' && ALL.test(words))) return result;
  if (isAnythingOpen(session)) {
    return { ...result, session: { ...session, laterRequests: [...session.laterRequests, ...later] } };
  }
  const next = await answerSeveral(later, session, answerOne);
  const isForAll = result.ended?.outcome === 'booked' && ALL.test(words);
  if (!isForAll || !isToldWhole(later[0], next)) {
    return { ...result, ...next, message: `${result.message}\n\n${next.message}` };
  }
  const { laterRequests } = next.session;
  const booked = await answerOne('ndio', { ...next.session, laterRequests: [] });
  return goOnWith(laterRequests, words, { ...booked, message: `${result.message}\n\n${booked.message}` }, answerOne);
}

const ASKS_YES = /\n\nThibitisha\? [\s\S]*$/;

/** Payments that were ordered as one, each summed up: a yes books them all. Null where one of them is in doubt. */
export async function asOneSummary(
  request: string | undefined,
  first: AssistantTurnResult,
  later: readonly string[],
  sumUp: (words: string) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const messages = [first.message];
  if (later.length === 0 || !isToldWhole(request, first)) return null;
  for (const words of later) {
    const next = await sumUp(words);
    if (!next || !isToldWhole(words, next)) return null;
    messages.push(next.message);
  }
  const question = `Thibitisha zote ${messages.length}? Jibu ndio. Moja tu? Andika "ya kwanza tu".`;
  return {
    ...first,
    message: [...messages.map((message) => message.replace(ASKS_YES, '')), question].join('\n\n'),
    session: { ...first.session, laterRequests: later, areLaterSummedUp: true },
  };
}

/** "Hela ya QIM collections", below the summary of several that name no account, has paid them all. */
export function withAccountOfAll(
  later: readonly string[],
  before: AssistantSession,
  { session }: AssistantTurnResult,
): readonly string[] {
  const [slot] = openDrafts(session);
  const [old, account] = [before, session].map((each) => fieldText(slot && each[slot]?.accountLabel));
  if (!before.areLaterSummedUp || !account || account === old) return later;
  return later.map((words) =>
    / kutoka /i.test(words) ? words : words.replace(' tarehe ', ` kutoka ${account.split(' · ').at(-1)} tarehe `),
  );
}

const IN_DOUBT = /⚠️|Angalia:|Sijachukua|Sijaelewa/;

/** "Ndio, zote" agrees to what stood above it: the next one too, with its amount. What its summary adds is read first. */
function isToldWhole(request = '', { message, session }: AssistantTurnResult): boolean {
  const isTold = readNamedAmounts(request).some(({ isDoubtful }) => !isDoubtful);
  return isTold && waitingIn(session) !== null && !IN_DOUBT.test(message);
}
