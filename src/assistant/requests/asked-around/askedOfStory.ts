import { isOfNow } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { AssistantSession } from '../../turn/session';
import { createTurn, type Turn } from '../../turn/turn';
import { NO_SUBJECT, toRemember } from '../followUp';
import type { Meaning } from '../meanings';
import { isOfThingTold } from '../question-frame/lastSentence';
import { isStaff, OF_PEOPLE } from '../question-frame/namedInTale';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { KINDS_OF_PAPER } from '../settled/settling';
import { isMeasure } from '../talkBefore';
import { isOfDaysTold, limitsRecords } from './bareQuestion';
import { waysAsked } from './waysAsked';

const isParty = ({ meant }: ReadRequest['names'][number]) =>
  meant.every(({ kind }) => !isPlace(kind) && kind !== 'job');

/** "… kuhusu magari yake, yako mangapi?": what a question without a thing of its own may be about. */
const THINGS: readonly Meaning[] = ['trucks', 'invoices', 'orders', 'trips', 'papers'];
const SAYS_NO_THING: readonly Meaning[] = [...NO_SUBJECT, 'where', 'when', 'last'];

/** The one record, truck or firm of which a story speaks, as if somebody had asked for it; null where it speaks of several. */
function spokenOf(story: ReadRequest, asked: ReadRequest): ReadRequest | null {
  const parties = story.names.filter(isParty);
  const others = parties.filter((name) => !isStaff(name));
  const names = others.length > 0 ? others : parties;
  const [numbers, plates] = [[...new Set(story.numbers)], [...new Set(story.plates)]];
  const isOfThing = [...asked.says].every((said) => SAYS_NO_THING.includes(said));
  const says = new Set(isOfThing ? THINGS.filter((thing) => story.says.has(thing)) : []);
  const only = { ...story, says, periods: [], names: [], plates: [], numbers: [] };
  if (says.size > 1) return null;
  // "Kopa watalipa HC-0361 kesho": with whose it is, nobody is left out.
  if (numbers.length > 0) return numbers.length > 1 || names.length > 1 ? null : { ...only, numbers, names };
  if (plates.length > 0) return plates.length > 1 ? null : { ...only, plates };
  return names.length > 1 ? null : { ...only, names };
}

const countNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length;

const SAYS_WHO: readonly Meaning[] = ['who', 'customers', 'suppliers', 'owners', 'drivers', 'staff'];
/** "Namba ya mwenye gari", "the driver's phone": there is one of them for each truck. */
const OF_A_TRUCK =
  /(?<!\p{L})(?:dereva|driver|mwenye (?:gari|lori)|mmiliki|owner|mteja|customer|mzigo|load|cargo)(?!\p{L})(?!\s+(?:gani|yupi))/iu;
const CHOOSES_ONE = /(?<!\p{L})(?:which|kila|each|every|any)\s/iu;

/** Does it ask of somebody or something that it doesn't name? */
function isOfStory(read: ReadRequest, story: ReadRequest): boolean {
  const isOfPeople = OF_PEOPLE.test(read.words) && !SAYS_WHO.some((said) => read.says.has(said));
  const isOfTruck = story.plates.length === 1 && OF_A_TRUCK.test(read.words) && !CHOOSES_ONE.test(read.words);
  return read.pointsBack || isOfPeople || isOfTruck;
}

interface OfStory {
  readonly question: Turn;
  /** Whom the story speaks of: what isn't about him answers something else. */
  readonly of?: AskedBefore;
}

const namesIn = ({ numbers, plates, names }: AskedBefore): readonly string[] => [
  ...numbers,
  ...plates,
  ...names.map(({ name }) => name),
];

/** Was it asked of whoever the story speaks of, and not of everybody? */
export function isAnswerOf({ conversationMemory }: AssistantSession, of: AskedBefore | undefined): boolean {
  const { lastAsked } = conversationMemory;
  return !of || (lastAsked !== undefined && namesIn(lastAsked).some((name) => namesIn(of).includes(name)));
}

/**
 * "Charles phoned from the road, his tyre burst. Which truck is he driving?": each question that may stand behind a story,
 * asked as a follow-up of whoever that one speaks of.
 */
export async function askedOfStory(turn: Turn): Promise<readonly OfStory[]> {
  const { words, session, options } = turn;
  const found: OfStory[] = [];
  for (const { asked: typed, around, isBehindStory } of waysAsked(words)) {
    if (!isBehindStory || !around) continue;
    const [read, story] = [await readPart(turn, typed), await readPart(turn, around)];
    // "… amepewa mafuta kidogo safari hii. Alipewa lita ngapi?"
    const isOfTrip = story.says.has('thisTrip') && read.periods.length === 0 && [...read.says].some(isMeasure);
    const asked = isOfTrip ? `${typed.replace(/\W+$/, '')} safari hii` : typed;
    const isNamed = read.plates.length + read.numbers.length + read.names.filter(isParty).length > 0;
    const known = isNamed ? undefined : spokenOf(story, read);
    const chooses = limitsRecords(story) || (story.currency !== undefined && story.currency !== read.currency);
    if (known === null || chooses || (isOfDaysTold(read, story) && !isOfNow(read))) continue;
    const hasKnown = known !== undefined && countNamed(known) > 0;
    if (!isNamed && hasKnown !== isOfStory(read, story)) continue;
    const lastAsked = hasKnown ? toRemember(known) : undefined;
    const conversationMemory = { ...session.conversationMemory, lastAsked };
    // "Polisi wamemkamata kwa latra, imeisha?": which paper, only the story says.
    const papers = isOfThingTold(story, read) ? KINDS_OF_PAPER.filter((kind) => story.says.has(kind)) : [];
    const called = lastAsked && `${[...papers, namesIn(lastAsked)[0]].join(' ')}, ${asked}`;
    const ways = called ? [...(papers.length > 0 ? [] : [asked]), called] : [asked];
    for (const way of ways)
      found.push({ question: createTurn(way, { ...session, conversationMemory }, options), of: lastAsked });
  }
  return found;
}
