import { readVerb, type Verb, type VerbRoot } from '@/assistant/language/swahiliVerbs';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { OF_TOWN } from '@/assistant/reading/names/toldTown';
import { turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { textWords } from '@/records/matching/mentions';
import { applyPositionStatus, type POSITION_STATUSES } from '@/ui/fleet/positionStatus';
import { isTown } from '../answers/logistics/places';
import { isToday } from '../answers/reading/days';
import { beginsWithVerb } from '../language/commandWords';
import { anywhere, atStart, wholly } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import type { Meaning } from '../requests/meanings';
import { type ReadRequest, readRequest } from '../requests/readRequest';

/** What a truck does at a town. */
type Deed = 'leaves' | 'crosses' | 'is there' | 'loads' | 'has loaded' | 'offloads' | 'has offloaded';

const OF_VERBS: Readonly<Partial<Record<VerbRoot, Deed>>> = {
  tok: 'leaves',
  ach: 'leaves',
  vuk: 'crosses',
  pit: 'crosses',
  fik: 'is there',
  ingi: 'is there',
  lal: 'is there',
  simam: 'is there',
  subiri: 'is there',
  rudi: 'is there',
  paki: 'loads',
  shush: 'offloads',
};
const WORDS: readonly (readonly [Deed, RegExp])[] = [
  ['leaves', wholly('left, departed, departs, departure, leaving, departing')],
  ['crosses', wholly('crossed, passed, cleared, crossing, crosses')],
  [
    'is there',
    wholly(
      'arrived, reached, arrival, arrive, arrives, entered, parked, waiting, yuko, yupo, iko, ipo, liko, lipo, wako, wapo, ' +
        'ilipo, lilipo, alipo, iliko, liliko, aliko',
    ),
  ],
  ['loads', wholly('loading')],
  ['has loaded', wholly('loaded')],
  ['offloads', wholly('offloading, unloading, discharging, offload')],
  ['has offloaded', wholly('offloaded, unloaded, discharged')],
];
/** The form for positions has no word for a truck that has loaded. */
const STATUSES: Readonly<Partial<Record<Deed, (typeof POSITION_STATUSES)[number]>>> = {
  leaves: 'Moving',
  crosses: 'Moving',
  loads: 'Loading',
  offloads: 'Offloading',
  'has offloaded': 'Offloaded',
};
const DONE: Readonly<Partial<Record<Deed, Deed>>> = { loads: 'has loaded', offloads: 'has offloaded' };

/** "Ameanza kushusha", "limefanikiwa kuvuka", but not "anasubiri kushusha". */
const DOES_IT = /(?:anza|endelea|fanikiwa|weza)$/;
const HAS_DONE_IT = /(?:maliza|^finished|^done|^completed)$/;
/** "Iliyofika Ndola", "trips that left Mbeya" choose, and tell nothing. */
const CHOOSES = /^(?:a|wa|i|zi|li|ya|u)(?:li|na|me)(?:y[oe]|zo|lo|ko|po|mo)/;
const BEFORE_CHOICE = wholly('that, which, who');

const hasNotHappened = ({ isNegative, isToCome, isSupposed, isWish }: Verb) =>
  isNegative || isToCome || isSupposed || isWish;

/** What a word says that the truck does; "not" where it says that this hasn't happened. */
function deedOf(word: string, before: string): Deed | 'not' | null {
  const [named] = WORDS.find(([, form]) => form.test(word)) ?? [];
  if (named && BEFORE_CHOICE.test(before)) return 'not';
  if (named) return before === 'to' ? null : HAS_DONE_IT.test(before) ? (DONE[named] ?? named) : named;
  const verb = readVerb(word);
  const deed = verb && OF_VERBS[verb.root];
  if (!verb || !deed) return null;
  if (word.startsWith('ku'))
    return HAS_DONE_IT.test(before) ? (DONE[deed] ?? deed) : DOES_IT.test(before) ? deed : null;
  // "Dakika mbili zilizopita"
  if (CHOOSES.test(word)) return verb.root === 'pit' ? null : 'not';
  if (hasNotHappened(verb)) return 'not';
  return verb.isDone ? (DONE[deed] ?? deed) : verb.root === 'rudi' ? null : deed;
}

const GOES_TO = wholly('kwenda, kuelekea, elekea, anaelekea, inaelekea, linaelekea, to, towards, for');
const COMES_FROM = wholly('kutoka, toka, from');
const IS_POSITION = wholly('position, location');
const AT_TOWN = [
  String.raw`(?:is|are|now|still|log|mark|put|post|record|enter|update)(?:\s\S+){0,2}\s(?:at|in)(?: the)?`,
  String.raw`(?:status|position|location|hali)(?:\s\S+){0,3}\s(?:iwe|kuwa)`,
  '(?:update|andika|weka|post|record) gari',
];
/** "He is now in Dodoma", "log it at the border", "status iwe mpakani", but not "the customer in Ndola" */
const IS_AT = new RegExp(String.raw`(?:^|\s)(?:${AT_TOWN.join('|')})(?:\s(?:border|boda|mpakani))?$`);
/** "Iko njiani" says of no town that it is there. */
const IS_NOWHERE = /^(?:yu|i|li)[kp]o (?:njiani|safarini|barabarani|salama|salaam|sawa|vizuri)$/;

const BEGUN_OR_ENDED = /(?:anza|maliza|^started|^begun|^finished)$/;

/** "Ameanza kushusha mzigo sasa hivi" names no town: it does so where it stands. */
export function worksWhereItStands(words: string): boolean {
  const plain = textWords(words).map(({ word }) => word);
  const works = plain.some((word, at) => {
    const [before = ''] = plain.slice(at - 1, at);
    const deed = BEGUN_OR_ENDED.test(before) ? deedOf(word, before) : null;
    return deed !== null && deed !== 'not' && STATUSES[deed] !== undefined;
  });
  const [plate] = platePlacesIn(words);
  const read = readRequest(plate ? `${words.slice(0, plate.from)}gari${words.slice(plate.to)}` : words);
  // What it did yesterday, it may have done elsewhere.
  return works && read.periods.every(isToday) && !plain.some((word) => isTown(word)) && isOnlyReport(read);
}

interface Place {
  readonly place: string;
  readonly deeds: readonly Deed[];
}

/** How many of the words name a town at their beginning. */
const townAt = (words: readonly string[]) => [3, 2, 1].find((count) => isTown(words.slice(0, count).join(' '))) ?? 0;

/** Each town with what is told between the one before it and itself; behind the last one, too. */
function placesIn(said: string): readonly Place[] | null {
  const words = textWords(said);
  const plain = words.map(({ word }) => word);
  const places: { readonly place: string; readonly deeds: Deed[] }[] = [];
  let deeds: Deed[] = [];
  let end = 0;
  for (const [at, word] of plain.entries()) {
    if (at < end || IS_NOWHERE.test(plain.slice(at, at + 2).join(' '))) continue;
    const before = plain[at - 1] ?? '';
    const deed = deedOf(word, before);
    if (deed === 'not') return null;
    if (deed) deeds.push(deed);
    const length = townAt(plain.slice(at));
    if (length === 0 || GOES_TO.test(before)) continue;
    const behind = plain.slice(at + length).findIndex((each) => !OF_TOWN.test(each));
    end = behind < 0 ? plain.length : at + length + behind;
    const isAt = deeds.length === 0 && IS_AT.test(plain.slice(0, at).join(' '));
    if (IS_POSITION.test(before) || isAt) deeds.push('is there');
    // "Inarudi kutoka Lubumbashi" doesn't tell where it is, "limeanza safari kutoka Lubumbashi" does.
    if (COMES_FROM.test(before) && BEGINS.test(said)) deeds.push('leaves');
    places.push({ place: said.slice(words[at]?.from, words[end - 1]?.to), deeds });
    deeds = [];
  }
  places.at(-1)?.deeds.push(...deeds);
  return places;
}

const BEGINS = /(?:anza|started|began)\b/i;
const GONE: readonly Deed[] = ['leaves', 'crosses'];

/** The last town that it has reached. One that it has only left or passed counts while no other follows. */
function whereItIs(places: readonly Place[]): Place | undefined {
  const reached = places.findLast(({ deeds }) => deeds.some((deed) => !GONE.includes(deed)));
  const last = places.at(-1);
  return reached ?? (last?.deeds.length ? last : undefined);
}

/** "Ameanza safari, yuko Chalinze": what it did before it got there is over. */
function statusOf(deeds: readonly Deed[]) {
  const at = deeds.findLastIndex((deed) => STATUSES[deed]);
  const deed = deeds[at];
  return deed && !(GONE.includes(deed) && deeds.includes('is there', at)) ? STATUSES[deed] : undefined;
}

/** What may be told of a truck beside its place. Whoever speaks of anything else wants something else. */
const OF_ROAD: ReadonlySet<Meaning> = new Set<Meaning>([
  ...(['trips', 'trucks', 'drivers', 'customers', 'suppliers', 'cargo', 'contact', 'call', 'office', 'yard'] as const),
  ...(['arrived', 'atBorder', 'crossed', 'wentOut', 'passed', 'returning', 'comingFrom', 'goingTo', 'began'] as const),
  ...(['loading', 'loaded', 'offloading', 'offloaded', 'notOffloaded', 'waiting', 'standing', 'underWay'] as const),
  ...(['that', 'where', 'report', 'records', 'received', 'last', 'closed', 'isOpen'] as const),
  // "Has left", "has cleared", "wanapakua", "namba moja".
  ...(['balance', 'paid', 'file', 'amount'] as const),
]);
const ASKS = atStart('is, was, are, has, did, does');
const SINCE = anywhere('since, tangu, until, after, before, baada, kabla, when, if');
const NOTES_IT = atStart(
  'sasisha, update, weka, post, rekodi, record, andika, badilisha, rekebisha, edit, change, hifadhi, save, log, mark, put, ' +
    'set, enter, note',
);
const POLITELY = atStart('please, kindly, tafadhali, naomba, hebu, basi');
const CLAUSES = /[,.;:]\s+/;
const LEAST_MONEY = 1000;

const OTHER_WISHES: readonly VerbRoot[] = ['fung', 'fungu', 'tum', 'let', 'pa', 'to', 'lip', 'tengenez', 'onyesh'];

/** "Funga safari yake": whoever wants something done with it, too, wants more than a position. */
function ordersOther(clause: string): boolean {
  const order = clause.replace(POLITELY, '').trim();
  const [{ word = '' } = {}] = textWords(order);
  const verb = readVerb(word);
  const isOtherWish = verb?.isWish === true && OTHER_WISHES.includes(verb.root);
  return isOtherWish || (beginsWithVerb(order) && !NOTES_IT.test(word));
}

/** "Breki zinashika" is told beside a place, and is none of the road. */
export const tellsOther = (clause: string): boolean => [...readRequest(clause).says].some((said) => !OF_ROAD.has(said));

function isOnlyReport({ words: said, says }: ReadRequest): boolean {
  const asks = [hasQuestionWord, turnsRound].some((test) => test(said)) || SINCE.test(said);
  const isOfMoney = readNamedAmounts(said).some(({ value }) => value === null || value >= LEAST_MONEY);
  const isOfRoad = [...says].every((each) => OF_ROAD.has(each));
  return !asks && !isOfMoney && isOfRoad && !said.split(CLAUSES).some(ordersOther);
}

/**
 * "Dereva wa T 125 DEF kapiga simu, anasema anashusha Ndola": where the one truck of a message is and what it does there,
 * in whatever order that is told.
 */
export function deedsTold(words: string): { readonly place: string; readonly isDoing: boolean } | null {
  const [plate, another] = platePlacesIn(words);
  if (!plate || another || ASKS.test(words.trim())) return null;
  const read = readRequest(`${words.slice(0, plate.from)}gari${words.slice(plate.to)}`);
  const told = isOnlyReport(read) ? whereItIs(placesIn(read.words) ?? []) : undefined;
  if (!told) return null;
  const status = statusOf(told.deeds);
  return { place: status ? applyPositionStatus(told.place, status) : told.place, isDoing: status !== undefined };
}
