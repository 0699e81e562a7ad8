import { isOneByOneIntent, isPostAllIntent } from '@/assistant/imports/importWords';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { AssistantTurnOptions, AssistantTurnResult } from '@/assistant/turn/turn';

const NOT_BY_YES = '"Ndio" haijibu swali hili, kwa hiyo sijaandika kitu.';
const MOST_QUESTIONS = 3;
/** "… aina haijulikani: sema "mstari 1 aina …"" asks, too. */
const ASKS = /\?|\bsema (?:mf\. )?"/i;

const BEGINNING = 40;

/** Of the reply above, only the beginning is kept; before it may stand what the last message has changed. */
function isAsAbove(message: string, above: string): boolean {
  const from = above.indexOf(message.slice(0, BEGINNING));
  return from >= 0 && message.startsWith(above.slice(from));
}

const isAnswer = (chip: string) => readAnswer(chip) === null && !isPostAllIntent(chip) && !isOneByOneIntent(chip);

/**
 * A bare yes, where a name or an amount was asked for, would bring the same reply once more: in its place stand only the
 * questions, with the answers that would do.
 */
export function withAnswersNamed(
  words: string,
  result: AssistantTurnResult,
  { conversationContext = [] }: AssistantTurnOptions,
): AssistantTurnResult {
  const { message, suggestions = [] } = result;
  const above = conversationContext.findLast(({ role }) => role === 'assistant')?.text ?? '';
  const isAskedAgain = above.startsWith(NOT_BY_YES) || isAsAbove(message, above);
  const questions = message.split('\n').filter((line) => ASKS.test(line));
  const takesYes = suggestions.some((chip) => readAnswer(chip) === 'yes');
  if (readAnswer(words) !== 'yes' || !isAskedAgain || questions.length === 0 || takesYes) return result;
  const answers = suggestions.filter(isAnswer).map((chip) => `"${chip}"`);
  const choice = answers.length > 0 ? `Andika au gusa moja: ${answers.join(' · ')}.` : '';
  const asked = questions.slice(0, MOST_QUESTIONS).join('\n');
  return { ...result, message: [NOT_BY_YES, asked, choice].filter(Boolean).join('\n\n') };
}
