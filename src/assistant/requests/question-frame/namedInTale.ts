import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { wrapped } from '@/core/text/wrapped';
import { type CompanyName, type Mention, textWords } from '@/records/matching/mentions';
import { isTown } from '../../answers/logistics/places';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import { PAYABLE } from '../settled/settling';
import { isMeasure } from '../talkBefore';

type Told = Pick<ReadRequest, 'says' | 'names' | 'plates' | 'numbers'> & { readonly words?: string };

const countNamed = ({ names, plates, numbers }: Told) => names.length + plates.length + numbers.length;

/** Who works here speaks of others. */
export const isStaff = ({ meant }: Told['names'][number]) => meant.some(({ kind }) => kind === 'employee');

/** "Kijana wetu wa Tunduma anasema petty cash inaisha": of several that are called so, the one in the town that is spoken of. */
export function branchIn(towns: readonly string[], mention: Mention): Mention {
  const [there, another] = mention.meant.filter(({ name }) => towns.some((town) => name.endsWith(` ${town}`)));
  return there && !another ? { ...mention, meant: [there] } : mention;
}

/** The towns of which a message speaks. */
export const placesIn = ({ names }: Pick<Told, 'names'>): readonly string[] => [
  ...new Set(names.flatMap(({ meant }) => meant.filter(({ kind }) => isPlace(kind))).map(({ name }) => name)),
];

const FIRMS = ['customer', 'supplier'];
export const isFirm = ({ meant }: Mention) => meant.every(({ kind }) => FIRMS.includes(kind));

/** "Juma wa Twiga Tiles amepiga simu": whoever is of a firm speaks for it. */
function withoutTheirPeople({ names, words = '' }: Told): readonly Mention[] {
  const [firm, another] = names.filter(isFirm);
  const [first = ''] = firm?.meant[0]?.name.toLowerCase().split(' ') ?? [];
  const [before = ''] = first ? words.toLowerCase().split(first) : [];
  return firm && !another && /\p{L}\s+(?:wa|from|of|kutoka)\s+$/u.test(before)
    ? names.filter((name) => name === firm || isOfPlace(name))
    : names;
}

/** The one of whom a tale speaks. Staff only tell it, where it speaks of somebody else. */
function subjectOf(told: Told): string | undefined {
  const { says, plates, numbers } = told;
  const names = withoutTheirPeople(told);
  const isOfOthers = plates.length + numbers.length > 0 || !names.every(isStaff);
  const towns = placesIn({ names });
  const spokenOf = names
    .filter((name) => !(isOfOthers && isStaff(name)) && !name.meant.some(({ kind }) => isPlace(kind) || kind === 'job'))
    .map((name) => branchIn(towns, name));
  const people = spokenOf.flatMap(({ meant }) => meant.slice(0, 1));
  const isSure = spokenOf.every(({ meant }) => meant.every(({ name }: CompanyName) => name === meant[0]?.name));
  // "Dereva wa T 103 DNG" is he, and not his truck; so is its owner.
  const person = says.has('drivers') ? 'dereva wa ' : says.has('owners') ? 'mmiliki wa ' : '';
  const trucks = plates.map((plate) => person + plate);
  const all = [...new Set([...people.map(({ name }) => name), ...trucks, ...numbers])];
  return all.length === 1 && isSure ? all[0] : undefined;
}

/** Where nothing else speaks of a journey, a town is no name: "nataka kupanga watu huko Mwanza". */
export const townsIn = ({ words = '' }: Told): readonly string[] =>
  textWords(words).flatMap(({ word, from, to }) => (isTown(word) ? words.slice(from, to) : []));

function placeOf(told: Told): string | undefined {
  // "The Kibaha Tyre Centre yard" is no town.
  const [place, another] = told.names.length > 0 ? placesIn(told) : townsIn(told);
  return another ? undefined : place;
}

type Form = readonly [written: RegExp, name: (subject: string) => string];

/** "Ombi lake", "orders zetu kwao", "her request", "does he …", "aliomba ngapi?": where the name would stand. */
const FOR_A_NAME: readonly Form[] = [
  // "Safari yake ya sasa"
  [/\b([ywzl]a)(?:ke|o) ([ywzl]a (?:sasa|sasa hivi|mwisho|kwanza))\b/i, (subject) => `$2 $1 ${subject}`],
  [/\b([ywzl]a) kwa(?:ke|o)\b/i, (subject) => `$1 ${subject}`],
  [/\b([ywzl]|ch|vy)a(?:ke|o)\b/i, (subject) => `$1a ${subject}`],
  [/\b(kw|n)a(?:ke|o|ye)\b/i, (subject) => `$1a ${subject}`],
  [/\b(?:his|her|their|its|he|she|they|him|them)\b/i, (subject) => subject],
  [
    /\b(?:kampuni|duka|mteja|customer|client|supplier|company|shop)\s+(?:hiyo|hilo|huyo|hii|huyu)\b|\b(?:that|this) (?:company|customer|client|supplier|shop)\b/i,
    (subject) => subject,
  ],
  // "Nataka kujua wanadaiwa ngapi"
  [
    /(?:^\W*|(?<=\b(?:nataka|naomba|nahitaji|kujua|nijue|kwamba)\s))(?=(?:a|wa)(?:(?:li|me|na|ta)[a-z]{3,}|na\s))/i,
    (subject) => `${subject} `,
  ],
  // "Ni gari lipi walilolitengeneza jana?", "mzigo alioubeba"
  [/(?<=\s)(?=(?:a|wa)(?:li|na)(?:yo|lo|zo|cho|ou)\p{L}{4,})/iu, (subject) => `${subject} `],
  // "Emmanuel needs to call the driver of T 726 DLK, what's the phone number?"
  [/\b(phone number|namba (?:ya|za) simu)(?=\W*$)/i, (subject) => `$1 ya ${subject}`],
];
/** "Gharama za safari hiyo", "mwenye gari hilo" */
const FOR_A_TRUCK: readonly Form[] = [
  [/\b(?:safari|trip) (?:hiyo|hii)\b|\b(?:that|this) trip\b/i, (plate) => `safari hii ya ${plate}`],
  [/\b(?:gari|lori) (?:hilo|hiyo)\b|\b(?:that|the) truck\b/i, (plate) => `gari ${plate}`],
  [
    /\b(?:(?:hiyo|hilo|ile) (?:trailer|trela|tela)|(?:trailer|trela|tela) (?:hiyo|hilo|ile)|that trailer)\b/i,
    (plate) => `trailer ya ${plate}`,
  ],
];
/** "Invoice zao za gari hilo": whose they are, besides. */
const FOR_ITS_CUSTOMER: readonly Form[] = [
  [/\b([yzl])ao\b/i, (party) => `$1a ${party}`],
  [/\btheir\b/i, (party) => party],
];
/** "Magari yaliyo huko", "trucks on a trip there" */
const FOR_A_PLACE: readonly Form[] = [
  [/\b(going|heading|headed|driving|travell?ing) there\b/i, (place) => `$1 to ${place}`],
  [/\bhapo (?=(?:border|boda|mpakani)\b)/i, (place) => `${place} `],
  [/(?<=\b(?:ya|zi|i|li|yu|wa)[kp]o )hapo\b/i, (place) => place],
  [/\b(?:that|this) (?:town|city|place|country|border)\b/i, (place) => place],
  [/\bon (?:an? |their )?(?:trips?|way) there\b/i, (place) => `on a trip to ${place}`],
  [/\bthere\b(?=\W*(?:$|[,.?!]|(?:right )?now\b|today\b|already\b|at the moment\b))/i, (place) => `in ${place}`],
  [/\b(?:huko|kule|pale)(?: kwao)?\b|\b(?:mji|mkoa) (?:huo|huu|ule)\b/i, (place) => place],
];

/** "Mteja ambaye ofisi yake …", "all of them", "posho za jana jumla yake": the question itself says whose it is. */
const SAYS_WHOSE =
  /\b(?:amba(?:ye|[yzl]?o)|\p{L}+ who|whose|kampuni i\p{L}+)\b[^,.;]*$|\b(?:(?:all|both|each|any|some|which) of|kati|mmoja)\s*$|\S\s+(?:jumla|idadi|thamani)\s*$/iu;

const JOINT = /\s(?:na|and)\s/i;

/** "Mwezi huu wametumia ngapi …" */
function timeAtStart(asked: string): number {
  const [time] = periodPlacesIn(asked);
  return time && !/[\p{L}\d]/u.test(asked.slice(0, time.from)) ? time.to : 0;
}

function withName(typed: string, named: string | undefined, forms: readonly Form[]): string | null {
  const start = timeAtStart(typed);
  const asked = typed.slice(start);
  const fitting = forms.filter(([form]) => form.test(asked));
  // "Wanadaiwa ngapi na gari zao ziko wapi?": whoever is named in the first question has the second one, too.
  const inFirst = fitting.find(([form]) => !JOINT.test(asked.slice(0, asked.search(form))));
  const [written, name] = inFirst ?? fitting[0] ?? [];
  const isTold = written !== undefined && !SAYS_WHOSE.test(asked.slice(0, asked.search(written)));
  return named && isTold && name
    ? `${typed.slice(0, start)} ${asked.replace(written, name(named)).trim()}`.trim()
    : null;
}

/** "Account number yetu", "our dollar account", "tumetumia ngapi": whoever asks for it, it is the company's. */
const IS_OURS =
  /\b(?:[ywzl]etu|vyetu|tuna|our|tu(?:me|li|na)(?:tumi|nunu)\w+|we(?: have|['’]ve)? spent|have we spent)\b/i;

const isOfPlace = ({ meant }: Told['names'][number]) => meant.some(({ kind }) => isPlace(kind));
const isCustomer = ({ meant }: Told['names'][number]) => meant.every(({ kind }) => kind === 'customer');

/** "Gari za Ndola": a town is named, and not whose they are. */
const isOnlyOfTowns = (asked: Told) =>
  asked.names.length > 0 && asked.names.length === countNamed(asked) && asked.names.every(isOfPlace);

const ON_ROAD: readonly Meaning[] = ['trips', 'trucks', 'where'];
/** "Nipe gari zote zinazorudi kutoka Lubumbashi": whoever asks, they are all meant. */
const ALL_TRUCKS = /\b(?:zote|yote|all|every|each|kila)\b/i;

/**
 * "Twiga Tiles wanauliza invoice ngapi hazijalipwa": a customer asks about his own, and so does "Juma wa Twiga Tiles". Of
 * the trucks in a town, he means those with his loads.
 */
export function ofWhoeverAsks(asked: Told & { readonly words: string }, told: Told): string {
  const isOfLoads =
    isOnlyOfTowns(asked) && ON_ROAD.some((said) => asked.says.has(said)) && !ALL_TRUCKS.test(asked.words);
  if ((countNamed(asked) > 0 && !isOfLoads) || IS_OURS.test(asked.words)) return asked.words;
  const firms = told.names.filter((name) => (isOfLoads ? isCustomer(name) : isFirm(name) || isOfPlace(name)));
  const isOfRecord = !isOfLoads && told.plates.length + told.numbers.length > 0;
  const subject = subjectOf(isOfRecord ? told : { ...told, names: firms, plates: [], numbers: [] });
  return subject ? `${subject}, ${asked.words}` : asked.words;
}

/** "On that invoice", "hapo", "there": it is asked of what was named before it. */
const POINTS_AT_THING = new RegExp(
  wrapped`
    \s*(?<!\p{L})(?:(?:on|for|of|kwenye|ya|wa|la)\s+)?(?:
      (?:that|this|the same)\s+(?:one|invoice|order)|(?:invoice|ankara|order|oda)\s+(?:hiyo|hii|ile)|
      (?:hiyo|hii|ile)\s+(?:invoice|ankara|order|oda)|hapo|there|[lyzw]enyewe|itself
    )(?!\p{L})
  `,
  'iu',
);
/** "Wanadaiwa ngapi?" speaks of people. */
export const OF_PEOPLE = /(?<!\p{L})(?:(?:ha)?wa(?:na|me|li|ta|ja)\p{L}+|they|them|their|[ywzl]ao|kwao|nao)(?!\p{L})/iu;

const HAVE_NUMBERS: readonly Meaning[] = ['invoices', 'orders', 'trips', 'requests'];
/** "Hawajaona invoice yao ya mwisho. Ni namba gani hiyo?": the number of that invoice, and not of a phone. */
export const asksItsNumber = ({ says }: Pick<ReadRequest, 'says'>, asked: string) =>
  HAVE_NUMBERS.some((thing) => says.has(thing)) &&
  /^\W*(?:ni namba (?:gani|ipi)|(?:what|which) number)(?!\p{L})/iu.test(asked);

/** The one record that a tale has named, whoever else it speaks of: an invoice, else a truck. */
function recordOf({ plates, numbers }: Told): string | undefined {
  const [record, another] = new Set(numbers.length > 0 ? numbers : plates);
  return another ? undefined : record;
}

/** "… HL-0337. Imebaki kiasi gani?": a question without a name, with the one that was told before it; null where it needs none. */
export function ofThingTold(asked: ReadRequest, told: ReadRequest): string | null {
  const isNamed = countNamed(asked) > 0;
  const points = asked.pointsBack || POINTS_AT_THING.test(asked.words);
  const isOfPeople = OF_PEOPLE.test(asked.words.replace(POINTS_AT_THING, '')) && !POINTS_AT_THING.test(asked.words);
  const thing = (isOfPeople ? undefined : recordOf(told)) ?? subjectOf(told);
  // "Invoice zote za Septemba wamelipa, kuna iliyobaki?" asks only of these.
  const isOfSome = told.periods.length > 0 && PAYABLE.some((each) => told.says.has(each));
  return thing && points && !isNamed && !isOfSome && !asksItsNumber(told, asked.words)
    ? `${thing}, ${asked.words.replace(POINTS_AT_THING, '')}`
    : null;
}

const LOAD_OF =
  /(?<!\p{L})(?:mzigo|shehena|load|cargo)\s+(?:[wy](?:ake|ao)\s+)?(?:(?:[wy]a|to|for|kwenda)\s+)+(?<town>\p{L}+)/iu;

/** "Mzigo wake wa Mwanza umechelewa, gari lake limefika wapi?": of somebody's trucks, the one with that load. */
function withLoadTold(subject: string | undefined, { says }: Told, { words = '' }: Told): string | undefined {
  const { town = '' } = LOAD_OF.exec(words)?.groups ?? {};
  const isOfLoad = ON_ROAD.some((said) => says.has(said)) && isTown(town);
  return subject && isOfLoad ? `${subject} ya ${town}` : subject;
}

/** A question with the name that only its tale has, where it says "he" or "there"; null where it points at nothing. */
export function withNameTold(asked: Told & { readonly words: string }, told: Told): string | null {
  const isNamed = countNamed(asked) > 0;
  const [plate, another] = told.plates;
  const ofTruck = isNamed || another ? null : withName(asked.words, plate, FOR_A_TRUCK);
  const isOfTruck = ofTruck !== null || (asked.plates.length > 0 && asked.names.length === 0);
  const party = isOfTruck ? subjectOf({ ...told, plates: [], numbers: [] }) : undefined;
  const ofBoth = withName(ofTruck ?? asked.words, party, FOR_ITS_CUSTOMER);
  // "Twiga Tiles wanauliza mzigo wao wa Ndola": the town is named, and not whose it is.
  const isOnlyOfTown = isOnlyOfTowns(asked);
  const subject = isOnlyOfTown
    ? subjectOf({ ...told, names: told.names.filter(isFirm), plates: [], numbers: [] })
    : withLoadTold(subjectOf(told), asked, told);
  const ofSubject = ofBoth ?? ofTruck ?? (isNamed && !isOnlyOfTown ? null : withName(asked.words, subject, FOR_A_NAME));
  // "He got little diesel this trip. How many litres did he get?"
  const isOfTrip = told.says.has('thisTrip') && !asked.says.has('thisTrip') && [...asked.says].some(isMeasure);
  if (ofSubject && isOfTrip) return `${ofSubject.replace(/\W+$/, '')} safari hii`;
  return ofSubject ?? (asked.names.some(isOfPlace) ? null : withName(asked.words, placeOf(told), FOR_A_PLACE));
}
