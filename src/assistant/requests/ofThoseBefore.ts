import { addCalendarDays } from '@/core/time/calendarDays';
import type { Mention, NameKind } from '@/records/matching/mentions';
import { isBorderText } from '../answers/logistics/places';
import { COST_TYPES } from '../answers/records/expenses';
import type { AskedBefore } from '../turn/conversationMemory';
import { NAMES_KIND } from './followUp';
import { isMeaning, type Meaning } from './meanings';
import { isPlace } from './placeRoles';
import { findAnswer } from './question-frame/findAnswer';
import { BOUGHT, FROM_THERE } from './reader/besideNames';
import type { ReadRequest } from './readRequest';
import {
  AMONG,
  alternativesTo,
  askedAgain,
  asksWholeOfOne,
  CHOOSES,
  FOLLOWS,
  type FollowUp,
  IS_OF,
  isBrief,
  isShort,
  KIND_OF_NAME,
  periodsTogether,
  restOf,
  SENDS,
  STATES,
  type Step,
  topicOf,
} from './talkBefore';

const ASKS_SUM: readonly Meaning[] = ['count', 'amount', 'which', 'who'];

/** "Linganisha na T 504 DWS" holds it against the one before. */
export const besideThatTruck: Step = ({ read, before, saidBefore }) => {
  const [first, another] = before.plates;
  const isOfTwo = first !== undefined && !another && read.plates.length === 1 && read.plates[0] !== first;
  if (!isOfTwo || !read.says.has('compare') || read.says.size > 1 || saidBefore.length === 0) return undefined;
  const whole = { ...read, plates: [first, ...read.plates], periods: before.periods };
  return { ...whole, says: new Set([...saidBefore, 'compare']) };
};

const THAT_OF =
  /(?:^\W*(?:na\s+)?|\b[ywzl]a\s+)(?:ile|lile|ule|yule|zile|yale|hizo|hayo|hizi|that|those)\s+(?:ones?\s+)?(?:[ywluz]a|of)\s|\bthe one (?:of|for)\s/i;

/** "Ile ya Thomas ni lita ngapi?" is one of those that were just listed. */
export const thatOfSomebody: Step = ({ read, before, saidBefore, wasOfNobody, isNamed }) => {
  if (!THAT_OF.test(read.words) || !isNamed || !wasOfNobody || saidBefore.length === 0) return undefined;
  // "Account number ya ile ya QIM"
  const field = read.says.has('contact') ? (['contact'] as const) : [];
  const says = new Set([...saidBefore.filter((said) => said !== 'count'), ...field]);
  const whole = { ...read, periods: read.periods.length > 0 ? read.periods : before.periods, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

/** "Zinazoenda tu" below "gari za Lubumbashi" are on their way there. At a border, they only pass. */
export const onTheWayThere: Step = ({ read, before, subject, saidBefore, isNamed }) => {
  const isOfRoad = saidBefore.some((said) => said === 'trucks' || said === 'trips');
  const asksRoad = subject.length === 1 && subject[0] === 'goingTo' && /\b(?:tu|pekee|only)\W*$/i.test(read.words);
  const isThere = before.names.every(({ kind, name }) => kind === 'place' && !isBorderText(name));
  if (!isOfRoad || !asksRoad || isNamed || before.names.length === 0 || !isThere) return undefined;
  const names = before.names.map((name) => ({ from: 0, to: 0, meant: [{ ...name, kind: 'destination' as const }] }));
  return { ...read, names, says: new Set(['trips']) };
};

/** "Na kurudi na mzigo toka huko?" below the loads that went to a town, in the same days */
export const fromThere: Step = ({ read, before, isNamed }) => {
  const [town, another] = before.names;
  if (!town || another || !isPlace(town.kind) || isNamed || !FROM_THERE.test(read.words)) return undefined;
  const names = [{ from: 0, to: 0, meant: [{ ...town, kind: 'origin' as const }] }];
  const says = new Set([...read.says].filter((said) => said !== 'returning' && said !== 'that'));
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  return { ...read, names, periods, pointsBack: false, says: new Set<Meaning>([...says, 'trips']) };
};

/** Where the trucks set out. */
const HOME = 'Dar es Salaam';
const ON_WAY_THERE: readonly Meaning[] = ['goingTo', 'wentOut', 'returning'];
const BACK: readonly Meaning[] = ['returning', 'closed'];

/** "Zinazorudi?" below those that go to a town come from there. */
export const onTheWayBack: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  // "Yaliyorudi?", but "yamerudi?" asks about these themselves.
  const isChosen = subject.length === 1 || !read.pointsBack;
  const asksBack =
    subject.includes('returning') && subject.every((said) => BACK.includes(said)) && isChosen && !isNamed;
  const [town, another] = before.names.filter(({ kind }) => kind === 'destination');
  // Those on their way home are the ones that come back.
  if (!asksBack || !town || another || town.name === HOME) return undefined;
  const turned = ({ meant }: Mention): Mention => ({
    from: 0,
    to: 0,
    meant: meant.map((name) => (name === town ? { ...name, kind: 'origin' } : name)),
  });
  const others = subject.filter((said) => said !== 'returning');
  const says = new Set([...saidBefore.filter((said) => !ON_WAY_THERE.includes(said)), ...others]);
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  return { ...read, ...was, names: was.names.map(turned), periods, says, pointsBack: false };
};

/** It is asked for, and then granted or not. */
const ASKED_FOR: readonly Meaning[] = ['leave', 'advance'];
const DECISIONS: readonly Meaning[] = ['requests', 'waiting', 'unapproved', 'approved', 'rejected'];

/** "Maombi yanayosubiri?" below whoever is on leave */
export const requestsForThat: Step = ({ read, subject, saidBefore, isNamed }) => {
  const thing = saidBefore.filter((said) => ASKED_FOR.includes(said));
  const asksRequests = subject.includes('requests') && subject.every((said) => DECISIONS.includes(said)) && !isNamed;
  return asksRequests && thing.length > 0 ? { ...read, says: new Set([...thing, ...read.says]) } : undefined;
};

const THE_OTHERS =
  /\b(?:zingine|nyingine|wengine|mengine|(?:zili|wali|yali)(?:zo|o|yo)baki(?:a)?|the rest|the others?|others|remaining)\b/i;
/** "Na ambazo bado?" below the trips that are over */
export const NOT_YET = /^\W*(?:na\s+)?(?:ngapi\s+|ambazo\s+|zipi\s+)?bado(?:\s+ngapi)?\W*$/i;
const LEFT_TO_PAY = /^\W*(?:ambazo\s+)?(?:zili(?:zo)?|zime)baki(?:a|zia)?\s+(?:tu|pekee)\W*$/i;
const OF_OTHERS: readonly Meaning[] = ['others', 'where', 'balance'];
/** As many as can be read. */
const ALL_OF_THEM = 60;

const isThere = ({ meant }: Mention) => meant.some(({ kind }) => isPlace(kind));

/**
 * "Nyingine ziko wapi?" below those that have arrived are all but these, as are "gharama nyingine?" below the diesel;
 * "zingine?" below a long list are its other rows.
 */
export const theOthers: Step = ({ read, before, saidBefore, subject, isNamed }) => {
  const isNotYet = NOT_YET.test(read.words) && saidBefore.some((said) => said === 'trips' || said === 'trucks');
  const types = subject.includes('expenses') ? COST_TYPES.filter((type) => saidBefore.includes(type)) : [];
  // "Zilizobaki tu" below invoices are those that are still to be paid.
  const asksOthers =
    (THE_OTHERS.test(read.words) || isNotYet) &&
    !LEFT_TO_PAY.test(read.words) &&
    !isNamed &&
    subject.every(
      (said) =>
        OF_OTHERS.includes(said) || (isNotYet && said === 'unpaid') || (said === 'expenses' && types.length > 0),
    );
  if (!asksOthers || !isShort(read) || saidBefore.length === 0) return undefined;
  const { after } = before;
  const chosen = [
    ...types,
    ...saidBefore.filter((said) => CHOOSES.includes(said) && (after ? !after.says.includes(said) : isNotYet)),
  ];
  const of = chosen.length > 0 && after ? after : before;
  const mentions = of.names.map((name) => ({ from: 0, to: 0, meant: [name] }));
  // Below those in one town, they are elsewhere.
  const [there, names] =
    chosen.length > 0 ? [[], mentions] : [mentions.filter(isThere), mentions.filter((name) => !isThere(name))];
  const leftOut = [...(of.leftOut ?? []), ...there];
  const whole = { ...read, ...restOf(of), leftOut, names, plates: of.plates, numbers: of.numbers, periods: of.periods };
  const own = of.says.filter(isMeaning).filter((said) => said !== 'count' && !chosen.includes(said));
  const says = new Set([...own, ...(types.length > 0 ? (['expenses'] as const) : [])]);
  if (there.length > 0) return { ...whole, says: says.add('where') };
  return chosen.length > 0 ? { ...whole, says, except: chosen } : { ...whole, says, first: ALL_OF_THEM };
};

const ONLY_ALL =
  /^\W*(?:(?:na|basi|sasa|nataka|naomba|show|list|(?:ni)?one?sh?y?(?:a|e|esha|eshe))\s+)*(?:zote|yote|wote|all(?:\s+of\s+(?:them|these|those))?)(?:\s+(?:je|basi|sasa|tafadhali|please))?\W*$/i;

/** "Zote" below those of them that are paid takes back what has chosen these. */
export const allOfThese: Step = ({ read, before, was }) => {
  const { after } = before;
  const isKept = (said: string) => after?.says.includes(said) || !isMeaning(said) || !CHOOSES.includes(said);
  if (!after || !ONLY_ALL.test(read.words) || before.says.every(isKept)) return undefined;
  return {
    ...read,
    ...was,
    ...restOf(after),
    periods: after.periods,
    search: after.search,
    says: new Set(after.says.filter(isMeaning)),
  };
};

/** "Na bado tunadaiwa ngapi?" below what one supplier has got */
export const whatWeOweThem: Step = ({ read, before, was, subject, isNamed }) => {
  const isOfOne = before.names.length > 0 && before.names.every(({ kind }) => kind === 'supplier' || kind === 'owner');
  const asksDebt = subject.length === 1 && subject[0] === 'owing' && FOLLOWS.test(read.words);
  return asksDebt && isOfOne && !isNamed ? { ...read, ...was } : undefined;
};

const RANKED: readonly Meaning[] = ['most', 'least'];

/** "Magari gani?", "order ipi kubwa?" below what a supplier is owed: what it is owed for tells that. */
export const whatIsOwedFor: Step = ({ read, before, was, subject, isNamed }) => {
  const [what, another] = subject.filter((said) => !RANKED.includes(said));
  if (isNamed || !what || another || topicOf(askedAgain(read, before)) !== 'owedToSupplier') return undefined;
  // "Za nini?": what lies with them is no answer.
  if (what === 'details') return null;
  if (!(ONLY_WHICH_OF.test(read.words) || (read.says.has('which') && isBrief(read)))) return undefined;
  const records = what === 'orders' ? [] : (['expenses'] as const);
  const says = new Set<Meaning>([...records, ...subject, 'unpaid', 'which']);
  const whole = { ...read, ...was, periods: before.periods, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

/** "Agent gani anadai zaidi?" below unpaid costs asks whose these are; "anatudai" is about all that the company owes. */
export const whoClaimsMost: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const isOfThem = ['suppliers', 'owing'].every((said) => subject.some((own) => own === said));
  const rank = RANKED.filter((said) => read.says.has(said));
  const isAsked = isOfThem && subject.length === 2 + rank.length && rank.length === 1 && read.periods.length === 0;
  if (isNamed || !isAsked || /tudai/i.test(read.words) || !saidBefore.includes('unpaid')) return undefined;
  const kept = saidBefore.filter((said) => !ASKS_SUM.includes(said) && !GROUPS.includes(said));
  const says = new Set<Meaning>([...kept, 'suppliers', ...rank]);
  const whole = { ...read, ...was, ...restOf(before, read), periods: before.periods, search: before.search, says };
  return topicOf(whole) === 'expenses' ? whole : undefined;
};

const STORED: readonly Meaning[] = ['tyres', 'spares'];

/** "Tuliagiza lini mara ya mwisho?" below one item of the store */
export const ofThatItem: Step = ({ read, before, was, asked, subject, saidBefore, isNamed }) => {
  const wasOfItem = before.names.length > 0 && before.names.every(({ kind }) => kind === 'item');
  if (isNamed || subject.length === 0) return undefined;
  // "Matairi?" below the brake pads in the store
  if (subject.every((said) => STORED.includes(said)) && isBrief(read))
    return wasOfItem || saidBefore.includes('stock')
      ? { ...read, says: new Set<Meaning>(['stock', ...asked]) }
      : undefined;
  // "Mara ya mwisho tulinunua kwa nani?" asks who sold what lies there.
  const isOrdered = BOUGHT.test(read.words) && (wasOfItem || saidBefore.includes('stock'));
  const says = isOrdered ? asked.map((said) => (said === 'expenses' ? ('orders' as const) : said)) : asked;
  const whole = { ...read, ...was, search: before.search, says: new Set(says) };
  return (wasOfItem || isOrdered) && findAnswer(whole, 'loosely') ? whole : undefined;
};

/** "Ziko wapi?" asks for trucks and trips, "wako wapi?" for people. */
const THINGS_ARE = /\b(?:i|zi|li|ya)(?:po|ko)\b/i;

const OF_THINGS: readonly Meaning[] = [...STATES, 'trips'];

export const whereTheyAre: Step = ({ read, before, was, subject, saidBefore, pointsBack, isNamed }) => {
  const asksPlace = THINGS_ARE.test(read.words) && subject.every((said) => said === 'where');
  // "Iko wapi?" below what one truck has cost is about the truck.
  const isOfTruck = before.plates.length === 1 && before.numbers.length === 0 && subject.length > 0;
  if (asksPlace && isOfTruck && !isNamed) return { ...read, ...was, says: new Set(['where']) };
  const things = saidBefore.filter((said) => OF_THINGS.includes(said));
  if (!pointsBack || isNamed || !asksPlace || things.length === 0) return undefined;
  return { ...read, ...was, says: new Set([...things, 'where']) };
};

/** "List them", "nitajie" */
const LISTS_THEM =
  /\b(?:majina|names|list|show|(?:ni)?onyesh[ae]|(?:ni)?orodhesh(?:a|ee)|(?:ni)?taj(?:a|ie)|(?:zi|ya|wa)taje)\b/i;

/** "Yapi?" */
const ONLY_WHICH =
  /^\W*(?:(?:na|ni)\s+)?(?:zipi|yapi|which(?: ones?)?|akina nani|kina nani)(?:\s+(?:hizo|hayo|hao))?\W*$/i;

export const whichTheyAre: Step = ({ read, before, was, asked, saidBefore, isNamed }) => {
  const asksThem = asked.length === 0 ? LISTS_THEM.test(read.words) : ONLY_WHICH.test(read.words);
  if (!asksThem || isNamed || saidBefore.length === 0) return undefined;
  const shown = saidBefore.filter((said) => !['count', 'amount'].includes(said));
  return { ...read, ...was, says: new Set([...shown, 'which']), periods: before.periods, currency: before.currency };
};

/** "Which invoices?" below payments */
const ONLY_WHICH_OF =
  /^\W*(?:na\s+|and\s+)?(?:ni\s+)?(?:[yzwl]a\s+|(?:of|for)\s+)?(?:(?:which|what)\s+\w+|\w+\s+(?:gani|zipi|yapi|[iu]pi|lipi|yupi))\W*$/i;

const ALL = /\b(?:wote|zote|yote|all)\b/i;

const BOTH =
  /\b(?:yote mawili|zote mbili|wote wawili|hao wawili|hizo mbili|hizi mbili|both)\b|\b(?:ya )?(?:zote|wote|yote) kwa pamoja\b/i;

/** "Hizo zote mbili jumla ni ngapi?" below two months, or two kinds of costs. Null where nobody can add them up. */
function bothTogether(
  { read, before, was, saidBefore }: FollowUp,
  after: Omit<AskedBefore, 'after'>,
): ReadRequest | null {
  const days = [...after.periods, ...before.periods].sort((a, b) => a.from.localeCompare(b.from));
  const [first, last] = days;
  const says = new Set([...after.says.filter(isMeaning), ...saidBefore]);
  const areSame = says.size === saidBefore.length;
  const isOneTime = first?.from === last?.from;
  const whole = { ...read, ...was, ...restOf(before, read), says, periods: before.periods };
  if (!areSame) return isOneTime && topicOf(whole) === topicOf({ ...whole, says: new Set(saidBefore) }) ? whole : null;
  if (!first || !last || days.length !== 2 || addCalendarDays(first.to, 1) !== last.from) return null;
  return { ...whole, periods: [{ from: first.from, to: last.to, name: `${first.name} – ${last.name}` }] };
}

/** "Jumla ya yote mawili", after the balance of one and of another */
export const bothOfThem: Step = (talk) => {
  const { read, before, was, asked, saidBefore, subject, isNamed } = talk;
  const names = before.after?.names ?? [];
  const areAlike = names.length === 1 && before.names.length === 1 && names[0]?.kind === before.names[0]?.kind;
  const isOther = names[0]?.name !== before.names[0]?.name;
  if (!BOTH.test(read.words) || isNamed) return undefined;
  if (!areAlike || !isOther) return subject.length === 0 && before.after ? bothTogether(talk, before.after) : undefined;
  const both = [...names.map((name) => ({ from: 0, to: 0, meant: [name] })), ...was.names];
  // "Wote wawili wanadaiwa ngapi?", but "excel ya hao wawili"
  const isSent = subject.every((said) => SENDS.includes(said));
  const says = new Set(isSent ? [...saidBefore, ...subject] : asked);
  return { ...read, names: both, says, periods: before.periods };
};

const THOSE = /\b(?:hizo|hizi|hiyo|hii|hao|hawa|hayo|haya|those|these)\b|\b(?:ile|that|the) (?:list|lista|orodha)\b/i;

/** "Hizo za Twiga" are among those that were told: of that name, or of everybody. */
function areAmongThem({ meant }: Mention, { names }: AskedBefore): boolean {
  const alike = names.filter(({ kind }) => meant.some((name) => name.kind === kind));
  return alike.length === 0 || alike.some(({ name }) => meant.some((each) => each.name === name));
}

/** "Nipe pdf ya hizo ankara" below those that aren't paid: these, and no others. */
export const thoseInFile: Step = ({ read, before, was: all, subject, saidBefore }) => {
  const isSent = SENDS.some((said) => read.says.has(said));
  const nouns = subject.filter((said) => !SENDS.includes(said));
  const isOfThem = read.names.every((name) => areAmongThem(name, before)) && read.plates.length === 0;
  if (!isSent || !THOSE.test(read.words) || !isOfThem || read.numbers.length + read.periods.length > 0)
    return undefined;
  const isOther = ({ meant: [name] }: Mention) => !read.names.some(({ meant }) => meant[0]?.kind === name?.kind);
  const was = { ...all, names: [...all.names.filter(isOther), ...read.names] };
  const rows = { ...restOf(before, read), periods: before.periods, search: before.search };
  const told = { ...read, ...was, ...rows, format: undefined, isByMail: false };
  const same = { ...told, says: new Set(saidBefore) };
  const topic = topicOf(same);
  const isOfThose = topic !== undefined && topicOf({ ...told, says: new Set([...saidBefore, ...nouns]) }) === topic;
  const sent = [...read.says].filter((said) => SENDS.includes(said));
  return isOfThose ? { ...read, ...was, ...rows, says: new Set([...saidBefore, ...sent]) } : undefined;
};

const PEOPLE: readonly NameKind[] = ['owner', 'driver', 'employee'];

/** "Turn boy", "yule dereva" below several people of one name: what he is tells which of them is meant. */
export const oneOfNamesakes: Step = ({ read, before, saidBefore, subject }) => {
  const [first, ...others] = before.names;
  const isOfOneName =
    others.every(({ name }) => name === first?.name) && before.names.every(({ kind }) => PEOPLE.includes(kind));
  if (!first || !isOfOneName || !isBrief(read) || read.says.has('count')) return undefined;
  const whole = { ...read, pointsBack: false, says: new Set(saidBefore) };
  const isJob = read.names.length === 1 && read.names[0]?.meant.every(({ kind }) => kind === 'job');
  const colleague = { from: 0, to: 0, meant: [{ kind: 'employee' as const, name: first.name, id: '' }] };
  if (isJob && subject.length === 0) return { ...whole, names: [...read.names, colleague] };
  const meant = before.names.filter(({ kind }) => subject.length === 1 && KIND_OF_NAME[kind] === subject[0]);
  const isChosen = read.names.length === 0 && meant.length > 0 && meant.length < before.names.length;
  return isChosen ? { ...whole, names: [{ from: 0, to: 0, meant }] } : undefined;
};

const BREAKS_DOWN =
  /\b(?:\w*changanu\w*|breakdown|broken down|kila|each|every|by|per|kwa (?:gari|mteja|supplier|kampuni|mwezi|aina)|(?:kwenye|kwa|katika) nini|(?:on|for) what|what (?:on|for))\b/i;
const GROUPS: readonly Meaning[] = [...NAMES_KIND, 'trucks', 'companies', 'months', 'days', 'trips'];

/** "Mchanganuo kwa gari, excel" below a sum is that sum by truck, and no list of trucks. */
export const brokenDown: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const by = subject.filter((said) => GROUPS.includes(said));
  const isOnlyThat = subject.every((said) => [...GROUPS, ...SENDS, 'kinds', 'each', 'expenses'].includes(said));
  const isOfSum = saidBefore.some((said) => !GROUPS.includes(said) && !ASKS_SUM.includes(said));
  if (!BREAKS_DOWN.test(read.words) || !isOnlyThat || !isOfSum || isNamed) return undefined;
  const kept = saidBefore.filter((said) => !ASKS_SUM.includes(said) && !(by.length > 0 && GROUPS.includes(said)));
  const sent = subject.filter((said) => SENDS.includes(said));
  const says = new Set<Meaning>([...kept, ...(by.length > 0 ? by : (['kinds'] as const)), 'each', ...sent]);
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  const whole = { ...read, ...was, ...restOf(before, read), periods, search: before.search, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

const THINGS_ALL = /\b(?:zote|yote)\b/i;
/** "Jumla yote": all of the sum, and nobody else's. */
const WHOLE_SUM = /\b(?:jumla|total|kiasi)\s+(?:yote|chote)\b/gi;

/** "Wote wa mafuta kwa pamoja", "wateja wote wanadaiwa ngapi?", after the balance of one of them. */
export const allOfTheirKind: Step = (talk) => {
  const { read, before, was, saidBefore, isNamed } = talk;
  const [name, another] = before.names;
  // "Magari yote yametumia ngapi?" below one of them
  const isOfTruck = !name && before.plates.length === 1 && read.says.has('trucks');
  const kind = isOfTruck ? 'trucks' : name && KIND_OF_NAME[name.kind];
  const isKind = [...read.says].every(
    (said) =>
      said === 'amount' ||
      said === kind ||
      (ASKS_SUM.includes(said) && kind !== undefined && read.says.has(kind)) ||
      (isOfTruck && saidBefore.includes(said)) ||
      alternativesTo([said], { read, before }).length > 0,
  );
  if (!kind || isNamed || !isShort(read) || !isKind || !ALL.test(read.words.replace(WHOLE_SUM, ' '))) return undefined;
  if (!read.says.has(kind) && asksWholeOfOne(talk)) return undefined;
  const whole = { ...read, says: new Set([...saidBefore, ...read.says]), periods: periodsTogether(read, before) };
  // "Zote zina ngapi?" below several accounts are these; "akaunti zote" below one of them are all.
  const areThese = read.says.has(kind) ? another : !before.told;
  if (areThese && THINGS_ALL.test(read.words)) return { ...whole, ...was };
  return { ...whole, says: new Set([...whole.says, kind]) };
};

/** They ask something new of whoever was spoken of: "dereva wake nani?" */
const OWN: readonly Meaning[] = [
  'trips',
  'drivers',
  'owners',
  'trucks',
  'trailers',
  'customers',
  'suppliers',
  'companies',
  'contact',
  'call',
];

const asksOwn = ({ subject }: FollowUp) => subject.length > 0 && subject.every((said) => OWN.includes(said));

/** "Dereva wake?" below a list is that of one of them, and never everybody. */
export const ofOneInList: Step = (talk) =>
  asksOwn(talk) && talk.read.says.has('that') && !talk.isNamed && talk.wasOfNobody ? null : undefined;

const THEIRS = /\b(?:[zyw]ao|their)\b/i;

/** "Simu zao?" below the drivers of a customer's trips: they are told with them. */
export const phonesOfDrivers: Step = ({ read, before, was, saidBefore, isNamed }) => {
  const asksPhones = (read.says.has('contact') || read.says.has('call')) && !isNamed;
  // "Namba yake?" below somebody's guarantor is that of the guarantor.
  const isOfThem = saidBefore.includes('guarantors') || (saidBefore.includes('drivers') && THEIRS.test(read.words));
  if (!asksPhones || !isOfThem || before.names.length === 0) return undefined;
  return { ...read, ...was, says: new Set(saidBefore), periods: before.periods };
};

const SINCE: readonly Meaning[] = ['howLong', 'when', 'began'];
const OF_HR: readonly Meaning[] = [
  'leave',
  'loans',
  'salaries',
  'deducted',
  'licences',
  'contracts',
  'guarantors',
  'advance',
];

/** "Toka lini?" below somebody who works here */
export const sinceWhenHere: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const wasOfStaff = before.names.length > 0 && before.names.every(({ kind }) => kind === 'employee');
  const asksSince = subject.length > 0 && subject.every((said) => SINCE.includes(said)) && !isNamed;
  if (!wasOfStaff || !asksSince || saidBefore.some((said) => OF_HR.includes(said))) return undefined;
  return { ...read, ...was, says: new Set(['staff', 'joined']) };
};

/** "Nani amepewa kazi?" below a breakdown: whoever mends it, and not whoever drives. */
export const whoMendsIt: Step = ({ read, before, was, saidBefore, isNamed }) =>
  saidBefore.includes('broken') && !isNamed && /\b(?:a|ka)\w*pewa (?:hiyo )?kazi\b/i.test(read.words)
    ? { ...read, ...was, periods: before.periods, says: new Set(['broken', 'assigned']) }
    : undefined;

const ENDS: readonly Meaning[] = ['wentOut', 'received', 'where', 'goingTo', 'comingFrom', 'who', 'which'];
const ASKS_END =
  /\b\w*(?:tok|end|pelek)\w*\s+(?:wapi|kwa (?:a?kina )?nani)\b|\b(?:from|to) (?:where|whom?)\b|\bwhere did\b/i;
const OF_MOVED_MONEY: readonly (string | undefined)[] = ['moves', 'supplierTransfers'];

/** "Kutoka wapi kwenda wapi?", "kubwa ilienda wapi?" below money that moved: each of these tells it. */
export const endsOfMoney: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const ranks = subject.filter((said) => RANKED.includes(said));
  const asksEnds = ASKS_END.test(read.words) && subject.every((said) => ranks.includes(said) || ENDS.includes(said));
  if (!asksEnds || isNamed || !OF_MOVED_MONEY.includes(topicOf(askedAgain(read, before)))) return undefined;
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  return { ...read, ...was, ...restOf(before, read), periods, says: new Set([...saidBefore, ...ranks]) };
};

/** "Wateja wetu ni akina nani?" is about all of them, whatever was spoken of. */
const EVERYBODY = /\b(?:a?kina nani|wetu|wote|our|all)\b/i;

/** Each trip is told with its driver and its customer: those that were shown, and not whoever else stands there. */
export const peopleOfTrips: Step = ({ read, before, was, subject, saidBefore, wasOfNobody, isNamed }) => {
  // "Magari yapo Kabanga?" was answered with their trips.
  const wasThere = saidBefore.includes('trucks') && before.names.every(({ kind }) => isPlace(kind));
  const isOfOne = before.plates.length + before.numbers.length > 0;
  const wasOfTrips = (saidBefore.includes('trips') || wasThere) && !isOfOne && !wasOfNobody;
  // "Plate na dereva"
  const [asked, another] = subject.filter((said) => said !== 'trucks' || !subject.includes('drivers'));
  // "Madereva wao?" below the trucks that are under way, or the insurances that have run out
  const wasOfSome =
    (saidBefore.includes('trucks') || topicOf(askedAgain(read, before)) === 'papers') &&
    saidBefore.some((said) => said !== 'trucks' && CHOOSES.includes(said));
  if (wasOfSome && read.pointsBack && asked === 'drivers' && !another && !isNamed && before.plates.length === 0)
    return { ...read, ...was, says: new Set([...saidBefore, ...subject]), periods: before.periods };
  if (!wasOfTrips || another || isNamed || read.periods.length > 0) return undefined;
  if (asked === 'customers' && wasThere && !EVERYBODY.test(read.words))
    return { ...read, ...was, says: new Set(['trips', 'customers']), periods: before.periods };
  return asked === 'drivers' ? { ...read, ...was, says: new Set(saidBefore), periods: before.periods } : undefined;
};

const NET =
  /^\W*(?:na\s+|and\s+)?(?:the\s+)?(?:net(?: pay| salary)?|baada ya makato|after deductions|take[- ]home)(?:\s+(?:je|ni ngapi|ngapi|ilikuwa ngapi|ni kiasi gani))?\W*$/i;

/** "Net?" below what was earned before deductions */
export const afterDeductions: Step = ({ read, before, was, saidBefore }) =>
  (['gross', 'salaries'] as const).some((said) => saidBefore.includes(said)) && NET.test(read.words)
    ? {
        ...read,
        ...was,
        says: new Set<Meaning>([...saidBefore.filter((said) => said !== 'gross'), 'salaries']),
        periods: before.periods,
      }
    : undefined;

/** "Mteja ni nani?" below one trip, "dereva je?" below one truck. */
export function asksWhoseItIs(talk: FollowUp): boolean {
  const { read, before, subject, wasOfNobody, pointsBack } = talk;
  const wasOfThing = before.plates.length + before.numbers.length === 1;
  const asksForAll = read.says.has('count') || EVERYBODY.test(read.words);
  const isOfThing = wasOfThing && !asksForAll && read.periods.length === 0;
  // "Ya kwanza ni ya mteja gani?" asks about one of those that were listed.
  const asksItsOwn = (isOfThing || (pointsBack && !wasOfNobody)) && !read.nth && asksOwn(talk);
  return asksItsOwn || (isOfThing && read.says.has('who') && subject.length === 0);
}

/** "Za gari gani?", "ile ya Kigali": it asks for some of the records that were told, or whose these are. */
export const pointsAmong = ({ words, says, pointsBack }: ReadRequest): boolean =>
  pointsBack || says.has('that') || [ONLY_WHICH_OF, IS_OF, AMONG].some((form) => form.test(words));

/** "Mteja gani amelipa zaidi?", "invoice ngapi?" below what is owed: only whose they are, how they rank or how many. */
export function asksOfRecords(talk: FollowUp, list: string | undefined): boolean {
  const isOfThem = (said: Meaning) =>
    OF_RECORDS.includes(said) || repeats(said, talk) || (said === list && isBrief(talk.read));
  return talk.subject.length > 0 && talk.subject.every(isOfThem);
}

const PAYING: readonly Meaning[] = ['took', 'received', 'payments', 'paid', 'paidOut', 'expenses', 'money'];
const PAID: readonly Meaning[] = [...PAYING, 'topUps', 'withdrawals', 'transfers', 'wentOut'];

/** "Yameingia account gani?", "gari gani imelipa zaidi?": the verb only says again what was spoken of. */
export function repeats(said: Meaning, { saidBefore, subject }: FollowUp): boolean {
  const wasPaid =
    !saidBefore.includes('unpaid') &&
    saidBefore.some((word) => PAID.includes(word) || COST_TYPES.some((type) => type === word));
  return subject.length > 1 && PAYING.includes(said) && wasPaid;
}

const OF_RECORDS: readonly Meaning[] = [
  ...NAMES_KIND,
  'trucks',
  'companies',
  'kinds',
  'departments',
  'months',
  'most',
  'least',
  'each',
  'share',
  'average',
];
