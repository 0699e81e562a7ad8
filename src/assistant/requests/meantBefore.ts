import type { NameKind } from '@/records/matching/mentions';
import { isToday } from '../answers/reading/days';
import { RANKS } from '../answers/records/recordList';
import type { AskedBefore } from '../turn/conversationMemory';
import { inOneTime } from './askedTogether';
import { LABELS } from './followUp';
import { isMeaning, type Meaning } from './meanings';
import { asksOfWider, beforeNarrowed } from './narrowed';
import { isPlace } from './placeRoles';
import { COUNTS_TRUCKS } from './reader/besideNames';
import type { ReadRequest } from './readRequest';
import { asksLitres } from './rowsAsked';
import { AMONG_THEM, SENDS, SUM, wasOfDebt } from './talkBefore';

const isLabel = (said: Meaning) => LABELS.includes(said);

const AT_WORK: readonly string[] = ['loading', 'offloading', 'atBorder', 'underWay', 'standing'];

/** "Zote alizonazo", but "jumla yote" */
const ALL = /(?<!\b(?:jumla|total|kiasi)\s+)\b(?:zote|yote|all)\b/i;

/** "Zinazopakia leo" do so now: the day chose none of them. */
const wasOfNow = ({ says, periods }: AskedBefore) =>
  periods.every(isToday) && says.some((said) => AT_WORK.includes(said));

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
  return isOfPast || isOnItsWay || isOfMore || isOfWholeDebt || wasOfNow(asked) ? { ...asked, periods: [] } : asked;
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
  !AMONG_THEM.test(words) &&
  ([COUNTS_TRUCKS, SEEKS_TRUCKS].some((form) => form.test(words)) || (says.has('who') && says.has('most')));

/** "Na wateja wetu ni akina nani?" asks for all of them, whatever was spoken of. */
const asksWhoOursAre = ({ words, says }: ReadRequest) =>
  /\b(?:wetu|our)\b/i.test(words) && says.has('which') && [...says].every((said) => said === 'which' || isLabel(said));

/** "Wa kwanza ni nani?" below the phone numbers of those in a list is the first of that list. */
const withoutNumbers = ({ nth }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined =>
  nth && asked?.after && asked.says.every((said) => said === 'contact' || said === 'call') ? asked.after : asked;

/** "Tairi ilinunuliwa lini?" below two months that were held against each other: in either of them. */
function withoutComparing({ says }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const whole = asked?.says.includes('compare') && says.has('when') ? inOneTime(asked.periods) : undefined;
  return asked && whole ? { ...asked, says: asked.says.filter((said) => said !== 'compare'), periods: [whole] } : asked;
}

/** "Jumla ya leo basi" below who else has paid: of all, and not without the one who was told before the others. */
function withThoseToldBefore({ words, periods }: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined {
  const told = asked?.after?.names ?? [];
  const areOthers =
    asked?.leftOut?.length && asked.leftOut.every(({ meant: [one] }) => told.some(({ name }) => name === one?.name));
  return asked && areOthers && periods.length > 0 && SUM.test(words) ? { ...asked, leftOut: [] } : asked;
}

/** "Ni lita ngapi hizo?" below the largest costs of a truck: all of them. */
const withoutRank = (read: ReadRequest, asked: AskedBefore | undefined): AskedBefore | undefined =>
  asked && asksLitres(read)
    ? { ...asked, says: asked.says.filter((said) => !RANKS.some((rank) => rank === said)) }
    : asked;

/** What of the request before it a message can go on with. */
export function meantBefore(read: ReadRequest, before: AskedBefore | undefined): AskedBefore | undefined {
  if (asksWhoOursAre(read)) return undefined;
  const costs = before && asksOfWider(read.except, before) ? (beforeNarrowed(before) ?? before) : before;
  const of = withoutNumbers(read, withoutComparing(read, withThoseToldBefore(read, withoutRank(read, costs))));
  const asked = withoutBorder(read, asIfTold(read, inOtherRole(read, ofNamesakes(read, of))));
  return withoutOtherDays(
    read,
    asked?.plates.length === 1 && isAmongAll(read) ? { ...asked, plates: [] } : whichOfBoth(read, asked),
  );
}
