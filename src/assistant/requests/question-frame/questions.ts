import type { Mention } from '@/records/matching/mentions';

import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import { toRemember } from '../followUp';
import { isPlace } from '../placeRoles';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { type Clause, clausesIn, costOfTale, OUT } from './clauses';

/** A question of a message that was understood, and what speaks against it. */
export interface Asked {
  readonly read: ReadRequest;
  readonly doubt: number;
}

/** What a message has told before it asks. */
interface Story {
  readonly names: readonly Mention[];
  readonly plates: readonly string[];
}

interface Reading<Question> {
  readonly cost: number;
  readonly asked: readonly Question[];
}

/** Each further question that a message is cut into. */
const ANOTHER = 0.4;
/** "Nimeongea na Twiga, wanadaiwa ngapi?" */
const FROM_STORY = 0.2;
const MOST = 1.6;

type Understand<Question> = (read: ReadRequest, before: AskedBefore | undefined) => Question | null;

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length > 0;
const isSure = ({ meant }: Mention) => meant.every(({ name, kind }) => name === meant[0]?.name && !isPlace(kind));

/**
 * The questions of a message, without what it only tells: of all ways to cut it, the one that leaves out least. Later
 * questions go on with those before them.
 */
export async function questionsOf<Question extends Asked>(
  turn: Turn,
  words: string,
  before: AskedBefore | undefined,
  understand: Understand<Question>,
): Promise<readonly Question[] | null> {
  const clauses = clausesIn(words);
  const reads = new Map<string, Promise<ReadRequest>>();
  const readFrom = (first: Clause, last: Clause) => {
    const text = words.slice(first.from, last.to);
    const read = reads.get(text) ?? readPart(turn, text);
    reads.set(text, read);
    return read;
  };

  /** With whom the story named, where a question names nobody. */
  function understandIn(read: ReadRequest, story: Story, known: AskedBefore | undefined) {
    const isOfStory = !isNamed(read) && story.names.length + story.plates.length > 0;
    const whole = isOfStory
      ? { ...read, pointsBack: false, says: new Set([...read.says].filter((said) => said !== 'that')), ...story }
      : null;
    const found = whole && understand(whole, undefined);
    if (found) return { found, cost: FROM_STORY + found.doubt };
    const own = understand(read, known);
    return own && { found: own, cost: own.doubt + (isOfStory ? FROM_STORY * 2 : 0) };
  }

  async function readingFrom(
    at: number,
    known: AskedBefore | undefined,
    story: Story,
    isFirst: boolean,
    most: number,
  ): Promise<Reading<Question> | null> {
    const clause = clauses[at];
    if (!clause) return { cost: 0, asked: [] };
    let best: Reading<Question> | null = null;
    const take = (next: Reading<Question> | null, cost: number, asked: readonly Question[]) => {
      const sum = (next?.cost ?? OUT) + cost;
      if (next && sum <= most && sum < (best?.cost ?? OUT)) best = { cost: sum, asked: [...asked, ...next.asked] };
    };
    for (let to = clauses.length; to > at; to -= 1) {
      const last = clauses[to - 1];
      const read = last && (await readFrom(clause, last));
      const one = read && understandIn(read, story, known);
      if (!one) continue;
      const cost = one.cost + (isFirst ? 0 : ANOTHER);
      if (cost >= ((best as Reading<Question> | null) ?? { cost: OUT }).cost) continue;
      const next = await readingFrom(to, toRemember(one.found.read), { names: [], plates: [] }, false, most - cost);
      take(next, cost, [one.found]);
    }
    const read = await readFrom(clause, clause);
    const cost = costOfTale(read, clause.isReason, isFirst);
    if (cost < most) {
      const told = {
        names: [...story.names, ...read.names.filter(isSure)],
        plates: [...story.plates, ...read.plates],
      };
      take(
        await readingFrom(at + 1, known, clause.isReason && !isFirst ? story : told, isFirst, most - cost),
        cost,
        [],
      );
    }
    return best;
  }

  const reading = await readingFrom(0, before, { names: [], plates: [] }, true, MOST);
  return reading && reading.asked.length > 0 ? reading.asked : null;
}
