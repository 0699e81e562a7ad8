import { EACH } from '@/assistant/answers/records/recordList';
import type { ShownRows } from '@/assistant/answers/records/recordsAnswer';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer, listOf, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { firmsNamedLast } from '@/assistant/requests/spoken-of/namedLast';
import { askedAgain, DEBTS, KIND_OF_NAME, NO_SUBJECT, topicOf } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { CompanyName, NameKind } from '@/records/matching/mentions';

interface Answered {
  readonly found: Weighed;
  readonly read: ReadRequest;
}

/** "Nani aliziagiza?", "tuliwalipa lini?": done to several that no word names; "amewasili" only begins alike. */
const DONE_TO_THEM =
  /(?<!\p{L})(?:a|wa|tu|ni|u|m)(?:li|me(?:sha)?|na|ta|ka)(?:zi|ya|wa(?!sili|hi))(?!zi|ya)\p{L}{3,}(?!\p{L})/iu;
/** "Hayo magari yana madereva gani?", "supplier hao tuna salio gani kwao?", "which trucks carried those?" */
const THOSE = /(?<!\p{L})(?:hao|hawa|hizo|hizi|hayo|haya|those|these|them|they|their|[zyw]ao|kwao|na[oz]o)(?!\p{L})/iu;
/** "Zimebeba mzigo wa wateja gani?": several have done it, and their verb comes first. */
const THEY_DO =
  /^\W*(?:(?:na|je|sasa|and)\s+)*(?:ha)?(?:zi|ya|wa)(?:na|me(?:sha)?|li|ja|ta)(?![yz]?o\p{L}|ye)\p{L}{3,}/iu;
/** "Magari hayo", "those trucks": the noun only says what the rows are. */
const THOSE_TRUCKS =
  /\b(?:(?:hizo|hizi|hayo|haya|those|these)\s+(?:ma)?(?:gari|lori|trucks|lorries)|(?:ma)?(?:gari|lori)\s+(?:hizo|hizi|hayo|haya))\b/i;
const THEIR_TRUCKS = /\b(?:ma)?(?:gari|lori)\s+(?:yao|zao)\b/i;
/** "Magari yao" below what one customer owes are those with his loads now, whoever else has them on his old invoices. */
const speaksOfTrucks = ({ words }: ReadRequest, before: AskedBefore) =>
  THOSE_TRUCKS.test(words) || (THEIR_TRUCKS.test(words) && !partiesNamed(before));

/** "Wapange kwa wanachodaiwa" */
const ORDERS_THEM = /^\W*(?:sasa\s+)?(?:u|ni)?(?:wa|zi|ya)pang(?:e|ie)(?!\p{L})/iu;

/** "Madereva waliobeba ni akina nani?" doesn't say what they carried. */
const CARRIED =
  /(?<!\p{L})(?:wa|ya|zi)li(?:o|yo|zo)(?:beba|peleka|leta|safirisha)(?=\W*$|\s+(?:ni|hi\p{L}+)(?!\p{L}))/iu;

/** Several rows are meant, of which the message names none. */
export const speaksOfRows = ({ words }: ReadRequest) =>
  [DONE_TO_THEM, THOSE, THEY_DO, CARRIED, ORDERS_THEM].some((form) => form.test(words));

const THINGS = /(?<!\p{L})(?:hizo|hizi|hayo|haya)(?!\p{L})/iu;

/** By what the rows stand in another list, and with which words it is asked for them. */
type Key = Partial<Pick<ReadRequest, 'numbers' | 'plates' | 'names'>> & { readonly says?: readonly Meaning[] };

/** They are the truck's, whatever trip or invoice it was told with. */
const OF_TRUCKS: readonly Meaning[] = ['where', 'drivers', 'owners', 'trailers', 'hasDriver', 'noDriver'];
/** What each truck has under way, and none of its earlier trips. */
const OF_LOADS: readonly Meaning[] = ['trips', 'customers', 'cargo', 'goingTo', 'comingFrom'];

const named = (name: CompanyName) => ({ from: 0, to: 0, meant: [name] });
const saysAnyOf = ({ says }: ReadRequest, words: readonly Meaning[]) => words.some((word) => says.has(word));

function keysOf({ plates, trips = [], names = [], few = [] }: ShownRows, read: ReadRequest): readonly Key[] {
  const isOfNow = saysAnyOf(read, OF_LOADS) && read.periods.length === 0;
  const byTruck: readonly Key[] = plates.length > 0 ? [{ plates, says: isOfNow ? ['underWay'] : [] }] : [];
  const own = few.filter((number) => !number.startsWith('#'));
  const byNumber: readonly Key[] = [trips, own].flatMap((numbers) => (numbers.length > 0 ? { numbers } : []));
  const kinds = [...new Set(names.map(({ kind }) => kind))];
  const called = kinds.filter((kind) => read.says.has(KIND_OF_NAME[kind] ?? 'that'));
  // "Hizo" are the things in the rows, and nobody who stands beside them.
  const byName = [...new Set([...called, ...(THINGS.test(read.words) ? [] : kinds)])].map((kind) => ({
    names: names.filter((name) => name.kind === kind).map(named),
    says: isOfNow ? (['underWay'] as const) : [],
  }));
  return saysAnyOf(read, OF_TRUCKS) || THOSE_TRUCKS.test(read.words)
    ? [...byTruck, ...byNumber]
    : [...byNumber, ...byTruck, ...byName];
}

const THOSE_PEOPLE: readonly (readonly [NameKind, RegExp])[] = [
  ['customer', /\b(?:hao|hawa|those|these)\s+(?:wateja|customers|clients)\b|\bwateja\s+(?:hao|hawa)\b/i],
  ['supplier', /\b(?:hao|hawa|those|these)\s+suppliers?\b|\bsuppliers?\s+(?:hao|hawa)\b/i],
  ['owner', /\b(?:hao|hawa|those|these)\s+(?:wamiliki|owners)\b|\bwamiliki\s+(?:hao|hawa)\b/i],
  ['driver', /\b(?:hao|hawa|those|these)\s+(?:madereva|drivers)\b|\bmadereva\s+(?:hao|hawa)\b/i],
];
const peopleCalled = ({ words }: ReadRequest) => THOSE_PEOPLE.find(([, called]) => called.test(words))?.[0];

export const LISTS_OF_PEOPLE: readonly (string | undefined)[] = ['customers', 'suppliers', 'owners', 'drivers'];

/** Below the customers of a town, or the three largest, the rows are people: what is asked next is asked of them alone. */
function peopleTold(before: AskedBefore): readonly CompanyName[] | undefined {
  const { shown, first = 1 } = before;
  const names = shown?.names?.filter(({ kind }) => kind === shown.each) ?? [];
  // "How many of them owe us?" below all customers asks of everybody.
  const areMeant =
    first > 1 || (before.names.length > 0 && LISTS_OF_PEOPLE.includes(topicOf(askedAgain(readRequest(''), before))));
  return names.length > 0 && areMeant ? names : undefined;
}

/**
 * "Wamebeba nini sasa?", "tumewabebea nini?" below one customer's invoices: he has it carried, and not whoever has those
 * trucks now.
 */
const PEOPLE_DO =
  /^\W*(?:(?:na|je|sasa|and)\s+)*(?:(?:ha)?wa(?:na|me(?:sha)?|li|ja|ta)|tu(?:na|me(?:sha)?|li|ta)wa(?!hi))\p{L}{3,}/iu;

export function partiesNamed({ names }: AskedBefore): readonly CompanyName[] | undefined {
  const parties = names.filter(({ kind }) => KIND_OF_NAME[kind] !== undefined);
  return parties.length > 0 ? parties : undefined;
}

export const ofPeople = (names: readonly CompanyName[] = []): ShownRows => ({ lines: [], plates: [], names });

/** "Hao wateja" are those of the last list that told any. */
function rowsMeant(read: ReadRequest, before: AskedBefore): ShownRows | undefined {
  const kind = peopleCalled(read);
  const told = peopleTold(before) ?? (PEOPLE_DO.test(read.words) ? partiesNamed(before) : undefined);
  if (!kind) return told ? ofPeople(told) : before.shown;
  const lists = [before, before.after, before.after?.after].flatMap((asked) => asked?.shown ?? []);
  const names = lists.map((shown) => (shown.names ?? []).filter((name) => name.kind === kind));
  const called = names.find(({ length }) => length > 0);
  return called && { ...ofPeople(called), plates: kind === 'driver' ? (before.shown?.plates ?? []) : [] };
}

/** What is asked of rows that their own list doesn't tell: they are found in another by what stands in both. */
export function inAnotherList(
  read: ReadRequest,
  shown: ShownRows,
  asked: readonly Meaning[],
  kind?: NameKind,
): Answered | null {
  for (const { says = [], ...key } of keysOf(shown, { ...read, says: new Set(asked) })) {
    const whole = { ...read, ...key, says: new Set([...asked, ...says]), pointsBack: false };
    const found = findAnswer(whole, 'loosely', 'any');
    // What owners owe us is no invoice of a customer whom their truck served, and no account tells for which truck it paid.
    const areOfOthers = listOf(found) === (kind === 'owner' ? 'invoices' : 'moves');
    if (found && !areOfOthers) return { found, read: whole };
  }
  return null;
}

/**
 * "Zimebeba mzigo wa nani?", "those drivers, who are they?", "which of them are insured?" below a list: asked of just
 * these rows, in the list that tells it, by the trip, truck or name that stands in both.
 */
export function rowsFollowed(read: ReadRequest, before: AskedBefore): Answered | null {
  const isNamed = read.names.length + read.plates.length + read.numbers.length + read.left.length > 0;
  const shown = isNamed || !speaksOfRows(read) ? undefined : rowsMeant(read, before);
  if (!shown) return null;
  // "Those trucks", "hao wateja": the noun only says which of those in the rows are meant.
  const kind = peopleCalled(read);
  const called = kind ? KIND_OF_NAME[kind] : speaksOfTrucks(read, before) ? 'trucks' : undefined;
  const areCarriers = CARRIED.test(read.words);
  const asked = [...read.says].filter(
    (said) => said !== 'that' && said !== called && !(areCarriers && said === 'trips' && read.says.size > 1),
  );
  if (asked.every((said) => NO_SUBJECT.includes(said))) return null;
  const again = askedAgain(read, before);
  const same = { ...again, pointsBack: false, says: new Set([...again.says, ...asked]) };
  const list = topicOf(again);
  // "Rank them by what they owe us" below the five largest of a month: all that these five owe.
  const isOfTheirDebt = peopleTold(before) !== undefined && asked.some((said) => DEBTS.includes(said));
  // "Nani aliziagiza?" below orders is asked of the same ones.
  const own =
    !called && !isOfTheirDebt && list && topicOf({ ...read, says: new Set(asked) }) === list
      ? findAnswer(same, 'loosely', list)
      : null;
  if (own) return { found: own, read: same };
  return inAnotherList(read, shown, asked, kind);
}

/** "Wamiliki hao tunawadai?" below the debts of customers: what can't be told of those owners is told of nobody else. */
export const isOfOthersCalled = (read: ReadRequest, { names }: AskedBefore): boolean => {
  const kind = peopleCalled(read);
  return kind === 'owner' && names.length > 0 && !names.some((name) => name.kind === kind);
};

export const ON_ROAD: readonly (string | undefined)[] = ['trucks', 'trips', 'drivers', 'trailers'];

/**
 * "Hizo gari ziko wapi?" below some invoices: where each truck is, and not where its invoice says it went. "Hao wateja bado
 * wanadaiwa?" below some trucks: whoever was told with them, or before them.
 */
export function ofThoseCalled(read: ReadRequest, before: AskedBefore): Answered | null {
  const kind = peopleCalled(read);
  if (kind) return before.names.some((name) => name.kind === kind) ? null : rowsFollowed(read, before);
  // "Wanadaiwa?" below the customers of a town asks for no invoices to that town.
  if (peopleTold(before)) return rowsFollowed(read, before);
  const areOfOthers = speaksOfTrucks(read, before) && !ON_ROAD.includes(topicOf(askedAgain(read, before)));
  const followed = areOfOthers ? rowsFollowed(read, before) : null;
  return followed && ON_ROAD.includes(listOf(followed.found)) ? followed : null;
}

const SAME = /\bsame\b/i;
const SAME_ONES =
  /\bsame (?:ones|\d|two|three|four|five)\b|(?<!\p{L})(hao|hawa|hizo|hizi|hayo|haya|wale|zile|yale)\s*\1(?!\p{L})/iu;

/** "How were the same ones in November?", "zile zile mwezi uliopita": what was asked, of just those in the rows. */
export function sameInOtherDays(read: ReadRequest, before: AskedBefore): Answered | null {
  const { lines = [], names = [], plates = [], each } = before.shown ?? {};
  const isNamed = read.names.length + read.plates.length + read.numbers.length + read.left.length > 0;
  // "Same in November" asks all of it again, and "the same trucks" only of these.
  const isCalled = SAME.test(read.words) && EACH.some(([word, subject]) => subject === each && read.says.has(word));
  if (!(isCalled || SAME_ONES.test(read.words)) || isNamed || read.periods.length === 0) return null;
  const people = names.filter(({ kind, name }) => kind === each && lines.includes(name));
  const trucks = each === 'truck' ? plates.filter((plate) => lines.includes(plate)) : [];
  const again = askedAgain(read, before);
  const whole = {
    ...again,
    names: [...again.names, ...people.map(named)],
    plates: trucks.length > 0 ? trucks : again.plates,
    periods: read.periods,
    first: undefined,
    pointsBack: false,
  };
  const found = people.length + trucks.length > 0 ? findAnswer(whole, 'loosely', before.answered?.about) : null;
  return found && { found, read: whole };
}

const PLATE = /\bT \d{3} [A-Z]{3}\b/g;

/** "Hiyo ya Ndola imeshusha?", where two of one name were offered with their trucks: one of these, and no other there. */
export function ofTrucksOffered(read: ReadRequest, { choices = [] }: AskedBefore): Answered | null {
  const offered = choices.flatMap(({ known }) => known.match(PLATE) ?? []);
  const { names, numbers, plates, left } = read;
  const isOfPlace = names.length > 0 && names.every(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  if (offered.length === 0 || !isOfPlace || numbers.length + plates.length + left.length > 0) return null;
  const asked = [...read.says].filter((said) => said !== 'that');
  const says = new Set<Meaning>([...asked, 'trips', 'underWay']);
  const whole = { ...read, plates: offered, pointsBack: false, says };
  const found = findAnswer(whole, 'loosely', 'trips');
  return found && { found, read: whole };
}

const ALL_THERE =
  /^\W*(?:(?:na|je|and|are|is)\s+)*(?:[zy]ote|all(?:\s+of)?\s+(?:them|these|those)|they\s+all|both)(?!\p{L})/iu;

/** "Zote ziko Kasumbalesa?" below the trucks of one customer: how many of his are there, and nobody else's. */
export function allOfThemThere(read: ReadRequest, { shown }: AskedBefore): Answered | null {
  const { names, numbers, plates, left, words, says } = read;
  const isOfPlace = names.length > 0 && names.every(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  const isOther = numbers.length + plates.length + left.length > 0;
  if (!shown || shown.plates.length < 2 || !isOfPlace || isOther || !ALL_THERE.test(words)) return null;
  const asked = [...says].filter((said) => said !== 'that' && said !== 'where');
  const whole = {
    ...read,
    plates: shown.plates,
    pointsBack: false,
    says: new Set<Meaning>([...asked, 'trips', 'underWay']),
  };
  const found = findAnswer(whole, 'loosely', 'trips');
  return found && { found, read: whole };
}

const THEIR = /(?<!\p{L})(?:[yzlw]ao|[yzlw]ake|their|his)(?!\p{L})/iu;

/** "Hizo zingine za Chalinze?", "gari lingine lao la Ndola?" below one truck or two: those there, but for these. */
export function othersThere(read: ReadRequest, before: AskedBefore): Answered | null {
  const { names, numbers, plates, left, says } = read;
  // "T 160 DXJ na T 977 DCF ziko wapi?" was told one by one.
  const [first, ...earlier] = [before, before.after, before.after?.after];
  const asked = [first, ...earlier.filter((each) => each?.says.join() === before.says.join())];
  const spokenOf = asked.flatMap((each) => each?.plates ?? []);
  const told = spokenOf.length > 0 ? spokenOf : (before.shown?.plates ?? []);
  const areAll = (isSo: (kind: NameKind) => boolean) =>
    names.length > 0 && names.every(({ meant }) => meant.some(({ kind }) => isSo(kind)));
  const isOfPlace = areAll(isPlace);
  const isOfLoads = areAll((kind) => kind === 'customer' || isPlace(kind));
  const asksOnlyThem = [...says].every((said) =>
    ['others', 'trucks', 'trips', 'where', 'goingTo', 'comingFrom', ...NO_SUBJECT].includes(said),
  );
  const isOther = numbers.length + plates.length + left.length > 0;
  const wasOnRoad = before.says.includes('where') || ON_ROAD.includes(topicOf(askedAgain(read, before)));
  if (!says.has('others') || !isOfLoads || !asksOnlyThem || isOther || told.length === 0 || !wasOnRoad) return null;
  const own = THEIR.test(read.words) ? before.names.filter(({ kind }) => !isPlace(kind)) : [];
  const theirs = own.length > 0 ? own : isOfPlace ? firmsNamedLast(before) : [];
  const trucks = told.map((name) => ({ from: 0, to: 0, meant: [{ kind: 'truck' as const, name, id: '' }] }));
  const whole = {
    ...read,
    names: [...theirs.map(named), ...names],
    leftOut: [...read.leftOut, ...trucks],
    pointsBack: false,
    // "Who else is waiting in Ndola?" is there, and not on the way.
    says: new Set<Meaning>(['trips', 'underWay', ...(says.has('where') ? (['trucks'] as const) : [])]),
  };
  const found = findAnswer(whole, 'loosely', 'trips');
  return found && { found, read: whole };
}
