/*
 * Works through the requests of one message in order, handing the session that each reply returns
 * to the next request. When something is left open, the requests behind it are stored in the
 * session; goOnWith takes up such a list once nothing is open. If nothing is open, the leftovers
 * become suggestions.
 */
import { assistantErrorMessage } from '@/assistant/actions/askActions';
import { anywhere } from '@/assistant/language/phrases';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { formatCompoundProgress } from '@/assistant/requests/several-questions/compoundCommand';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantSession, LaterRequest } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';

const MOST_AT_ONCE = 5;
const ALL = anywhere('yote, zote, vyote, both, all, everything');

type AnswerOne = (request: LaterRequest, session: AssistantSession) => Promise<AssistantTurnResult>;

/**
 * Answers the requests of one message, one after the other, until one asks something back or fails. Behind a question the
 * others wait for its end, else they become chips; what was done before it stays done.
 */
export async function answerSeveral(
  requests: readonly LaterRequest[],
  session: AssistantSession,
  answerOne: AnswerOne,
): Promise<AssistantTurnResult> {
  const isOne = requests.length === 1;
  const replies: string[] = isOne ? [] : ['Amri nyingi — nafanya hatua kwa hatua:', ''];
  const left = [...requests];
  let result: AssistantTurnResult = { message: '', session };
  // Of seven requests, at most five are tried here and two stay in left.
  for (const [index, request] of requests.slice(0, MOST_AT_ONCE).entries()) {
    const { words } = request;
    // Taken off before it is answered, so a request that fails or asks back isn't queued again.
    left.shift();
    replies.push(isOne ? `Inayofuata: ${words}` : formatCompoundProgress(index, requests.length, words));
    try {
      const next = await answerOne(request, result.session);
      replies.push(next.message);
      // Session and message come from the newest reply, while flags and files add up over the
      // whole run.
      result = {
        ...next,
        navigated: next.navigated || result.navigated,
        exported: next.exported || result.exported,
        files: [...(result.files ?? []), ...(next.files ?? [])],
        suggestions: next.suggestions ?? result.suggestions,
      };
    } catch (error) {
      // result still holds the last successful reply, so its session is kept.
      replies.push(assistantErrorMessage(error));
      break;
    }
    if (isAnythingOpen(result.session)) break;
  }
  if (left.length > 0 && isAnythingOpen(result.session)) {
    replies.push(`Baada ya hii: ${left.map(({ words }) => `"${words}"`).join(', ')}.`);
    return { ...result, message: replies.join('\n\n'), session: { ...result.session, laterRequests: left } };
  }
  const chips =
    left.length > 0 ? [...(result.suggestions ?? []), ...left.map(({ words }) => words)] : result.suggestions;
  return { ...result, message: replies.join('\n\n'), suggestions: chips };
}

/** Once what the first of several requests has asked is settled, the next one follows. "Ghairi zote" ends them all. */
export async function goOnWith(
  later: readonly LaterRequest[],
  words: string,
  result: AssistantTurnResult,
  answerOne: AnswerOne,
): Promise<AssistantTurnResult> {
  const { session } = result;
  // Returning here without queuing later again is what drops the requests.
  if (later.length === 0 || (readAnswer(words) === 'no' && ALL.test(words))) return result;
  if (isAnythingOpen(session)) {
    // Requests already in the session go first. later must not be among them, or it would be
    // queued twice.
    return { ...result, session: { ...session, laterRequests: [...session.laterRequests, ...later] } };
  }
  const next = await answerSeveral(later, session, answerOne);
  return { ...result, ...next, message: `${result.message}\n\n${next.message}` };
}
