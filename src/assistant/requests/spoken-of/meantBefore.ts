import { isToday } from '@/assistant/answers/reading/days';
import { EACH, RANKS, TIMES } from '@/assistant/answers/records/recordList';
import { inOneTime } from '@/assistant/requests/follow-ups/askedTogether';
import { LABELS } from '@/assistant/requests/followUp';
import { isMeaning, type Meaning } from '@/assistant/requests/meanings';
import { asksLitres } from '@/assistant/requests/question-frame/rowsAsked';
import { COUNTS_TRUCKS } from '@/assistant/requests/reader/besideNames';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { IS_NOW } from '@/assistant/requests/settled/trips';
import { AMONG, AMONG_THEM, DEBTS, KIND_OF_NAME, SENDS, SUM, wasOfDebt } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { NameKind } from '@/records/matching/mentions';
import { meantByKind } from './meantByKind';
import { asksOfWider, beforeNarrowed, withoutChoice } from './narrowed';
import { withoutPick } from './picked';
import { stillHolding } from './stillHolds';

const isLabel = (said: Meaning) => LABELS.includes(said);

const AT_WORK: readonly string[] = ['loading', 'offloading', 'atBorder', 'underWay', 'standing', 'where'];

/** "Zote alizonazo", but "jumla yote" */
const ALL = /(?<!\b(?:jumla|total|kiasi)\s+)\b(?:zote|yote|all)\b/i;

/** "Zinazopakia leo" do so now: the day chose none of them. */
const wasOfNow = ({ says, periods }: AskedBefore) =>
  periods.every(isToday) && says.some((said) => AT_WORK.includes(said));

const saysDebt = (says: readonly string[]) => ['unpaid', ...DEBTS].some((said) => says.includes(said));

/** A follow-up keeps the days of the question before it, where they can choose among what it asks for. */
function withoutOtherDays(read: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  if (!asked || read.periods.length > 0) return asked;
  const { says, words } = read;
  // "Na zilizoisha tayari?" below what runs out next month
  const isOfPast = says.has('expired') && asked.says.includes('expiring');
  // "Which are still coming?" below those that came back this week
  const isOnItsWay = says.has('underWay') && asked.says.includes('returning');
  // "Zote alizonazo" below the one invoice of a day
  const isOfMore = ALL.test(words) && asked.shown?.lines.length === 1;
  // "And in total?" below what somebody owes since last month
  const isOfWholeDebt = /\bkwa ujumla\b/i.test(words) && wasOfDebt({ saidBefore: asked.says.filter(isMeaning) });
  // "And who owes us the most?" below the largest customers of a month: what somebody owes is of any day.
  const seeksDebtor =
    (says.has('who') || says.has('customers')) && saysDebt([...says]) && !saysDebt(asked.says) && !AMONG.test(words);
  return isOfPast || isOnItsWay || isOfMore || isOfWholeDebt || seeksDebtor || wasOfNow(asked)
    ? { ...asked, periods: [] }
    : asked;
}

/** "Na T 619 DKW bado ipo Mbeya?" below one at the border: it may be anywhere there. */
function withoutBorder({ plates, names }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const isElsewhere = plates.length > 0 && names.some(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  return asked && isElsewhere ? { ...asked, says: asked.says.filter((said) => said !== 'atBorder') } : asked;
}

const CAME_OR_WENT: readonly Meaning[] = ['received', 'wentOut'];

/** "Na zilizotoka?" below the money that came in and the trucks: of what was asked together, it is about the money. */
function whichOfBoth({ says }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const [way, another] = says;
  if (!way || another || !CAME_OR_WENT.includes(way)) return asked;
  const isOtherWay = (said: string) => said !== way && CAME_OR_WENT.some((each) => each === said);
  return asked?.beside?.find((one) => one.says.some(isOtherWay)) ?? asked;
}

const OF_ALL =
  /\b(?:[zyw]ao|their|them|they|hao|hawa|[wyz]ote|both|(?:hayo|hizo|those|these|the) (?:mawili|mbili|two)|(?:ya|zi|wa)[kp]o wapi)\b/i;

/** "Majina ya madereva wao", "yako wapi sasa?", "where are those two?" below two owners of one name: of both. */
const ofNamesakes = ({ words }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined =>
  asked?.choices && OF_ALL.test(words) ? { ...asked, choices: undefined } : asked;

/**
 * "Kati ya hizo ambazo hazijalipwa ni kiasi gani?" below an Excel asks about its rows, as below a list; "na za Novemba?"
 * wants another file.
 */
function asIfTold({ says }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const isSent = (said: string) => SENDS.some((each) => each === said);
  const asksOfRows = [...says].some((said) => said !== 'that') && ![...says].some(isSent);
  const told = asked && { ...asked, format: undefined, says: asked.says.filter((said) => !isSent(said)) };
  return asksOfRows ? told : asked;
}

const ROLES: readonly (readonly [does: RegExp, kind: NameKind])[] = [
  [/\bw?a(?:na|li)(?:[yz]o)?miliki\b|\bowns?\b/i, 'owner'],
  [/\bw?a(?:na|li)(?:[yz]o)?endesha\b|\bdrives?\b/i, 'driver'],
];

/** "Na yeye anamiliki zipi?" below the truck that somebody drives: the same person, by what he does here. */
function inOtherRole({ words, names }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const role = ROLES.find(([does]) => does.test(words))?.[1];
  const meant = asked?.otherRoles?.filter(({ kind }) => kind === role) ?? [];
  if (!asked || names.length > 0 || meant.length === 0) return asked;
  return {
    ...asked,
    names: meant,
    otherRoles: asked.names,
    told: undefined,
    choices: meant.length > 1 ? [] : undefined,
  };
}

/** "Gari gani ziko mpakani?", "which trucks have no trip?" */
const SEEKS_TRUCKS = /\b(?:ma)?(?:gari|lori) (?:gani|zipi|yapi)\b|\bwhich (?:trucks|lorries)\b/i;

/** "Na magari mangapi yapo safarini?", "nani anadaiwa zaidi?" below one truck: it is sought among all, and not of that one. */
export const isAmongAll = ({ words, says, pointsBack }: ReadRequest) =>
  !pointsBack &&
  // "Gari zipi nyingine?" are all but that one.
  !says.has('others') &&
  !AMONG_THEM.test(words) &&
  ([COUNTS_TRUCKS, SEEKS_TRUCKS].some((form) => form.test(words)) ||
    (says.has('who') && says.has('most')) ||
    (says.has('which') && says.has('trucks') && says.has('loss')));

/** "Na wateja wetu ni akina nani?" asks for all of them, whatever was spoken of. */
const asksWhoOursAre = ({ words, says }: ReadRequest) =>
  /\b(?:wetu|our)\b/i.test(words) && says.has('which') && [...says].every((said) => said === 'which' || isLabel(said));

/** "Wa kwanza ni nani?" below the phone numbers of those in a list is the first of that list. */
const withoutNumbers = ({ nth }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined =>
  nth && asked?.after && asked.says.every((said) => said === 'contact' || said === 'call') ? asked.after : asked;

/** "Tairi ilinunuliwa lini?" below two months that were held against each other: in either of them. */
function withoutComparing({ says }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  // "Kituo gani zaidi?" ranks the stations, and no weeks, but "kwa kila kituo" holds the weeks of each against each other.
  const isRanked =
    RANKS.some((rank) => rank !== 'each' && says.has(rank)) &&
    !says.has('changed') &&
    EACH.some(([kind, subject]) => !TIMES.includes(subject) && says.has(kind));
  const whole =
    asked?.says.includes('compare') && (says.has('when') || isRanked) ? inOneTime(asked.periods) : undefined;
  if (!asked || !whole) return asked;
  // "Compare with November", and then "which five used the most?" is still about the month before that.
  const [own, another] = asked.after?.periods ?? [];
  const isOfOwn = isRanked && !another && asked.periods.some(({ from }) => from === own?.from);
  const periods = own && isOfOwn ? [own] : [whole];
  return { ...asked, says: asked.says.filter((said) => said !== 'compare'), periods };
}

/** "Jumla ya leo basi" below who else has paid: of all, and not without the one who was told before the others. */
function withThoseToldBefore({ words, periods }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const told = asked?.after?.names ?? [];
  const areOthers =
    asked?.leftOut?.length && asked.leftOut.every(({ meant: [one] }) => told.some(({ name }) => name === one?.name));
  return asked && areOthers && periods.length > 0 && SUM.test(words) ? { ...asked, leftOut: [] } : asked;
}

/** "By litres, not money" only puts them in another order. */
const BY_LITRES = /\b(?:kwa|by)\s+lit/i;

/** "Ni lita ngapi hizo?" below the largest costs of a truck: all of them. */
const withoutRank = (read: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined =>
  asked && asksLitres(read) && !BY_LITRES.test(read.words)
    ? { ...asked, says: asked.says.filter((said) => !RANKS.some((rank) => rank === said)) }
    : asked;

const OF_PEOPLE = /\b(?:[zywl]ao|their|they|them|wa(?:na|me|li|ta)\p{L}{3,})\b/iu;
const PARTIES: readonly NameKind[] = ['customer', 'supplier', 'owner'];

/** "Invoice zao" below one customer's debt and an account, asked together: of the two, only he has any. */
function whoOfBoth({ words, pointsBack }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const isOfParty = ({ names }: AskedBefore) => names.length > 0 && names.every(({ kind }) => PARTIES.includes(kind));
  if (!asked?.beside || !pointsBack || !OF_PEOPLE.test(words) || isOfParty(asked)) return asked;
  const [one, another] = asked.beside.filter(isOfParty);
  return one && !another ? one : asked;
}

const OF_SEVERAL =
  /^\W*(?:(?:na|sasa|and|so)\s+)*(?:zi|ya)(?:na|me|li|ko|po)\p{L}*|\b(?:[zyw]ao|hizo|hayo|they|their|them|those)\b/iu;
const COUNTED = /\b(?:mbili|mawili|wawili|tatu|matatu|two|three|both|kati ya\p{L}*)\b/iu;

/** "Zimetumia mafuta kiasi gani?" below where two trucks are, each told by itself: of both, and not of the last one. */
function eachOfThem({ words, plates }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const { beside } = asked ?? {};
  if (!asked || !beside || plates.length > 0 || !OF_SEVERAL.test(words) || COUNTED.test(words)) return asked;
  const isSame = (one: AskedBefore) =>
    one.plates.length === 1 && one.names.length === 0 && one.says.every((said) => asked.says.includes(said));
  if (![...beside, asked].every(isSame)) return asked;
  const all = new Set([...beside, asked].flatMap((one) => one.plates));
  return all.size > 1 ? { ...asked, plates: [...all], beside: undefined, shown: undefined, told: undefined } : asked;
}

const AMONG_THEM_ALL =
  /\bkati ya(?:o| (?:hizo|hizi|hao|hawa|hayo|haya))\b|\b(?:which|who)\s+(?:(?:one|truck)s?\s+)?(?:of|among|between) (?:them|these|those|all)\b/i;
/** "Ipi kubwa kati ya hizo?" chooses one of the rows. */
const CHOOSES_ROW =
  /\b(?:ipi|which one)\s+(?:(?:ni|is)\s+)?(?:the\s+)?(?:kubwa|ndogo|ya zamani|largest|biggest|smallest|oldest)\b/i;

const isSameAsked = (one: AskedBefore, other: AskedBefore) =>
  one.says.length > 0 &&
  [one, other].every(({ says }) => says.every((said) => [one, other].every((each) => each.says.includes(said))));

/** "Nani kati yao ana deni kubwa?" below what two customers owe, and then a third one: among one nobody chooses. */
function allAskedOf(
  { words, names, plates, numbers }: ReadRequest,
  asked: AskedBefore | undefined,
): AskedBefore | undefined {
  const isNamed = names.length + plates.length + numbers.length > 0;
  if (!asked || isNamed || asked.beside || !AMONG_THEM_ALL.test(words) || CHOOSES_ROW.test(words)) return asked;
  const [party, another] = asked.plates.length > 0 ? asked.plates : asked.names;
  if (!party || another || asked.numbers.length > 0) return asked;
  let all = asked;
  for (let { after } = asked; after && isSameAsked(after, asked); { after } = after) {
    const areAlike = after.names.every(({ kind }) => kind === asked.names[0]?.kind);
    if (!areAlike || after.plates.length > 0 !== asked.plates.length > 0) break;
    all = { ...all, names: [...after.names, ...all.names], plates: [...new Set([...after.plates, ...all.plates])] };
  }
  // Those who were named one by one are known by their own requests.
  const wereTogether = all.names.length + all.plates.length > 2;
  return wereTogether ? { ...all, after: undefined, shown: undefined, told: undefined } : asked;
}

const ANY_ONE = /\bkuna\s+(?:\p{L}+\s+)?(?:yo|lo|ye)yote\b|\b(?:is|are|has|have)\s+(?:there\s+)?any\b/iu;
const STANDS_STILL: readonly Meaning[] = ['standing', 'broken'];
const WAYS: readonly string[] = ['returning', 'goingTo'];

/** "Kuna yoyote imekwama?" below one truck seeks among all: neither that one nor whose load it carries limits it. */
function anyOfAll(
  { words, says, names, plates }: ReadRequest,
  asked: AskedBefore | undefined,
): AskedBefore | undefined {
  const seeksAny = ANY_ONE.test(words) && STANDS_STILL.some((said) => says.has(said)) && !AMONG_THEM_ALL.test(words);
  const [plate, another] = new Set(asked?.shown?.plates);
  if (!asked || !seeksAny || names.length + plates.length > 0 || !plate || another) return asked;
  const ways = asked.says.filter((said) => WAYS.includes(said));
  return { says: ['trips', ...ways], names: [], plates: [], numbers: [], periods: [] };
}

const WHICH_ONE =
  /^\W*(?:(?:na|sasa|basi|ni|je|and|so|then)\s+)*(?:k?ipi|lipi|vipi\s+vi|(?:ki|vi)tu\s+gani|which|what|nini)\b/i;
const CHOOSES: readonly Meaning[] = [...RANKS, 'expiring', 'expired'];

const ANYTHING = /\b(?:ki|vi)tu\s+gani\b|\b(?:which|what)\s+(?:items?|things?|else)\b/i;
const GOODS: readonly string[] = ['tyres', 'spares'];

/** "Kipi kinakaribia kuisha?" below what is left of one thing: among one, nobody chooses. */
function amongMore(read: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const isChosen = WHICH_ONE.test(read.words) && CHOOSES.some((said) => read.says.has(said)) && !read.pointsBack;
  // "Kitu gani kinakaribia kuisha?" below the tyres in the store asks of all that lies there.
  if (isChosen && asked?.answered?.about === 'stock' && ANYTHING.test(read.words)) {
    const says = [...asked.says.filter((said) => !GOODS.includes(said)), 'stock'];
    return { ...asked, says, names: [], search: undefined, shown: undefined };
  }
  const isOfOne = asked !== undefined && asked.names.length + asked.plates.length === 1;
  const [name] = asked?.names ?? [];
  // "Which station is cheapest?" below the prices of one, however many it had
  const kindAsked = name && KIND_OF_NAME[name.kind];
  const ranksThem =
    kindAsked !== undefined &&
    read.says.has(kindAsked) &&
    RANKS.some((rank) => read.says.has(rank)) &&
    !read.pointsBack;
  if (!isOfOne || !(ranksThem || (isChosen && (asked.shown?.lines.length ?? 0) < 2))) return asked;
  // "Petty cash Dar", "na Tunduma?", and then "ipi ina nyingi?" is one of these two.
  const { names = [], plates = [] } = asked.after ?? {};
  if (name ? names.some(({ kind }) => kind === name.kind) : plates.length > 0) return asked;
  const kind = name ? (name.kind === 'item' ? 'stock' : KIND_OF_NAME[name.kind]) : 'trucks';
  const says = kind ? [...new Set([...asked.says, kind])] : asked.says;
  return { ...asked, says, names: [], plates: [], numbers: [], shown: undefined };
}

const ENDS: readonly Meaning[] = ['most', 'least'];

/** "And the worst one?" below the truck that came first: the other end of the list from which that was picked. */
function otherEnd({ says, names, plates, periods }: ReadRequest, asked: AskedBefore | undefined) {
  const list = asked?.pickedFrom;
  const end = ENDS.find((each) => says.has(each));
  const isOther = end !== undefined && list?.says.some((said) => said !== end && ENDS.some((each) => each === said));
  const isBare = [...says].every((said) => said === end || said === 'that' || said === 'which');
  return isOther && isBare && names.length + plates.length + periods.length === 0 ? list : asked;
}

const OF_PAST_TRIPS: readonly string[] = ['last', 'closed', 'when', 'tripBefore'];

/** "Sasa hivi ipo safari?" below a truck's last trips is about that truck, and none of these. */
function asItIsNow({ words, says }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const isOfNow = IS_NOW.test(words) && (says.has('isOpen') || says.has('underWay'));
  if (!asked || !isOfNow || !asked.says.includes('trips') || asked.plates.length + asked.names.length === 0)
    return asked;
  const kept = asked.says.filter((said) => !OF_PAST_TRIPS.includes(said));
  return { ...asked, says: kept, numbers: [], periods: [], first: undefined, shown: undefined };
}

const RECORDS: readonly Meaning[] = ['invoices', 'orders', 'trips', 'requests'];

/** "Ina invoice ngapi?", "invoice zake ngapi?" */
const OF_IT =
  /(?<!\p{L})(?:ina|ana|wana|has|(?<!wiki )hi(?:i|yo)|huy[ou]|th(?:is|at)(?! (?:week|month|year))|its|his|her|their|[ywzl]a(?:ke|o))(?!\p{L})/iu;

/** "Orders ngapi tumeagiza mwezi huu?" below one order: there is only one of that. */
const countsAll = ({ words, says, names, plates, numbers }: ReadRequest) =>
  says.has('count') &&
  RECORDS.some((said) => says.has(said)) &&
  names.length + plates.length + numbers.length === 0 &&
  !OF_IT.test(words);

/** What of the request before it a message can go on with. */
export function meantBefore(read: ReadRequest, before: AskedBefore | undefined): AskedBefore | undefined {
  if (asksWhoOursAre(read) || (before?.numbers.length === 1 && countsAll(read))) return undefined;
  const list = before && withoutChoice(read, withoutPick(read, before));
  const one = allAskedOf(read, eachOfThem(read, whoOfBoth(read, stillHolding(read, meantByKind(read, list)))));
  const costs = one && asksOfWider(read.except, one) ? (beforeNarrowed(one) ?? one) : one;
  const of = withoutNumbers(read, withoutComparing(read, withThoseToldBefore(read, withoutRank(read, costs))));
  const asked = withoutBorder(read, asIfTold(read, inOtherRole(read, ofNamesakes(read, of))));
  const others = asked?.plates.length === 1 && isAmongAll(read) ? { ...asked, plates: [] } : whichOfBoth(read, asked);
  return withoutOtherDays(read, amongMore(read, anyOfAll(read, asItIsNow(read, otherEnd(read, others)))));
}
