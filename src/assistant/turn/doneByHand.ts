/*
 * Builds answers that lead the user to a module instead of doing the work in the chat. Null passes
 * the message on, so several of them can be tried in turn.
 */
import { doneInModule } from '../actions/laterActions';
import { anywhere, atStart } from '../language/phrases';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { type AssistantTurnResult, says, type Turn } from './turn';

type Answer = (turn: Turn) => Promise<AssistantTurnResult | null>;

/** For a stage that isn't built yet: leads to the module in which people do the same by hand. */
export function doneByHand(moduleId: string, phrases: string, searchIn?: (words: string) => string | null): Answer {
  const [somewhere, first] = [anywhere(phrases), atStart(phrases)];
  return async (turn) => {
    const { words, session, options } = turn;
    if (!says(turn, somewhere) || hasQuestionWord(turn.words)) return null;
    // A phrase further inside the message gives way to a request for records; at the start, it
    // counts as the order itself.
    if (!says(turn, first) && asksForRecords(turn)) return null;
    return { ...doneInModule(moduleId, { ...options, userText: words }, searchIn?.(words) || undefined), session };
  };
}

export function firstOf(...answers: readonly Answer[]): Answer {
  return async (turn) => {
    // Tried one after another, so where phrases overlap, the earlier answer wins and the later
    // ones never run.
    for (const answer of answers) {
      const result = await answer(turn);
      if (result) return result;
    }
    return null;
  };
}
