import { businessDay } from '@/core/time/businessTime';
import { type CompanyName, type Mention, textWords } from '@/records/matching/mentions';
import { isTown } from '../../answers/logistics/places';
import { COST_TYPES } from '../../answers/records/expenses';
import { type Period, periodPlacesIn } from '../../language/askedPeriod';
import { asksForBoth, hasQuestionWord } from '../../language/questionTests';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import { isOfNow } from '../askedDays';
import { meaningAt } from '../askedWords';
import { toRemember } from '../followUp';
import type { Meaning } from '../meanings';
import { isPlace } from '../placeRoles';
import { readPart } from '../readMessage';
import { type ReadRequest, readRequest } from '../readRequest';
import { PAYABLE } from '../settled/settling';
import { settled } from '../settledMeanings';
import { isMeasure, mentionsOf } from '../talkBefore';
import { asksWhatIsWrong, isOfUnnamedRecord, isOfUnnamedThing } from '../unnamedSubject';
import {
  asks,
  type Clause,
  choosesAmong,
  clausesIn,
  costOfTale,
  isBut,
  isNotAsked,
  isPlan,
  leadsOn,
  OUT,
} from './clauses';
import { ASKING } from './heeding';
import { isOfThingTold, PAID_FOR } from './lastSentence';

/** A question of a message that was understood, and what speaks against it. */
export interface Asked {
  readonly read: ReadRequest;
  readonly doubt: number;
  /** What its answer is told from. */
  readonly topic?: string;
  /** Whom its answer took for those whom it names. */
  readonly taken?: AskedBefore['names'];
}

/** What a message has told before it asks. */
interface Story {
  readonly names: readonly Mention[];
  readonly plates: readonly string[];
  readonly numbers: readonly string[];
  readonly periods: readonly Period[];
  /** What has a day of its own: "invoice yao ya tarehe 10". */
  readonly dated: readonly Meaning[];
  /** "Anasema hajapewa posho" */
  readonly costs: readonly Meaning[];
  readonly towns: readonly string[];
  /** "Anataka kulipa kwa dola" */
  readonly currency?: ReadRequest['currency'];
  /** "Kuna oda hatujamlipa": which of them are spoken of. */
  readonly things: readonly Meaning[];
}

const NOTHING_TOLD: Story = {
  names: [],
  plates: [],
  numbers: [],
  periods: [],
  dated: [],
  costs: [],
  towns: [],
  things: [],
};

const STANDS: readonly Meaning[] = ['unpaid', 'owing', 'owed', 'paid', 'half'];
const IS_OPEN: readonly Meaning[] = ['owing', 'owed'];
const POINTS_BACK = /\b(?:hizo|hiyo|hizi|hayo|those|these|they)\b/i;

/** "Kuna oda hatujamlipa, ni oda zipi hizo?": of the same things, only those are asked for of which the tale speaks. */
function standingIn({ things }: Story, { words, says }: ReadRequest): readonly Meaning[] {
  const isSame = PAYABLE.some((thing) => things.includes(thing) && says.has(thing));
  const isChosen = STANDS.some((state) => says.has(state));
  if (!isSame || isChosen || !POINTS_BACK.test(words)) return [];
  return things.flatMap((said) => (IS_OPEN.includes(said) ? 'unpaid' : STANDS.includes(said) ? said : []));
}

/** "Yao ya tarehe 10", "ya T 636 DEX tarehe 13": no verb stands between a thing and its day. */
const BESIDE_ITS_DAY =
  /^(?:\s+(?:mara\s+\w+|[zywl]a|yao|zao|yake|zake|of|from|dated|on|safari|siku|tarehe|their|his|her|for|the))*\s*$/i;
const HAVE_DAYS: readonly Meaning[] = ['invoices', 'orders', 'expenses', ...COST_TYPES];

/** "Invoice yao ya tarehe 10", "diesel ya T 636 DEX tarehe 13": the day is that of the thing, and not of the tale. */
function datedIn({ words, names, plates }: ReadRequest): Pick<Story, 'periods' | 'dated'> {
  const all = textWords(words);
  const found = periodPlacesIn(words).flatMap(({ period, from }) => {
    const at = all.findLastIndex(
      (word) => word.to <= from && HAVE_DAYS.some((said) => said === meaningAt([word.word])?.says),
    );
    const thing = meaningAt([all[at]?.word ?? ''])?.says;
    const whose = [...names.map((name) => words.slice(name.from, name.to)), ...plates];
    const between = whose.reduce((text, name) => text.replace(name, ''), words.slice(all[at]?.to, from));
    return thing && BESIDE_ITS_DAY.test(between) ? { period, thing } : [];
  });
  return { periods: found.map(({ period }) => period), dated: found.map(({ thing }) => thing) };
}

/** Or named in a question. */
const isTold = ({
  names,
  plates,
  numbers,
}: { readonly [Kind in 'names' | 'plates' | 'numbers']: readonly unknown[] }) =>
  names.length + plates.length + numbers.length > 0;

/** "Gari zinajaza Tunduma, hela yetu pale kwa Nuru ni ngapi?": of its branches, the one in that town. */
function atTownOf({ towns }: Story, read: ReadRequest): ReadRequest {
  const isThere = ({ name }: CompanyName) => textWords(name).some(({ word }) => towns.includes(word));
  const names = read.names.map((mention) => {
    const [branch, another] = mention.meant.filter(isThere);
    return branch && !another ? { ...mention, meant: [branch] } : mention;
  });
  return { ...read, names };
}

/** "Mteja anataka kulipa kwa dola, nipe account number": the one that takes dollars. */
const forPayment = ({ currency }: Story, read: ReadRequest): ReadRequest =>
  read.says.has('contact') && read.says.has('banks') ? { ...read, currency: read.currency ?? currency } : read;

/** "Where is T 619 DKW, and has Safina paid for that trip?": the trip is that truck's, whoever else is named. */
const ofTripOf = (known: AskedBefore | undefined, read: ReadRequest): ReadRequest =>
  read.says.has('thisTrip') && read.plates.length === 0 && known?.plates.length === 1
    ? { ...read, plates: known.plates }
    : read;

interface Reading<Question> {
  readonly cost: number;
  readonly asked: readonly Question[];
}

/** Each further question that a message is cut into. */
const ANOTHER = 0.4;
/** A question that goes on behind its mark. */
const BEHIND_MARK = 0.1;
/** "Nimeongea na Twiga, wanadaiwa ngapi?" */
const FROM_STORY = 0.2;
const MOST = 1.6;
/** Where words are left out, too. */
const MOST_FREELY = 1.3;

const WANTS =
  /(?<!\p{L})(?:\p{L}{1,3}(?:na)?(?:taka|omba|hitaji)|u?ni?(?:pe|patie|onyeshe|ambie|tumie)|orodha|list|needs?|wants?|give|show|send|tell)(?!\p{L})/iu;

type Understand<Question> = (read: ReadRequest, before: AskedBefore | undefined) => Question | null;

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
const isOfDeeds = (read: ReadRequest) => [...read.says].every((said) => DEEDS.includes(said) || ASKING.includes(said));

/** "… na diesel ambayo bado hatujawalipa" */
const NOT_PAID_THEM = /\bhatuja(?:wa|m)lipa\b/i;
/** They aren't one truck's. */
const OF_COMPANY: readonly Meaning[] = ['trucks', 'companies', 'office', 'yard', 'salaries', 'personal', 'owners'];

/** Nothing is recorded yet of days to come. */
const isOfRecords = ({ from, to }: Period) => from !== to && from <= businessDay();

/** "… na anafanya kazi ya nani?": whoever was named before it does so. */
const SOMEBODY_DOES = /^\W*(?:na|and|pia)?\s*(?:a|yu)(?:na|li|me|mesha|ta|[kp]o)\p{L}*(?!\p{L})/iu;

/** "Petty cash zote mbili" are two, and named all the same. */
function isParty({ meant }: Mention): boolean {
  // Every driver works for the company, too.
  const others = meant.filter(({ kind }) => kind !== 'employee');
  return others.every(({ kind }) => kind === others[0]?.kind && !isPlace(kind));
}

/**
 * The questions of a message, without what it only tells: of all ways to cut it, the one that leaves out least. Later
 * questions go on with those before them.
 */
export async function questionsOf<Question extends Asked>(
  turn: Turn,
  words: string,
  before: AskedBefore | undefined,
  understand: Understand<Question>,
  isFreely = false,
): Promise<readonly Question[] | null> {
  const clauses = clausesIn(words, isFreely);
  const atEnd = timeAtEnd(words);
  // "Kopa Ridge invoice na malipo oktoba": whoever is named has both in that month.
  const areBoth = asksForBoth(words);
  // Whoever wants something doesn't only tell a tale.
  const wantsAnswer = hasQuestionWord(words) || WANTS.test(words);
  const reads = new Map<string, Promise<ReadRequest>>();
  const readFrom = (first: Clause, last: Clause) => {
    const text = words.slice(first.from, last.to);
    const read = reads.get(text) ?? readPart(turn, text);
    reads.set(text, read);
    return read;
  };

  /** "T 355 DNJ: ilipo, dereva na simu yake, invoice": all that is listed is asked of that truck; null for no such list. */
  async function listedOfTruck(): Promise<readonly Question[] | null> {
    const head = Math.max(0, words.search(/:\s+\S/));
    const { plates } = readRequest(words.slice(0, head));
    const listed = clauses.filter(({ from }) => from > head);
    if (plates.length !== 1 || listed.length < 2) return null;
    const asked: Question[] = [];
    for (let at = 0; at < listed.length; ) {
      const rest = listed.slice(at);
      const ways = await Promise.all(rest.map((last) => readFrom(rest[0] ?? last, last)));
      if (ways.some(isTold)) return null;
      const found = ways.map((read) => {
        const says = new Set([...read.says].filter((said) => said !== 'that'));
        return understand({ ...read, says, plates, pointsBack: false }, undefined);
      });
      // What one list tells stays together: a place isn't asked of invoices.
      const topics = found.map((each) => each?.topic);
      const [topic] = topics.filter(Boolean);
      const end = topics.findIndex((each) => each !== undefined && each !== topic);
      const longest = found.findLastIndex((each, last) => each !== null && (end < 0 || last < end));
      const question = found[longest];
      // Of the whole company, a part of the list isn't asked.
      if (!question) return at > 0 ? [] : null;
      asked.push(question);
      at += longest + 1;
    }
    return asked;
  }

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
    const isOfThem = areBoth || (known.names.length > 0 && NOT_PAID_THEM.test(read.words));
    const names = isOfThem ? mentionsOf(known) : read.names;
    return isOfTruck || isOfThem ? understand({ ...read, says, names, plates, pointsBack: false }, undefined) : null;
  }

  /** "Grace is writing to Twiga Tiles, and needs the invoices that are open for them": who writes is none of them. */
  function understandWithoutStaff(whole: ReadRequest): Question | null {
    const names = whole.names.filter(({ meant }) => !meant.every(({ kind }) => kind === 'employee'));
    const hasBoth = names.length > 0 && names.length < whole.names.length;
    return hasBoth ? understand({ ...whole, names }, undefined) : null;
  }

  /** With whom the story named, where a question names nobody. */
  function understandIn(asked: ReadRequest, story: Story, known: AskedBefore | undefined) {
    const read = ofTripOf(known, forPayment(story, atTownOf(story, asked)));
    const isOfStory = !isTold(read) && isTold(story);
    const isOfTruck = story.plates.length > 0 && story.numbers.length === 0;
    if (isOfStory && isOfTruck && isOfUnnamedRecord(read)) return null;
    const { dated, costs, towns, things: _, currency: __, ...told } = story;
    const isOfDays = read.periods.length === 0 && !isOfNow(read);
    const own = new Set([...read.says].filter((said) => said !== 'that'));
    const things = isOfDays && dated.length > 0 ? dated : isOfThingTold({ says: new Set(costs) }, read) ? costs : [];
    const more = [...things, ...standingIn(story, read)];
    const whole = isOfStory
      ? {
          ...read,
          ...told,
          pointsBack: false,
          says: more.length > 0 ? settled(read.words, new Set([...more, ...own])) : own,
          periods: isOfDays ? story.periods : read.periods,
        }
      : null;
    const found = whole && (understand(whole, undefined) ?? understandWithoutStaff(whole));
    if (found) return { found, cost: FROM_STORY + found.doubt };
    if (known && isNotAsked(read)) return null;
    // "SO-0121 iliagizwa na nani, na imefika?"
    if (isOfStory && isOfUnnamedThing(read)) return null;
    // "Muhtasari wa Oktoba: invoice ngapi, malipo ngapi na gharama ngapi": each of them is asked of that month.
    const periods =
      story.periods.length > 0 ? story.periods : isOfDeeds(read) && (areBoth || !isTold(read)) ? atEnd : [];
    const inDays = (asked: ReadRequest, behind?: AskedBefore) =>
      isOfDays && asked.periods.length === 0 && periods.length > 0 ? understand({ ...asked, periods }, behind) : null;
    // "T 229 DFC liliingiza ngapi Septemba, likatumia ngapi?": whoever was named holds for all that is asked.
    const ofKnown =
      known && isTold(known) && !isTold(read) ? (ofSameOne(read, known) ?? understand(read, known)) : null;
    if (known && isTold(known) && !isTold(read) && !(ofKnown && isTold(ofKnown.read)) && SOMEBODY_DOES.test(read.words))
      return null;
    const alone =
      ofKnown && isTold(ofKnown.read)
        ? (inDays({ ...ofKnown.read, pointsBack: false }) ?? ofKnown)
        : (inDays(read, known) ?? understand(read, known));
    return alone && { found: alone, cost: alone.doubt + (isOfStory ? FROM_STORY * 2 : 0) };
  }

  /** The best way to read what begins with a clause, where it costs no more than `most`. */
  async function readingFrom(
    at: number,
    known: AskedBefore | undefined,
    story: Story,
    isFirst: boolean,
    most: number,
  ): Promise<Reading<Question> | null> {
    const clause = clauses[at];
    if (!clause) return isFirst && wantsAnswer ? null : { cost: 0, asked: [] };
    const ways: Reading<Question>[] = [];
    const add = (cost: number, asked: readonly Question[], rest: Reading<Question> | null) => {
      if (rest) ways.push({ cost: cost + rest.cost, asked: [...asked, ...rest.asked] });
    };
    for (const [behind, last] of clauses.entries()) {
      const read = behind < at ? null : await readFrom(clause, last);
      const isOfTale =
        read !== null &&
        isFirst &&
        ((at > 0 && !isTold(story) && asksWhatIsWrong(read)) || (last !== clauses.at(-1) && isPlan(read)));
      const isOfOther =
        isOfTale ||
        (read !== null && leadsOn(read)) ||
        (at > 0 && read !== null && (isFirst ? isBut(read) : choosesAmong(read)));
      const one = read && !isOfOther ? understandIn(read, story, known) : null;
      const goesOn = read !== null && /\?\s+\S/.test(read.words);
      const cost = (one?.cost ?? OUT) + (isFirst ? 0 : ANOTHER) + (goesOn ? BEHIND_MARK : 0);
      if (!one || cost > most) continue;
      const rest = await readingFrom(
        behind + 1,
        toRemember(one.found.read, one.found.taken),
        { ...NOTHING_TOLD, periods: read?.periods.length ? read.periods : story.periods },
        false,
        most - cost,
      );
      add(cost, [one.found], rest);
    }
    for (const [behind, last] of clauses.entries()) {
      const read = behind < at ? null : await readFrom(clause, last);
      const next = behind > at ? clauses[at + 1] : undefined;
      // "Kabla sijalipa Gurudumu, tuna hela ngapi kwao": only the first of them is a reason.
      const isReason = clause.isReason && !(next && asks(await readFrom(next, last)));
      const cost = read ? costOfTale(read, isReason, isFirst, isFreely) : OUT;
      if (!read || cost > most) continue;
      const names = [...story.names, ...read.names.filter(isParty)];
      const own = datedIn(read);
      const told =
        clause.isReason && !isFirst
          ? story
          : {
              names,
              plates: [...story.plates, ...read.plates],
              numbers: [...story.numbers, ...read.numbers],
              // "Jana" is only when somebody called, and "wiki ijayo" when he will pay.
              periods: [...story.periods, ...(own.dated.length > 0 ? own.periods : read.periods.filter(isOfRecords))],
              dated: [...story.dated, ...own.dated],
              currency: read.currency ?? story.currency,
              things: [...story.things, ...read.says],
              costs: [...story.costs, ...PAID_FOR.filter((type) => read.says.has(type))],
              towns: [...story.towns, ...textWords(read.words).flatMap(({ word }) => (isTown(word) ? word : []))],
            };
      add(cost, [], await readingFrom(behind + 1, known, told, isFirst, most - cost));
    }
    // Of two that cost the same, the one that takes more together
    return ways.toReversed().sort((a, b) => a.cost - b.cost)[0] ?? null;
  }

  const listed = await listedOfTruck();
  if (listed) return listed.length > 0 ? listed : null;
  const reading = await readingFrom(0, before, NOTHING_TOLD, true, isFreely ? MOST_FREELY : MOST);
  return reading && reading.asked.length > 0 ? reading.asked : null;
}
