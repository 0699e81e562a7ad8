import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { beforeNarrowed } from '@/assistant/requests/spoken-of/narrowed';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import type { Mention } from '@/records/matching/mentions';
import type { AskedBefore } from '../../turn/conversationMemory';
import { NAMES_KIND } from '../followUp';
import { isMeaning, type Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import {
  alternativesTo,
  askedAgain,
  asksWhichOfTwo,
  asksWholeOfOne,
  CHOOSES,
  type FollowUp,
  isShort,
  KIND_OF_NAME,
  ONE_RECORD,
  restOf,
  SENDS,
  type Step,
  topicOf,
} from '../talkBefore';
import { inOneTime, isSumOfPaid, periodsTogether } from './askedTogether';
import { ASKS_SUM } from './ofRecords';

export const THE_OTHERS =
  /\b(?:zingine|nyingine|wengine|mengine|(?:zili|wali|yali)(?:zo|o|yo)baki(?:a)?|the rest|the others?|others|remaining(?! (?:balance|amount)))\b/i;

/** "Na ambazo bado?" below the trips that are over, "zake ambazo bado" below what somebody has paid */
export const NOT_YET =
  /^\W*(?:na\s+)?(?:(?:z|y)(?:ake|ao|ile)\s+)?(?:ngapi\s+|ambazo\s+|zipi\s+)?bado(?:\s+ngapi)?\W*$/i;

const LEFT_TO_PAY = /^\W*(?:ambazo\s+)?(?:zili(?:zo)?|zime)baki(?:a|zia)?\s+(?:tu|pekee)\W*$/i;
const OF_OTHERS: readonly Meaning[] = ['others', 'where', 'balance'];

/** They are all trucks, whatever these do. */
const OF_FLEET: readonly Meaning[] = ['trucks', 'count', 'which'];

/** As many as can be read. */
const ALL_OF_THEM = 60;

const isThere = ({ meant }: Mention) => meant.some(({ kind }) => isPlace(kind));

/** "Ngapi ziko border?", "ngapi zimefika?", and then "zingine je?": of all that were spoken of before either. */
function beforeStates(asked: AskedBefore, chosen: readonly Meaning[], read: ReadRequest): AskedBefore {
  const others = alternativesTo(chosen, { read, before: asked });
  const isOfOther = asked.says.some((said) => others.includes(said) && TRIP_STAGES.some((stage) => stage === said));
  return isOfOther && asked.after ? beforeStates(asked.after, chosen, read) : asked;
}

/**
 * "Nyingine ziko wapi?" below those that have arrived are all but these, as are "gharama nyingine?" below the diesel;
 * "zingine?" below a long list are its other rows.
 */
export const theOthers: Step = ({ read, before, saidBefore, subject, isNamed }) => {
  // "Yaliyosimama je?" below all trucks
  const isOfFleet = saidBefore.includes('trucks') && saidBefore.every((said) => OF_FLEET.includes(said));
  // "Hizo nyingine zipi zimepaki?" below those that are on the road
  const areParked = subject.includes('standing') && (isOfFleet || saidBefore.includes('underWay'));
  const isNotYet =
    (NOT_YET.test(read.words) || areParked) && saidBefore.some((said) => said === 'trips' || said === 'trucks');
  const types = subject.includes('expenses') ? COST_TYPES.filter((type) => saidBefore.includes(type)) : [];
  // "Zilizobaki tu" below invoices are those that are still to be paid.
  const asksOthers =
    (THE_OTHERS.test(read.words) || isNotYet) &&
    !LEFT_TO_PAY.test(read.words) &&
    !isNamed &&
    subject.every(
      (said) =>
        OF_OTHERS.includes(said) ||
        (isNotYet && (said === 'unpaid' || said === 'standing')) ||
        (said === 'expenses' && types.length > 0),
    );
  if (!asksOthers || !isShort(read) || saidBefore.length === 0) return undefined;
  // What is left of a customer's payments, or of bills of which it was asked whether they are paid, isn't paid yet.
  const wasOfPayment = saidBefore.includes('paid') || topicOf(askedAgain(read, before)) === 'received';
  if (subject.includes('balance') && wasOfPayment) return undefined;
  const { after } = before;
  const chosen = [
    ...types,
    ...saidBefore.filter((said) => CHOOSES.includes(said) && (after ? !after.says.includes(said) : isNotYet)),
    ...(areParked && isOfFleet ? (['underWay'] as const) : []),
  ];
  const of = chosen.length > 0 && after ? beforeStates(after, chosen, read) : before;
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

const NEXT = /\b(?:next|\p{L}+na[zy]?ofuat(?:a|ia))\b/iu;

/** "And the next two?" below the first of a ranking: the list down to these. */
export const theNextOnes: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const isRanked = saidBefore.some((said) => ONE_RECORD.includes(said));
  const told = before.first ?? (isRanked ? 1 : (before.shown?.lines.length ?? 0));
  if (!read.first || !NEXT.test(read.words) || isNamed || subject.length > 0 || told === 0) return undefined;
  const rows = { ...restOf(before, read), periods: before.periods, search: before.search };
  return { ...read, ...was, ...rows, says: new Set(saidBefore), first: told + read.first };
};

const ONLY_ALL = new RegExp(
  wrapped`
    ^\W*(?:(?:na|basi|sasa|nataka|naomba|show|list|(?:ni)?one?sh?y?(?:a|e|esha|eshe))\s+)*
    (?:zote|yote|wote|all(?:\s+of\s+(?:them|these|those))?)(?:\s+(?:je|basi|sasa|tafadhali|please))?\W*$
  `,
  'i',
);

/** "Zote" below those of them that are paid, or those of one company, takes back what has chosen these. */
export const allOfThese: Step = ({ read, before }) => {
  const wider = ONLY_ALL.test(read.words) ? beforeNarrowed(before) : undefined;
  return wider && askedAgain(read, wider);
};

const ALL = /\b(?:wote|zote|yote|all)\b/i;

export const OF_TWO = new RegExp(
  wrapped`
    \b(?:[wyz]ote|[yz]ao|hao|hawa|hizo|hizi|hayo|all|the)\s+
    (?:(?!(?:last|next|first|other|newest|latest|[a-z]+est)\b)\p{L}{4,}\s+)?
    (?:wawili|mbili|mawili|two)\b|\bboth\b|\b(?:ya )?(?:zote|wote|yote) kwa pamoja\b|
    ^\W*(?:(?:put|merge|combine|unganisha|weka)\s+)?(?:(?:them|these|those|zote|hizo|hizi)\s+)?
    (?:together|(?:kwa )?pamoja(?: ni (?:ngapi|kiasi gani))?|combined(?: total)?)\W*$
  `,
  'iu',
);
const OF_THREE = /\b(?:[wyz]ote|[yz]ao|hao|hawa|hizo|hizi|hayo|all)\s+(?:wote\s+)?(?:watatu|tatu|matatu|three)\b/i;

/** What the same message has asked besides, or what the messages before it have; the newest last. */
export const requestsBefore = ({ beside, after }: AskedBefore): readonly AskedBefore[] =>
  beside ?? [after?.after, after].filter((asked) => asked !== undefined);

/** All that is remembered; the newest last. */
const askedEarlier = ({ after }: AskedBefore): readonly AskedBefore[] => (after ? [...askedEarlier(after), after] : []);

const areDifferent = (called: readonly string[]) => new Set(called).size === called.length;

/** Whom or which trucks the last few requests were about, one each; null where they weren't about such. */
export function eachOneAsked(
  requests: readonly AskedBefore[],
): Pick<ReadRequest, 'names' | 'plates' | 'numbers'> | null {
  const [names, plates, numbers] = [
    requests.flatMap((request) => request.names),
    requests.flatMap((request) => request.plates),
    requests.flatMap((request) => request.numbers),
  ];
  const isOneEach = requests.every((one) => one.names.length + one.plates.length + one.numbers.length === 1);
  const areAlike =
    [plates, numbers].some(({ length }) => length === requests.length) ||
    (plates.length + numbers.length === 0 && names.every(({ kind }) => kind === names[0]?.kind));
  const areOthers = areDifferent([...names.map(({ name }) => name), ...plates, ...numbers]);
  if (!isOneEach || !areAlike || !areOthers) return null;
  return { names: names.map((name) => ({ from: 0, to: 0, meant: [name] })), plates, numbers };
}

/** "Hizo zote mbili jumla ni ngapi?" below two months, or two kinds of costs. Null where nobody can add them up. */
function bothTogether(
  { read, before, was, saidBefore }: FollowUp,
  after: Omit<AskedBefore, 'after'>,
): ReadRequest | null {
  const days = [...after.periods, ...before.periods];
  const [first, last] = days;
  const says = new Set([...after.says.filter(isMeaning), ...saidBefore]);
  const areSame = [...says].every((said) => saidBefore.includes(said) || ASKS_SUM.includes(said));
  const isOneTime = first?.from === last?.from;
  const whole = { ...read, ...was, ...restOf(before, read), says, periods: before.periods };
  if (!areSame) return isOneTime && topicOf(whole) === topicOf({ ...whole, says: new Set(saidBefore) }) ? whole : null;
  if (!first || !last || first.from === last.from || days.length > 2) return null;
  const one = inOneTime(days);
  return one
    ? { ...whole, periods: [one] }
    : { ...whole, periods: days, comparesTimes: true, says: says.add('amount') };
}

/** "Hawa wanne", "those four stations" */
const SO_MANY = /\b(?:[wyz]ote|[yz]ao|hao|hawa|hizo|hizi|hayo|haya|all|those|these|the)\s+(\p{L}+)(?:\s+(\p{L}+))?/giu;

/** As many as are counted, over however many messages they were named: two, and then another two. */
function thoseCounted({ read, before }: FollowUp): Pick<ReadRequest, 'names' | 'plates' | 'numbers'> | null {
  const [count = 0] = [...read.words.matchAll(SO_MANY)].flatMap(([, ...said]) =>
    said.flatMap((word) => countWord(word ?? '') ?? []),
  );
  const earlier = before.beside ?? askedEarlier(before);
  for (let at = earlier.length - 1; at >= 0 && count > 2; at -= 1) {
    const requests = [...earlier.slice(at), before];
    const names = requests.flatMap((request) => request.names);
    const plates = requests.flatMap((request) => request.plates);
    const areAlike = plates.length === 0 ? names.every(({ kind }) => kind === names[0]?.kind) : names.length === 0;
    const called = [...names.map(({ name }) => name), ...plates];
    if (!areAlike || !areDifferent(called) || requests.some(({ numbers }) => numbers.length > 0)) return null;
    if (called.length === count)
      return { names: names.map((name) => ({ from: 0, to: 0, meant: [name] })), plates, numbers: [] };
  }
  return null;
}

const countOf = ({ read, before }: FollowUp): number =>
  OF_THREE.test(read.words) ? 3 : OF_TWO.test(read.words) || asksWhichOfTwo(read, before) ? 2 : 0;

/** "Jumla ya yote mawili", after the balance of one and of another; "jumla yao watatu", after three customers */
export const bothOfThem: Step = (talk) => {
  const { read, before, asked, saidBefore, subject, isNamed } = talk;
  const count = countOf(talk);
  // "Jumla yake hizo mbili" below what two suppliers have asked for: the last request was about both.
  if (count > 0 && [before.names, before.plates, before.shown?.lines].some((told) => told?.length === count))
    return undefined;
  const requests = [...requestsBefore(before), before].slice(-count);
  const [first] = requests;
  const counted = isNamed ? null : thoseCounted(talk);
  if (!counted && (isNamed || count === 0 || !first || requests.length < count)) return undefined;
  const all = counted ?? eachOneAsked(requests);
  // "Jumla ya gari zote mbili": the noun only says what they are.
  const noun = all?.plates.length ? 'trucks' : KIND_OF_NAME[all?.names[0]?.meant[0]?.kind ?? 'place'];
  // "Wote wawili wanadaiwa ngapi?", but "excel ya hao wawili"
  const isSent = subject.every((said) => SENDS.includes(said) || (said === noun && read.says.has('amount')));
  if (!all) {
    const both = first && isSent && count === 2 ? bothTogether(talk, first) : undefined;
    return both && { ...both, says: new Set([...both.says, ...subject]) };
  }
  // "Linganisha na Novemba zote mbili"
  if (read.says.has('compare') && read.periods.length > 0 && subject.length === 0) {
    const periods = [...before.periods, ...read.periods];
    return { ...read, ...all, periods, comparesTimes: true, says: new Set([...saidBefore, 'compare' as const]) };
  }
  const says = new Set(isSent ? [...saidBefore, ...subject] : asked);
  return { ...read, ...all, says, periods: read.periods.length > 0 ? read.periods : before.periods };
};

const PARTNERS: readonly Meaning[] = ['suppliers', 'customers', 'owners'];

/** "How much of our money is with each?" below some suppliers: with each of these. */
export const eachOfThose: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  const isOfThem = read.says.has('each') && subject.length > 1 && !subject.some((said) => NAMES_KIND.includes(said));
  if (!isOfThem || isNamed || !PARTNERS.some((kind) => topicOf(askedAgain(read, before)) === kind)) return undefined;
  const kept = saidBefore.filter((said) => !ASKS_SUM.includes(said) && said !== 'which' && said !== 'who');
  const whole = { ...read, ...was, ...restOf(before, read), says: new Set([...kept, ...read.says]) };
  return topicOf(whole) ? whole : undefined;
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
  const asked = isSumOfPaid(talk) ? [] : read.says;
  const whole = { ...read, says: new Set([...saidBefore, ...asked]), periods: periodsTogether(read, before) };
  // "Zote zina ngapi?" below several accounts are these; "akaunti zote" below one of them are all.
  // "All three together?" below three of them
  if (another && countOf(talk) === before.names.length) return { ...whole, ...was };
  const areThese = read.says.has(kind) ? another : !before.told;
  if (areThese && THINGS_ALL.test(read.words)) return { ...whole, ...was };
  return { ...whole, says: new Set([...whole.says, kind]) };
};
