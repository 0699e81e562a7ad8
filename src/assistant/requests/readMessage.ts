import { withoutWish } from '@/assistant/requests/left-out/leftOut';
import { withoutTakenBack } from '@/assistant/requests/left-out/takenBack';
import { withWhatIsLeft } from '@/assistant/requests/left-out/whatIsLeft';
import { accountBeside, withAccountNamed } from '@/assistant/requests/name-lookup/accountsBelow';
import { withCustomerOfTruck, withOwnerOfTruck } from '@/assistant/requests/name-lookup/customerOfTruck';
import { withNamesOfInitials } from '@/assistant/requests/name-lookup/initials';
import { withInvoiceOfDigits } from '@/assistant/requests/name-lookup/invoiceOfDigits';
import { withCustomersThere, withoutOwnTown } from '@/assistant/requests/name-lookup/ownTown';
import { withPartyOfOrder } from '@/assistant/requests/name-lookup/partyOfOrder';
import { withWhichOfOurs } from '@/assistant/requests/name-lookup/whichOfOurs';
import { withPageMeant } from '@/assistant/requests/pages-forms/soughtOnPage';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { withLineBegun } from '@/assistant/requests/rows-shown/rowNamed';
import { withSumAsked } from '@/assistant/requests/rows-shown/sumAsked';
import { tripSpokenOf } from '@/assistant/requests/rows-shown/tripsShown';
import { isVerb, meaningAt, nearestWord } from '@/assistant/requests/said-with/askedWords';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import { withLimitAgain, withOtherCount } from '@/assistant/requests/spoken-of/limitAgain';
import { withTheOneBefore } from '@/assistant/requests/spoken-of/narrowed';
import { withTimesPointedAt } from '@/assistant/requests/spoken-of/pointedTimes';
import { wrapped } from '@/core/text/wrapped';
import { type KnownName, textWords } from '@/records/matching/mentions';
import { isTown } from '../answers/logistics/places';
import { ORDERED_BY } from '../language/commandWords';
import { withChosenPlate } from '../lists/chosenTruck';
import {
  companyNames,
  contactNames,
  itemNames,
  jobNames,
  makeNames,
  placeNames,
  staffNames,
} from '../lists/companyNames';
import { withAllOfLetters, withWholePlates } from '../lists/wholePlates';
import { type AskedBefore, truckSpokenOf } from '../turn/conversationMemory';
import { oncePerMessage } from '../turn/oncePerMessage';
import type { Turn } from '../turn/turn';
import { withSupplierThere } from './asked-around/suppliersMeant';
import { withoutWhenNeeded } from './asked-around/whenNeeded';
import type { Meaning } from './meanings';
import { withoutDayOfTale, withoutLoadAhead, withoutReason } from './question-frame/clauses';
import { type ReadRequest, readRequest } from './readRequest';
import { writtenOut } from './written-out/writtenOut';

const PLATE = /\b[a-z]\s?\d{3}\s?[a-z]{3}\b/i;
const THAT_TRIP = new RegExp(
  wrapped`
    \b(?:safari|trip) (?:yake )?(?:hii|hiyo ?hiyo|hiyo|ya sasa(?: hivi)?)\b|\b(?:hii|hiyo) (?:safari|trip)\b|
    \bhii ya sasa\b|\b(?:this|that|its (?:present|current)) (?:same )?trip\b
  `,
  'gi',
);

/** "Kwenye safari hiyo diesel ni ngapi?", below one truck: its present trip, unless others were spoken of */
function withThatTrip(words: string, before: AskedBefore | undefined): string {
  const { says = [], plates = [], numbers = [], periods = [] } = before ?? {};
  const [plate, another] = plates;
  const isPresent =
    says.includes('thisTrip') || (numbers.length === 0 && !(says.includes('trips') && periods.length > 0));
  return isPresent && plate && !another && !PLATE.test(words)
    ? words.replace(THAT_TRIP, `safari hii ya ${plate}`)
    : words;
}

const THAT_TRUCK = /\b(?:(?:hiyo|hilo|ile|lile) (?:gari|lori)|(?:gari|lori) (?:hiyo|hilo|ile|lile)|that truck)\b/i;

/** "Karatasi za hiyo gari", where its customer was asked for, too: the truck of the question beside that. */
function withThatTruck(words: string, before: AskedBefore | undefined): string {
  const [plate, another] = new Set(before?.beside?.flatMap(({ plates }) => plates));
  return before?.plates.length === 0 && plate && !another && !PLATE.test(words)
    ? words.replace(THAT_TRUCK, `lori ${plate}`)
    : words;
}

const IS_THERE = new RegExp(
  wrapped`
    (?<=(?<!\p{L})(?:zi|ya|i|li|yu|wa)(?:(?:li(?:[zy]?o|ye))?[kp]o|(?:li|na)[yzl]?o(?:toka|vuka|pita|fika|enda))\s+)
    (?:hapo|huko|pale|kule)(?!\p{L})
  `,
  'iu',
);

/** "Gari zetu zilizopo hapo ni zipi?", "zinazotoka huko": in the one town that was spoken of, or from there */
function withThatTown(words: string, before: AskedBefore | undefined): string {
  const [town, another] = before?.names.filter(({ kind }) => isPlace(kind)) ?? [];
  return town && !another ? words.replace(IS_THERE, town.name) : words;
}

const LONE_NUMBER =
  /^(\W*(?:na|and|vipi|je|what about|how about)?\s*)(\d{3,6}(?:-\d)?)(?=(?:\s+(?:je|nayo|pia|too))?\W*$)/i;
/** "Order 0119" */
const ORDER_NUMBER = /(?<=\b(?:orders?|oda)\s+(?:(?:namba|number|no\.?|#)\s*)?)0\d{3}(?![\d-])/gi;
const DIGITS = 4;

/** "Ya kurudi peke yake" below a trip */
const ONE_WAY = new RegExp(
  wrapped`
    ^\W*(?:na\s+|vipi\s+|and\s+)?(?:ile\s+|the\s+)?(?:[yz]a\s+)?
    (?:(kurudi|return(?: (?:trip|leg))?|way back)|kwenda|going|way there)
    (?:\s+(?:tu|pekee|peke yake|only|alone|je))?\W*$
  `,
  'i',
);

/** "Na 1188?", "sorry, nilimaanisha 1188" is another one of its kind: a trip, an order or an invoice. */
function withNumber(typed: string, before: AskedBefore | undefined): string {
  const meant = withoutWish(typed);
  const words = (LONE_NUMBER.test(meant) ? meant : typed).replace(ORDER_NUMBER, 'SO-$&');
  const [trip = '', another] = before?.numbers ?? [];
  const isOfOrders = !trip && before?.says.includes('orders') === true && /^\D*0/.test(words);
  const letters = isOfOrders ? 'SO' : seriesOf(trip)?.letters;
  if (letters)
    return words.replace(
      LONE_NUMBER,
      (_, lead: string, digits: string) => `${lead}${letters}-${digits.padStart(DIGITS, '0')}`,
    );
  if (!before || !trip) return words;
  const way = ONE_WAY.exec(words);
  if (way && !another && /^\d{4}(?:-\d)?$/.test(trip)) return `safari ${trip.slice(0, 4)}-${way[1] ? 2 : 1}`;
  return words.replace(LONE_NUMBER, `$1${before.says.includes('trips') ? 'safari' : 'invoice'} $2`);
}

/** Names that mean something only beside these words. */
const MORE_NAMES: readonly (readonly [typeof placeNames, ...Meaning[]])[] = [
  [
    placeNames,
    'trips',
    'trucks',
    'drivers',
    'where',
    'who',
    'which',
    'howLong',
    'longest',
    'late',
    'goingTo',
    'wentOut',
    'returning',
    'comingFrom',
    'count',
    'underWay',
    'atBorder',
    'arrived',
    'loading',
    'offloading',
    'loaded',
    'offloaded',
  ],
  [itemNames, 'stock'],
  [makeNames, 'trucks', 'kinds'],
  [
    staffNames,
    ...([
      'staff',
      'salaries',
      'contact',
      'call',
      'joined',
      'loans',
      'deducted',
      'leave',
      'returning',
      'licences',
      'guarantors',
    ] as const),
    ...(['contracts', 'advance', 'departments', 'permanent', 'onContract', 'casual'] as const),
    ...(['tasks', 'activity', 'deleted', 'added', 'edited', 'signedIn', 'roles'] as const),
  ],
  [jobNames, 'staff', 'count', 'who', 'which'],
  // "Simu ya Charles Fungo": only where something is left over
  [contactNames],
];

const SIZE = /^\W*(?:(?:na|bei|price|vipi|[ywzl]a|of|what about)\s+)*\d{3}\W*$/i;

interface Readings {
  /** With the names that its words make likely. */
  readonly plainly: ReadRequest;
  /** With all names, where that explains more. */
  readonly whole: ReadRequest;
}

/** The message, read with the names of the company's own records. */
const readOnce = oncePerMessage(async (turn, asked): Promise<Readings> => {
  // "Asha amri — toa …" only says who orders it.
  const { conversationMemory: memory } = turn.session;
  const { lastAsked } = memory;
  const known = await companyNames(turn);
  const { token } = turn.options;
  const ofTown = await withoutOwnTown(
    withPageMeant(withNamesOfInitials(asked.replace(ORDERED_BY, ''), known), memory),
    known,
    token ?? '',
  );
  const spelled = writtenOut(await withCustomersThere(ofTown, token ?? ''));
  const ofOurs = withWhichOfOurs(spelled, known);
  const choosing = withoutWhenNeeded(withoutDayOfTale(withoutLoadAhead(ofOurs)), known);
  const ofTrade = await withSupplierThere(withoutReason(choosing, known), lastAsked, token ?? undefined);
  const written = withOtherCount(withLimitAgain(withLineBegun(ofTrade, lastAsked), lastAsked), lastAsked);
  const named = await withAccountNamed(
    withPartyOfOrder(
      withTimesPointedAt(
        withThatTrip(withThatTruck(withThatTown(written, lastAsked), lastAsked), lastAsked),
        lastAsked,
      ),
      turn.session,
    ),
    lastAsked,
    token,
  );
  const said = withWhatIsLeft(withSumAsked(withTheOneBefore(named, lastAsked), lastAsked), lastAsked);
  // "Bei ya 315?" below the tyres is one of their sizes.
  const isOfSize = lastAsked?.says.includes('tyres') === true && SIZE.test(said);
  const ofInvoice = await withInvoiceOfDigits(said, known, lastAsked, token ?? '');
  const withPlates = isOfSize ? said : await withWholePlates(withNumber(ofInvoice, lastAsked), token);
  const chosen = await withAllOfLetters(await withChosenPlate(withPlates, lastAsked?.plates[0], token), token);
  // What is owed for one trip, its invoice tells.
  const truck = lastAsked && tripSpokenOf(lastAsked) ? undefined : truckSpokenOf(memory);
  const ofOwner = await withOwnerOfTruck(chosen, token ?? '');
  const words = withoutTakenBack(await withCustomerOfTruck(ofOwner, known, truck, token ?? ''));
  const alone = readRequest(words);
  // "Na Morogoro?" goes on with where something is.
  const wasOfPlace = lastAsked?.names.some(({ kind }) => isPlace(kind));
  // "Ya Halima ni ya nini?" below the advances that were asked for
  const wasAbout = [...(lastAsked?.says ?? [])].filter((said) => !['count', 'who', 'which'].includes(said));
  // "Mwanza" may also be a verb.
  const isTownToo = textWords(words).some(({ word }) => isTown(word) && isVerb(word));
  const isOfPlace = alone.plates.length > 0 || wasOfPlace === true || isTownToo;
  // "And tyre men?" below the mechanics
  const wasOfJob = lastAsked?.names.some(({ kind }) => kind === 'job') === true;
  const isAsked = ([names, ...meanings]: (typeof MORE_NAMES)[number]) =>
    meanings.some((meaning) => alone.says.has(meaning) || wasAbout.includes(meaning)) ||
    (names === placeNames && isOfPlace) ||
    (names === jobNames && wasOfJob);
  const namesOf = async (lists: typeof MORE_NAMES) => (await Promise.all(lists.map(([names]) => names(turn)))).flat();
  const beside = await accountBeside(alone, lastAsked, token);
  const readWith = (names: readonly KnownName[]) =>
    withDebtOfCustomer({ ...readRequest(words, names), accountBeside: beside }, lastAsked);
  const read = readWith([...known, ...(await namesOf(MORE_NAMES.filter(isAsked)))]);
  const plainly = withOpenOfMoney(withOpenAsState(read), lastAsked);
  if (read.left.length === 0) return { plainly, whole: plainly };
  // "Foleni Kabanga": what nobody knows may be a name that is rarely spoken of.
  const whole = withOpenOfMoney(withOpenAsState(readWith([...known, ...(await namesOf(MORE_NAMES))])), lastAsked);
  return { plainly, whole: whole.left.length < read.left.length ? whole : plainly };
});

/** "Are there any open breakdowns?" */
const ANY_OPEN = /^\W*(?:(?:are|is) there |(?:have|do) we (?:have |got )?)?any open\b/i;

/** "Trips that are open" tells how they stand; only with the verb first shall something be opened. */
function withOpenAsState(read: ReadRequest): ReadRequest {
  const words = textWords(read.words).map(({ word }) => word);
  const meantAt = (at: number) => meaningAt(words.slice(at)) ?? meaningAt([nearestWord(words[at] ?? '') ?? '']);
  const first = words.map((_, at) => meantAt(at)).find((meant) => meant?.says !== null);
  if (!read.says.has('open') || (first?.says === 'open' && !ANY_OPEN.test(read.words))) return read;
  return { ...read, says: new Set([...read.says].map((said) => (said === 'open' ? 'isOpen' : said))) };
}

const IS_OPEN =
  /\b(?:still|what(?:['’]?s)?|which|how (?:much|many)|remains?|left)\b(?:\W+\p{L}+){0,4}\W+open\b|\b(?:ipi|zipi|nini|ngapi|bado)\b.*\bwazi\b/iu;
const OF_PAYING: readonly string[] = ['received', 'payments', 'paid', 'unpaid', 'owed', 'owing', 'debt', 'invoices'];
const SAID_OF_OPEN: readonly Meaning[] = ['open', 'isOpen', 'balance', 'stock', 'that', 'count', 'amount', 'which'];

/** "Mlima bado wanadai kiasi gani?": a customer claims nothing from us, and is himself the one who owes. */
function withDebtOfCustomer(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const spokenOf = read.names.length > 0 ? read.names.flatMap(({ meant }) => meant) : (before?.names ?? []);
  const isOfCustomer = spokenOf.length > 0 && spokenOf.every(({ kind }) => kind === 'customer');
  return isOfCustomer && /\bw?anadai\s+(?:bado\s+|sasa\s+)*(?:kiasi|shilingi|dola|milioni|\w*ngapi)\b/i.test(read.words)
    ? { ...read, says: new Set([...read.says].map((said) => (said === 'owing' ? 'owed' : said))) }
    : read;
}

/** "And what's still open?" below what somebody has paid: of money, only what isn't paid is open. */
function withOpenOfMoney(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const isOfMoney = before?.says.some((said) => OF_PAYING.includes(said)) === true;
  const isState = IS_OPEN.test(read.words) && [...read.says].every((said) => SAID_OF_OPEN.includes(said));
  const asks = [...read.says].filter((said) => said === 'that' || said === 'count' || said === 'amount');
  return isOfMoney && isState ? { ...read, says: new Set([...asks, 'unpaid' as const]) } : read;
}

export const readMessage = (turn: Turn): Promise<ReadRequest> => readPart(turn, turn.words);

/** A word that is sought in the records may be a name by chance: "ya engine" is no "Engine oil". */
export const readPlainly = async (turn: Turn): Promise<ReadRequest> => (await readOnce(turn, turn.words)).plainly;

/** One of the questions of a message. */
export async function readPart(turn: Turn, words: string): Promise<ReadRequest> {
  return (await readOnce(turn, words)).whole;
}

/** The one customer of whom a message speaks. */
export function customerIn({ names }: ReadRequest): string | undefined {
  const customers = names.flatMap(({ meant }) => (meant.every(({ kind }) => kind === 'customer') ? meant : []));
  return customers.length === 1 ? customers[0]?.name : undefined;
}
