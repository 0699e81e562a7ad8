import { answerAsked } from '@/assistant/requests/answerAsked';
import { withoutTeller } from '@/assistant/requests/asked-around/teller';
import { onlyTells } from '@/assistant/requests/question-frame/askedApart';
import { clausesIn } from '@/assistant/requests/question-frame/clauses';
import { isFirm } from '@/assistant/requests/question-frame/namedInTale';
import { readPart } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { type Mention, textWords } from '@/records/matching/mentions';
import { NONE } from './unknownTrucks';

/** In so many words there is always one that may be meant otherwise. */
const MOST_WORDS = 15;

interface Told {
  /** What the message only tells. */
  readonly story: readonly ReadRequest[];
  readonly asked: readonly ReadRequest[];
}

async function partsOf(turn: Turn): Promise<Told> {
  const clauses = clausesIn(turn.words, false).map(({ from, to }) => readPart(turn, turn.words.slice(from, to)));
  const parts = await Promise.all(clauses);
  return { story: parts.filter(onlyTells), asked: parts.filter((part) => !onlyTells(part)) };
}

const namesIn = (names: readonly Mention[]) => names.flatMap(({ meant }) => meant.map(({ name }) => name));

const OWN_RECORDS = ['customer', 'supplier', 'bank'];
const isOfOwnRecords = ({ meant }: Mention) => meant.every(({ kind }) => OWN_RECORDS.includes(kind));
/** Whoever says what a firm has paid, or what a truck got, says of which days. */
const isOfRecords = ({ names, plates, numbers }: AskedBefore) =>
  plates.length + numbers.length > 0 || names.some(({ kind }) => OWN_RECORDS.includes(kind));

/** Is it limited by somebody, a place or a day that only the story has, and not the question? */
function isLimitedByStory({ story, asked }: Told, now: AskedBefore): boolean {
  const own = asked.flatMap(({ names }) => namesIn(names));
  const told = story.flatMap(({ names }) => namesIn(names.filter((name) => !isOfOwnRecords(name))));
  const days = (parts: readonly ReadRequest[]) => parts.flatMap(({ periods }) => periods.map(({ from }) => from));
  const isOfDays = now.periods.some(({ from }) => days(story).includes(from) && !days(asked).includes(from));
  return (isOfDays && !isOfRecords(now)) || now.names.some(({ name }) => told.includes(name) && !own.includes(name));
}

/** "…, ni kweli?" asks for just what the story says. */
const asksOnlyIfTrue = ({ says, names, periods, left }: ReadRequest) =>
  says.size + names.length + periods.length + left.length === 0;

/** What a story says of its own, the question behind it may be about. */
const tellsOfBooks = ({ says, names, plates, numbers }: ReadRequest) =>
  says.size + plates.length + numbers.length > 0 || names.some(isFirm);

/** The question without the story around it, as far as nothing else is lost with that. */
function questionsIn(untold: string | null, { story, asked }: Told): readonly string[] {
  const alone = asked.map((part) => part.words).join(' ');
  return [...(untold === null ? [] : [untold]), ...(story.some(tellsOfBooks) ? [] : [alone])];
}

/**
 * "Hakuna" is only told by limits that the question has itself. Where one may be meant otherwise, it is asked without that;
 * null where this finds nothing, either.
 */
export async function withoutGuessedLimits(
  result: AssistantTurnResult,
  turn: Turn,
  now: AskedBefore,
): Promise<AssistantTurnResult | null> {
  if (!NONE.test(result.message)) return result;
  const told = await partsOf(turn);
  // "Stella kaniambia wamemaliza kupakia" asks nothing, and hears how it stands.
  if (told.asked.length === 0) return result;
  const untold = await withoutTeller(turn);
  const isOfStory = !told.asked.every(asksOnlyIfTrue) && isLimitedByStory(told, now);
  const isLong = textWords(turn.words).length > MOST_WORDS && !isOfRecords(now);
  if (untold === null && !isOfStory && !isLong) return result;
  for (const question of questionsIn(untold, told)) {
    const other = question === turn.words ? null : await answerAsked({ ...turn, words: question });
    if (other && !NONE.test(other.message)) return other;
  }
  return null;
}
