import type { KnownName, Mention } from '@/records/matching/mentions';

import { beginsWithCommand, beginsWithVerb } from '../language/commandWords';
import { turnsRound } from '../reading/wordAccount';
import { type Found, findAnswer } from './findAnswer';
import type { Meaning } from './meanings';
import { isPlace } from './placeRoles';
import { withOpenAsState } from './readMessage';
import { type ReadRequest, readRequest } from './readRequest';

export interface StoryQuestion {
  readonly found: Found;
  readonly read: ReadRequest;
}

const CLAUSES =
  /[,.;:!?—–]\s+|\s-\s|\s(?=(?:je|naomba|hebu|lakini|(?:n|an|wan)ataka kujua|(?:a|wa)nauliza|ninachotaka|please|can you)\b)/i;
/** Without one of these, a few words behind a story only end it. */
const ASKS: readonly Meaning[] = ['count', 'amount', 'which', 'who', 'where', 'when', 'howLong'];
/** They say who somebody is. */
export const LABELS: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'drivers'];
const THINGS: readonly Meaning[] = ['trips', 'trucks'];
/** What is open now is so, whatever month was spoken of. */
const STANDS_NOW: readonly Meaning[] = ['unpaid', 'owed', 'owing', 'debt', 'balance', 'where', 'isOpen', 'underWay'];
const SHORTEST_STORY = 10;

const REFINES: readonly Meaning[] = ['most', 'least', 'longest', 'last', 'when', 'each', 'money'];

/** They say what is wanted of a subject, and are none. */
export const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'mail', 'whatsapp', 'file'];

const readClause = (words: string, known: readonly KnownName[]) => withOpenAsState(readRequest(words, known));
const isNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length > 0;
const isQuestion = ({ says, left }: ReadRequest) =>
  left.length === 0 && [...says].some((said) => !NO_SUBJECT.includes(said) && !REFINES.includes(said));
/** "…, jumla yake, na ya zamani zaidi ni ya lini": the answer tells it along. */
const refines = (part: ReadRequest) =>
  part.left.length === 0 && !isNamed(part) && part.periods.length === 0 && !isQuestion(part);
export const asks = ({ says, words }: ReadRequest) =>
  ASKS.some((said) => says.has(said)) || words.includes('?') || beginsWithVerb(words);

/** "Boss ananiuliza hapa": of no record, of nobody, and of no day. */
function saysNothing(read: ReadRequest): boolean {
  const { says, periods, left } = read;
  return (
    !isNamed(read) &&
    periods.length === 0 &&
    !left.some((word) => /\d/.test(word) || turnsRound(word)) &&
    [...says].every((said) => said === 'that')
  );
}

/** "Umeme na maji ya ofisi": the unknown words are what is asked about, and no tale. */
const OF_WHAT = /^\W*(?:[ywzl]a|cha|vya|of)\b/i;

/** "Dereva kapiga simu kasema tairi imepasuka gari iko wapi": the question begins behind what only tells. */
function withoutTale(clause: string, known: readonly KnownName[], story: ReadRequest): readonly ReadRequest[] {
  const whole = readClause(clause, known);
  const told = Math.max(0, ...whole.left.map((word) => clause.toLowerCase().lastIndexOf(word) + word.length));
  const starts = [...clause.matchAll(/\S+/g)].map(({ index }) => index).filter((index) => index > told);
  const isAsked =
    clause
      .trim()
      .toLowerCase()
      .startsWith(whole.left[0] ?? ' ') && OF_WHAT.test(clause.slice(told));
  const isTale = told > 0 && !isAsked;
  for (const start of isTale ? starts : []) {
    const between = readClause(clause.slice(told, start), known);
    // What is named on the way may choose among the records.
    if (isNamed(between) || between.periods.length > 0 || turnsRound(between.words)) break;
    const [tale, rest] = [readClause(clause.slice(0, start), known), readClause(clause.slice(start), known)];
    if (isQuestion(rest) && asks(rest) && !asks(tale) && answerFor(rest, story)) return [tale, rest];
  }
  return [whole];
}

/** "Nimeambiwa kwamba …": what somebody has heard is a tale, though every word of it is known. */
export const IS_TOLD =
  /\b(?:(?:a|wa)na(?:taka kujua|uliza)|\w{2,}ambi(?:a|wa)|\w*(?:me|na|ka)sema|\w{2,}sikia|told|says|said|heard)\b/i;

/** People tell at length what happened before they ask, or why: the clause that asks something is the question. */
export function questionInStory(read: ReadRequest, known: readonly KnownName[]): StoryQuestion | null {
  const { words } = read;
  if (read.left.length === 0 && !IS_TOLD.test(words)) return null;
  const isLong = words.split(/\s+/).length >= SHORTEST_STORY && !beginsWithCommand(words);
  const clauses = words.split(CLAUSES);
  const parts = clauses.flatMap((clause) => (isLong ? withoutTale(clause, known, read) : readClause(clause, known)));
  const at = parts.findLastIndex(isQuestion);
  const clause = parts[at];
  // What is told behind the question may change it, unless it says nothing of the records.
  const isWhole = parts.slice(at + 1).every((part) => saysNothing(part) || refines(part));
  if (!clause || parts.length < 2 || !isWhole || (at === 0 && !parts.slice(1).every(saysNothing))) return null;
  if (!isLong && !parts.every((part) => part === clause || saysNothing(part))) return null;
  return (
    answerFor(clause, read) ??
    (isLong && !clause.pointsBack ? answerFor(clause, { ...read, names: [], plates: [] }) : null)
  );
}

/** "I meet the Lubumbashi agent, which trucks are on their way up there?" */
const asDestination = (mention: Mention): Mention => ({
  ...mention,
  meant: mention.meant.map((name) => (name.kind === 'place' ? { ...name, kind: 'destination' } : name)),
});

const NUMBERED: readonly Meaning[] = ['invoices', 'orders', 'trips', 'requests'];
const REACHES = /\b(?:simu|phone|e-?mail|contacts?|mawasiliano)\b/i;

const THAT_DAY = /\b(?:siku|tarehe) (?:hiyo|ile)\b|\bthat day\b/i;

/** The question, about whomever the whole story named where it names nobody itself. */
function answerFor(clause: ReadRequest, { says: told, names, plates, periods }: ReadRequest): StoryQuestion | null {
  const isOfStory = !isNamed(clause);
  // Something happened on a day; a month is what is asked about.
  const isOfNow = clause.periods.length > 0 || STANDS_NOW.some((said) => clause.says.has(said));
  const isOfThatDay = THAT_DAY.test(clause.words);
  const days = isOfNow ? clause.periods : periods.filter(({ from, to }) => isOfThatDay || from !== to);
  const sure = names.filter(({ meant }) => meant.every(({ name }) => name === meant[0]?.name));
  const people = sure.filter(({ meant }) => !meant.every(({ kind }) => isPlace(kind)));
  const goesThere = (['underWay', 'goingTo'] as const).some((said) => clause.says.has(said));
  const known = people.length > 0 ? people : goesThere ? sure.map(asDestination) : sure;
  // "Ililipwa au bado?" is about something that the story names, and that nobody here knows.
  if (clause.pointsBack && isOfStory && known.length + plates.length === 0) return null;
  const own = { ...clause, periods: days, ...(isOfStory && { names: plates.length > 0 ? [] : known, plates }) };
  // "Yule dereva Frank Makame …" told already who he is, and "kuna mzigo …" what is somewhere.
  const labels = isOfStory && plates.length === 0 ? LABELS : [];
  const things = [...clause.says].every((said) => said === 'where') ? THINGS : [];
  const says = new Set([...own.says, ...[...labels, ...things].filter((said) => told.has(said))]);
  says.delete('that');
  // "…, namba yake ni ipi?" of an invoice is no phone number.
  if (says.has('contact') && NUMBERED.some((said) => told.has(said)) && !REACHES.test(clause.words)) return null;
  const found = findAnswer({ ...own, says });
  return found && { found, read: own };
}
