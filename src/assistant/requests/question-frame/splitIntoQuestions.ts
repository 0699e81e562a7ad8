import type { NameMention } from '@/records/matching/mentions';
import { isQuestionMessage } from '../../language/questionChecks';
import type { PreviousQuestion } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import { buildPreviousQuestion } from '../followUp';
import { isPlace } from '../placeRoles';
import type { UnderstoodRequest } from '../readRequest';
import { readQuestionPart } from '../readWithCompanyNames';
import { isAboutUnnamedThing } from '../unnamedSubject';
import {
  type Clause,
  calculateIgnoredClauseCost,
  EXCLUDED_READING_COST,
  isExcludedQuestion,
  splitIntoClauses,
} from './clauses';

/** A question that was understood. The higher its doubt, the less likely this reading is. */
export interface UnderstoodQuestion {
  readonly read: UnderstoodRequest;
  readonly doubt: number;
}

/** Names, trucks and numbers that a message mentions before its question. */
interface Story {
  readonly names: readonly NameMention[];
  readonly plates: readonly string[];
  readonly numbers: readonly string[];
}

const NOTHING_TOLD: Story = { names: [], plates: [], numbers: [] };

interface Reading<Question> {
  readonly cost: number;
  readonly asked: readonly Question[];
}

/** Cost of each further question in a message. */
const ANOTHER = 0.4;
/** Cost of taking the name from an earlier part: "I talked to Twiga, how much do they owe?" */
const FROM_STORY = 0.2;
const MOST = 1.6;
/** The highest cost of a reading that may ignore words. */
const MOST_FREELY = 1.3;

const WANTS =
  /(?<!\p{L})(?:\p{L}{1,3}(?:na)?(?:taka|omba|hitaji)|u?ni?(?:pe|patie|onyeshe|ambie|tumie)|orodha|list|needs?|wants?|give|show|send|tell)(?!\p{L})/iu;

type Understand<Question> = (read: UnderstoodRequest, before: PreviousQuestion | undefined) => Question | null;

const isNamed = ({ names, plates, numbers }: UnderstoodRequest) => names.length + plates.length + numbers.length > 0;
const isSure = ({ meant }: NameMention) => meant.every(({ name, kind }) => name === meant[0]?.name && !isPlace(kind));

/**
 * Splits a message into its questions, and leaves out what it only tells. Of all ways to split it, the cheapest wins.
 * Each question can refer to the one before it.
 */
export async function splitIntoQuestions<Question extends UnderstoodQuestion>(
  turn: Turn,
  words: string,
  before: PreviousQuestion | undefined,
  understand: Understand<Question>,
  isFreely = false,
): Promise<readonly Question[] | null> {
  const clauses = splitIntoClauses(words, isFreely);
  // True if the message asks for something. Then it can't be ignored as a mere remark.
  const wantsAnswer = isQuestionMessage(words) || WANTS.test(words);
  const reads = new Map<string, Promise<UnderstoodRequest>>();
  const readFrom = (first: Clause, last: Clause) => {
    const text = words.slice(first.from, last.to);
    const read = reads.get(text) ?? readQuestionPart(turn, text);
    reads.set(text, read);
    return read;
  };

  /** Understands a question. If it names nobody, it is about those mentioned before it. */
  function understandIn(read: UnderstoodRequest, story: Story, known: PreviousQuestion | undefined) {
    const isOfStory = !isNamed(read) && story.names.length + story.plates.length + story.numbers.length > 0;
    const whole = isOfStory
      ? { ...read, pointsBack: false, says: new Set([...read.says].filter((said) => said !== 'that')), ...story }
      : null;
    const found = whole && understand(whole, undefined);
    if (found) return { found, cost: FROM_STORY + found.doubt };
    if (known && isExcludedQuestion(read)) return null;
    // In "SO-0121 iliagizwa na nani, na imefika?" (who ordered SO-0121, and has it arrived?), "it" must be the order.
    if (isOfStory && isAboutUnnamedThing(read)) return null;
    const own = understand(read, known);
    return own && { found: own, cost: own.doubt + (isOfStory ? FROM_STORY * 2 : 0) };
  }

  /** The cheapest way to read the clauses from `at` on. Null if it costs more than `most`. */
  async function readingFrom(
    at: number,
    known: PreviousQuestion | undefined,
    story: Story,
    isFirst: boolean,
    most: number,
  ): Promise<Reading<Question> | null> {
    const clause = clauses[at];
    if (!clause) return isFirst && wantsAnswer ? null : { cost: 0, asked: [] };
    const ways: Reading<Question>[] = [];
    const add = (cost: number, asked: readonly Question[], rest: Reading<Question> | null) => {
      if (rest) ways.push({ cost: cost + rest.cost, asked: [...asked, ...rest.asked] });
    };
    for (const [behind, last] of clauses.entries()) {
      const one = behind < at ? null : understandIn(await readFrom(clause, last), story, known);
      const cost = (one?.cost ?? EXCLUDED_READING_COST) + (isFirst ? 0 : ANOTHER);
      if (!one || cost > most) continue;
      const rest = await readingFrom(
        behind + 1,
        buildPreviousQuestion(one.found.read),
        NOTHING_TOLD,
        false,
        most - cost,
      );
      add(cost, [one.found], rest);
    }
    for (const [behind, last] of clauses.entries()) {
      const read = behind < at ? null : await readFrom(clause, last);
      const cost = read ? calculateIgnoredClauseCost(read, clause.isReason, isFirst, isFreely) : EXCLUDED_READING_COST;
      if (!read || cost > most) continue;
      const names = [...story.names, ...read.names.filter(isSure)];
      const told =
        clause.isReason && !isFirst
          ? story
          : {
              names,
              plates: [...story.plates, ...read.plates],
              numbers: [...story.numbers, ...read.numbers],
            };
      add(cost, [], await readingFrom(behind + 1, known, told, isFirst, most - cost));
    }
    // If two ways cost the same, the one with longer parts wins.
    return ways.toReversed().sort((a, b) => a.cost - b.cost)[0] ?? null;
  }

  const reading = await readingFrom(0, before, NOTHING_TOLD, true, isFreely ? MOST_FREELY : MOST);
  return reading && reading.asked.length > 0 ? reading.asked : null;
}
