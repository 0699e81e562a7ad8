import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import {
  type CompanyName,
  type KnownName,
  type Mention,
  mentionsIn,
  type NameKind,
  type TextWord,
  textWords,
} from '@/records/matching/mentions';
import { PLATE_GAP } from '@/records/trucks/plates';
import { isTown } from '../answers/logistics/places';
import { isToday } from '../answers/reading/days';
import { COST_TYPES } from '../answers/records/expenses';
import { STANDINGS } from '../answers/records/recordList';
import { type Period, type PeriodPlace, periodPlacesIn, untilToday } from '../language/askedPeriod';
import { namesFileFormat, reportFormatFromText } from '../language/reportFormats';
import { readVerb } from '../language/verbs';
import { OURS } from '../lists/companyNames';
import { type NamedAmount, readNamedAmounts } from '../reading/namedAmounts';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { isWeekday } from '../reading/readReplyDate';
import { amountLimitIn, countLimitIn, firstFewIn, inSameMoney, placesInOrder, smallNumber } from './askedLimits';
import { isCommonWord, isSpelledWell, isVerb, meaningAt, nearestInPhrases, nearestWord } from './askedWords';
import type { AmountLimit, ReportFormat } from './assistantAction';
import { choosesThere } from './choosingWords';
import type { Meaning } from './meanings';
import { joinedNames, recipientIn, withoutStrangers } from './namesBeside';
import { isClimbedTo, withPlaceRoles } from './placeRoles';
import { PAYABLE } from './settled/settling';
import { ofNow, settled } from './settledMeanings';
import { takesBackName } from './takenBack';
import { takesOff } from './takenOff';
import { hasUnnamedSubject } from './unnamedSubject';

/** What a message says, word by word. */
export interface ReadRequest {
  readonly words: string;
  readonly says: ReadonlySet<Meaning>;
  /** "Matumizi bila diesel": what shall be left out. */
  readonly except: readonly Meaning[];
  /** "Isipokuwa Kopa Ridge" */
  readonly leftOut: readonly Mention[];
  readonly names: readonly Mention[];
  readonly plates: readonly string[];
  /** Numbers of invoices, or of a trip. */
  readonly numbers: readonly string[];
  readonly periods: readonly Period[];
  /** "Mwezi huu na uliopita": the times are held against each other. */
  readonly comparesTimes: boolean;
  readonly currency?: 'TZS' | 'USD';
  readonly limit?: AmountLimit;
  readonly first?: number;
  readonly format?: ReportFormat;
  /** Names mail as the way, and not only the sending. */
  readonly isByMail: boolean;
  /** Names somebody else who shall get it. */
  readonly isForOthers: boolean;
  /** Speaks of somebody or something that it doesn't name: "namba yake", "wamelipa lini?", "iko wapi?" */
  readonly pointsBack: boolean;
  /** What nothing explains: it may mean anything. */
  readonly left: readonly string[];
  /** Amounts that stand there by themselves: an order, or one of a record. */
  readonly amounts: readonly NamedAmount[];
  /** Words that nobody knows, but the records hold. */
  readonly search?: readonly string[];
  readonly nth?: number;
  /** The words that told which days count, where others only choose among the rows of those days. */
  readonly daysBy?: readonly string[];
}

interface Place {
  readonly from: number;
  readonly to: number;
}

/** "Saa nne", "at 14:00": when somebody wants it. */
const CLOCK =
  /\bsaa\s+(?:\d{1,2}(?:[:.]\d\d)?|(?:moja|mbili|tatu|nne|tano|sita|saba|nane|tisa|kumi(?:\s+na\s+(?:moja|mbili))?)(?:\s+(?:na\s+(?:nusu|robo)|kasorobo|kamili))?)\b|\b\d{1,2}:\d\d\b|\b(?:at\s+)?\d{1,2}\s?[ap]m\b/gi;
const FORMAT_WORDS = /\b(?:pdf|excel|xlsx|csv|spreadsheet|picha|picture|photo|image|png|karatasi)\b/gi;
const INVOICE_NUMBER =
  /(?<=\b(?:invoice|inv|ankara)\s+(?:number|namba|no\.?|nambari|#)\s*)\d{3,6}\b|(?<![\d+-]\s?|[.,:/])\b0\d{3}\b(?!\s?\d|[.,:/-]\d|\s*(?:hrs|am|pm|usiku|asubuhi|mchana|jioni)\b)/gi;
/** "1081-1" is one way of a trip, also without a word for it. */
const TRIP_NUMBER =
  /(?<![\d/.-])\d{4}-[12]\b(?![-/.\d])|(?<=\b(?:trip|safari|route)\s+(?:ya\s+(?!20\d\d\b))?(?:namba\s+|number\s+|no\.?\s+|#\s*)?)\d{3,6}(?:-\d)?\b/gi;
/** "T 103" begins the plates of some trucks. */
const PLATE = new RegExp(
  String.raw`\b(?:[a-z]\s?\d{3}${PLATE_GAP}[a-z]{3}|t\s?\d{3}|(?<=\b(?:lori|truck|gari|trela|trailer|trella)\s)\d{3}\s?[a-z]{3})\b`,
  'gi',
);
const THOSE_THAT =
  /\b(?:hii|hizi|hizo|hiyo|ile|zile|wale|yale|lile|yule|those|that|the)\s+\w+\s+(?:amba\w+|(?:zi|i|wa|a|ya|li)li(?:zo|yo|o|ye|lo)\w+|that|which|who)\b/i;
/** "Hizo invoice za Oktoba" */
const THOSE_OF = /\b(?:hizi|hizo|zile|those|the)\s+\w+\s+(?:za|of|from)\s+$/i;
const OF_SOMEBODY =
  /^(?:(?:ha)?(?:a|wa|i|zi|li|ya)(?:na|me|li|mesha|ja|ka(?!unti))(?![yzl]o|ye)[a-z]{3,}|(?:ni|tu)(?:na|me|li|mesha)(?:m|wa)[a-z]{3,}|(?:i|li|yu|wa|zi|ya)(?:po|ko)|u(?:na|me|li)(?:end|tok|fik|anz|rudi)[a-z]*)$/;
const TO_WHOM: readonly Meaning[] = ['who', 'which', 'customers', 'suppliers', 'owners', 'drivers', 'staff'];
const WE_DO_TO = /^(?:ni|tu)(?:na|me|li|mesha)(?:mw?|wa)[a-z]{3,}$/;

/** "Tuliwa-invoice ngapi?" asks of some whom it doesn't name; "tunamiliki" only sounds alike. */
function doesToSomebody(word: string): boolean {
  const verb = readVerb(word);
  return WE_DO_TO.test(word) && (verb === null || verb.to === 'others');
}

const ONE_DOES = /^(?:a(?:me|mesha|na|li)|haja)[a-z]{3,}$/;
const HAS = /^(?:ana|wana|hana|hawana)$/;
const PEOPLE: readonly (Meaning | null | undefined)[] = [
  ...(['who', 'customers', 'suppliers', 'owners', 'drivers', 'staff', 'suspended'] as const),
];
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
/** "Mzigo wa nani?" and "ni ya mteja gani?" ask whose this one is. */
const WHOSE = /\b[wylz]a\s+(?:nani|(?:mteja|kampuni|supplier)\s+(?:gani|yupi|ipi))\W*$/i;
/** "Ilikuwa ya safari gani?" */
const WAS_OF = /^\W*(?:na\s+)?(?:ni|(?:i|li)likuwa)\s+[yl]a\s+\S+\s+(?:gani|[iu]pi|yupi|lipi)\W*$/i;
const THEIRS = /(?<!\bpeke )\b(?:[ywzl]ake|[ywzl]ao|his|her|their)\b/i;
/** "Ankara yao ya karibuni ni ipi?": no word before it says whose. */
const THEIR_OWN =
  /^(?!.*\b(?:nani|who|gani|which|wateja|mteja|customers?|suppliers?)\b.*\b(?:[yzwl]ao|[yzwl]ake|their)\b).*\b\w+\s+(?:[yzwl]ao|[yzwl]ake)\b/i;
/** "Who is our contact there?" */
const AT_THEIRS = /\b(?:there|pale|hapo|kwao|kwake)\W*$/i;
/** "Tumenunua wapi?" doesn't say what. */
const BOUGHT_IT = /^\W*(?:na\s+)?tu(?:me|li)(?:i|zi|ya|li|ki|vi)?nunua\s+(?:wapi|lini|kwa nani)\W*$/i;
const BY_MAIL = /\b(?:(?:e-?)?mail|barua pepe)\b/i;
/** They are named in the same breath. */
const OF_THESE = [
  // "Madereva na namba zao"
  /\b(?:madereva|wateja|wamiliki|wasambazaji|wauzaji|mawakala|wafanyakazi|watumishi|akaunti|accounts|staff|supplier|magari|malori|gari|lori|trela|drivers|customers|clients|owners|suppliers|trucks)\s+\S+.*\b(?:zao|yao|wao|lao|zake|yake|lake|wake|kwao|kwake|their)\b/i,
  // "Dereva gani leseni yake imeisha?"
  /\b\w+\s+(?:gani|yupi|ipi)\s+\S+.*\b(?:[ywzl]ake|[ywzl]ao)\b/i,
  // "Nani kaomba mshahara wake mapema?"
  /\b(?:nani|who)\s+\S+.*\b(?:[ywzl]ake|his|her|their)\b/i,
  // "Which invoices are open, and what are they worth?"
  /\b(?:watu|malipo|maombi)\s+\S+.*\b(?:zao|yao)\b|\b(?:invoices|orders|trips|payments|debtors?|drivers?|customers?|suppliers?|trucks?|owners?)\s+(?!\w+\s+(?:are|is|do|does|did|have|has|was|were)\s+(?:they|he|she|it)\b|(?:are|is|do|does|did|have|has)\s+(?:they|he|she|it)\b)\S+.*\b(?:they|them|he|she|it)\b/i,
  // "Expired papers only, all of them"
  /\b(?!(?:list|show|give|send|need|want)\b)[a-z]{4,}\b.*[\s,]all of (?:them|these|those)\b/i,
  // "Bima zilizoisha na madereva wao"
  /^(?!.*\b(?:hizo|hizi|hao|hawa|those|these)\b).*\S+\s+\S+\s+(?:na|and|with)\s+(?:madereva|wamiliki|drivers|owners)\s+(?:wao|wake)\b/i,
  // "Maombi ni mangapi, na jumla yake?"
  /\S+\s+\S+.*\b(?:jumla|total|thamani|idadi|kiasi|bei)\s+(?:[yzl]ake|yao)\b/i,
];
const DOLLARS = /\b(?:usd|dola|dollars?)\b|\$/i;
const SHILLINGS =
  /\b(?:tzs|tsh)\b|\b[zyl]a (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))|\b(?:shilingi|shillings)\s+(?:tu|pekee|peke yake|only)\b|\bonly (?:the )?shillings?\b|\bshilling (?:invoices|ones|payments|debts?)\b|^\W*(?:(?:na|and|vipi|[zyl]a)\s+)*(?:shilingi|shillings)(?:\s+je)?\W*$/i;
const ANY_SHILLINGS = /\b(?:tzs|tsh|sh|shilingi|shillings?)\b/i;
/** "Tsh ngapi?" asks for an amount, and chooses nothing. */
const HOW_MANY_SHILLINGS = /\b(?:ngapi|gani|kiasi|much)\s+(?:tzs|tsh)\b|\b(?:tzs|tsh)\s+ngapi\b/i;

/** "Wamelipa za …", "wamelipa invoice zao zote za …", "wameshalipa kila kitu cha …" */
const PAID_OF =
  /\b(?:\w*(?:me|li|ja)|ha\w*ku)(?:sha)?(?:tu)?lipa\s+(?:(?:invoices?|inv|ankara|bills?|kila kitu|vitu)\s+)?(?:(?:zote|vyote|zao|zake|yao|yake|zile|ile)\s+)*(?:[zyv]y?a|cha)\s*$|\bpaid\s+(?:us\s+)?(?:(?:(?:all|their|the)\s+)*(?:invoices?|bills?)|everything)\s+(?:of|from|for)\s*$/i;

/** It asks whether the invoices of some days are paid, and books no payment. */
export function isOfPaidMonth(words: string): boolean {
  return periodPlacesIn(words).some(({ from }) => PAID_OF.test(words.slice(0, from)));
}

const PAID_ON =
  /(?:lipwa|\bpaid)\s+(?:(?:siku|mwezi|ndani|tangu|kuanzia|toka|on|in|since|during|within)\s+(?:[yw]a\s+)?)*$/i;
const ORDERS_NEXT = /^\s+(?:stock\s+)?(?:orders?|oda)\b/i;
const DATED = /\b(?:[zy]a|of|from|for|dated)\s+$/i;

/** "Invoice zilizolipwa leo", and no "invoice za leo zilizolipwa": the day is that of the payment. */
function isDayOfPayment(words: string, { from, period }: PeriodPlace): boolean {
  const before = words.slice(0, from);
  return PAID_ON.test(before) || (period.from === period.to && !DATED.test(before));
}

const TO_COME: readonly Meaning[] = ['tasks', 'expiring', 'leave', 'returning'];
const WEEK = 7;

/** "Nina miadi gani Ijumaa?" asks for the next one. */
function weekdayAhead({ period, from, to }: PeriodPlace, words: string): PeriodPlace['period'] {
  const isPast = period.from === period.to && period.to < businessDay();
  const isNamed = textWords(words.slice(from, to)).some(({ word }) => isWeekday(word));
  if (!isPast || !isNamed || /\b(?:iliyopita|last|jana)\b/i.test(words.slice(to, to + 12))) return period;
  const day = addCalendarDays(period.from, WEEK);
  return { from: day, to: day, name: day };
}

const ONLY_DAY = /\btarehe\s+\d{1,2}$/i;

/** "Zinazoisha hadi tarehe 31": the next one. */
function dayAhead(place: PeriodPlace, words: string): PeriodPlace['period'] {
  const { period, from, to } = place;
  const today = businessDay();
  const next = today.slice(0, 8) + period.to.slice(8);
  if (period.to >= today || next < today || !ONLY_DAY.test(words.slice(from, to))) return weekdayAhead(place, words);
  return { from: period.from === period.to ? next : period.from, to: next, name: period.name.replace(period.to, next) };
}

/** As things stand now: it asks for no day. */
const UNTIL_NOW =
  /\b(?:(?:mpaka|hadi|until|till?|up to)\s+(?:leo(?:\s+hii)?|sasa(?:\s+hivi)?|hivi\s+sasa|sa[ah]?i[zv]i|saa\s+hi(?:i|zi|vi)|muda\s+huu|today|(?:right\s+)?now|this moment)|to date|so far)\b/gi;

const placesOf = (form: RegExp, words: string) =>
  [...words.matchAll(form)].map(({ 0: text, index }) => ({ text, from: index, to: index + text.length }));

const isInside = (places: readonly Place[], { from, to }: Place) =>
  places.some((place) => from < place.to && place.from < to);

/** "Dereva wote", "driver list" */
const OF_ALL = /^(?:wote|all|each|every|list|lista|orodha)$/;

/** "Bima zilizoisha, plate na dereva": what shall stand beside each of them. */
const ITS_DRIVER_TOO =
  /(?:,|\b(?:na|and|with|pamoja na))\s+(?:(?:jina la|the)\s+)?(?:dereva|driver)(?:\s*[,.;]|\W*$|\s+ni\p{L}+e\b)/iu;
const TRUCK_AND_DRIVER: readonly Meaning[] = ['trucks', 'drivers', 'count', 'amount', 'which', 'who'];

/** "Ana magari mangapi?" and "simu ya dereva" are about one, whom the words don't name: never about everybody. */
function speaksOfOne(typed: string, words: readonly TextWord[], says: ReadonlySet<Meaning>): boolean {
  const has = words.findIndex(({ word }) => HAS.test(word));
  const owner = words.slice(0, has).find(({ word }) => PEOPLE.includes(meaningAt([word])?.says));
  const isOneDriver =
    words.some(({ word }) => word === 'dereva' || word === 'driver') &&
    !words.some(({ word }) => OF_ALL.test(word)) &&
    !(ITS_DRIVER_TOO.test(typed) && [...says].some((said) => !TRUCK_AND_DRIVER.includes(said)));
  // "Posho ya dereva" is a cost, "dereva amelipwa posho" somebody's.
  const isCost = says.has('allowance') && !words.some(({ word }) => ONE_DOES.test(word));
  const asksWhich =
    (['who', 'which', 'count', 'noDriver', 'average'] as const).some((said) => says.has(said)) || isCost;
  return (has >= 0 && !owner) || (isOneDriver && !asksWhich);
}

const ITS_NUMBER = /\b(?:namba|number|no)\W*$/i;

/** "Furaha tunamlipa ngapi kwa mwezi?" asks what somebody earns. */
const PAID_A_MONTH = /\btunam(?:u)?lipa\b.*\bkwa mwezi\b(?! (?:huu|uliopita|ujao|wa)\b)/i;

/** "Lori bila dereva": what is lacking is no subject. */
const LACKS: { readonly [Word in Meaning]?: Meaning } = {
  drivers: 'noDriver',
  trailers: 'noTrailer',
  trucks: 'noTruck',
  suppliers: 'noSupplier',
  trips: 'noTrip',
  underWay: 'noTrip',
  invoices: 'noInvoice',
  // "Toa zilizolipwa"
  paid: 'unpaid',
  // "Bila kufungwa"
  kinds: 'noKind',
  closed: 'isOpen',
  approved: 'unapproved',
  debt: 'noDebt',
};

/** "Unapproved" is English. */
const ITS_DEED = /^(?:u|li|ki)(?:li|me|na)(?!cho|lo)[a-z]{2,}[aeiu]$/;
const DOES = /^(?:ana|ame|haja|hana|ali)[a-z]{3,}/;

/** "Anadaiwa kiasi gani?", "anaendesha gari gani?": one does it whom the words before it don't name. */
function doesSomething(words: readonly TextWord[]): boolean {
  const saysOf = ({ word }: TextWord) => meaningAt([word])?.says ?? null;
  // "Ulianza safari lini?"
  const thing = words.findIndex((word) => ITS_DEED.test(word.word) && saysOf(word) !== null);
  if (thing >= 0 && words.slice(0, thing).every((word) => saysOf(word) === null)) return true;
  // "Boss anataka …" only asks.
  const at = words.findIndex((word) => DOES.test(word.word) && isVerb(word.word) && saysOf(word) !== null);
  const isPerson = ({ word }: TextWord) => PEOPLE.includes(meaningAt([word])?.says);
  return at >= 0 && !words.slice(0, at).some(isPerson) && !words.some(({ word }) => meaningAt([word])?.says === 'who');
}

/** "Dereva gani hana simu?", "wateja bila TIN" */
const LACKED_CONTACTS: readonly (readonly [written: RegExp, says: Meaning])[] = [
  [/^(?:simu|phone|namba|number|contact)/, 'noPhone'],
  [/mail/, 'noEmail'],
  [/^tin$/, 'noTin'],
];

/** What is said by a word of what somebody or something lacks. */
function lackOf(said: Meaning, { word }: TextWord): Meaning | undefined {
  return said === 'contact' || said === 'mail'
    ? LACKED_CONTACTS.find(([written]) => written.test(word))?.[1]
    : LACKS[said];
}

function meansNothing(between: string): boolean {
  return textWords(between).every(({ word }) => ['trucks', null].includes(meaningAt([word])?.says ?? null));
}

/** Kabanga is a town, and no misspelt Karanga Oils. */
function isNoName(word: string): boolean {
  return isVerb(word) || isTown(word) || isSpelledWell(word) || nearestWord(word) !== undefined;
}

const FIRST_LETTERS = 3;

/** "Mary Shayo", where there is a Mariam Shayo. */
function isOfName({ word, to }: TextWord, mentions: readonly Mention[]): boolean {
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

/** The words from one on up to the next name, day or amount: no phrase goes on behind it. */
function together(all: readonly TextWord[], at: number, words: string): readonly TextWord[] {
  const isParted = ({ from }: TextWord, index: number) =>
    index > at && /[\p{L}\d]/u.test(words.slice(all[index - 1]?.to, from));
  const end = all.findIndex(isParted);
  return all.slice(at, end < 0 ? undefined : end);
}

/** "Servce contracts", "nmba ya akaunt": also phrases, and not only words, are known when they are spelled as they were meant. */
function withNearestWords(words: string, strange: readonly TextWord[]): string {
  return strange.toReversed().reduce((text, { word, from, to }) => {
    // "Tano" is no misspelt "take".
    const meant = smallNumber(word) === undefined ? (nearestWord(word) ?? nearestInPhrases(word)) : undefined;
    return meant === undefined ? text : text.slice(0, from) + meant + text.slice(to);
  }, words);
}

const SIZE = /(?<![\d.,])(?:\d{1,2}\.\d{2}|\d{3}\/\d{2})(?![\d.,]*\d)/g;

/** "Za 315/80 ngapi, na za 12.00?": of several sizes, each names its tyres. A single one is sought in the records. */
function sizesIn(words: string, names: readonly KnownName[]): readonly Mention[] {
  const sizes = placesOf(SIZE, words);
  return (sizes.length > 1 ? sizes : []).flatMap(({ text, from, to }) => {
    const items = names.filter(({ kind, name }) => kind === 'item' && name.split(' ').includes(text));
    const meant = [...new Map(items.map((item) => [item.name, item])).values()];
    return meant.length > 0 ? [{ from, to, meant }] : [];
  });
}

/** Takes a message apart. Without names, only what needs no list is known. */
export function readRequest(words: string, names: readonly KnownName[] = []): ReadRequest {
  const plates = placesOf(PLATE, words);
  const numbers = [
    ...invoiceRefsIn(words).filter((reference) => /\D/.test(reference)),
    ...(words.match(TRIP_NUMBER) ?? []),
    ...(words.match(INVOICE_NUMBER) ?? []),
  ].map((number) => ({ number, from: words.indexOf(number), to: words.indexOf(number) + number.length }));
  const known: Place[] = [...plates, ...numbers.filter((place) => !isInside(plates, place))];
  const untilNow = placesOf(UNTIL_NOW, words);
  const looksAhead = textWords(words).some((_, at, all) => {
    const said = meaningAt(all.slice(at).map(({ word }) => word))?.says;
    return said !== undefined && said !== null && TO_COME.includes(said);
  });
  known.push(...untilNow);
  const times = periodPlacesIn(words)
    .filter((place) => !isInside(known, place) || untilNow.some(({ from, to }) => place.from < from && to <= place.to))
    // "Oktoba hii"
    .map((place) => ({ ...place, to: place.to + (/^\s+(?:hii|huu)\b/i.exec(words.slice(place.to))?.[0].length ?? 0) }))
    .map((place) => ({ ...place, period: looksAhead ? dayAhead(place, words) : place.period }))
    .map((place) => {
      // "Za Agosti mpaka sasa" end today.
      const goesOn = untilNow.some(({ from }) => from >= place.to && words.slice(place.to, from).trim() === '');
      const { from, name } = place.period;
      return goesOn ? { ...place, period: { from, to: businessDay(), name: `${name} hadi leo` } } : place;
    });
  known.push(...times);
  // "Wiki iliyopita, Jumatatu mpaka Jumapili" are the same days.
  const periods = times.filter(
    ({ period: { from, to } }, at) =>
      !times.slice(0, at).some(({ period }) => period.from === from && period.to === to),
  );
  known.push(...placesOf(FORMAT_WORDS, words), ...placesOf(CLOCK, words));
  const sizes = sizesIn(words, names).filter((place) => !isInside(known, place));
  known.push(...sizes);
  const money = readNamedAmounts(words).filter((place) => !isInside(known, place));
  const limit = amountLimitIn(words, money) ?? countLimitIn(words, (place) => isInside(known, place));
  const few = firstFewIn(words, (place) => isInside(known, place));
  known.push(...[limit, few].filter((each) => each !== null));
  const places = placesInOrder(words, (each) => isInside(known, each));
  const [place, another] = places;
  known.push(...places);
  const amounts = money.filter((place) => !isInside(known, place));
  known.push(...amounts);

  const says = new Set<Meaning>();
  const left = amounts.map(({ from, to }) => words.slice(from, to));
  const free = textWords(words).filter((word) => !isInside(known, word));
  // "Salio letu" of a supplier names him.
  const namesNobody = (word: string) => isCommonWord(word) && !OURS.includes(word);
  const mentions = [...mentionsIn(free, names, namesNobody), ...sizes];
  const others = free.filter((word) => !isInside(mentions, word));
  const unknown: TextWord[] = [];
  const leftOut: Mention[] = [];
  let lacking: TextWord | null = null;
  let lastExcept: TextWord | null = null;
  let lastPart: TextWord | null = null;
  let isNot: Place | null = null;
  let behindFiller = -1;
  const except: Meaning[] = [];
  for (let at = 0; at < others.length; ) {
    const meant = meaningAt(together(others, at, words).map(({ word }) => word));
    const here = others[at];
    const said = meant?.says;
    const next = others[at + 1];
    // "Trucks not washed": no word says that of them.
    if (here?.word === 'not' && next?.from === here.to + 1 && next.word.endsWith('ed') && meant?.length === 1) {
      left.push(next.word);
      at += 2;
      continue;
    }
    if (here && IS_NOT.test(here.word) && (meant?.length ?? 1) === 1) {
      isNot = here;
      at += 1;
      continue;
    }
    // "Mwenye gari, sio dereva", but not "sio za Kopa, nani anadaiwa?"
    if (isNot && here && said) {
      const between = { from: isNot.to, to: here.from };
      isNot = null;
      if (
        mentions.some((mention) => isInside([between], mention)) ||
        /[,.;?]/.test(words.slice(between.from, between.to))
      )
        continue;
      // "Closed but not invoiced": how they stand, and nothing that could be left aside.
      const isState = here.word.endsWith('ed') || STANDINGS.includes(said);
      const lacks = isState ? LACKS[said] : undefined;
      if (lacks) says.add(lacks);
      else if (isState) left.push('not');
      else if (isCostType(said)) except.push(said);
      at += meant?.length ?? 1;
      continue;
    }
    // "Hesabu haziko sawa, nataka mafuta na posho": what isn't there ends with its clause.
    if (lacking && here && PAUSE.test(words.slice(lacking.to, here.from))) {
      says.add('without');
      lacking = null;
    }
    const isNext = ({ from }: Place) =>
      here !== undefined && from > here.to && meansNothing(words.slice(here.to, from));
    const isTakenOff =
      here !== undefined &&
      says.size > 0 &&
      meant?.length !== 2 &&
      takesOff(words, here, others.slice(at + 1), mentions.some(isNext));
    if (here && (said === 'without' || isTakenOff)) {
      lacking = here;
      for (const mention of mentions) {
        // "Isipokuwa Kopa Ridge na Twiga"
        const last = leftOut.at(-1);
        const isMore = last !== undefined && last.from > here.to && JOINS.test(words.slice(last.to, mention.from));
        if (last ? isMore : isNext(mention)) leftOut.push(mention);
      }
      // "Bila T 103 DQC": without that one, which no answer can leave out.
      if (plates.some(isNext)) left.push(here.word);
      if (leftOut.length > 0) lacking = null;
    } else if (
      here &&
      said &&
      isCostType(said) &&
      (lacking || (lastExcept && JOINS.test(words.slice(lastExcept.to, here.from))))
    ) {
      except.push(said);
      // "Ukiacha diesel na matairi"
      lastExcept = here;
      lacking = null;
    } else if (
      said &&
      here &&
      isPartOfAll(said, says) &&
      (WITH_THESE.test(words.slice(0, here.from)) || (lastPart && JOINS.test(words.slice(lastPart.to, here.from))))
    ) {
      lastPart = here;
      for (const state of ['paid', 'unpaid'] as const) says.delete(state);
    } else if (said) {
      const lacks = lacking && here && lackOf(said, here);
      if (lacking && !lacks) says.add('without');
      says.add(lacks || said);
      lacking = null;
    }
    if (!meant && here && !isTakenOff) unknown.push(here);
    if (here && meant?.says === null && at !== behindFiller) {
      const phrase = others.slice(at, at + meant.length).map(({ word }) => word);
      // "Ripoti ya mama Mariam Shayo"
      const isTitle = mentions.some(({ from }) => from === (others[at + meant.length - 1]?.to ?? 0) + 1);
      if (!isTitle && choosesThere(phrase.join(' '), words.slice(0, here.from))) left.push(...phrase);
    }
    at += meant?.length ?? 1;
    // "Kwa ajili ya mkurugenzi" chooses nothing.
    if (said === null && meant && meant.length > 1) behindFiller = at;
  }
  if (lacking) says.add('without');
  if (namesFileFormat(words)) says.add('file');
  if (NOT_AT_ALL.test(words)) says.add('nothing');
  // "Oda ambazo hazijalipwa kabisa", "invoice ambazo hajalipa chochote": nothing of them was.
  const isOfNone = countsUnpaid(says, words);
  if (isOfNone) for (const said of ['nothing', 'owed', 'received'] as const) says.delete(said);
  if (isOfNone) says.add('unpaid');
  // Of one invoice, "haijalipwa kabisa?" asks how it stands.
  if (isOfNone && numbers.length === 0) except.push('half');
  // "Wamelipa invoice za mwezi wa nane?": the month is the invoices', and not that of the payment.
  if (isOfPaidMonth(words)) {
    // "Nani hajalipa …" asks only for what is open.
    if (says.has('received') || says.has('paid')) says.delete('owed');
    for (const said of ['received', 'paid'] as const) says.delete(said);
    says.add('invoices');
  }
  // "Kuliko Agosti?", "than last week"
  if (periods.some(({ from }) => HELD_AGAINST.test(words.slice(0, from)))) says.add('compare');
  else if (mentions.length + plates.length < 2 && isHeldAgainst(words, (each) => isInside(known, each)))
    says.add('other');
  if (says.has('paid') && periods.some((place) => isDayOfPayment(words, place))) {
    if (says.has('invoices') && says.delete('paid')) says.add('received');
    // The day of a cost is the one on which it was made.
    if (['expenses', ...COST_TYPES].some((said) => says.has(said as Meaning))) says.add('other');
  }
  // "Tumelipa order ngapi Oktoba?" asks what was paid then, "order za Oktoba tumelipa ngapi?" of what was ordered.
  const isOfOrders = ({ from, to }: PeriodPlace) =>
    DATED.test(words.slice(0, from)) || ORDERS_NEXT.test(words.slice(to));
  if (says.has('orders') && periods.length > 0 && !periods.some(isOfOrders))
    for (const said of ['paidOut', 'paid'] as const) if (says.delete(said)) says.add('payments');
  // "Hajalipa tangu Agosti", "hawakulipa jana": the payments of these days tell it, and not what is open.
  const isNotThen = NOT_PAID_THEN.test(words) && periods.length > 0 && !says.has('invoices');
  if ((NOT_PAID_SINCE.test(words) || isNotThen) && says.has('owed')) {
    // "… na anadaiwa zaidi ya milioni 50" asks for both, which no list knows together.
    if (!limit) says.delete('owed');
    says.add('received');
    if (mentions.length === 0) says.add('nothing');
  }
  // "Deni lao tarehe 1 lilikuwa ngapi?": the invoices tell what is open today, and not what was then.
  const wasThen = ({ from, period }: PeriodPlace) =>
    period.to < businessDay() &&
    (WAS.test(words) || (period.from === period.to && !OF_THAT_DAY.test(words.slice(0, from))));
  if (OWES_NOW.some((said) => says.has(said)) && !says.has('received') && periods.some(wasThen)) says.add('other');
  const misspelt = mentionsIn(unknown, names, isNoName, true);
  const isParty = ({ meant }: Mention) => !meant.some(({ kind }) => kind === 'place');
  const recipient = recipientIn([...[...mentions, ...misspelt].filter(isParty), ...plates, ...numbers], words, says);
  const strange = unknown.filter((each) => !isInside([...misspelt, ...recipient], each) && !isOfName(each, mentions));
  const respelled = withNearestWords(words, strange);
  if (respelled !== words) return readRequest(respelled, names);
  left.push(...strange.map(({ word }) => word));
  const trip = left.find((word) => LONE_NUMBER.test(word));
  // "1134 imefika wapi?"
  if (trip && plates.length + numbers.length === 0 && OF_ROAD.some((said) => says.has(said)))
    return readRequest(words.replace(new RegExp(`\\b${trip}\\b`), `safari ${trip}`), names);
  const meant = [...mentions.filter((mention) => !leftOut.includes(mention)), ...misspelt].filter(
    (mention) => !isInside(recipient, mention),
  );
  // "Sio la Twiga, la Mlima"
  const isTakenBack = ({ to }: Mention) => meant.some(({ from }) => from > to && takesBackName(words.slice(to, from)));
  const notMeant: Mention[] = [];
  for (const each of [...meant].sort((a, b) => a.from - b.from)) {
    // "Sio QIM wala Logistics"
    const before = notMeant.at(-1);
    const isNeither = before !== undefined && NEITHER.test(words.slice(before.to, each.from));
    if (isNeither || NOT_OF.test(words.slice(0, each.from)) || isTakenBack(each)) notMeant.push(each);
  }
  // "Invoice zote, ila sio za Kopa Ridge", "invoice za Oktoba sio za Kopa": but "HL-0382 sio ya Kopa?" asks whether it is.
  const isAllOut = notMeant.length > 0 && notMeant.length === meant.length;
  const choosesOthers = says.size > 0 && plates.length + numbers.length === 0 && !words.trimEnd().endsWith('?');
  const isButThese = isAllOut && (choosesOthers || BUT_NOT.test(words));
  if (isButThese) leftOut.push(...notMeant);
  const called = withoutStrangers(
    joinedNames(
      notMeant.length < meant.length || isButThese ? meant.filter((each) => !notMeant.includes(each)) : meant,
      words,
    ),
    words,
  );
  // Whoever is one of all chooses nothing.
  // "Benki zote na petty cash"
  const isOfAccounts =
    says.has('banks') && called.names.every(({ meant }) => meant.every(({ kind }) => kind === 'bank'));
  const areAmongAll =
    called.names.length > 0 &&
    called.names.every(({ from }) =>
      [ALL_WITH, ...(isOfAccounts ? [ALL_AND] : [])].some((form) => form.test(words.slice(0, from))),
    );
  const isAlone = mentions.length + misspelt.length + plates.length + numbers.length === 0;
  // "Wanadaiwa nini?" asks nobody's name.
  const asksWhat = ASKS_WHAT.test(words);
  const asksWhom = ASKS_WHOM.some((meaning) => says.has(meaning) && !(asksWhat && meaning === 'which'));
  // "Deni la zamani kuliko yote ni la nani?", "advance zilizokubaliwa ni za nani?"
  const isRanked = [...RANKS, ...DECIDED].some((said) => says.has(said));
  // "Anadaiwa kiasi gani?" is about one whom the message doesn't name.
  const isOfOne = doesSomething(free);
  // "Kimebaki kingapi?" names nothing of which there may be some left.
  const isLeftOf =
    free.some(({ word }) => LEFT_OF.test(word)) && [...says].every((said) => OF_WHAT_IS_LEFT.includes(said));
  const isOfUntoldMoney = says.has('trucks') && says.has('amount') && saysOnlyHowMuch(says) && !WORTH.test(words);
  const isOfUnnamed =
    isOfUntoldMoney || GOT_MONEY.test(words) || isLeftOf || isOfOne || BOUGHT_IT.test(words) || hasUnnamedSubject(free);
  if (
    isAlone &&
    (isOfUnnamed ||
      WAS_OF.test(words) ||
      speaksOfOne(words, free, says) ||
      // "Order ya leo ni ya supplier gani?" names it by its day.
      (WHOSE.test(words) && !isRanked && amounts.length + periods.length === 0))
  )
    says.add('that');
  const isToThem = !TO_WHOM.some((said) => says.has(said)) && free.some(({ word }) => doesToSomebody(word));
  const speaksOf = isToThem || (!asksWhom && free.some(({ word }) => OF_SOMEBODY.test(word)));
  const isOfThese = OF_THESE.some((form) => form.test(words));
  // "Mteja mwenye deni la zamani kuliko wote na simu yake", but no "safari yake ya mwisho"
  const isOfRanked =
    !THEIR_OWN.test(words) && TOPMOST.some((rank) => says.has(rank)) && WHOM.some((said) => says.has(said));
  // "Zile invoice ambazo …": what follows says which ones are meant.
  const isDefined = THOSE_THAT.test(words) || times.some(({ from }) => THOSE_OF.test(words.slice(0, from)));
  const pointsBack =
    isAlone &&
    !isOfThese &&
    !isDefined &&
    !isOfRanked &&
    (says.has('that') ||
      THEIRS.test(words) ||
      (says.has('contact') && AT_THEIRS.test(words)) ||
      says.has('canPay') ||
      speaksOf);
  // "It" of somebody who is named says nothing more, nor "he" in "who is our biggest debtor, and what does he owe?"
  if (!isAlone || isOfThese || isDefined || (isRanked && asksWhom)) says.delete('that');
  // "Hela ya mafuta kwenye fuel float imebaki ngapi?" asks for what lies there, whatever it is for.
  const isOfAccount =
    called.names.length > 0 && called.names.every(({ meant }) => meant.every(({ kind }) => kind === 'bank'));
  if (isOfAccount && says.has('balance') && !says.has('expenses')) for (const type of COST_TYPES) says.delete(type);
  if (called.names.some(isCompanyThat(CLAIMS, words)) && says.delete('owing')) says.add('owed');
  if (called.names.some(isCompanyThat(OWES, words)) && says.delete('owed')) says.add('owing');
  // "Za kwenda Ndola ngapi, na za kurudi kutoka huko?" asks twice.
  if (called.names.some(({ to }) => FROM_THERE.test(words.slice(to)))) says.add('other');
  const isOfMoreMoney = ({ to }: Mention) => isOfAccount && DOLLARS_TOO.test(words.slice(to));
  if (called.names.some(isOfMoreMoney)) says.add('other');
  // "Nani anadaiwa zaidi, halafu wa pili": both
  const addsPlace = place !== undefined && isRanked && ADDS_PLACE.test(words.slice(0, place.from));
  const inPlace = areAmongAll ? [] : withPlaceRoles(called.names, words);
  if (inPlace.some(isClimbedTo(words)) && says.delete('changed')) says.add('goingTo');
  // "Magari yote ya Mariam yako wapi?": also those that are on no trip
  const areOwned =
    inPlace.length > 0 && inPlace.every(({ meant }) => meant.some(({ kind }) => OWN_TRUCKS.includes(kind)));
  const areAll = says.has('count') || ALL_TRUCKS.test(words);
  if (areOwned && says.has('trucks') && says.has('where') && areAll) says.add('each');
  // "T 381 DZB iko wapi, na magari mangapi yapo safarini?" asks twice.
  if (plates.length === 1 && COUNTS_TRUCKS.test(words)) says.add('other');
  // "T 321 DVG inalipa?": a truck pays nobody, and is worth it or not.
  if (plates.length > 0 && IS_WORTH_IT.test(words) && says.delete('received')) says.add('profit');
  // "Halima ana kazi gani?" asks for no trips.
  const isOfStaff = inPlace.length > 0 && inPlace.every(({ meant }) => meant.every(({ kind }) => kind === 'employee'));
  if (isOfStaff && /\bkazi\b/i.test(words) && says.delete('trips')) says.add('tasks');
  if (isOfStaff && PAID_A_MONTH.test(words)) says.add('monthly');
  if (says.has('banks') && LIES_THERE.test(words)) says.add('balance');
  // "Peter Chacha namba"
  if (says.size === 0 && inPlace.length === 1 && ITS_NUMBER.test(words)) says.add('contact');
  // "How much went from Mizani to Ulinzi?" moved between them.
  const sides = inPlace.flatMap(({ meant }) => meant.map(({ side }) => side));
  if (sides.includes('from') && sides.includes('to') && inPlace.length === 2) says.add('transfers');
  // "Kati ya Carriers na Logistics, nani ana invoice nyingi?" ranks these, and not their customers.
  const areCompanies =
    inPlace.length > 1 && inPlace.every(({ meant, also = [] }) => [...meant, ...also].some(isOwnCompany));
  if (areCompanies && says.has('who') && AMONG_THEM.test(words)) says.add('companies');
  // "Bili za Mkuki za wiki hii" are what the company got from them.
  const isSupplier = ({ meant, also = [] }: Mention) =>
    meant.every(({ kind }) => kind === 'supplier') && (says.has('suppliers') || !also.some(isOwnCompany));
  const isOfSuppliers = inPlace.length > 0 && inPlace.every(isSupplier);
  // "Tulinunua battery kwa nani?": what lies in the store was ordered.
  const isOfItems = inPlace.length > 0 && inPlace.every(({ meant }) => meant.every(({ kind }) => kind === 'item'));
  if (isOfItems && BOUGHT.test(words) && !says.has('stock') && says.delete('expenses')) says.add('orders');
  // "Tumenunua matairi ya kiasi gani Kibaha Tyre?": for the store, unless it was for one truck.
  const isForStore = isOfSuppliers && plates.length === 0 && (says.has('tyres') || says.has('spares'));
  if (isForStore && BOUGHT.test(words) && says.delete('expenses')) says.add('orders');
  // "Lini tumeweka hela Kibaha Tyre?": who gets it says what it was.
  const isOfGoods = says.has('invoices') || says.has('orders') || [...says].some(isCostType);
  if (isOfSuppliers && !isOfGoods && PUT_THERE.test(words) && says.delete('received')) says.add('topUps');
  // "Mkuki wametulipa?": what went to them is no answer.
  if (isOfSuppliers && says.has('received') && PAID_US.test(words)) says.add('other');
  const isOwed = (['unpaid', 'owing', 'owed', 'debt', 'customers'] as const).some((said) => says.has(said));
  if (isOfSuppliers && periods.length > 0 && !isOwed && says.delete('invoices')) says.add('expenses');
  // "Iringa Garage, kazi walizofanya": what they did is what it cost.
  if (isOfSuppliers && !isOwed && /\bkazi\b/i.test(words) && says.delete('trips')) says.add('expenses');
  // "Gari ya Kigali iliyobeba mbolea iko wapi?" goes there, or comes from there.
  const isOfRoad = ON_ROAD.some((said) => says.has(said)) || inPlace.some(isOfCustomer);
  if (isOfRoad && ASKS_PLACE.test(words) && inPlace.some(isOfRoadTo(words)) && says.delete('where')) {
    for (const said of ON_ROAD) says.delete(said);
    says.add('trips');
  }
  // "Magari ya Kigali" are on the road there or back, "magari yaliyopo Kigali" are there.
  const isOfTown = inPlace.some(isOfRoadTo(words)) && [...says].every((said) => OF_TOWN.includes(said));
  if (isOfTown && says.delete('trucks')) says.add('trips');
  const amountLimit = inSameMoney(limit?.limit, currencyIn(words, says));
  // "Escort tumelipia kiasi gani hadi leo?": all that it has cost, and not only what is usually shown.
  const isOfAllDays =
    untilNow.length > 0 && times.length + numbers.length === 0 && [...says].some((said) => SPENT.includes(said));
  // "Yanarudi wiki hii?": they are on their way, and when one arrives no record tells.
  const isUnderWay = says.has('returning') && GOES_ON_NOW.test(words);
  const isOfThisTime = ({ period: { from, to } }: PeriodPlace) => from <= businessDay() && businessDay() <= to;
  if (isUnderWay && periods.some(isOfThisTime)) says.add('arrives');
  return ofNow({
    words,
    pointsBack,
    says: settled(words, says),
    except,
    names: inPlace,
    leftOut,
    plates: plates.map(({ text }) => text),
    // "Hl-347" is HL-0347.
    numbers: numbers.map(({ number }) => number.toUpperCase()),
    periods: periods
      .filter((place) => !isDayOfPlan(words, place) && !(isUnderWay && isOfThisTime(place)))
      .filter(
        ({ period, from }) =>
          !(
            isToday(period) &&
            AS_OF_TODAY.some((said) => says.has(said)) &&
            !says.has('changed') &&
            !OF_THAT_DAY.test(words.slice(0, from))
          ),
      )
      .map(({ period }) => period)
      .concat(isOfAllDays ? untilToday() : []),
    comparesTimes: periods.length > 1 && (COMPARES.some((said) => says.has(said)) || areBeside(periods, words)),
    // "PR-0008 ni dola ngapi?" asks for its amount, and chooses nothing.
    currency: amountLimit ? amountLimit.currency : numbers.length > 0 ? undefined : currencyIn(words, says),
    limit: amountLimit,
    // "Wa pili na wa tatu": of the first three, each has its place.
    first: addsPlace
      ? Math.max(few?.count ?? 0, ...places.map(({ nth }) => nth))
      : (few?.count ?? (another ? Math.max(...places.map(({ nth }) => nth)) : fewOf(left, says))),
    format: namesFileFormat(words) ? reportFormatFromText(words) : undefined,
    // "Email ya Grace" is asked for.
    isByMail: BY_MAIL.test(words) && (!says.has('contact') || says.has('mail') || says.has('file')),
    isForOthers: recipient.length > 0,
    // "Turubai la 12m" is the "Tarpaulin 12 m".
    left: [...left.filter((word) => !isPartOfItem(word, inPlace)), ...called.strangers],
    amounts,
    nth: another || addsPlace ? undefined : place?.nth,
  });
}

/** "Harbo Carriers inadai wateja": one of our own companies stands for us. */
const CLAIMS = /^\s+(?:bado\s+|peke ya(?:ke|o)\s+|pekee\s+|tu\s+)?(?:i|wa|a)na(?:wa|m)?dai\b/i;
const OWES = /^\s+(?:still\s+)?(?:(?:i|wa|a)nadaiwa|owes?)\b/i;
const isCompanyThat =
  (does: RegExp, words: string) =>
  ({ meant, to }: Mention) =>
    meant.every(({ kind }) => kind === 'company') && does.test(words.slice(to));

function isPartOfItem(word: string, mentions: readonly Mention[]): boolean {
  const isOf = ({ kind, name }: CompanyName) => kind === 'item' && name.toLowerCase().replace(/\s/g, '').includes(word);
  return /^\d/.test(word) && mentions.some(({ meant }) => meant.some(isOf));
}

/** "Ambazo hazijaguswa kabisa", and not those who haven't paid. */
const OF_THINGS = /\b(?:amba[zyl]o|zipi|[iy]a?pi|ha(?:i|zi|ya|li)ja\p{L}+wa|not (?:been )?(?:paid|touched))\b/iu;

/** What is spoken of first is what is asked for: "wateja ambao hawajalipa chochote" are customers. */
function countsUnpaid(says: ReadonlySet<Meaning>, words: string): boolean {
  const [first] = [...says].filter((said) => [...PAYABLE, 'customers', 'who'].includes(said));
  return (
    says.has('nothing') &&
    (first === undefined ? OF_THINGS.test(words) : PAYABLE.includes(first)) &&
    (['owed', 'owing', 'unpaid'] as const).some((said) => says.has(said))
  );
}

/** "Salio la operations, na la dollars" asks for two accounts. */
const DOLLARS_TOO =
  /^\s*(?:,|(?:,\s*)?\b(?:na|and)\b)\s+(?:(?:salio|balance)\s+)?(?:[yl]a|the|of)\s+(?:dola|dollars?|usd)\b/i;
export const FROM_THERE = /\b(?:toka|kutoka|from)\s+(?:huko|kule|there)\b/i;
const ADDS_PLACE = /\S+\s+\S+.*\b(?:na|and|halafu|alafu|kisha|then)\s+(?:\S+\s+){0,2}$/is;
/** Whoever has paid a part, or was paid one, is another one. */
const NOT_AT_ALL =
  /\bha(?:wa|i|zi|ya|tu)?(?:ja|ku)(?:tu|wa|m)?(?:lip|gus)w?a\b[^,.;?]*\b(?:kabisa|kitu|hata kidogo)\b/i;
const LONE_NUMBER = /^\d{4}(?:-[12])?$/;
const OF_ROAD: readonly Meaning[] = ['where', 'arrived', 'drivers', 'goingTo', 'offloading', 'loading', 'customers'];
/** "Tumelipwa ngapi jana, na benki kuna ngapi?": what is there now, and not what came in. */
const LIES_THERE =
  /\b(?:benki|banks?)\s+(?:kuna|tuna|ina|zina)\s+(?:(?:pesa|hela|fedha|dola|sh|shilingi)\s+)?(?:ngapi|kiasi gani)\b/i;

/** "Nataka kumaliza order zote kesho, zimebaki ngapi?": then it shall be done, and the day chooses no orders. */
const PLANS = /\b(?:na|nina|tuna)(?:taka|panga)\s+ku(?!jua|ona|pata|angalia)\p{L}{3,}/iu;
function isDayOfPlan(words: string, { period, from }: PeriodPlace): boolean {
  const [clause = ''] = /[^,.;:?]*$/.exec(words.slice(0, from)) ?? [];
  const [rest = ''] = /^[^,.;:?]*/.exec(words.slice(from)) ?? [];
  return period.from > businessDay() && PLANS.test(clause + rest);
}
const GOES_ON_NOW = /\b(?:zi|ya|i|li|wa|a)na(?:yo|zo|lo|o|ye)?rudi\b|\b(?:is|are) (?:coming|heading|returning)\b/i;
/** "Deni la Pwani kwa leo" is what they owe as of today, and "deni la leo" was made today. */
const AS_OF_TODAY: readonly Meaning[] = ['debt', 'owed', 'owing', 'balance'];
const OWES_NOW: readonly Meaning[] = ['debt', 'owed', 'owing'];
const WAS = /\b(?:(?:a|wa|li|i|ya|zi|tu)?likuwa|was|were|did\b.*\bowe)\b/i;
const OF_THAT_DAY = /\b(?:[ywzl]a|of|from|since|tangu|toka|kuanzia)\s+$/i;

const NOT_PAID_SINCE = /\b(?:ha(?:wa)?jalipa|ha(?:s|ve) not paid|ha(?:s|ve)n['’]?t paid)\b.*\b(?:tangu|toka|since)\b/i;
const NOT_PAID_THEN = /\bha(?:wa)?ku(?:tu)?lipa\b|\bdid(?: not|n['’]?t) pay\b/i;
const ON_ROAD: readonly Meaning[] = ['trucks', 'trips', 'drivers'];
const OF_TOWN: readonly Meaning[] = ['trucks', 'trips', 'count', 'which', 'late', 'underWay', 'isOpen'];
const ASKS_PLACE = /\b(?:wapi|where)\b/i;
const isOfCustomer = ({ meant }: Mention) => meant.every(({ kind }) => kind === 'customer');
const isOfRoadTo =
  (words: string) =>
  ({ meant, from }: Mention) =>
    meant.some(({ kind }) => kind === 'place') && /\b(?:[ywzl]a|of)\s+$/i.test(words.slice(0, from));

/** "Lini ziliwekewa hela?": some accounts, and no customers who paid. */
const OWN_TRUCKS: readonly NameKind[] = ['owner', 'company'];
const ALL_TRUCKS = /\b(?:ma)?(?:gari|lori)\b[^,.;?]*\b[zy]ote\b|\ball\b[^,.;?]*\b(?:trucks|lorries)\b/i;
export const COUNTS_TRUCKS = /\bma(?:gari|lori) mangapi\b|\bhow many (?:trucks|lorries)\b/i;
const IS_WORTH_IT = /\b(?:i|li|ya)nalipa\b(?!\s+(?:madeni|deni))/i;
const GOT_MONEY = /\b(?:i|zi|li|ya)(?:li|me(?:sha)?)(?:wek|ongez)ewa\b/i;
const PAID_US = /\bw?a(?:li|me(?:sha)?|na)(?:tulip|(?:tu)?tum|turudish)\p{L}+|\bpaid us\b/iu;
const PUT_THERE =
  /\b(?:(?:tu|ni|i|zi|li|ya)(?:li|me(?:sha)?)(?:po|[yzl]?o)?|ku)(?:wek|ingiz)[a-z]+\b|\bdeposit(?:ed)?\b/i;
const AMONG_THEM = /\b(?:kati ya|between|among|au|or)\b/i;
const isOwnCompany = ({ kind }: CompanyName) => kind === 'company';

const JOINS = /^\s*(?:,|(?:,\s*)?(?:na|and|wala|au|or|nor))\s+(?:(?:[ywzl]a|of|for)\s+)?$/i;

const IS_NOT = /^(?:sio|siyo|not)$/;
const PAUSE = /[,.;:?!]/;
const WITH = '\\s(?:pamoja na|(?:i|zi|wa|ya)kiw[ae]mo|including|hata|even)\\s+(?:(?:[ywzl]a|of|the)\\s+)*$';
const WITH_THESE = new RegExp(WITH, 'i');
/** "Account zote pamoja na petty cash" */
const ALL_WITH = new RegExp(`\\b(?:[wzy]ote|vyote|all|every)\\b[^,.;:?!]*${WITH}`, 'i');
const ALL_AND = /\b(?:[wzy]ote|all(?: (?:the|our))? (?:banks?|accounts?))\s+(?:na|and)\s+(?:the\s+)?$/i;
const OF_ALL_COSTS: readonly Meaning[] = ['expenses', 'trucks', 'trips', 'count', 'amount', 'which', 'each'];

/** "Gharama zote pamoja na diesel", "invoice pamoja na zilizolipwa": what is a part of all chooses nothing. */
function isPartOfAll(said: Meaning, says: ReadonlySet<Meaning>): boolean {
  if (isCostType(said)) return says.has('expenses') && [...says].every((each) => OF_ALL_COSTS.includes(each));
  return (said === 'paid' || said === 'unpaid') && PAYABLE.some((thing) => says.has(thing));
}
const SPENT: readonly Meaning[] = ['expenses', 'paidOut', 'wentOut', ...COST_TYPES];
const BUT_NOT = /\b(?:ila|lakini|but|zote|wote|yote|all)\b.*\b(?:sio|siyo|not)\b/i;
const NOT_OF = /\b(?:sio|siyo|not)\s+(?:(?:[ywzl]a|kwa|of|for)\s+)?$/i;
const NEITHER = /^\s*(?:,\s*)?(?:wala|au|or|nor|na)\s+(?:(?:[ywzl]a|kwa|of|for)\s+)?$/i;
const HELD_AGAINST =
  /\b(?:kuliko|than|against|dhidi ya|versus|vs\.?|linganisha(?:ni)? na)\s+(?:(?:[ywzl]a|in|of|mwezi|wa|ile|hii)\s+)*$/i;
/** "Order kubwa zaidi ya Gurudumu" is the largest of theirs. */
const THAN =
  /(?:(?<!\b(?:kubwa|ndogo|dogo|mkubwa|mdogo|nyingi|wengi|mengi|kidogo|zamani|mpya|bora|ghali|karibuni|muhimu)\s+)\bzaidi ya|\bkuliko|\bthan)\s+(?=[\p{L}\d])/giu;
const THE_OTHERS =
  /^(?:(?:[a-z]+\s+)?(?:[wzy]ote|lote|vyote)|[wzy]?engine|nyingine|zingine|ha[py]o|any|all|every|the (?:others?|rest)|others?|one)\b/i;

/** "Nani anadaiwa zaidi ya Twiga?", "above its price": no list holds its rows against what is neither a figure nor a time. */
function isHeldAgainst(words: string, isKnown: (place: Place) => boolean): boolean {
  return [...words.matchAll(THAN)].some(({ 0: text, index }) => {
    const to = index + text.length;
    const next = textWords(words.slice(to)).map(({ word }) => word);
    // "Imelipwa zaidi ya bei yake"
    const isPhrase = (meaningAt(textWords(words.slice(index)).map(({ word }) => word))?.length ?? 0) > 2;
    const isOfCosts = isCostType(meaningAt(next)?.says ?? 'other');
    return !isKnown({ from: index, to }) && !THE_OTHERS.test(words.slice(to)) && !isPhrase && !isOfCosts;
  });
}
const COMPARES: readonly Meaning[] = ['compare', 'changed', 'most', 'least', 'or'];
const BESIDE =
  /^\s*,\s*$|^[\s,]*(?:(?:na|and|au|or|vs\.?|versus|kuliko|than|against|dhidi ya|je|pia|ya|za|wa|la|ile|hii|iliyopita|(?:uki|tuki)?linganisha(?:ni)?(?: na)?|compared (?:to|with)|kwa)\b[\s,]*)+$/i;

function areBeside(places: readonly PeriodPlace[], words: string): boolean {
  const inOrder = [...places].sort((a, b) => a.from - b.from);
  return inOrder.slice(1).every(({ from }, at) => BESIDE.test(words.slice(inOrder[at]?.to, from)));
}

/** "Gari gani na sh ngapi kila moja?" doesn't say of what; trucks have a value only where one is asked for. */
const WORTH = /thamani|\bworth\b|valu|\bbei\b|\bprices?\b|\bcosts?\b/i;
const HOW_MUCH: readonly Meaning[] = ['trucks', 'amount', 'which', 'each', 'count'];
const saysOnlyHowMuch = (says: ReadonlySet<Meaning>) => [...says].every((said) => HOW_MUCH.includes(said));
const LEFT_OF = /^(?:(?:i|zi|li|ya|ki|vi|wa|a)(?:me|li)(?:yo|zo|cho|vyo)?baki|left)$/;
const OF_WHAT_IS_LEFT: readonly Meaning[] = ['balance', 'count', 'amount', 'which'];
const RANKS: readonly Meaning[] = ['most', 'least', 'last', 'longest'];
const TOPMOST: readonly Meaning[] = ['most', 'least', 'longest'];
const WHOM: readonly Meaning[] = ['who', 'which', 'customers', 'suppliers', 'owners'];
const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];

/** "Lori 5 zilizotumia diesel nyingi": the number that is left says how many of them. */
function fewOf(left: string[], says: ReadonlySet<Meaning>): number | undefined {
  const [said, another] = left.filter((word) => smallNumber(word) !== undefined);
  const isRanked = [...RANKS, 'debtors' as const].some((rank) => says.has(rank));
  // "Madereva watatu wa Kigali" are those that there are.
  if (!said || another || !(isRanked || /^[a-z]+$/.test(said))) return undefined;
  left.splice(left.indexOf(said), 1);
  return isRanked ? smallNumber(said) : undefined;
}

export const BOUGHT = /nunu[al]|\b(?:buy|bought)\b/i;

const IN_SHILLINGS = /\b(?:kwa|in) (?:shilingi|shillings)\b(?!\s+(?:ngapi|gani|\d))/i;
/** "Dola ngapi kwenda shilingi?" asks for the dollars. */
const DOLLARS_INTO =
  /\b(?:dola|dollars?|usd)\b.*\b(?:kwenda|kuwa|into|to)\s+(?:kwenye\s+|za\s+)?(?:shilingi|shillings|tzs|tsh)\b/i;

function currencyIn(words: string, says: ReadonlySet<Meaning>): 'TZS' | 'USD' | undefined {
  // What lies in banks is told in its own money, all else also in shillings.
  if (says.has('banks') && IN_SHILLINGS.test(words)) return 'TZS';
  // "Shilingi ngapi na dola ngapi?"
  if (DOLLARS.test(words)) return ANY_SHILLINGS.test(words) && !DOLLARS_INTO.test(words) ? undefined : 'USD';
  return SHILLINGS.test(words) && !HOW_MANY_SHILLINGS.test(words) ? 'TZS' : undefined;
}
