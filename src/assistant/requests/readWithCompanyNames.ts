import { LONG_MONTHS } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { findWordPositions } from '@/records/matching/mentions';
import { COMMAND_SENDER_PREFIX } from '../language/commandWords';
import type { Period } from '../language/periodRanges';
import {
  loadCompanyNames,
  loadContactNames,
  loadJobNames,
  loadPlaceNames,
  loadStaffNames,
  loadStockItemNames,
  loadTruckMakeNames,
} from '../lists/companyNames';
import { completePlateFromReply, completeShortPlates } from '../lists/completePlates';
import type { PreviousQuestion } from '../turn/conversationMemory';
import { oncePerMessage } from '../turn/oncePerMessage';
import type { Turn } from '../turn/turn';
import { applyQuestionCorrection } from './applyQuestionCorrection';
import { expandRequestAbbreviations } from './expandRequestAbbreviations';
import type { Meaning } from './meanings';
import { isPlace } from './placeRoles';
import { readRequest, type UnderstoodRequest } from './readRequest';
import { readFirstMeaning } from './wordMeanings';

/** "Na wa nane?" (and the eighth?) after a question about a month asks for August. */
const NEXT_MONTH = /^(?<first>\W*(?:na|vipi|je)\s+)(?=wa\s+(?:kwanza|pili|tatu|nne|tano|sita|saba|nane|tisa|kumi)\b)/i;

/** "Na huu?" (and this one?) and "ukilinganisha na uliopita" (compared with the last one) mean a month or a year. */
const THIS_OR_LAST = /(?<!\b(?:mwezi|mwaka|huu)\s(?:\w+\s)*)\b(?:ule\s+)?(huu|uliopita)(?=\s+je\b|\W*$)/i;

const MONTH_BEFORE = /\b(?:(?:the )?month before(?: that)?|mwezi (?:wa )?kabla(?: ya hapo| yake)?)\b/i;

const isYear = ({ from, to }: Period) => from.slice(0, 4) < to.slice(0, 4) || from.slice(5, 7) !== to.slice(5, 7);

/** Writes out months that depend on the previous question. */
function withMonths(words: string, before: Period | undefined): string {
  if (!before) return words;
  const lastDay = addCalendarDays(`${before.from.slice(0, 8)}01`, -1);
  const name = `${LONG_MONTHS[Number(lastDay.slice(5, 7)) - 1]} ${lastDay.slice(0, 4)}`;
  return words
    .replace(NEXT_MONTH, '$<first>mwezi ')
    .replace(THIS_OR_LAST, `${isYear(before) ? 'mwaka' : 'mwezi'} $1`)
    .replace(MONTH_BEFORE, name);
}

const LONE_NUMBER = /^(\W*(?:na|and|vipi|je|what about|how about)?\s*)(?=\d{3,6}(?:-\d)?\W*$)/i;

/** "And 1188?" after a trip means another trip, otherwise another invoice. */
function withNumber(words: string, before: PreviousQuestion | undefined): string {
  if (!before?.numbers.length) return words;
  return words.replace(LONE_NUMBER, `$1${before.says.includes('trips') ? 'safari' : 'invoice'} `);
}

/** Lists of names that are only used with one of these meanings. */
const MORE_NAMES: readonly (readonly [typeof loadPlaceNames, ...Meaning[]])[] = [
  [
    loadPlaceNames,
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
  [loadStockItemNames, 'stock'],
  [loadTruckMakeNames, 'trucks', 'kinds'],
  [
    loadStaffNames,
    ...([
      'staff',
      'salaries',
      'contact',
      'call',
      'joined',
      'loans',
      'deducted',
      'leave',
      'licences',
      'guarantors',
    ] as const),
    ...(['contracts', 'advance', 'departments', 'permanent', 'onContract', 'casual'] as const),
    ...(['tasks', 'activity', 'deleted', 'added', 'edited', 'signedIn', 'roles'] as const),
  ],
  [loadJobNames, 'staff', 'count', 'who', 'which'],
  // Contact persons are only looked up if some words are still unexplained.
  [loadContactNames],
];

const SIZE = /^\W*(?:(?:na|bei|price|vipi|[ywzl]a|of|what about)\s+)*\d{3}\W*$/i;

interface Readings {
  /** Read with the lists of names that fit its other words. */
  readonly plainly: UnderstoodRequest;
  /** Read with all lists of names, if that explains more words. */
  readonly whole: UnderstoodRequest;
}

/** Reads a message with the names in the company's records. */
const readOnce = oncePerMessage(async (turn, asked): Promise<Readings> => {
  // In "Asha amri — toa …" (Asha's order: export …), the part before the dash only says who orders it.
  const { lastAsked } = turn.session.conversationMemory;
  const said = withMonths(expandRequestAbbreviations(asked.replace(COMMAND_SENDER_PREFIX, '')), lastAsked?.periods[0]);
  const { token } = turn.options;
  // "Price of 315?" after a question about tyres means a tyre size.
  const isOfSize = lastAsked?.says.includes('tyres') === true && SIZE.test(said);
  const withPlates = isOfSize ? said : await completeShortPlates(withNumber(said, lastAsked), token);
  const words = applyQuestionCorrection(await completePlateFromReply(withPlates, lastAsked?.plates[0], token));
  const alone = readRequest(words);
  // "And Morogoro?" continues a question about a place.
  const wasOfPlace = lastAsked?.names.some(({ kind }) => isPlace(kind));
  // "What is Halima's for?" continues a question about advances.
  const wasAbout = [...(lastAsked?.says ?? [])].filter((said) => !['count', 'who', 'which'].includes(said));
  const isOfPlace = alone.plates.length > 0 || wasOfPlace === true;
  const isAsked = ([names, ...meanings]: (typeof MORE_NAMES)[number]) =>
    meanings.some((meaning) => alone.says.has(meaning) || wasAbout.includes(meaning)) ||
    (names === loadPlaceNames && isOfPlace);
  const namesOf = async (lists: typeof MORE_NAMES) => (await Promise.all(lists.map(([names]) => names(turn)))).flat();
  const known = await loadCompanyNames(turn);
  const read = readRequest(words, [...known, ...(await namesOf(MORE_NAMES.filter(isAsked)))]);
  const plainly = withOpenAsState(read);
  if (read.left.length === 0) return { plainly, whole: plainly };
  // In "foleni Kabanga" (queue in Kabanga), the unknown word may be a name from another list.
  const whole = withOpenAsState(readRequest(words, [...known, ...(await namesOf(MORE_NAMES))]));
  return { plainly, whole: whole.left.length < read.left.length ? whole : plainly };
});

/** "Trips that are open" only describes the trips. "Open" is an order if the message begins with it. */
function withOpenAsState(read: UnderstoodRequest): UnderstoodRequest {
  const words = findWordPositions(read.words).map(({ word }) => word);
  const first = words.map((_, at) => readFirstMeaning(words.slice(at))).find((meant) => meant?.says !== null);
  if (!read.says.has('open') || first?.says === 'open') return read;
  return { ...read, says: new Set([...read.says].map((said) => (said === 'open' ? 'isOpen' : said))) };
}

export const readWithCompanyNames = (turn: Turn): Promise<UnderstoodRequest> => readQuestionPart(turn, turn.typedText);

/** The message read with fewer lists of names. A search text such as "engine" isn't always the item "Engine oil". */
export const readWithFewerNames = async (turn: Turn): Promise<UnderstoodRequest> =>
  (await readOnce(turn, turn.typedText)).plainly;

/** Reads one of the questions in a message. */
export async function readQuestionPart(turn: Turn, words: string): Promise<UnderstoodRequest> {
  return (await readOnce(turn, words)).whole;
}

/** The customer that a message names. Undefined if it names none, or several. */
export function findOnlyCustomerName({ names }: UnderstoodRequest): string | undefined {
  const customers = names.flatMap(({ meant }) => (meant.every(({ kind }) => kind === 'customer') ? meant : []));
  return customers.length === 1 ? customers[0]?.name : undefined;
}
