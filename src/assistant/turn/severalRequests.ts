/*
 * Works through several requests in order, handing the session of one answer to the next. It stops
 * at a question or a failure, and what remains is either stored in `laterRequests` or offered as
 * suggestions. Stored requests are taken up again after a later message, once nothing asks back.
 */
import { assistantErrorMessage } from '../actions/askActions';
import { createPhraseRegex } from '../language/phrases';
import { readYesOrNo } from '../reading/readYesOrNo';
import { formatCompoundProgress } from '../requests/compoundCommand';
import { hasClosableDraft, hasOpenDraftOrAction } from './draftSlots';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

/**
 * Of seven requests, five are tried at most and the last two stay in `left`.
 */
const MOST_AT_ONCE = 5;
const ALL = createPhraseRegex('yote, zote, vyote, both, all, everything');

type AnswerOne = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

/**
 * Decides whether the rest waits or becomes chips. What stops the loop is the separate test
 * `hasOpenDraftOrAction`.
 */
const asksBack = (session: AssistantSession) => hasClosableDraft(session) || session.pendingAction !== null;

/**
 * Answers several requests in one message, until one needs an answer or fails. After a question, the remaining requests
 * wait. Otherwise, they are offered as chips.
 */
export async function answerSeveralRequests(
  requests: readonly string[],
  session: AssistantSession,
  answerOne: AnswerOne,
): Promise<AssistantTurnResult> {
  const isOne = requests.length === 1;
  const replies: string[] = isOne ? [] : ['Amri nyingi — nafanya hatua kwa hatua:', ''];
  const left = [...requests];
  let result: AssistantTurnResult = { message: '', session };
  for (const [index, words] of requests.slice(0, MOST_AT_ONCE).entries()) {
    // Removed before it is answered, so a request that fails isn't offered again.
    left.shift();
    replies.push(isOne ? `Inayofuata: ${words}` : formatCompoundProgress(index, requests.length, words));
    try {
      const next = await answerOne(words, result.session);
      replies.push(next.message);
      // One navigation or export marks the whole reply, while suggestions come from the latest
      // answer that has some.
      result = {
        ...next,
        navigated: next.navigated || result.navigated,
        exported: next.exported || result.exported,
        suggestions: next.suggestions ?? result.suggestions,
      };
    } catch (error) {
      replies.push(assistantErrorMessage(error));
      // `result` still holds the last success, so its session survives the failure.
      break;
    }
    if (hasOpenDraftOrAction(result.session)) break;
  }
  if (left.length > 0 && asksBack(result.session)) {
    replies.push(`Baada ya hii: ${left.map((words) => `"${words}"`).join(', ')}.`);
    return { ...result, message: replies.join('\n\n'), session: { ...result.session, laterRequests: left } };
  }
  const chips = left.length > 0 ? [...(result.suggestions ?? []), ...left] : result.suggestions;
  return { ...result, message: replies.join('\n\n'), suggestions: chips };
}

/**
 * Continues with the remaining requests of an earlier message, as soon as no draft is open. "Ghairi zote" (cancel all)
 * drops them.
 */
export async function continueWithLaterRequests(
  later: readonly string[],
  words: string,
  result: AssistantTurnResult,
  answerOne: AnswerOne,
): Promise<AssistantTurnResult> {
  const { session } = result;
  // The caller has already emptied the session's list, so returning here drops the older requests.
  if (later.length === 0 || (readYesOrNo(words) === 'no' && ALL.test(words))) return result;
  if (asksBack(session)) {
    // Requests from the new message come before the older ones.
    return { ...result, session: { ...session, laterRequests: [...session.laterRequests, ...later] } };
  }
  const next = await answerSeveralRequests(later, session, answerOne);
  return { ...result, ...next, message: `${result.message}\n\n${next.message}` };
}
