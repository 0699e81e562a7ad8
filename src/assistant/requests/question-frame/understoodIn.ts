import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { isOfNow } from '@/assistant/requests/reader/askedDays';
import { isOfUnnamedRecord, isOfUnnamedThing } from '@/assistant/requests/reader/unnamedSubject';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import { isMeasure, mentionsOf } from '../talkBefore';
import { listsThings } from './asksTwice';
import { isNotAsked } from './clauses';
import { ASKING } from './heeding';
import { asksWhatIsOwedFor, heldFor, OF_COMPANY, standsAlone } from './standsAlone';
import { askedOfStory, asToldOf, isTold, type Story } from './story';

/** A question of a message that was understood, and what speaks against it. */
export interface Asked {
  readonly read: ReadRequest;
  readonly doubt: number;
  /** What its answer is told from. */
  readonly topic?: string;
  /** Whom its answer took for those whom it names. */
  readonly taken?: AskedBefore['names'];
}

export type Understand<Question> = (read: ReadRequest, before: AskedBefore | undefined) => Question | null;

/** A question of a message, and what it costs to take it so. */
interface Understood<Question> {
  readonly found: Question;
  readonly cost: number;
}

/** Understands a question of a message by what was told in it, and by what was asked before. */
export type UnderstandIn<Question> = (
  read: ReadRequest,
  story: Story,
  known: AskedBefore | undefined,
) => Understood<Question> | null;

/** "Where is T 619 DKW, and has Safina paid for that trip?": the trip is that truck's, whoever else is named. */
const ofTripOf = (known: AskedBefore | undefined, read: ReadRequest): ReadRequest =>
  read.says.has('thisTrip') && read.plates.length === 0 && known?.plates.length === 1
    ? { ...read, plates: known.plates }
    : read;

/** "Nimeongea na Twiga, wanadaiwa ngapi?" */
const FROM_STORY = 0.2;

/** "Invoice ngapi, malipo ngapi leo?": both of them. */
function timeAtEnd(words: string): readonly Period[] {
  const [time, another] = periodPlacesIn(words);
  return time && !another && !/[\p{L}\d]/u.test(words.slice(time.to)) ? [time.period] : [];
}

const DEEDS: readonly Meaning[] = [
  ...(['invoices', 'orders', 'made', 'received', 'paidOut', 'payments', 'expenses', 'income', 'profit'] as const),
  ...(['trips', 'began'] as const),
  ...COST_TYPES,
];
const OF_TRIPS: readonly Meaning[] = ['closed', 'wentOut', 'arrived'];
const isOfDeeds = ({ says }: ReadRequest) =>
  [...says].every(
    (said) => DEEDS.includes(said) || ASKING.includes(said) || (says.has('trips') && OF_TRIPS.includes(said)),
  );

/** "… na diesel ambayo bado hatujawalipa" */
const NOT_PAID_THEM = /\bhatuja(?:wa|m)lipa\b/i;

const HEADING = /^[^:;,.?!]+(?=:\s)/;

/** "Petty cash Tunduma: salio, na matumizi ya jana": what stands behind the colon is all of the one before it. */
function isHeading(words: string, { names: [only, another] }: AskedBefore): boolean {
  const heading = HEADING.exec(words)?.[0].toLowerCase().split(/\s+/) ?? [];
  const called = only?.name.toLowerCase().split(/\s+/) ?? [];
  return !another && called.some((word) => heading.includes(word));
}

/** "… na anafanya kazi ya nani?": whoever was named before it does so. */
const SOMEBODY_DOES = /^\W*(?:na|and|pia)?\s*(?:a|yu)(?:na|li|me|mesha|ta|[kp]o)\p{L}*(?!\p{L})/iu;

/** "… na ni magari gani walitengeneza?": people did it, and no trucks. */
const THEY_DID = /(?<!\p{L})wa(?:li|me(?:sha)?)(?!lip|tok|fik)\p{L}{4,}(?!\p{L})/iu;
const PEOPLE: readonly Meaning[] = ['who', 'customers', 'suppliers', 'owners', 'drivers', 'staff'];
const isOfThoseNamed = (read: ReadRequest, { names }: AskedBefore) =>
  names.length > 0 && !isTold(read) && THEY_DID.test(read.words) && !PEOPLE.some((said) => read.says.has(said));

/** "HARBO CARRIERS na QIM, nani kafanya safari nyingi, na mapato yao?": that of both */
const THEIRS = /(?<!\p{L})(?:[ywzl]ao|their)(?!\p{L})/iu;
const RANKED: readonly Meaning[] = ['companies', 'trucks', 'customers', 'most', 'least'];

/** "Which companies had the most trips, and their income?": that of each of them, in such an order, too. */
function ofAllRanked(read: ReadRequest, known: AskedBefore): ReadRequest {
  const ranked = RANKED.filter((said) => known.says.includes(said));
  return ranked.length > 1 && !isTold(known) && !isTold(read) && THEIRS.test(read.words)
    ? { ...read, says: new Set([...read.says, ...ranked].filter((said) => said !== 'that')), pointsBack: false }
    : read;
}

/** A message, and what its questions may go on with. */
interface Around {
  readonly words: string;
  /** Asked before this message. */
  readonly before: AskedBefore | undefined;
  /** "Invoices and payments of Twiga Tiles": whoever is named at the end has all that is listed. */
  readonly listedOf: ReadRequest | undefined;
}

/**
 * How the questions of a message are understood: where one names nobody, with whom the message has told before it, or
 * with those of the question before it.
 */
export function understoodIn<Question extends Asked>(
  { words, before, listedOf }: Around,
  understand: Understand<Question>,
): UnderstandIn<Question> {
  const atEnd = timeAtEnd(words);
  // "Kopa Ridge invoice na malipo oktoba": whoever is named has both in that month.
  const areBoth = listsThings(words);

  /**
   * "T 321 DVG imeingiza ngapi, na gharama za safari tangu Septemba": what was spent or earned is that truck's, too, and
   * "Twiga invoice na malipo" are both theirs.
   */
  function ofSameOne(read: ReadRequest, known: AskedBefore): Question | null {
    const { plates } = known;
    const isOfTruck =
      plates.length === 1 && [...read.says].some(isMeasure) && !OF_COMPANY.some((said) => read.says.has(said));
    // "Hii safari inaingiza ngapi, na imekula ngapi?"
    const says = known.says.includes('thisTrip') ? new Set([...read.says, 'thisTrip' as const]) : read.says;
    const isOfThem =
      areBoth ||
      isHeading(words, known) ||
      isOfThoseNamed(read, known) ||
      (THEIRS.test(read.words) && known.names.length > 1) ||
      (known.names.length > 0 && (NOT_PAID_THEM.test(read.words) || asksWhatIsOwedFor(read, known)));
    const names = isOfThem ? mentionsOf(known) : read.names;
    return isOfTruck || isOfThem ? understand({ ...read, says, names, plates, pointsBack: false }, undefined) : null;
  }

  /** "Grace is writing to Twiga Tiles, and needs the invoices that are open for them": who writes is none of them. */
  function understandWithoutStaff(whole: ReadRequest): Question | null {
    const names = whole.names.filter(({ meant }) => !meant.every(({ kind }) => kind === 'employee'));
    const hasBoth = names.length > 0 && names.length < whole.names.length;
    return hasBoth ? understand({ ...whole, names }, undefined) : null;
  }

  /** "Muhtasari wa Oktoba: invoice ngapi, malipo ngapi na gharama ngapi": each of them is asked of that month. */
  function daysFor(read: ReadRequest, told: readonly Period[]): readonly Period[] {
    if (told.length > 0) return told;
    return isOfDeeds(read) && (areBoth || !isTold(read)) ? atEnd : [];
  }

  /** "Compare this week with last week: how much did we invoice, and how much did we spend?" compares both. */
  function inDays(read: ReadRequest, days: readonly Period[], known?: AskedBefore): Question | null {
    if (read.periods.length > 0 || days.length === 0) return null;
    const says = days.length > 1 ? new Set([...read.says, 'compare' as const]) : read.says;
    return understand({ ...read, says, periods: days, comparesTimes: days.length > 1 }, known);
  }

  /** "T 229 DFC liliingiza ngapi Septemba, likatumia ngapi?": whoever was named holds for all that is asked. */
  function understandBehind(
    read: ReadRequest,
    known: AskedBefore | undefined,
    days: readonly Period[],
  ): Question | null {
    if (known && isTold(known) && !isTold(read)) {
      const ofKnown = ofSameOne(read, known) ?? understand(read, known);
      if (ofKnown && isTold(ofKnown.read)) return inDays({ ...ofKnown.read, pointsBack: false }, days) ?? ofKnown;
      if (SOMEBODY_DOES.test(read.words)) return null;
    }
    const whole = known ? ofAllRanked(read, known) : read;
    const told = whole === read ? known : undefined;
    return inDays(whole, days, told) ?? understand(whole, told);
  }

  /** "… na Petty cash Tunduma ina kiasi gani?": nothing that was asked before it in the message limits it. */
  function understandAlone(read: ReadRequest, last: AskedBefore, days: readonly Period[]): Question | null {
    if ((!(areBoth && isTold(read)) && !standsAlone(read, last)) || isOfThoseNamed(read, last)) return null;
    const says = new Set([...read.says].filter((said) => said !== 'that'));
    return inDays(read, days) ?? understand({ ...read, says, pointsBack: false }, undefined);
  }

  /** "Invoices and payments of Twiga Tiles": the first thing of a list names nobody. */
  function ofWhomListed(read: ReadRequest, story: Story): ReadRequest {
    if (!listedOf || isTold(read) || isTold(story)) return read;
    const { names, plates, numbers } = listedOf;
    return { ...read, names, plates, numbers };
  }

  return (typed, story, known) => {
    const last = known === before ? undefined : known;
    const asked = last ? typed : ofWhomListed(typed, story);
    const held = last ? heldFor(asked, last) : known;
    const read = ofTripOf(held, asToldOf(story, asked));
    const isOfStory = !isTold(read) && isTold(story);
    const isOfTruck = story.plates.length > 0 && story.numbers.length === 0;
    if (isOfStory && isOfTruck && isOfUnnamedRecord(read)) return null;
    const isOfDays = read.periods.length === 0 && !isOfNow(read);
    const whole = isOfStory ? askedOfStory(story, read, isOfDays) : null;
    const found = whole && (understand(whole, undefined) ?? understandWithoutStaff(whole));
    if (found) return { found, cost: FROM_STORY + found.doubt };
    if (held && isNotAsked(read)) return null;
    // "SO-0121 iliagizwa na nani, na imefika?"
    if (isOfStory && isOfUnnamedThing(read)) return null;
    const days = isOfDays ? daysFor(read, story.periods) : [];
    const ofItsOwn = last && !isOfStory ? understandAlone(read, last, days) : null;
    const alone = ofItsOwn ?? understandBehind(read, held, days);
    return alone && { found: alone, cost: alone.doubt + (isOfStory ? FROM_STORY * 2 : 0) };
  };
}
