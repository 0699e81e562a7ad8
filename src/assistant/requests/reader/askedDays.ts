import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import type { Meaning } from '@/assistant/requests/meanings';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { ASKS as ASKING, saysAny, saysOnly } from '@/assistant/requests/settled/settling';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';

/** As it stands now, whatever time was spoken of. */
const STANDS: readonly Meaning[] = [
  'unpaid',
  'owed',
  'owing',
  'debt',
  'debtors',
  'balance',
  'isOpen',
  'where',
  'open',
  'requests',
  ...([
    'expired',
    'expiring',
    'papers',
    'licences',
    'contact',
    'stock',
    'free',
    'late',
    'underWay',
    'noTrip',
    'thisTrip',
  ] as const),
];

const NOW = /\b(?:sasa|sa[ah]?i[zv]i|saa hi[iz]i?|kwa ujumla|now|currently|right now|overall)\b/i;

/** "Petty cash ina kiasi gani?": what something holds, it holds now. */
const HOLDS = /\b(?:i|zi|li|ya|a|wa)na (?:\w*ngapi|kiasi gani|hela gani|salio gani)\b/i;

/** "Ametuletea safari ngapi", "how many trips did they have" */
export const HAPPENED = /\b(?:a|wa|tu|i|zi|ya|li)(?:li|me)[a-z]{3,}|\b(?:did|had|were|was|came|went)\b/i;

const OF_TRUCKS: readonly Meaning[] = [
  ...(['trucks', 'trailers', 'drivers', 'owners', 'noDriver', 'noTrailer', 'noTruck', 'atBorder'] as const),
  ...(['returning', 'goingTo', 'comingFrom', 'loading', 'offloading'] as const),
  ...ASKING,
];

/** "Dereva wa T 125 DEF ni nani?", "which trucks are at Tunduma?": whoever drives one, drives it now. */
const isOfTrucks = ({ words, says }: ReadRequest) =>
  says.size > 0 && saysOnly(says, OF_TRUCKS) && !saysOnly(says, ASKING) && !HAPPENED.test(words);

/** "How much is in Petty cash Tunduma?": an account needs no word for what it holds. */
export const asksWhatItHolds = ({ words, says, names }: ReadRequest) =>
  says.has('amount') &&
  saysOnly(says, ASKING) &&
  names.length > 0 &&
  names.every(({ meant }) => meant.every(({ kind }) => kind === 'bank')) &&
  !HAPPENED.test(words);

const DONE: readonly Meaning[] = ['crossed', 'wentOut', 'free', 'noTrip', ...TRIP_STAGES];
const LONG_SINCE = /\b(?:i|li|a)li[a-z]{3,}|\b(?:did|was|when)\b/i;

/** "T 125 DEF imeshapakia?" asks how far that truck is by now. */
export const hasDoneIt = ({ words, says, plates }: ReadRequest) =>
  plates.length === 1 && saysAny(says, DONE) && saysOnly(says, [...DONE, ...ASKING]) && !LONG_SINCE.test(words);

export const isOfNow = (read: ReadRequest) =>
  read.numbers.length > 0 ||
  hasDoneIt(read) ||
  NOW.test(read.words) ||
  HOLDS.test(read.words) ||
  asksWhatItHolds(read) ||
  saysAny(read.says, STANDS) ||
  isOfTrucks(read);

const OF_TODAY = /\b(?:[zywl]a|from|for|dated|of)\s+(?:leo|today)\b|\btoday['’]s\b/i;

/** "Invoice za leo", "tulizotoa leo", but "hati zipi zimeisha leo?" */
export const choosesToday = ({ words, says }: ReadRequest) => says.has('made') || OF_TODAY.test(words);

const ASKS_WHEN: readonly Meaning[] = ['when', 'last', 'howLong', 'began'];

const SENT: readonly Meaning[] = ['file', 'mail', 'whatsapp'];
const IN_FILE: readonly Meaning[] = [...SENT, 'report', 'that'];

/** "Send her the pdf", "mtumie ripoti yake pdf": what was told of some days is handed out for the same. */
const isOnlySent = ({ says }: ReadRequest) =>
  SENT.some((said) => says.has(said)) && [...says].every((said) => IN_FILE.includes(said));

const ADDS = /^\W*(?:na|and)\s|\b(?:pia|also|too|as well)\W*$/i;
const HAPPENS: readonly Meaning[] = ['trips', 'invoices', 'payments', 'orders'];

/** "Idadi ya safari pia" below what three months have brought in: how many there were in these. */
export const addsCount = ({ words, says, names, plates }: ReadRequest) =>
  ADDS.test(words) &&
  says.has('count') &&
  names.length + plates.length === 0 &&
  saysAny(says, HAPPENS) &&
  saysOnly(says, [...HAPPENS, ...ASKING]);

const OVER_TIME: readonly Meaning[] = ['average', 'each', 'most', 'least'];

/** "Bei ya lita kwa wastani kila kituo" below the diesel of December: the same, taken together otherwise. */
const isOfSameTime = ({ says, names, plates }: ReadRequest, before: readonly string[]) =>
  names.length + plates.length === 0 &&
  saysAny(says, OVER_TIME) &&
  COST_TYPES.some((type) => says.has(type)) &&
  COST_TYPES.every((type) => !says.has(type) || before.includes(type));

/** The days of a message that names none: what happened is asked of those that were spoken of before it. */
export function daysAsked(
  read: ReadRequest,
  before: Pick<AskedBefore, 'periods' | 'says'> | undefined,
): ReadRequest['periods'] {
  const isThen =
    read.periods.length === 0 &&
    (HAPPENED.test(read.words) || isOnlySent(read) || addsCount(read) || isOfSameTime(read, before?.says ?? [])) &&
    !isOfNow(read) &&
    !ASKS_WHEN.some((said) => read.says.has(said));
  return isThen ? (before?.periods ?? []) : read.periods;
}
