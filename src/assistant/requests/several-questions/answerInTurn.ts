import { hasQuestionWord } from '@/assistant/language/questionTests';
import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { NONE } from '@/assistant/requests/answer-checks/unknownTrucks';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { asOneReply } from './severalAnswers';

const JOINERS = '(?:na|and|pia|also|then|halafu|alafu|kisha|but|lakini)';
const CUTS = new RegExp(String.raw`(?<=[?!.;])\s+|,\s+|\s+(?=${JOINERS}\s)`, 'iu');
const JOINS = new RegExp(String.raw`^(?:${JOINERS}\s+)+`, 'iu');
const asks = (part: string) => part.endsWith('?') || /(?<!\p{L})je$/iu.test(part) || hasQuestionWord(part);

/** The parts of a message that each ask something. What asks nothing belongs to the question behind it. */
function questionsIn(words: string): readonly string[] {
  const questions: string[] = [];
  let begun = '';
  for (const piece of words.trim().split(CUTS)) {
    begun = begun ? `${begun} ${piece}` : piece;
    if (!asks(begun)) continue;
    questions.push(begun.replace(JOINS, ''));
    begun = '';
  }
  const last = questions.pop();
  return last === undefined ? [] : [...questions, begun ? `${last} ${begun}` : last];
}

const listTold = ({ answered }: AskedBefore) => answered?.about;

/**
 * "Brake pads je, na mara ya mwisho tuliagiza lini": what is in the store, and an order. Each question is heard as if it had
 * been sent behind the one before it. Null where one of them has no answer, or where the answer to all of it has told of as
 * many lists.
 */
export async function answerInTurn(
  turn: Turn,
  toAll: AssistantTurnResult | null,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const questions = namesFileFormat(turn.words) ? [] : questionsIn(turn.words);
  if (questions.length < 2) return null;
  const results: AssistantTurnResult[] = [];
  for (const words of questions) {
    const result = await answer({ ...turn, words, session: results.at(-1)?.session ?? turn.session });
    if (!result || result.exported || result.navigated || NONE.test(result.message)) return null;
    results.push(result);
  }
  const askedOf = (result: AssistantTurnResult | null) => result?.session.conversationMemory.lastAsked ?? [];
  const told = [toAll].flatMap(askedOf).flatMap((one) => [one, ...(one.beside ?? [])].map(listTold));
  const last = results.at(-1);
  return last &&
    !results
      .flatMap(askedOf)
      .map(listTold)
      .every((list) => told.includes(list))
    ? asOneReply(results, last, turn)
    : null;
}
