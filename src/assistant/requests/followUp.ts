import type { NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import type { AskedBefore } from '../turn/conversationMemory';
import { isMeaning, type Meaning } from './askedWords';
import { isPlace } from './placeRoles';
import type { ReadRequest } from './readRequest';

/** They ask about something, but name no subject. */
const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'or', 'compare'];
const NAMES_KIND: readonly Meaning[] = ['customers', 'suppliers', 'banks', 'owners', 'drivers'];
const SENDS: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
const ON_THE_WAY: readonly Meaning[] = ['loading', 'offloading', 'atBorder', 'arrived', 'notArrived', 'underWay'];
const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];
const STATES: readonly Meaning[] = [
  'unpaid',
  'paid',
  'late',
  'isOpen',
  'closed',
  'expired',
  'most',
  'longest',
  'last',
  'when',
  'howLong',
  'trucks',
  ...ON_THE_WAY,
  ...DECIDED,
];
const CHOOSES: readonly Meaning[] = STATES.filter((said) => said !== 'trucks');
/** Of each of these, a new one takes the place of the one before. */
const KINDS_OF: readonly (readonly string[])[] = [
  COST_TYPES,
  PAPER_TYPES,
  ['unpaid', 'paid'],
  ON_THE_WAY,
  DECIDED,
  NAMES_KIND,
];
const FOLLOWS =
  /^(?:na|and|je|samahani|sorry|namaanisha|nilimaanisha|i mean|i meant|what about|how about|vipi|pia|also|kwa|ya|za|hapana|no|only)\b|\b(?:je|tu|only)\W*$/i;
/** "Ziko wapi?" asks for trucks and trips, "wako wapi?" for people. */
const THINGS_ARE = /\b(?:i|zi|li|ya)(?:po|ko)\b/i;
const COUNTED: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'trucks'];
const ADDS = /^(?:na|and|vipi|what about|how about)\b/i;
/** "Tangu lini?", "lini mara ya mwisho?" */
const OF_ITS_TIME: readonly Meaning[] = ['howLong', 'when', 'last'];
/** "Ni ya kampuni ipi?" */
const IS_ITS = /^(?:\w*ngapi\s+)?ni\s+[ywzl]a\b/i;
const AGAIN = /\b(?:tena|again)\b/i;
const LONGEST = 9;

/** A name is one word, however long it is. */
function lengthOf({ words, names, plates }: ReadRequest): number {
  const named = [...names.map(({ from, to }) => words.slice(from, to)), ...plates];
  const within = named.reduce((sum, name) => sum + name.trim().split(/\s+/).length - 1, 0);
  return words.trim().split(/\s+/).length - within;
}

export function toRemember({
  says,
  names,
  plates,
  numbers,
  periods,
  currency,
  format,
  limit,
  except,
  leftOut,
}: ReadRequest): AskedBefore {
  return {
    says: [...says].filter((meaning) => meaning !== 'that'),
    // "Bado iko Kasumulu?" is about the truck, and not the town.
    names: names.flatMap(({ meant: [first, another] }) =>
      first && !another && !(plates.length > 0 && isPlace(first.kind)) ? first : [],
    ),
    plates,
    numbers,
    periods,
    currency,
    format,
    limit,
    except,
    leftOut,
  };
}

const HALF = /^(?:na|and)\s|\s(?:tu|pekee|peke yake|only)\W*$/i;
const LONGEST_HALF = 3;
const ONLY = /\b(?:tu|pekee|only|peke yake)\W*$/i;

/** "Matengenezo tu", "na suppliers?": without what was said before, such a text names half of what is asked. */
export function isHalf({ words, names, plates, periods }: ReadRequest): boolean {
  const isShort = words.trim().split(/\s+/).length <= LONGEST_HALF;
  return isShort && HALF.test(words.trim()) && names.length + plates.length + periods.length === 0;
}

/** Whom a message named that goes to the company's server: "deni lake?" still means them. */
export function spokenOf({ names, plates }: ReadRequest): AskedBefore | undefined {
  const one = names.flatMap(({ meant }) => (meant.length === 1 ? meant : []));
  if (one.length + plates.length !== 1) return undefined;
  return { says: [], names: one, plates, numbers: [], periods: [] };
}

/** Of a message that only goes on, whoever was spoken of before it is still meant. */
export function stillSpokenOf(read: ReadRequest, before: AskedBefore | undefined): AskedBefore | undefined {
  // Another one answers it, and "za HARBO tu?" still goes on with it.
  if (read.left.length === 0 && !read.pointsBack && read.says.size > 1) return toRemember(read);
  const goesOn = read.left.length === 0 && (read.pointsBack || isHalf(read)) && !read.says.has('who');
  if (!before || !goesOn || read.names.length + read.plates.length > 0) return spokenOf(read);
  return before.names.length + before.plates.length === 1
    ? { ...before, says: [], numbers: [], periods: [] }
    : undefined;
}

const ADDRESS = /^(?:na\s+)?(?:e-?mail|barua pepe)(\s+(?:yao|yake))?\W*$/i;
const NUMBER = /^(?:na\s+)?(?:namba|number)\W*$/i;
const PEOPLE: readonly string[] = [...NAMES_KIND, 'contact'];

/** "Na email yao?" and "namba?" ask how to reach whoever was told of. */
export function asksToReach(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const address = ADDRESS.exec(read.words.trim());
  const isOfPeople = before?.says.some((said) => PEOPLE.includes(said)) === true;
  const asks = address ? address[1] !== undefined || before?.says.includes('contact') : NUMBER.test(read.words.trim());
  if (!before || !asks || !(address?.[1] || isOfPeople)) return read;
  return { ...read, says: new Set(['contact']), isByMail: false, pointsBack: true };
}

/** "Wateja wangapi?", and then "na suppliers?" counts them, too. */
function countsOn({ words }: ReadRequest, before: AskedBefore | undefined): boolean {
  const isCount = before?.says.includes('count') && before.names.length + before.plates.length === 0;
  return (
    isCount === true &&
    before?.says.some((said) => isMeaning(said) && COUNTED.includes(said)) === true &&
    ADDS.test(words.trim())
  );
}

/** They ask something new of whoever was spoken of: "dereva wake nani?" */
const OWN: readonly Meaning[] = [
  'drivers',
  'owners',
  'trucks',
  'trailers',
  'customers',
  'companies',
  'contact',
  'call',
];

/** "Namba yake?" asks about those to whom the answer before it came down, each in turn. */
export function aboutTold(read: ReadRequest, before: AskedBefore | undefined): readonly ReadRequest[] {
  const { told } = before ?? {};
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  if (!told || isNamed || !read.pointsBack || read.left.length > 0) return [];
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const own = { ...read, says, pointsBack: false };
  const ofNames = told.names.map((name) => ({ ...own, names: [{ from: 0, to: 0, meant: [name] }] }));
  const ofPlates = told.plates.slice(0, 1).map((plate) => ({ ...own, plates: [plate] }));
  return [
    // Where "he" is going is where his truck goes.
    ...(says.has('where') ? [...ofPlates, ...ofNames] : [...ofNames, ...ofPlates]),
    ...told.numbers.slice(0, 1).map((number) => ({ ...own, numbers: [number] })),
  ];
}

/** "List them", "nitajie" */
const LISTS_THEM = /\b(?:list|show|(?:ni)?onyesh[ae]|(?:ni)?orodhesh(?:a|ee)|(?:ni)?taj(?:a|ie)|zitaje)\b/i;
const ALL = /\b(?:wote|zote|yote|all)\b/i;
const KIND_OF_NAME: { readonly [Kind in NameKind]?: Meaning } = {
  customer: 'customers',
  supplier: 'suppliers',
  owner: 'owners',
  driver: 'drivers',
  bank: 'banks',
};

/** "Wote wa mafuta kwa pamoja", after the balance of one of them. */
function ofAll(read: ReadRequest, before: AskedBefore): ReadRequest | null {
  const [name] = before.names;
  const kind = name && KIND_OF_NAME[name.kind];
  const isShort = lengthOf(read) <= LONGEST && read.names.length + read.plates.length + read.numbers.length === 0;
  const isKind = [...read.says].every((said) => said === 'amount' || KINDS_OF.some((kinds) => kinds.includes(said)));
  if (!kind || !isShort || !isKind || !ALL.test(read.words)) return null;
  return { ...read, says: new Set([...before.says.filter(isMeaning), ...read.says, kind]), periods: before.periods };
}

/**
 * "Na Twiga Tiles?" and "mwezi uliopita je?" as whole requests: what they name takes the place of what was named
 * before. "Namba yake ya simu?" and "wamelipa lini?" ask something else about whoever was spoken of. Null for what
 * follows nothing.
 */
export function continued(read: ReadRequest, before: AskedBefore | undefined): ReadRequest | null {
  if (!before || read.left.length > 0) return null;
  const { says, names, plates, numbers, periods } = read;
  // "Mpigie dereva" means that of the truck.
  const isHisDriver = says.has('call') && says.has('drivers') && before.plates.length > 0;
  const isLone = says.size > 0 && [...says].every((said) => OF_ITS_TIME.includes(said));
  const pointsBack =
    read.pointsBack || AGAIN.test(read.words) || isHisDriver || isLone || IS_ITS.test(read.words.trim());
  // Of a message that nobody here understood, only those are known whom it named.
  if (before.says.length === 0 && !pointsBack && !isHalf(read)) return null;
  const isNamed = names.length + plates.length + numbers.length > 0;
  const was = {
    names: before.names.map((name) => ({ from: 0, to: 0, meant: [name] })),
    plates: before.plates,
    numbers: before.numbers,
  };
  const isOfNobody = before.names.length + before.plates.length + before.numbers.length === 0;
  const subject = [...says].filter((meaning) => !NO_SUBJECT.includes(meaning));
  const asked = [...says].filter((meaning) => meaning !== 'that');
  const kindsBefore = before.says.filter(isMeaning);
  // "Kimebaki kingapi?" below what lies in the store
  if (says.has('that') && says.has('balance') && subject.length === 1 && isOfNobody && !isNamed) {
    return { ...read, says: new Set(kindsBefore) };
  }
  // Whose truck it is was asked, and not how many they have.
  if (!isNamed && before.plates.length > 0 && says.has('trucks') && says.has('count')) return null;
  if (pointsBack && !isNamed && THINGS_ARE.test(read.words) && subject.every((said) => said === 'where')) {
    const things = kindsBefore.filter(
      (said) => STATES.includes(said) || ['trips', 'underWay', 'atBorder'].includes(said),
    );
    if (things.length > 0) return { ...read, ...was, says: new Set([...things, 'where']) };
  }
  if (countsOn(read, before) && subject.length === 1 && !isNamed)
    return { ...read, says: new Set(['count', ...subject]) };
  if (asked.length === 0 && !isNamed && LISTS_THEM.test(read.words)) {
    const shown = kindsBefore.filter((said) => !['count', 'amount'].includes(said));
    return { ...read, ...was, says: new Set([...shown, 'which']), periods: before.periods, currency: before.currency };
  }
  const wasOfAll = ofAll(read, before);
  if (wasOfAll) return wasOfAll;
  const isOwn = subject.length > 0 && subject.every((said) => OWN.includes(said));
  // "Dereva wake?" below a list is that of one of them, and never everybody.
  if (isOwn && says.has('that') && !isNamed && isOfNobody) return null;
  // Each trip is told with its driver: those that were shown, and not whoever stands there.
  const isOfTrips = kindsBefore.includes('trips') && before.plates.length === 0 && !isOfNobody;
  const asksDrivers = subject.length === 1 && says.has('drivers') && !isNamed && periods.length === 0;
  if (isOfTrips && asksDrivers) return { ...read, ...was, says: new Set(kindsBefore), periods: before.periods };
  // "Mteja ni nani?" below one trip, "dereva je?" below one truck.
  const isOfThing = before.plates.length + before.numbers.length === 1 && !says.has('count') && periods.length === 0;
  const asksWhose = isOfThing && says.has('who') && subject.length === 0;
  if (((pointsBack || isOfThing) && !isNamed && isOwn) || asksWhose) return { ...read, ...was, says: new Set(asked) };
  // "LATRA ngapi zimeisha?", and then "za trailer tu"
  const isOfPapers = before.says.some((said) => said === 'papers' || PAPER_TYPES.includes(said));
  const wasOfDebt = before.says.some((said) => ['owing', 'owed', 'debt'].includes(said));
  const refines: readonly string[] = [
    ...(wasOfDebt ? ['debt'] : []),
    ...NAMES_KIND,
    ...SENDS,
    ...STATES,
    ...KINDS_OF.flat(),
    ...(isOfPapers ? ['trailers'] : []),
  ];
  if (subject.some((meaning) => !refines.includes(meaning))) {
    // The invoice of a trip is found by the trip's number.
    const ofTrip = before.numbers.length > 0 && kindsBefore.includes('trips') ? (['trips'] as const) : [];
    return pointsBack && !isNamed ? { ...read, ...was, says: new Set([...asked, ...ofTrip]) } : null;
  }
  // "Lini mara ya mwisho?" asks beyond the days that were named.
  const asksLast = says.has('last');
  const isShort = lengthOf(read) <= LONGEST;
  // "Zipi zimeisha?" chooses among what was told.
  const isState =
    subject.length > 0 && subject.every((said) => CHOOSES.includes(said)) && asked.length > subject.length;
  const follows =
    pointsBack ||
    isState ||
    (wasOfDebt && !isOfNobody && says.has('debt')) ||
    asksLast ||
    read.first !== undefined ||
    FOLLOWS.test(read.words.trim()) ||
    subject.length === 0;
  const changes =
    isNamed ||
    periods.length > 0 ||
    subject.length > 0 ||
    [read.currency, read.first, read.limit].some((chosen) => chosen !== undefined);
  // "Toa Excel" is about the rows that were shown.
  const asksSum = subject.length === 0 && !isNamed && (says.has('count') || says.has('amount'));
  const isSent = subject.some((meaning) => SENDS.includes(meaning));
  if (!isShort || !follows || !(changes || asksSum) || (isSent && !pointsBack)) return null;
  const replaced = KINDS_OF.filter((kind) => subject.some((meaning) => kind.includes(meaning))).flat();
  const ofNames = isNamed && before.names.length > 0 ? NAMES_KIND : [];
  const kept = kindsBefore.filter(
    (said) => !replaced.includes(said) && !ofNames.includes(said) && !(asksSum && !changes && SENDS.includes(said)),
  );
  const kinds = before.names.map(({ kind }) => kind);
  const isOfBank = names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  const narrows = ONLY.test(read.words) && !names.some(({ meant }) => meant.some(({ kind }) => kinds.includes(kind)));
  const alike = names.map((mention) => {
    const meant = [...mention.meant, ...(mention.also ?? [])].filter(({ kind }) => kinds.includes(kind));
    return meant.length > 0 ? { ...mention, meant } : mention;
  });
  return {
    ...read,
    says: new Set([...kept, ...subject, ...(says.has('amount') ? (['amount'] as const) : [])]),
    // "Za gari 221 tu" narrows what was told.
    ...(isNamed ? { names: narrows ? [...was.names, ...alike] : alike } : was),
    // "Kulinganisha na mwezi uliopita?" wants both.
    periods: says.has('compare')
      ? [...before.periods, ...periods]
      : periods.length > 0 || asksLast
        ? periods
        : before.periods,
    // "Petty cash ya Tunduma je?" has a currency of its own.
    currency: read.currency ?? (isOfBank ? undefined : before.currency),
    format: read.format ?? before.format,
    limit: read.limit ?? before.limit,
    except: read.except.length > 0 ? read.except : (before.except ?? []),
    leftOut: read.leftOut.length > 0 ? read.leftOut : (before.leftOut ?? []),
  };
}
