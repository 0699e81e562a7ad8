import { memoizeByObject } from '@/core/json/memoizeByObject';
import { memoizeByText } from '@/core/text/memoizeByText';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import {
  findNameMentions,
  findWordPositions,
  type KnownName,
  type NameKind,
  type NameMention,
  type TextWord,
} from '@/records/matching/mentions';
import { OPTIONAL_PLATE_SPACE } from '@/records/trucks/plates';
import { isTown } from '../answers/logistics/places';
import { COST_TYPES } from '../answers/records/expenses';
import { DOCUMENT_TYPE_WORDS } from '../answers/records/papers';
import { beginsWithVerb } from '../language/commandWords';
import { findPeriodRanges, type Period, type PeriodRange } from '../language/periodRanges';
import { mentionsFileFormat, reportFormatFromText } from '../language/reportFormats';
import { FIRST_PERSON_POSSESSIVES } from '../lists/companyNames';
import { maskNames } from '../reading/maskNames';
import { type MentionedAmount, readMentionedAmounts } from '../reading/mentionedAmounts';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';
import { isWeekday } from '../reading/readReplyDate';
import { adjustMeaningsToContext, removeEarlierStates } from './adjustMeaningsToContext';
import { isCorrectionBetweenNames } from './applyQuestionCorrection';
import type { AmountLimit, ReportFormat } from './assistantAction';
import { joinNameParts, separateUnknownPeople } from './joinNameParts';
import type { Meaning } from './meanings';
import { withPlaceRoles } from './placeRoles';
import {
  findAmountLimit,
  findCountLimit,
  findListPosition,
  findRequestedCount,
  readSmallNumber,
} from './questionLimits';
import { hasUnnamedSubject } from './unnamedSubject';
import { findNearestKnownWord, isCommonWord, isVerb, readFirstMeaning } from './wordMeanings';

/** What a message says, word by word. */
export interface UnderstoodRequest {
  readonly words: string;
  readonly says: ReadonlySet<Meaning>;
  /** Kinds to leave out, as in "costs without diesel". */
  readonly except: readonly Meaning[];
  /** Names to leave out, as in "except Kopa Ridge". */
  readonly leftOut: readonly NameMention[];
  readonly names: readonly NameMention[];
  readonly plates: readonly string[];
  /** Numbers of invoices, orders or trips. */
  readonly numbers: readonly string[];
  readonly periods: readonly Period[];
  /** True if the periods are compared, as in "this month and last month". */
  readonly comparesTimes: boolean;
  readonly currency?: 'TZS' | 'USD';
  readonly limit?: AmountLimit;
  readonly first?: number;
  readonly format?: ReportFormat;
  /** True if the message names email as the way to send something. `says` has "mail" for any kind of sending. */
  readonly isByMail: boolean;
  /** True if it refers to somebody or something without a name, as in "his number" and "where is it?". */
  readonly pointsBack: boolean;
  /** Words that nothing explains. They may change the whole question. */
  readonly left: readonly string[];
  /** Amounts that aren't part of a limit or date. The user wants to book them, or to find a record by them. */
  readonly amounts: readonly MentionedAmount[];
  /** Unknown words that may be found in the records. */
  readonly search?: readonly string[];
  readonly nth?: number;
}

interface Place {
  readonly from: number;
  readonly to: number;
}

/** A time such as "at 14:00" says when somebody wants the answer. */
const CLOCK = /\bsaa\s+\d{1,2}(?:[:.]\d\d)?\b|\b\d{1,2}:\d\d\b|\b(?:at\s+)?\d{1,2}\s?[ap]m\b/gi;
const FORMAT_WORDS = /\b(?:pdf|excel|xlsx|csv|spreadsheet|picha|picture|photo|image|png|karatasi)\b/gi;
const INVOICE_NUMBER =
  /(?<=\b(?:invoice|inv|ankara)\s+(?:number|namba|no\.?|nambari|#)\s*)\d{3,6}\b|(?<![\d+-]\s?|[.,:/])\b0\d{3}\b(?!\s?\d|[.,:/-]\d|\s*(?:hrs|am|pm|usiku|asubuhi|mchana|jioni)\b)/gi;
const TRIP_NUMBER =
  /(?<=\b(?:trip|safari|route)\s+(?:ya\s+(?!20\d\d\b))?(?:namba\s+|number\s+|no\.?\s+|#\s*)?)\d{3,6}(?:-\d)?\b/gi;
/** "T 103" may be the beginning of several plates. */
const PLATE = new RegExp(
  String.raw`\b(?:[a-z]\s?\d{3}${OPTIONAL_PLATE_SPACE}[a-z]{3}|t\s?\d{3}|(?<=\b(?:lori|truck|gari|trela|trailer|trella)\s)\d{3}\s?[a-z]{3})\b`,
  'gi',
);
const THOSE_THAT =
  /\b(?:hii|hizi|hizo|hiyo|ile|zile|wale|yale|lile|yule|those|that|the)\s+\w+\s+(?:amba\w+|(?:zi|i|wa|a|ya|li)li(?:zo|yo|o|ye|lo)\w+|that|which|who)\b/i;
/** "Gharama ambazo hazijalipwa" (costs that aren't paid) says itself what isn't paid. */
const COSTS_THAT =
  /\b(?:gharama|matumizi|mishahara|expenses|costs|salaries)\s+(?:zote\s+)?(?:amba\w+\s+)?(?:ha)?(?:zi|i|ya)(?:ja|me|li)[a-z]{3,}/i;
const OF_SOMEBODY =
  /^(?:(?:ha)?(?:a|wa|i|zi|li|ya)(?:na|me|li|mesha|ja)(?!zo|yo|lo)[a-z]{3,}|(?:ni|tu)(?:na|me|li|mesha)(?:m|wa)[a-z]{3,}|(?:i|li|yu|wa|zi|ya)(?:po|ko)|u(?:na|me|li)(?:end|tok|fik|anz|rudi)[a-z]*)$/;
const ONE_DOES = /^(?:a(?:me|mesha|na|li)|haja)[a-z]{3,}$/;
const HAS = /^(?:ana|wana|hana|hawana)$/;
const PEOPLE: readonly (Meaning | null | undefined)[] = ['who', 'customers', 'suppliers', 'owners', 'drivers', 'staff'];
const ASKS_WHOM: readonly Meaning[] = [
  'who',
  'which',
  'customers',
  'suppliers',
  'owners',
  'trucks',
  'trips',
  'invoices',
  'orders',
  'stock',
  'staff',
];
const ASKS_WHAT = /^(?!.*\b(?:gani|ipi|zipi|yupi|yapi|which)\b).*\b(?:nini|what)\b/is;
/** "Mzigo wa nani?" (whose load?) is about something mentioned before. */
const WHOSE = /\b[wylz]a\s+(?:nani|(?:mteja|kampuni|supplier)\s+(?:gani|yupi|ipi))\W*$/i;
const THEIRS = /(?<!\bpeke )\b(?:[ywzl]ake|[ywzl]ao|his|her|their)\b/i;
const BY_MAIL = /\b(?:(?:e-?)?mail|barua pepe)\b/i;
/** In these sentences, "their" or "it" refers to something in the same message. */
const OF_THESE = [
  // "Drivers and their numbers"
  /\b(?:madereva|wateja|wamiliki|wasambazaji|supplier|magari|malori|gari|lori|trela|drivers|customers|clients|owners|suppliers|trucks)\s+\S+.*\b(?:zao|yao|wao|lao|zake|yake|lake|their)\b/i,
  // "Who asked for their salary early?"
  /\b(?:nani|who)\s+\S+.*\b(?:[ywzl]ake|his|her|their)\b/i,
  // "Which invoices are open, and what are they worth?"
  /\b(?:watu|malipo|maombi)\s+\S+.*\b(?:zao|yao)\b|\b(?:invoices|orders|trips|payments|debtors?|drivers?|customers?|suppliers?|trucks?|owners?)\s+(?!(?:are|is|do|does|did|have|has)\s+(?:they|he|she|it)\b)\S+.*\b(?:they|them|he|she|it)\b/i,
  // "Maombi ni mangapi, na jumla yake?" (how many requests are there, and what is their total?)
  /\S\s+\S.*\b(?:jumla|thamani|idadi|kiasi|bei)\s+(?:[yzl]ake|yao)\b/i,
];
const DOLLARS = /\b(?:usd|dola|dollars?)\b|\$/i;
const SHILLINGS =
  /\b(?:tzs|tsh)\b|\b(?:za|ya) (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))|^\W*(?:(?:na|and|vipi|[zyl]a)\s+)*(?:shilingi|shillings)(?:\s+je)?\W*$/i;
const ANY_SHILLINGS = /\b(?:tzs|tsh|sh|shilingi|shillings)\b/i;
/** "Tsh ngapi?" (how many shillings?) asks for an amount. It doesn't leave out dollars. */
const HOW_MANY_SHILLINGS = /\b(?:ngapi|gani|kiasi|much)\s+(?:tzs|tsh)\b|\b(?:tzs|tsh)\s+ngapi\b/i;

/** "Wamelipa invoice za …" (they have paid the invoices of …), followed by a month. */
const PAID_OF =
  /\b\w*(?:me|ja)(?:sha)?(?:tu)?lipa\s+(?:(?:invoices?|inv|ankara|bills?)\s+)?(?:(?:zote|zao|zake|zile|ile)\s+)*[zy]a\s*$|\bpaid\s+(?:(?:all|their|the)\s+)*(?:invoices?|bills?)\s+(?:of|from|for)\s*$/i;

/** True if the message asks whether the invoices of a period are paid. It doesn't book a payment. */
export function isPaidPeriodQuestion(words: string): boolean {
  return findPeriodRanges(words).some(({ from }) => PAID_OF.test(words.slice(0, from)));
}

const PAID_ON =
  /(?:lipwa|\bpaid)\s+(?:(?:siku|mwezi|ndani|tangu|kuanzia|toka|on|in|since|during|within)\s+(?:[yw]a\s+)?)*$/i;
const DATED = /\b(?:[zy]a|of|from|for|dated)\s+$/i;

/** True for the day of a payment, as in "invoices paid today". False for "invoices of today that are paid". */
function isDayOfPayment(words: string, { from, period }: PeriodRange): boolean {
  const before = words.slice(0, from);
  return PAID_ON.test(before) || (period.from === period.to && !DATED.test(before));
}

const TO_COME: readonly Meaning[] = ['tasks', 'expiring', 'leave', 'returning'];
const WEEK = 7;

/** "What appointments do I have on Friday?" means next Friday. */
function weekdayAhead({ period, from, to }: PeriodRange, words: string): PeriodRange['period'] {
  const isPast = period.from === period.to && period.to < businessDay();
  // "Last Friday" and "Friday of this week" say which one is meant.
  if (!isPast || !isWeekday(words.slice(from, to))) return period;
  const day = addCalendarDays(period.from, WEEK);
  return { from: day, to: day, name: day };
}

/** "So far" and "until today" don't name a period. */
const UNTIL_NOW = /\b(?:(?:mpaka|hadi|until)\s+(?:leo|sasa|today|now)|to date|so far)\b/gi;

const placesOf = (form: RegExp, words: string) =>
  [...words.matchAll(form)].map(({ 0: text, index }) => ({ text, from: index, to: index + text.length }));

const isInside = (places: readonly Place[], { from, to }: Place) =>
  places.some((place) => from < place.to && place.from < to);

/** Words for all of them, as in "driver list". */
const OF_ALL = /^(?:wote|all|each|every|list|lista|orodha)$/;

/**
 * True if the message is about one person without naming them, as in "ana magari mangapi?" (how many trucks does he
 * have?). Never answer it with everybody's figures.
 */
function speaksOfOne(words: readonly TextWord[], says: ReadonlySet<Meaning>): boolean {
  const has = words.findIndex(({ word }) => HAS.test(word));
  const owner = words.slice(0, has).find(({ word }) => PEOPLE.includes(readFirstMeaning([word])?.says));
  const isOneDriver =
    words.some(({ word }) => word === 'dereva' || word === 'driver') && !words.some(({ word }) => OF_ALL.test(word));
  // "Posho ya dereva" (driver allowance) is a kind of cost. "Dereva amelipwa posho" (the driver was paid an allowance)
  // is about one driver.
  const isCost = says.has('allowance') && !words.some(({ word }) => ONE_DOES.test(word));
  const asksWhich =
    (['who', 'which', 'count', 'noDriver', 'average'] as const).some((said) => says.has(said)) || isCost;
  return (has >= 0 && !owner) || (isOneDriver && !asksWhich);
}

/** Meanings of what is missing: "trucks without a driver" doesn't ask about drivers. */
const LACKS: { readonly [Word in Meaning]?: Meaning } = {
  drivers: 'noDriver',
  trailers: 'noTrailer',
  trucks: 'noTruck',
  suppliers: 'noSupplier',
  trips: 'noTrip',
  underWay: 'noTrip',
  invoices: 'noInvoice',
};

const ITS_DEED = /^(?:u|li|ki)(?:li|me|na)[a-z]{3,}$/;
const DOES = /^(?:ana|ame|haja|hana|ali)[a-z]{3,}/;

/** True if the subject of the verb isn't named, as in "anadaiwa kiasi gani?" (how much does he owe?). */
function doesSomething(words: readonly TextWord[]): boolean {
  const saysOf = ({ word }: TextWord) => readFirstMeaning([word])?.says ?? null;
  // "Ulianza safari lini?" (when did it start the trip?)
  const thing = words.findIndex((word) => ITS_DEED.test(word.word) && saysOf(word) !== null);
  if (thing >= 0 && words.slice(0, thing).every((word) => saysOf(word) === null)) return true;
  // "Boss anataka …" (the boss wants …) only says who asks.
  const at = words.findIndex((word) => DOES.test(word.word) && isVerb(word.word) && saysOf(word) !== null);
  const isPerson = ({ word }: TextWord) => PEOPLE.includes(readFirstMeaning([word])?.says);
  return (
    at >= 0 && !words.slice(0, at).some(isPerson) && !words.some(({ word }) => readFirstMeaning([word])?.says === 'who')
  );
}

/** Missing contact details, as in "customers without a TIN". */
const LACKED_CONTACTS: readonly (readonly [written: RegExp, says: Meaning])[] = [
  [/^(?:simu|phone|namba|number|contact)/, 'noPhone'],
  [/mail/, 'noEmail'],
  [/^tin$/, 'noTin'],
];

/** The meaning of something that is missing. */
function lackOf(said: Meaning, { word }: TextWord): Meaning | undefined {
  return said === 'contact' || said === 'mail'
    ? LACKED_CONTACTS.find(([written]) => written.test(word))?.[1]
    : LACKS[said];
}

function meansNothing(between: string): boolean {
  return findWordPositions(between).every(({ word }) =>
    ['trucks', null].includes(readFirstMeaning([word])?.says ?? null),
  );
}

/** True if a word has a meaning of its own. The town Kabanga isn't a misspelt "Karanga Oils". */
function isNoName(word: string): boolean {
  return isVerb(word) || isTown(word) || findNearestKnownWord(word) !== undefined;
}

const FIRST_LETTERS = 3;

/** True for the "Mary" in "Mary Shayo", if there is a Mariam Shayo. */
function isOfName({ word, to }: TextWord, mentions: readonly NameMention[]): boolean {
  const beginning = word.slice(0, FIRST_LETTERS);
  const isBegun = ({ name }: { readonly name: string }) =>
    name.toLowerCase().startsWith(beginning) && name.length > word.length;
  return (
    beginning.length === FIRST_LETTERS && mentions.some(({ from, meant }) => from === to + 1 && meant.every(isBegun))
  );
}

function isCostType(said: Meaning): boolean {
  return COST_TYPES.some((type) => type === said);
}

/** The words up to the next name, date or amount. No phrase continues beyond it. */
function together(all: readonly TextWord[], at: number, words: string): readonly TextWord[] {
  const isParted = ({ from }: TextWord, index: number) =>
    index > at && /[\p{L}\d]/u.test(words.slice(all[index - 1]?.to, from));
  const end = all.findIndex(isParted);
  return all.slice(at, end < 0 ? undefined : end);
}

/** Reads what a message says. Without `names`, it finds no customers, drivers or other names. */
export function readRequest(words: string, names: readonly KnownName[] = []): UnderstoodRequest {
  return names.length > 0 ? readWith(names, words) : readAlone(words);
}

const readAlone = memoizeByText((words) => readWith([], words));

const PARTIES: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver', 'employee', 'company'];
const partyNames = memoizeByObject(
  (names: readonly KnownName[]): ReadonlySet<string> =>
    new Set(names.flatMap(({ kind, words }) => (PARTIES.includes(kind) ? words.join(' ') : []))),
);

function readWith(names: readonly KnownName[], words: string): UnderstoodRequest {
  // "Tatu" (three) in "Tatu Bora Transport" is no number, and "Machi" (March) in "Asha Machi" is no month.
  const unnamed = maskNames(words, partyNames(names));
  const plates = placesOf(PLATE, words);
  const numbers = [
    ...findAllInvoiceReferences(words).filter((reference) => /\D/.test(reference)),
    ...(words.match(TRIP_NUMBER) ?? []),
    ...(words.match(INVOICE_NUMBER) ?? []),
  ].map((number) => ({ number, from: words.indexOf(number), to: words.indexOf(number) + number.length }));
  const known: Place[] = [...plates, ...numbers.filter((place) => !isInside(plates, place))];
  const untilNow = placesOf(UNTIL_NOW, words);
  const looksAhead = findWordPositions(words).some((_, at, all) => {
    const said = readFirstMeaning(all.slice(at).map(({ word }) => word))?.says;
    return said !== undefined && said !== null && TO_COME.includes(said);
  });
  known.push(...untilNow);
  const periods = findPeriodRanges(unnamed)
    .filter((place) => !isInside(known, place) || untilNow.some(({ from, to }) => place.from < from && to <= place.to))
    // Includes the second word of "Oktoba hii" (this October).
    .map((place) => ({ ...place, to: place.to + (/^\s+(?:hii|huu)\b/i.exec(words.slice(place.to))?.[0].length ?? 0) }))
    .map((place) => ({ ...place, period: looksAhead ? weekdayAhead(place, words) : place.period }))
    .map((place) => {
      // "From August until now" ends today.
      const goesOn = untilNow.some(({ from }) => from >= place.to && words.slice(place.to, from).trim() === '');
      const { from, name } = place.period;
      return goesOn ? { ...place, period: { from, to: businessDay(), name: `${name} hadi leo` } } : place;
    });
  known.push(...periods);
  known.push(...placesOf(FORMAT_WORDS, words), ...placesOf(CLOCK, words));
  const money = readMentionedAmounts(unnamed).filter((place) => !isInside(known, place));
  const limit = findAmountLimit(unnamed, money) ?? findCountLimit(unnamed, (place) => isInside(known, place));
  const few = findRequestedCount(unnamed, (place) => isInside(known, place));
  const place = findListPosition(unnamed, (each) => isInside(known, each));
  known.push(...[limit, few, place].filter((each) => each !== null));
  const amounts = money.filter((place) => !isInside(known, place));
  known.push(...amounts);

  const says = new Set<Meaning>();
  const left = amounts.map(({ from, to }) => words.slice(from, to));
  const free = findWordPositions(words).filter((word) => !isInside(known, word));
  // If a supplier writes "salio letu" (our balance), "letu" (our) stands for the supplier's name.
  const namesNobody = (word: string) => isCommonWord(word) && !FIRST_PERSON_POSSESSIVES.includes(word);
  // "Lipa" (pay) at the beginning of an order doesn't mean Lipa Logistics.
  const [verb] = beginsWithVerb(words) ? findWordPositions(words) : [];
  const mentions = findNameMentions(free, names, namesNobody).filter(
    ({ from, to }) => from !== verb?.from || to !== verb.to,
  );
  const others = free.filter((word) => !isInside(mentions, word));
  const unknown: TextWord[] = [];
  const leftOut: NameMention[] = [];
  let lacking: TextWord | null = null;
  let isNot = false;
  const except: Meaning[] = [];
  for (let at = 0; at < others.length; ) {
    const meant = readFirstMeaning(together(others, at, words).map(({ word }) => word));
    const here = others[at];
    const said = meant?.says;
    if (here && IS_NOT.test(here.word) && (meant?.length ?? 1) === 1) {
      isNot = true;
      at += 1;
      continue;
    }
    // "Mwenye gari, sio dereva" (the owner, not the driver)
    if (isNot && said) {
      isNot = false;
      if (isCostType(said)) except.push(said);
      at += meant?.length ?? 1;
      continue;
    }
    if (said === 'without' && here) {
      lacking = here;
      const isNext = ({ from }: Place) => from > here.to && meansNothing(words.slice(here.to, from));
      leftOut.push(...mentions.filter(isNext).slice(0, 1));
      // "Without T 103 DQC": no answer can leave out a single truck, so this word stays unexplained.
      if (plates.some(isNext)) left.push(here.word);
      if (leftOut.length > 0) lacking = null;
    } else if (said && lacking && isCostType(said)) {
      except.push(said);
      lacking = null;
    } else if (said) {
      // "Without insurance" means that the insurance has expired.
      const isPaper = DOCUMENT_TYPE_WORDS.includes(said);
      const lacks = lacking && here && (isPaper ? 'expired' : lackOf(said, here));
      if (lacking && !lacks) says.add('without');
      if (isPaper || !lacks) says.add(said);
      if (lacks) says.add(lacks);
      lacking = null;
    }
    if (!meant && here) unknown.push(here);
    at += meant?.length ?? 1;
  }
  if (lacking) says.add('without');
  if (mentionsFileFormat(words)) says.add('file');
  // In "have they paid the invoices of August?", August is the month of the invoices, not of the payment.
  if (isPaidPeriodQuestion(words)) {
    // Without these meanings, "nani hajalipa …" (who hasn't paid …) still asks for unpaid invoices.
    if (says.has('received') || says.has('paid')) says.delete('owed');
    for (const said of ['received', 'paid'] as const) says.delete(said);
    says.add('invoices');
  }
  // "Than last week" compares two periods.
  if (periods.some(({ from }) => HELD_AGAINST.test(words.slice(0, from)))) says.add('compare');
  if (says.has('paid') && periods.some((place) => isDayOfPayment(words, place))) {
    if (says.has('invoices') && says.delete('paid')) says.add('received');
    // Orders and costs have the day they were made, not the day they were paid. So no answer fits.
    if (['orders', 'expenses', ...COST_TYPES].some((said) => says.has(said as Meaning))) says.add('other');
  }
  // "Hasn't paid since August" asks for payments, not for debts.
  if (NOT_PAID_SINCE.test(words) && says.delete('owed')) {
    says.add('received');
    if (mentions.length === 0) says.add('nothing');
  }
  const misspelt = findNameMentions(unknown, names, isNoName, true);
  for (const word of unknown.filter((each) => !isInside(misspelt, each) && !isOfName(each, mentions))) {
    // "Tano" (five) isn't a misspelt "take".
    const isNumber = readSmallNumber(word.word) !== undefined;
    const meant = isNumber ? null : readFirstMeaning([findNearestKnownWord(word.word) ?? '']);
    if (meant?.says) says.add(meant.says);
    if (!meant) left.push(word.word);
  }
  const meant = [...mentions.filter((mention) => !leftOut.includes(mention)), ...misspelt];
  // "Sio la Twiga, la Mlima" (not Twiga's, Mlima's)
  const isTakenBack = ({ to }: NameMention) =>
    meant.some(({ from }) => from > to && isCorrectionBetweenNames(words.slice(to, from)));
  const notMeant = meant.filter((each) => NOT_OF.test(words.slice(0, each.from)) || isTakenBack(each));
  const called = separateUnknownPeople(
    joinNameParts(notMeant.length < meant.length ? meant.filter((each) => !notMeant.includes(each)) : meant, words),
    words,
  );
  const isAlone = mentions.length + misspelt.length + plates.length + numbers.length === 0;
  // "Wanadaiwa nini?" (what do they owe?) doesn't ask for a name.
  const asksWhat = ASKS_WHAT.test(words);
  const asksWhom = ASKS_WHOM.some((meaning) => says.has(meaning) && !(asksWhat && meaning === 'which'));
  // "Deni la zamani kuliko yote ni la nani?" (whose is the oldest debt?) isn't about a record mentioned before.
  const isRanked = [...RANKS, ...DECIDED].some((said) => says.has(said));
  // "Anadaiwa kiasi gani?" (how much does he owe?) doesn't say who "he" is.
  const isOfOne = doesSomething(free);
  // "Kimebaki kingapi?" (how many are left?) doesn't say of what.
  const isLeftOf =
    free.some(({ word }) => LEFT_OF.test(word)) && [...says].every((said) => OF_WHAT_IS_LEFT.includes(said));
  const isOfUnnamed = isLeftOf || isOfOne || hasUnnamedSubject(free);
  if (isAlone && (isOfUnnamed || speaksOfOne(free, says) || (WHOSE.test(words) && !isRanked && amounts.length === 0)))
    says.add('that');
  const speaksOf = !asksWhom && !COSTS_THAT.test(words) && free.some(({ word }) => OF_SOMEBODY.test(word));
  const isOfThese = OF_THESE.some((form) => form.test(words));
  // In "the customer with the oldest debt, and his phone", "his" means that customer.
  const isOfRanked = TOPMOST.some((rank) => says.has(rank)) && WHOM.some((said) => says.has(said));
  // "Those invoices which …" says itself which ones are meant.
  const isDefined = THOSE_THAT.test(words);
  const pointsBack =
    isAlone &&
    !isOfThese &&
    !isDefined &&
    !isOfRanked &&
    (says.has('that') || THEIRS.test(words) || says.has('canPay') || speaksOf);
  // Here "it" or "he" means somebody or something named in the same message.
  if (!isAlone || isOfThese || isDefined || (isRanked && asksWhom)) says.delete('that');
  if (called.names.some(isCompanyThat(CLAIMS, words)) && says.delete('owing')) says.add('owed');
  if (called.names.some(isCompanyThat(OWES, words)) && says.delete('owed')) says.add('owing');
  const inPlace = withPlaceRoles(called.names, words);
  // "Gari ya Kigali iko wapi?" (where is the Kigali truck?) is about a truck on its way there or back.
  const isOfRoad = ON_ROAD.some((said) => says.has(said)) || inPlace.some(isOfCustomer);
  if (isOfRoad && ASKS_PLACE.test(words) && inPlace.some(isOfRoadTo(words)) && says.delete('where')) {
    for (const said of ON_ROAD) says.delete(said);
    says.add('trips');
  }
  return removeEarlierStates({
    words,
    pointsBack,
    says: adjustMeaningsToContext(words, says),
    except,
    names: inPlace,
    leftOut,
    plates: plates.map(({ text }) => text),
    numbers: numbers.map(({ number }) => number),
    periods: periods.map(({ period }) => period),
    comparesTimes: periods.length > 1 && (COMPARES.some((said) => says.has(said)) || areBeside(periods, words)),
    currency: limit ? limit.limit.currency : currencyIn(words, says),
    limit: limit?.limit,
    first: few?.count ?? fewOf(left, says),
    format: mentionsFileFormat(words) ? reportFormatFromText(words) : undefined,
    // "Email ya Grace" (Grace's email) asks for an address.
    isByMail: BY_MAIL.test(words) && (!says.has('contact') || says.has('mail') || says.has('file')),
    left: [...left, ...called.strangers],
    amounts,
    nth: place?.nth,
  });
}

/** "Harbo Carriers inadai wateja" (customers owe Harbo Carriers): one of our own companies means us. */
const CLAIMS = /^\s+(?:bado\s+|peke ya(?:ke|o)\s+|pekee\s+|tu\s+)?(?:i|wa|a)na(?:wa|m)?dai\b/i;
const OWES = /^\s+(?:still\s+)?(?:(?:i|wa|a)nadaiwa|owes?)\b/i;
const isCompanyThat =
  (does: RegExp, words: string) =>
  ({ meant, to }: NameMention) =>
    meant.every(({ kind }) => kind === 'company') && does.test(words.slice(to));

const NOT_PAID_SINCE = /\b(?:ha(?:wa)?jalipa|ha(?:s|ve) not paid|ha(?:s|ve)n['’]?t paid)\b.*\b(?:tangu|toka|since)\b/i;
const ON_ROAD: readonly Meaning[] = ['trucks', 'trips', 'drivers'];
const ASKS_PLACE = /\b(?:wapi|where)\b/i;
const isOfCustomer = ({ meant }: NameMention) => meant.every(({ kind }) => kind === 'customer');
const isOfRoadTo =
  (words: string) =>
  ({ meant, from }: NameMention) =>
    meant.every(({ kind }) => kind === 'place') && /\b[ywz]a\s+$/i.test(words.slice(0, from));

const IS_NOT = /^(?:sio|siyo|not)$/;
const NOT_OF = /\b(?:sio|siyo|not)\s+(?:(?:[ywzl]a|kwa|of|for)\s+)?$/i;
const HELD_AGAINST =
  /\b(?:kuliko|than|against|dhidi ya|versus|vs\.?|linganisha(?:ni)? na)\s+(?:(?:[ywzl]a|in|of|mwezi|wa|ile|hii)\s+)*$/i;
const COMPARES: readonly Meaning[] = ['compare', 'changed', 'most', 'least', 'or'];
const BESIDE =
  /^[\s,]*(?:(?:na|and|au|or|vs\.?|versus|kuliko|than|against|dhidi ya|je|pia|ya|za|wa|la|ile|hii|iliyopita|(?:uki|tuki)?linganisha(?:ni)?(?: na)?|compared (?:to|with)|kwa)\b[\s,]*)+$/i;

function areBeside(places: readonly PeriodRange[], words: string): boolean {
  const inOrder = [...places].sort((a, b) => a.from - b.from);
  return inOrder.slice(1).every(({ from }, at) => BESIDE.test(words.slice(inOrder[at]?.to, from)));
}

const LEFT_OF = /^(?:i|zi|li|ya|ki|vi|wa|a)(?:me|li)(?:yo|zo|cho|vyo)?baki$/;
const OF_WHAT_IS_LEFT: readonly Meaning[] = ['balance', 'count', 'amount', 'which'];
const RANKS: readonly Meaning[] = ['most', 'least', 'last', 'longest'];
const TOPMOST: readonly Meaning[] = ['most', 'least', 'longest'];
const WHOM: readonly Meaning[] = ['who', 'which', 'customers', 'suppliers', 'owners'];
const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];

/**
 * In "lori 5 zilizotumia diesel nyingi" (the 5 trucks that used most diesel), the number says how many records are
 * wanted.
 */
function fewOf(left: string[], says: ReadonlySet<Meaning>): number | undefined {
  const [said, another] = left.filter((word) => readSmallNumber(word) !== undefined);
  const isRanked = [...RANKS, 'debtors' as const].some((rank) => says.has(rank));
  // "The three Kigali drivers" simply means all of them.
  if (!said || another || !(isRanked || /^[a-z]+$/.test(said))) return undefined;
  left.splice(left.indexOf(said), 1);
  return isRanked ? readSmallNumber(said) : undefined;
}

const IN_SHILLINGS = /\b(?:kwa|in) (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))/i;
/** "Dola ngapi kwenda shilingi?" (how many dollars went into shillings?) asks for the dollars. */
const DOLLARS_INTO =
  /\b(?:dola|dollars?|usd)\b.*\b(?:kwenda|kuwa|into|to)\s+(?:kwenye\s+|za\s+)?(?:shilingi|shillings|tzs|tsh)\b/i;

function currencyIn(words: string, says: ReadonlySet<Meaning>): 'TZS' | 'USD' | undefined {
  // Bank balances are in the currency of the account. All other amounts are also known in shillings.
  if (says.has('banks') && IN_SHILLINGS.test(words)) return 'TZS';
  // "How many shillings and dollars?" asks for both.
  if (DOLLARS.test(words)) return ANY_SHILLINGS.test(words) && !DOLLARS_INTO.test(words) ? undefined : 'USD';
  return SHILLINGS.test(words) && !HOW_MANY_SHILLINGS.test(words) ? 'TZS' : undefined;
}
