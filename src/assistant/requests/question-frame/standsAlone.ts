import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { asksWhatItHolds } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isAmongAll } from '@/assistant/requests/spoken-of/meantBefore';
import type { Mention } from '@/records/matching/mentions';
import type { AskedBefore } from '../../turn/conversationMemory';
import { NAMES_KIND, NO_SUBJECT } from '../followUp';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import { saysAny } from '../settled/settling';
import { CHOOSES, isMeasure } from '../talkBefore';
import { asks } from './clauses';

/** They aren't one truck's. */
export const OF_COMPANY: readonly Meaning[] = [
  'trucks',
  'companies',
  'office',
  'yard',
  'salaries',
  'personal',
  'owners',
  'banks',
];

/** "Petty cash zote mbili" are two, and named all the same. */
export function isParty({ meant }: Mention): boolean {
  // Every driver works for the company, too.
  const others = meant.filter(({ kind }) => kind !== 'employee');
  return others.every(({ kind }) => kind === others[0]?.kind && !isPlace(kind));
}

const OWED: readonly Meaning[] = ['owed', 'owing', 'debt'];

const COSTS: readonly Meaning[] = [...COST_TYPES, 'expenses', 'monthly', 'insurance', 'serviced', 'weighed', 'rent'];
const IS_LEFT =
  /(?<!\p{L})(?:\p{L}+(?:me|li)(?:baki|bakiza|bakia)|hatuja(?:i|zi|ya)?lipa|left|remain(?:s|ing)?)(?!\p{L})/iu;

/** "Bima za mwezi huu ni ngapi, na tumebakiza ngapi kulipa?": what is left of just these costs. */
const isLeftOfCosts = ({ says, words }: ReadRequest, last: AskedBefore) =>
  IS_LEFT.test(words) && COSTS.some((cost) => last.says.includes(cost)) && !saysAny(says, COSTS);

/** What a question goes on with of the one before it in the same message. */
export function heldFor(read: ReadRequest, last: AskedBefore): AskedBefore {
  const { says, periods } = read;
  return {
    ...last,
    // "Tumewainvoice ngapi Desemba, na wanadaiwa ngapi?": what somebody owes, he owes today.
    periods: saysAny(says, OWED) && !isLeftOfCosts(read, last) ? [] : last.periods,
    // "Safari ya sasa imegharimu ngapi, na imefanya safari ngapi Novemba?"
    says: periods.length > 0 ? last.says.filter((said) => said !== 'thisTrip') : last.says,
  };
}

/** "Tunawadai au wanatudai? Nataka oda ambazo hatujamaliza kulipa": of all that is owed, only these. */
export const asksWhatIsOwedFor = ({ says }: ReadRequest, last: AskedBefore) =>
  says.has('unpaid') &&
  saysAny(says, ['orders', 'invoices']) &&
  last.says.every((said) => [...OWED, ...NO_SUBJECT, 'or'].some((each) => each === said));

const SEEKS: readonly Meaning[] = ['which', 'who'];

/** "Which customers paid yesterday?", "wateja waliolipa ni nani?": they are sought among all. */
const seeksPeople = ({ says }: ReadRequest) => saysAny(says, SEEKS) && saysAny(says, NAMES_KIND);

/**
 * "… na Petty cash Tunduma ina kiasi gani?", "… and which trucks are at the border?": it says itself what it is about, and
 * nothing of the question before it limits it.
 */
export function standsAlone(read: ReadRequest, last: AskedBefore): boolean {
  const { says, names, plates, numbers, pointsBack, left } = read;
  if (!asks(read) || left.length > 0) return false;
  // "What has its present trip cost?": the truck is known by then.
  if (says.has('thisTrip')) return plates.length === 1;
  if (pointsBack) return false;
  const subject = [...says].filter((said) => !NO_SUBJECT.includes(said));
  const things = subject.filter((said) => !CHOOSES.includes(said));
  // A truck may only be asked where it is.
  if (asksWhatItHolds(read) || (plates.length > 0 && subject.length > 0)) return true;
  const isNamed = names.some(isParty) || numbers.length > 0;
  const isOfNobody = last.names.length + last.plates.length + last.numbers.length === 0;
  return (
    // "Jana tulipokea kiasi gani, na diesel ilikuwa kiasi gani?"
    (isOfNobody && says.has('amount') && things.some(isMeasure)) ||
    (things.length > 0 && (isNamed || isAmongAll(read) || saysAny(says, OF_COMPANY))) ||
    (seeksPeople(read) && things.some((said) => !NAMES_KIND.includes(said)))
  );
}
