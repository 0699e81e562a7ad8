import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isVerb } from '@/assistant/requests/said-with/askedWords';
import { BY_SERVER } from '@/assistant/requests/spoken-of/listPassedBy';
import { isAnythingOpen } from '../../turn/draftSlots';
import { createTurn, type Turn } from '../../turn/turn';
import type { Meaning } from '../meanings';
import { townsIn } from '../question-frame/namedInTale';
import { asksPriceOfRoad } from '../reader/priceOfRoad';
import { readMessage } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { saysAny, saysOnly } from '../settled/settling';

/** What each road has: what carrying a load there costs, how long it takes, and what a trip gets for it. */
const OF_ROAD: readonly Meaning[] = ['income', 'fees', 'lasts', 'howLong', 'diesel', 'allowance', 'average'];
const BESIDE: readonly Meaning[] = [
  ...(['which', 'count', 'amount', 'that', 'trucks', 'trips', 'drivers', 'money', 'took', 'customers'] as const),
  ...(['cargo', 'arrived', 'exchanged', 'expenses', 'invoices'] as const),
];
/** "What do we charge for it?" */
const FOR_IT = /(?:\s+for (?:it|that)|\s+huko|\s+hapo|\s+there)?[?.!\s]*$/i;
/** On average, where no other word says so. */
const IS_GIVEN: readonly Meaning[] = ['diesel', 'allowance'];

const asksOfRoad = ({ says, names, plates, numbers, periods, left }: ReadRequest) =>
  [names, plates, numbers, periods].every(({ length }) => length === 0) &&
  left.every(isVerb) &&
  saysAny(says, OF_ROAD) &&
  saysOnly(says, [...OF_ROAD, ...BESIDE]);

/** What was asked of a road is still asked of it. */
const SHARED: readonly string[] = ['average', 'lasts'];

const THERE = /(?<!\p{L})(?:hapo|pale|huko|kule|there(?!\s+(?:is|are|was|were)))(?!\p{L})/iu;

/** "Kuna foleni Tunduma?", and then "gari zetu zipi ziko hapo?" */
function placeAskedAbout({ words, session }: Turn): string | undefined {
  const { lastUserCommand = '' } = session.conversationMemory;
  if (!THERE.test(words)) return undefined;
  const towns = townsIn({ words: lastUserCommand, says: new Set(), names: [], plates: [], numbers: [] });
  const [town, another] = new Set(towns);
  return another ? undefined : town;
}

const PER_TRIP = /\b(?:per|an?|each|one) (?:trip|load)\b|(?<!\p{L})kwa (?:kila )?safari(?: moja)?(?!\p{L})/iu;
/** "So per trip that's how much?" below the road that brings in most */
const asksForOneTrip = ({ words, names, plates, numbers }: ReadRequest, before: readonly string[]) =>
  names.length + plates.length + numbers.length === 0 && PER_TRIP.test(words) && before.includes('income');

/**
 * "Washindani wanatoza ngapi Dar kwenda Lubumbashi?", and then "sisi tunatoza ngapi?", "siku ngapi kufika?", "lita ngapi?": of
 * the same road, and never of all.
 */
export async function withRoadMeant(turn: Turn): Promise<Turn> {
  const { words, session, options } = turn;
  const { lastAsked, lastActionKind = '' } = session.conversationMemory;
  const { names = [], told } = lastAsked ?? {};
  const ends = names.length > 0 ? names : (told?.names ?? []);
  const there = BY_SERVER.includes(lastActionKind) ? placeAskedAbout(turn) : undefined;
  if (there && options.token && !isAnythingOpen(session)) {
    const conversationMemory = { ...session.conversationMemory, lastAsked: undefined, lastActionKind: undefined };
    return createTurn(words.replace(THERE, there), { ...session, conversationMemory }, options);
  }
  const wasOfRoad =
    lastAsked !== undefined &&
    ends.some(({ kind }) => kind === 'destination') &&
    ends.every(({ kind }) => isPlace(kind)) &&
    lastAsked.plates.length + lastAsked.numbers.length + lastAsked.periods.length === 0 &&
    (BY_SERVER.includes(lastActionKind) || names.length === 0 || SHARED.some((said) => lastAsked.says.includes(said)));
  if (!wasOfRoad || !options.token || isAnythingOpen(session)) return turn;
  const read = await readMessage(turn);
  const road = ends.map(({ kind, name }) => `${kind === 'destination' ? 'kwenda' : 'kutoka'} ${name}`).join(' ');
  if (!asksOfRoad(read) && !asksPriceOfRoad(words) && !asksForOneTrip(read, lastAsked.says)) return turn;
  if (!asksOfRoad(read)) {
    const conversationMemory = { ...session.conversationMemory, lastAsked: undefined };
    return createTurn(`bei ya mzigo ${road}`, { ...session, conversationMemory }, options);
  }
  const mean = saysAny(read.says, IS_GIVEN) && !read.says.has('average') ? ' kwa kawaida' : '';
  return createTurn(`${words.replace(FOR_IT, '')}${mean} ${road}`, session, options);
}
