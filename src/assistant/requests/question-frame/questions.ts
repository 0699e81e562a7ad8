import { asksWhatIsWrong } from '@/assistant/requests/reader/unnamedSubject';
import { hasQuestionWord } from '../../language/questionTests';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import { toRemember } from '../followUp';
import type { ReadRequest } from '../readRequest';
import { listsThings } from './asksTwice';
import { asks, choosesAmong, costOfTale, isBut, isPlan, leadsOn } from './clauses';
import { type CutMessage, cutMessage } from './cutMessage';
import { listedOfTruck } from './listedOfTruck';
import { isTold, NOTHING_TOLD, type Story, toldWith } from './story';
import { type Asked, type Understand, type UnderstandIn, understoodIn } from './understoodIn';

interface Reading<Question> {
  readonly cost: number;
  readonly asked: readonly Question[];
}

/** Each further question that a message is cut into. */
const ANOTHER = 0.4;
/** A question that goes on behind its mark. */
const BEHIND_MARK = 0.1;
const MOST = 1.6;
/** Where words are left out, too. */
const MOST_FREELY = 1.3;

const WANTS =
  /(?<!\p{L})(?:\p{L}{1,3}(?:na)?(?:taka|omba|hitaji)|u?ni?(?:pe|patie|onyeshe|ambie|tumie)|orodha|list|needs?|wants?|give|show|send|tell)(?!\p{L})/iu;

/** How far a message is read, and what the rest may go on with. */
interface Place {
  /** The clause that comes next. */
  readonly at: number;
  /** The question before it. */
  readonly known: AskedBefore | undefined;
  readonly story: Story;
  /** Nothing was asked yet. */
  readonly isFirst: boolean;
  /** What the rest may cost. */
  readonly most: number;
}

/** Does a part only tell something, lead on to what is asked, or choose among what was asked before it? */
function asksNothing(read: ReadRequest, { at, story, isFirst }: Place, isLast: boolean): boolean {
  const isOfTale = isFirst && ((at > 0 && !isTold(story) && asksWhatIsWrong(read)) || (!isLast && isPlan(read)));
  return isOfTale || leadsOn(read) || (at > 0 && (isFirst ? isBut(read) : choosesAmong(read)));
}

/**
 * The questions of a message, without what it only tells: of all ways to cut it, the one that leaves out least. Later
 * questions go on with those before them.
 */
export async function questionsOf<Question extends Asked>(
  turn: Turn,
  words: string,
  before: AskedBefore | undefined,
  understand: Understand<Question>,
  isFreely = false,
): Promise<readonly Question[] | null> {
  const message = cutMessage(turn, words, isFreely);
  const listed = await listedOfTruck(message, understand);
  if (listed) return listed.length > 0 ? listed : null;
  const end = message.clauses.at(-1);
  const listedOf = listsThings(words) && end ? await message.readPart(end, end) : undefined;
  const understandIn = understoodIn({ words, before, listedOf }, understand);
  const most = isFreely ? MOST_FREELY : MOST;
  const start = { at: 0, known: before, story: NOTHING_TOLD, isFirst: true, most };
  const reading = await messageReader(message, understandIn, isFreely)(start);
  return reading && reading.asked.length > 0 ? reading.asked : null;
}

/** Finds the best way to read the rest of a message, if there is one that doesn't cost too much. */
function messageReader<Question extends Asked>(
  { words, clauses, readPart }: CutMessage,
  understandIn: UnderstandIn<Question>,
  isFreely: boolean,
) {
  // Whoever wants something doesn't only tell a tale.
  const wantsAnswer = hasQuestionWord(words) || WANTS.test(words);

  async function readFrom(place: Place): Promise<Reading<Question> | null> {
    if (place.at === clauses.length) return place.isFirst && wantsAnswer ? null : { cost: 0, asked: [] };
    const ways = [...(await asAsked(place)), ...(await asTold(place))];
    // Of two that cost the same, the one that takes more together
    return ways.toReversed().sort((a, b) => a.cost - b.cost)[0] ?? null;
  }

  /** The ways in which the next clauses, one or several, are a question. */
  async function asAsked(place: Place): Promise<readonly Reading<Question>[]> {
    const { at, known, story, isFirst, most } = place;
    const ways: Reading<Question>[] = [];
    for (const [more, last] of clauses.slice(at).entries()) {
      const read = await readPart(clauses[at] ?? last, last);
      const one = asksNothing(read, place, last === clauses.at(-1)) ? null : understandIn(read, story, known);
      if (!one) continue;
      const cost = one.cost + (isFirst ? 0 : ANOTHER) + (/\?\s+\S/.test(read.words) ? BEHIND_MARK : 0);
      if (cost > most) continue;
      const rest = await readFrom({
        at: at + more + 1,
        known: toRemember(one.found.read, one.found.taken),
        story: { ...NOTHING_TOLD, periods: read.periods.length > 0 ? read.periods : story.periods },
        isFirst: false,
        most: most - cost,
      });
      if (rest) ways.push({ cost: cost + rest.cost, asked: [one.found, ...rest.asked] });
    }
    return ways;
  }

  /** The ways in which they only tell something. */
  async function asTold(place: Place): Promise<readonly Reading<Question>[]> {
    const { at, story, isFirst, most } = place;
    const ways: Reading<Question>[] = [];
    for (const [more, last] of clauses.slice(at).entries()) {
      const clause = clauses[at] ?? last;
      const read = await readPart(clause, last);
      const next = more > 0 ? clauses[at + 1] : undefined;
      // "Kabla sijalipa Gurudumu, tuna hela ngapi kwao": only the first of them is a reason.
      const isReason = clause.isReason && !(next && asks(await readPart(next, last)));
      const cost = costOfTale(read, isReason, isFirst, isFreely);
      if (cost > most) continue;
      const told = clause.isReason && !isFirst ? story : toldWith(story, read);
      const rest = await readFrom({ ...place, at: at + more + 1, story: told, most: most - cost });
      if (rest) ways.push({ ...rest, cost: cost + rest.cost });
    }
    return ways;
  }

  return readFrom;
}
