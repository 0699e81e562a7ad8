import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { describeActiveAssistantDraft, openSlots, waitingIn } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';

type Hear = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

const MOST_WORDS = 6;

/** What may answer an open question, and the question that follows it */
function partsOf(words: string): readonly [string, string] | null {
  const [, answer = '', asked = ''] = /^([^.;,!?]+)[.;,!]\s+(.+)$/su.exec(words) ?? [];
  const mayAnswer = answer.split(/\s+/).length <= MOST_WORDS && readAnswer(answer) === null;
  return mayAnswer && !beginsWithCommand(answer) && !hasQuestionWord(answer) && hasQuestionWord(asked)
    ? [answer, asked]
    : null;
}

/**
 * "Petty cash Dar. Itabaki ngapi?", where the account was asked for: it is taken first, and what is asked beside it is answered
 * above the summary. Null where that doesn't come to one.
 */
export async function hearAnswerFirst(
  words: string,
  session: AssistantSession,
  hear: Hear,
): Promise<AssistantTurnResult | null> {
  // With a file open, the first part may order its lines to be booked.
  const isAsking =
    openSlots(session, ['money', 'slips']).length > 0 &&
    openSlots(session, ['work']).length === 0 &&
    !waitingIn(session);
  const parts = isAsking ? partsOf(words) : null;
  const told = parts && (await hear(parts[0], session));
  const waiting = told && waitingIn(told.session);
  if (!parts || !told || !waiting) return null;
  const beside = await hear(parts[1], told.session);
  // "Itabaki ngapi?" is asked of the draft, which sums itself up below.
  if (beside.suggestions?.some((chip) => readAnswer(chip) === 'yes')) return beside;
  if (beside.session[waiting] !== told.session[waiting]) return null;
  const [answer = ''] = beside.message.split(`\n\n(${describeActiveAssistantDraft(told.session)} `);
  return { ...told, message: `${answer}\n\n${told.message}` };
}
