import { assistantErrorMessage } from '../actions/askActions';
import { formatCompoundProgress } from '../requests/compoundCommand';
import { isAnythingOpen } from './draftSlots';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

const MOST_AT_ONCE = 5;

/**
 * Answers the requests of one message, one after the other, until one asks something back or fails. Those after it
 * become chips, and what was done before it stays done.
 */
export async function answerSeveral(
  requests: readonly string[],
  session: AssistantSession,
  answerOne: (words: string, session: AssistantSession) => Promise<AssistantTurnResult>,
): Promise<AssistantTurnResult> {
  const replies: string[] = [];
  const left = [...requests];
  let result: AssistantTurnResult = { message: '', session };
  for (const [index, words] of requests.slice(0, MOST_AT_ONCE).entries()) {
    left.shift();
    replies.push(formatCompoundProgress(index, requests.length, words));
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
  const chips = left.length > 0 ? [...(result.suggestions ?? []), ...left] : result.suggestions;
  const message = ['Amri nyingi — nafanya hatua kwa hatua:', '', ...replies].join('\n\n');
  return { ...result, message, suggestions: chips };
}
