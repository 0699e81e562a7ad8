import type { CompanyName } from '@/records/matching/mentions';
import { isPlace } from '../placeRoles';
import type { ReadRequest } from '../readRequest';

type Told = Pick<ReadRequest, 'says' | 'names' | 'plates' | 'numbers'>;

/** Who works here speaks of others. */
export const isStaff = ({ meant }: Told['names'][number]) => meant.some(({ kind }) => kind === 'employee');

/** The one of whom a tale speaks. Staff only tell it, where it speaks of somebody else. */
function subjectOf({ says, names, plates, numbers }: Told): string | undefined {
  const isOfOthers = plates.length + numbers.length > 0 || !names.every(isStaff);
  const spokenOf = names.filter(
    (name) => !(isOfOthers && isStaff(name)) && !name.meant.some(({ kind }) => isPlace(kind)),
  );
  const people = spokenOf.flatMap(({ meant }) => meant.slice(0, 1));
  const isSure = spokenOf.every(({ meant }) => meant.every(({ name }: CompanyName) => name === meant[0]?.name));
  // "Dereva wa T 103 DNG" is he, and not his truck.
  const trucks = plates.map((plate) => (says.has('drivers') ? `dereva wa ${plate}` : plate));
  const all = [...new Set([...people.map(({ name }) => name), ...trucks, ...numbers])];
  return all.length === 1 && isSure ? all[0] : undefined;
}

function placeOf({ names }: Told): string | undefined {
  const places = names.flatMap(({ meant }) => meant.filter(({ kind }) => isPlace(kind)));
  const [place, ...others] = new Set(places.map(({ name }) => name));
  return others.length === 0 ? place : undefined;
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
  [/^\W*(?=(?:a|wa)(?:li|me|na|ta)[a-z]{3,})/i, (subject) => `${subject} `],
  // "Emmanuel needs to call the driver of T 726 DLK, what's the phone number?"
  [/\b(phone number|namba (?:ya|za) simu)(?=\W*$)/i, (subject) => `$1 ya ${subject}`],
];
/** "Gharama za safari hiyo", "mwenye gari hilo" */
const FOR_A_TRUCK: readonly Form[] = [
  [/\b(?:safari|trip) (?:hiyo|hii)\b|\b(?:that|this) trip\b/i, (plate) => `safari hii ya ${plate}`],
  [/\b(?:gari|lori) (?:hilo|hiyo)\b|\b(?:that|the) truck\b/i, (plate) => `gari ${plate}`],
];
/** "Magari yaliyo huko", "trucks on a trip there" */
const FOR_A_PLACE: readonly Form[] = [
  [/\bon (?:an? |their )?(?:trips?|way) there\b/i, (place) => `on a trip to ${place}`],
  [/\bthere\b(?=\W*(?:$|[,.?!]|(?:right )?now\b|today\b|already\b|at the moment\b))/i, (place) => `in ${place}`],
  [/\b(?:huko|kule|pale)(?: kwao)?\b|\b(?:mji|mkoa) (?:huo|huu|ule)\b/i, (place) => place],
];

/** "Mteja ambaye ofisi yake …", "all of them": the question itself says who they are. */
const SAYS_WHOSE =
  /\b(?:amba(?:ye|o)|\p{L}+ who|whose)\b[^,.;]*$|\b(?:(?:all|both|each|any|some|which) of|kati|mmoja)\s*$/iu;

function withName(asked: string, named: string | undefined, forms: readonly Form[]): string | null {
  const [written, name] = forms.find(([form]) => form.test(asked)) ?? [];
  const isTold = written !== undefined && !SAYS_WHOSE.test(asked.slice(0, asked.search(written)));
  return named && isTold && name ? asked.replace(written, name(named)) : null;
}

const FIRMS = ['customer', 'supplier'];
/** "Account number yetu", "our dollar account", "tumetumia ngapi": whoever asks for it, it is the company's. */
const IS_OURS =
  /\b(?:[ywzl]etu|vyetu|tuna|our|tu(?:me|li|na)(?:tumi|nunu)\w+|we(?: have|['’]ve)? spent|have we spent)\b/i;

/** "Twiga Tiles wanauliza invoice ngapi hazijalipwa": a customer asks about his own. */
export function ofWhoeverAsks(asked: string, told: Told): string {
  const isOfFirm = told.names.some(({ meant }) => meant.every(({ kind }) => FIRMS.includes(kind)));
  const subject = isOfFirm || told.plates.length + told.numbers.length > 0 ? subjectOf(told) : undefined;
  return subject && !IS_OURS.test(asked) ? `${subject}, ${asked}` : asked;
}

const isOfPlace = ({ meant }: Told['names'][number]) => meant.some(({ kind }) => isPlace(kind));

/** A question with the name that only its tale has, where it says "he" or "there"; null where it points at nothing. */
export function withNameTold(asked: Told & { readonly words: string }, told: Told): string | null {
  const isNamed = asked.names.length + asked.plates.length + asked.numbers.length > 0;
  const [plate, another] = told.plates;
  const ofTruck = isNamed || another ? null : withName(asked.words, plate, FOR_A_TRUCK);
  const ofSubject = ofTruck ?? (isNamed ? null : withName(asked.words, subjectOf(told), FOR_A_NAME));
  return ofSubject ?? (asked.names.some(isOfPlace) ? null : withName(asked.words, placeOf(told), FOR_A_PLACE));
}
