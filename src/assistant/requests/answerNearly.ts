import { isToldAgain, lastReply } from '@/assistant/requests/answer-checks/toldAgain';
import { NONE } from '@/assistant/requests/answer-checks/unknownTrucks';
import { whatIsMeant } from '@/assistant/requests/left-out/whatIsMeant';
import { asksOthers } from '@/assistant/requests/rows-shown/askedOfEach';
import { answerEach, tells } from '@/assistant/requests/several-questions/answerEach';
import { nearlyAskedIn } from '@/assistant/requests/several-questions/askedInParts';
import { tellsPosition } from '../actions/positionReport';
import { hasQuestionWord } from '../language/questionTests';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { AMONG_COUNTED, answerAsked, answerOfStory, answerUnwritten } from './answerAsked';
import { questionBeforeStory } from './asked-around/bareQuestion';
import { askedOfOthers } from './list-above/askedOfOthers';
import { askedOfRows } from './list-above/askedOfRows';
import { questionBehindTale } from './question-frame/lastSentence';
import { questionsOf } from './question-frame/questions';
import { readAsked } from './readAsked';
import type { ReadRequest } from './readRequest';
import { onlyGuessesMoney, run } from './runAsked';

/** What nobody has understood to its end: answered where the words that are left out hardly change it, and then named. */
export async function answerNearly(turn: Turn, isBehindStory = false): Promise<AssistantTurnResult | null> {
  // "… wa T 125 DEF. Amefika Dodoma, rekebisha mahali lilipo": its last sentence asks nothing by itself.
  if (!hasQuestionWord(turn.words) && tellsPosition(turn.words)) return null;
  const question = await questionBehindTale(turn);
  const answered = question && (await answerNearly({ ...turn, words: question }, isBehindStory));
  if (answered) return answered;
  const ofStory = isBehindStory ? null : await answerOfStory(turn, answerNearly);
  if (ofStory) return ofStory;
  const { lastAsked } = turn.session.conversationMemory;
  if (lastAsked && AMONG_COUNTED.test(turn.words)) return null;
  const meant = lastAsked ? await whatIsMeant(turn, lastAsked) : null;
  // Of what is only left out, nothing is told.
  if (meant?.isInstead) return meant.isLeftOut ? null : answerNearly({ ...turn, words: meant.words }, isBehindStory);
  const read = await readAsked(turn);
  const unwritten = read && (await answerUnwritten(turn, read));
  if (unwritten) return unwritten;
  const questions = read && (await questionsOf(turn, read.words, lastAsked, nearlyAskedIn(turn), true));
  const [only, another] = questions ?? [];
  const action = only?.found && 'action' in only.found && !another ? only.found.action : undefined;
  // "Za kazi gani?" below payments
  if (read && lastAsked && action && asksOthers(action, read, lastAsked)) return null;
  const result = questions && (await answerEach(questions, turn));
  if (result && isToldAgain(result, turn)) return null;
  // "Hakuna" may be so only because a word was left out.
  const isNone = result !== null && NONE.test(result.message);
  const told = isNone && questions?.some(({ untaken = [] }) => untaken.length > 0) ? null : result;
  return told ?? (read && amongNobody(read, turn)) ?? (await answerBeforeStory(turn)) ?? answerOfRows(turn);
}

/** What would go to the company's server, though the rows on screen hold it. */
async function answerOfRows(turn: Turn): Promise<AssistantTurnResult | null> {
  const { lastAsked } = turn.session.conversationMemory;
  const read = lastAsked && (await readAsked(turn));
  const asked = read && (askedOfOthers(read, lastAsked) ?? askedOfRows(read, lastAsked));
  if (!asked || !('action' in asked.found) || !tells(asked.found.action)) return null;
  if (onlyGuessesMoney(asked.found.action, asked.read, turn)) return null;
  const result = await run(asked.found.action, turn, asked.read, true);
  return isToldAgain(result, turn) || NONE.test(result.message) ? null : result;
}

async function answerBeforeStory(turn: Turn): Promise<AssistantTurnResult | null> {
  const question = await questionBeforeStory(turn);
  return question === null ? null : answerAsked({ ...turn, words: question });
}

/** "Mwenye kubwa kati yao nipe namba yake", where the answer before it has found nobody. */
function amongNobody({ pointsBack, left, ...read }: ReadRequest, turn: Turn): AssistantTurnResult | null {
  const [last = ''] = lastReply(turn)?.split('\n', 1) ?? [];
  const { lastAsked } = turn.session.conversationMemory;
  // Who has no debt is still known.
  const isOfNobody = [read, lastAsked].every(
    (one) => one !== undefined && one.names.length + one.plates.length + one.numbers.length === 0,
  );
  return pointsBack && left.length === 0 && isOfNobody && NONE.test(last)
    ? { message: `Hakuna wa kuuliza: ${last}`, session: turn.session }
    : null;
}
