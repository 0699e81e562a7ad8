import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import { asksWhetherSo } from '@/assistant/requests/spoken-of/whetherSo';
import type { CompanyName, Mention, NameKind } from '@/records/matching/mentions';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Meaning } from './meanings';
import type { ReadRequest } from './readRequest';

export const NAMES_KIND: readonly Meaning[] = ['customers', 'suppliers', 'banks', 'owners', 'drivers'];

/** They say who somebody is. */
export const LABELS: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'drivers'];
/** They say what is wanted of a subject, and are none. */
export const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'mail', 'whatsapp', 'file'];

/** They all stand for one name. */
function isOneOf(meant: readonly CompanyName[], taken: CompanyName): boolean {
  return (
    meant.some(({ kind, name }) => kind === taken.kind && name === taken.name) &&
    !meant.some(({ kind, name }) => kind === taken.kind && name !== taken.name)
  );
}

/** Whom the answer took for one who has several roles, such as an owner who drives. */
function whoWasMeant(read: ReadRequest, taken: AskedBefore['names']): AskedBefore['names'] {
  return read.names.flatMap(({ meant, also = [] }) => {
    const [first, another] = meant;
    // "Gari za QIM" are those of our company, and not the supplier's.
    const called = [...meant, ...also];
    // "Akaunti ya dola ya QIM" is one of several.
    const [sole, more] = read.names.length === 1 ? taken : [];
    const isSole = sole && !more && called.some(({ kind, name }) => kind === sole.kind && name === sole.name);
    const one = taken.find((name) => isOneOf(called, name)) ?? (isSole ? sole : another ? undefined : first);
    // "Petty cash" are two accounts, and "ipi ina nyingi?" is about both.
    const all = taken.filter(({ kind, name }) => meant.some((each) => each.kind === kind && each.name === name));
    // "Bado iko Kasumulu?" is about the truck, and not the town, but "safari yake ya kutoka Lubumbashi" is one of several.
    return (one && all.length < 2 ? [one] : all).filter(({ kind }) => read.plates.length === 0 || kind !== 'place');
  });
}

const GOES_ONE_WAY: readonly Meaning[] = ['received', 'wentOut'];

/** "What came into the dollars, and what went out?": on which side an account stood holds for what was asked of it alone. */
const withoutSide = ({ side, ...name }: CompanyName): CompanyName => name;

/** What a follow-up may go on with. */
export function toRemember(read: ReadRequest, taken: AskedBefore['names'] = []): AskedBefore {
  const meant = whoWasMeant(read, taken);
  const isOfOneWay = meant.length === 1 && GOES_ONE_WAY.some((way) => read.says.has(way));
  const names = isOfOneWay ? meant.map(withoutSide) : meant;
  // "Twiga hawadaiwi?" was told by what they owe.
  const asked = [...read.says]
    .filter((meaning) => meaning !== 'that')
    .map((meaning) => (meaning === 'noDebt' && names.length > 0 ? 'owed' : meaning));
  const [number] = read.numbers;
  const ofNumber: readonly Meaning[] = number ? [seriesOf(number)?.says ?? 'invoices'] : [];
  const isOther = ({ kind }: CompanyName) => names.length > 0 && names.every((name) => name.kind !== kind);
  return {
    says: asked.length > 0 ? asked : ofNumber,
    names,
    otherRoles: read.names.flatMap(({ meant }) => meant.filter(isOther)),
    plates: read.plates,
    numbers: read.numbers,
    periods: read.periods,
    currency: read.currency,
    format: read.format,
    // Whether all of it is so much was asked once.
    limit: read.limit?.isOfAll ? undefined : read.limit,
    first: read.first,
    except: read.except,
    // Whoever asked for the others has asked of one list.
    leftOut: read.leftOut.filter(({ meant }) => !meant.some(({ kind }) => kind === 'number')),
    takenOut: read.takenOut,
    broughtIn: read.broughtIn,
    columns: read.columns,
    orderedBy: read.orderedBy,
    search: read.search,
    ...(asksWhetherSo(read.words) && { isWhetherSo: true as const }),
  };
}

const IF_PAID: readonly string[] = ['paid', 'unpaid', 'half'];
const HAVE_NOUN: readonly string[] = ['invoices', 'orders', 'expenses'];

/** "What's still unpaid from November?" was told by the invoices: "just QIM's" goes on with these. */
export function withItsNoun(now: AskedBefore, about: string): AskedBefore {
  const isUnnamed =
    now.says.some((said) => IF_PAID.includes(said)) &&
    now.says.every((said) => IF_PAID.includes(said) || NO_SUBJECT.some((asks) => asks === said)) &&
    now.plates.length + now.numbers.length === 0;
  return isUnnamed && HAVE_NOUN.includes(about) ? { ...now, says: [about, ...now.says] } : now;
}

const ADDS_HALF = /^(?:na|and)\s/i;
const ONLY = /\s(?:tu|pekee|peke yake|only)\W*$/i;
const LONGEST_HALF = 3;

/** "Matengenezo tu", "na suppliers?": without what was said before, such a text names half of what is asked. */
export function isHalf({ words, says, names, plates, numbers, periods }: ReadRequest): boolean {
  const isShort = words.trim().split(/\s+/).length <= LONGEST_HALF;
  // "Safari zilizochelewa tu" says of what, and which ones.
  const isOnly = ONLY.test(words.trim()) && says.size < 2;
  const isNamed = names.length + plates.length + numbers.length + periods.length > 0;
  return isShort && (ADDS_HALF.test(words.trim()) || isOnly) && !isNamed;
}

const ADDS =
  /^\W*(?:na|and|vipi|what about|how about)\s+\S+(?:\s+\S+){0,3}\W*$|^\W*\S+(?:\s+\S+)?\s+je\W*$|^\W*\S+(?:\s+\S+){0,3}\s+(?:pia|too|as well)\W*$/i;
const ASKS: readonly string[] = ['which', 'who', 'count', 'amount', 'that'];

/** "Na Tunduma?", "na bima?": half of a question, which goes on with the one before it. */
export function addsToQuestion({ words, says, names, plates, periods }: ReadRequest): boolean {
  const isWhole = [...says].some((said) => !ASKS.includes(said)) && names.length + plates.length + periods.length > 0;
  return ADDS.test(words) && !/\d/.test(words) && !isWhole;
}

export const goodsIn = (says: readonly string[]) => COST_TYPES.filter((type) => says.includes(type));

/**
 * Whom a message named that goes to the company's server: "deni lake?" still means them. "Sisi tumenunua bei gani?" means
 * the diesel of which it spoke.
 */
export function spokenOf({ says, names, plates, numbers }: ReadRequest): AskedBefore | undefined {
  const [goods, others] = goodsIn([...says]);
  if (goods && !others && names.length + plates.length + numbers.length === 0)
    return { says: [goods], names: [], plates, numbers, periods: [] };
  // "Lipa SO-0121 ya Gurudumu kwa petty cash" is about the order.
  const [number, another] = numbers;
  if (number && !another && plates.length === 0) {
    const sort = /^[a-z]/i.test(number) ? [seriesOf(number)?.says ?? 'invoices'] : [];
    return { says: sort, names: [], plates, numbers, periods: [] };
  }
  // "Gari la QIM" belongs to our company, and is nothing of the supplier who is called so.
  const isOurs = ({ also = [] }: Mention) => also.some(({ kind }) => kind === 'company') && !says.has('balance');
  const one = names
    .filter((name) => !isOurs(name))
    .flatMap(({ meant }) => (meant.length === 1 ? meant.filter(({ kind }) => !isPlace(kind)) : []));
  // "Fundi anataka brake pads za T 744 DBK, zipo store?" is about the thing, whichever truck needs it.
  const goodsNamed = one.filter(({ kind }) => kind === 'item');
  if (goodsNamed.length === 1) return { says: [], names: goodsNamed, plates: [], numbers: [], periods: [] };
  const spoken = one.length + plates.length + numbers.length;
  return spoken === 1 ? { says: [], names: one, plates, numbers, periods: [] } : undefined;
}

/** "How far is it from Dar to Lubumbashi?", and then "how many days do we take?" Of one town, "pale" is there. */
export function townsSpokenOf({ names, plates, numbers }: ReadRequest): AskedBefore | undefined {
  const towns = names.flatMap(({ meant }) => meant.filter(({ kind }) => isPlace(kind)).slice(0, 1));
  const has = (end: NameKind) => towns.some(({ kind }) => kind === end);
  // "How far is Ndola from Dar?"
  const other: NameKind = has('destination') ? 'origin' : 'destination';
  const ends = towns.map((name) => (name.kind === 'place' ? { ...name, kind: other } : name));
  if (towns.length === 0 || towns.length < names.length || plates.length + numbers.length > 0) return undefined;
  const isRoad = has('destination') || (has('origin') && towns.length === 2);
  return { says: [], names: isRoad ? ends : towns, plates: [], numbers: [], periods: [] };
}

const ADDRESS = /^(?:na\s+)?(?:e-?mail|barua pepe)(\s+(?:yao|yake))?\W*$/i;
const NUMBER = /^(?:na\s+|(?:ni|m)?pe\s+)?(?:namba|number)(?:\s+(?:basi|tu|tafadhali|please))?\W*$/i;
const PEOPLE: readonly string[] = [...NAMES_KIND, 'contact', 'call', 'staff'];

/** "Who do I call there, nipe namba" below what one customer owes */
const asksForTheirs = ({ says, names, plates, numbers }: ReadRequest, before: AskedBefore) =>
  says.has('contact') &&
  [...says].every((said) => said === 'contact' || NO_SUBJECT.includes(said)) &&
  names.length + plates.length + numbers.length + before.plates.length === 0 &&
  before.names.some(({ kind }) => kind === 'customer' || kind === 'supplier');

/** "Na email yao?" and "namba?" ask how to reach whoever was told of. */
export function asksToReach(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  if (before && asksForTheirs(read, before)) return { ...read, says: new Set(['contact']), pointsBack: true };
  const address = ADDRESS.exec(read.words.trim());
  const isOfPeople = before?.says.some((said) => PEOPLE.includes(said)) === true;
  const asks = address ? address[1] !== undefined || before?.says.includes('contact') : NUMBER.test(read.words.trim());
  if (!before || !asks || !(address?.[1] || isOfPeople)) return read;
  return { ...read, says: new Set(['contact']), isByMail: false, pointsBack: true };
}

/** "Ni ya kampuni ipi?" */
export const IS_ITS = /^(?:\w*ngapi\s+)?ni\s+[ywzl]a\b/i;
