import { inSameMoney } from '@/assistant/requests/reader/askedLimits';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import type { CompanyName, Mention } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import { IN_DOLLARS } from '../question-frame/heeding';
import { isRanked } from '../reader/howMany';
import type { ReadRequest } from '../readRequest';
import { AMONG, asksAnybody, type FollowUp, KIND_OF_NAME, NO_SUBJECT, ONLY, ofKindsWithout } from '../talkBefore';
import { COMPARES } from './andThatToo';
import { inOneTime, namedTogether, periodsTogether, saidTogether, soughtTogether } from './askedTogether';

/** "Za Kopa tu", after all but these */
const isNamedAgain = ({ meant }: Mention, { names }: ReadRequest) =>
  names.some((other) => other.meant.some(({ name }) => meant.some((each) => each.name === name)));

const OF_ALL =
  /^\W*(?:(?:na|and)\s+)?(?:nani|who)\s|\b(?:kuliko|zaidi ya|of|than)\s+(?:wote|zote|yote|all)\b(?!\s+(?:of\s+)?(?:hao|hizo|these|those|them))/i;

/** "And who holds the most?" below those with little asks everybody, and "nani kati yao" only these. */
const asksOfAll = ({ words, pointsBack }: ReadRequest) =>
  OF_ALL.test(words) && !pointsBack && !AMONG.test(words) && !/\bkati yao\b/i.test(words);

const RANKS: readonly Meaning[] = ['most', 'least', 'longest'];
/** No customer or supplier: among all of those, somebody else may come first. */
const isNoParty = ({ meant }: Mention) => meant.every(({ kind }) => isPlace(kind) || kind === 'company');

/** "Hiyo ya Isaka ilikuwa lita ngapi?" is one of those of the same truck, and so is "za kwenda Lusaka" of its trips. */
function platesTogether({ read, before, was }: FollowUp): readonly string[] {
  const chooses = ({ kind }: CompanyName) => isPlace(kind) || kind === 'supplier';
  const areWhere = read.names.length > 0 && read.names.every(({ meant }) => meant.every(chooses));
  // "Lusaka?", and then "Ndola?": the truck stays.
  const isAmongRows = areWhere && ((before.shown?.lines.length ?? 0) > 1 || before.names.some(chooses));
  return read.plates.length === 0 && (isAmongRows || AMONG.test(read.words)) ? was.plates : read.plates;
}

/** "Na ya Tunduma?" below the latest lines of one account asks for as many of the other. */
const asManyLatest = ({ read, before, saidBefore }: FollowUp): number | undefined =>
  saidBefore.includes('last') && read.periods.length === 0 && !isRanked(read.says) && !read.nth
    ? before.first
    : undefined;

/** "And the HARBO one?" below an account in dollars: of several, the one that holds them, too. */
function inDollarsToo(name: Mention, currency: FollowUp['before']['currency']): Mention {
  const holdsDollars = ({ kind, name: called }: CompanyName) => kind === 'bank' && IN_DOLLARS.test(called);
  const meant = currency === 'USD' ? name.meant.filter(holdsDollars) : [];
  return meant.length > 0 ? { ...name, meant } : name;
}

/** "Mpaka vs last month?" below what each agent got: of one of them, nothing is told by agent. */
function withoutEach(says: ReadonlySet<Meaning>, { read, saidBefore }: FollowUp): readonly Meaning[] {
  const kinds = read.names.flatMap(({ meant }) => meant.flatMap(({ kind }) => KIND_OF_NAME[kind] ?? []));
  const isOfOne =
    saidBefore.includes('each') && !read.says.has('each') && kinds.some((kind) => saidBefore.includes(kind));
  return [...says].filter((said) => !(isOfOne && (said === 'each' || kinds.includes(said))));
}

/** The request before it, with what this one changes. */
export function withChanges(talk: FollowUp): ReadRequest {
  const { read, before, isNamed } = talk;
  // "Na oil filter?" after "tairi 315": what told that one apart says nothing of another.
  const isOfOthers = isNamed && !ONLY.test(read.words);
  // "Who paid most?" below one customer's payments asks for anybody's.
  const isRank = RANKS.some((rank) => read.says.has(rank));
  const isOfAnybody = asksAnybody(talk) && isRank;
  // "And Baobab?" below those who owe more than 20 million: of one of them, each invoice may be smaller.
  const isWho = (said: Meaning) =>
    said === 'who' || read.names.some(({ meant }) => meant.some(({ kind }) => KIND_OF_NAME[kind] === said));
  const chose = read.names.some((name) => !isNoParty(name)) && talk.saidBefore.some(isWho);
  const isOfNoLimit = (isOfOthers && before.limit?.exactly !== undefined) || chose;
  const { accountBeside } = read;
  const isOfOtherAccount = !isOfAnybody && !isNamed && accountBeside !== undefined;
  const names = isOfOtherAccount ? [{ from: 0, to: 0, meant: [accountBeside] }] : talk.was.names;
  // "Isipokuwa Makambako?" below the balances of four: of the other three
  const isLeftOut = ({ meant }: Mention) =>
    read.leftOut.some((other) => other.meant.some(({ name }) => meant.some((each) => each.name === name)));
  const others = names.filter((name) => !isLeftOut(name));
  const areFewer = !isNamed && others.length > 0 && others.length < names.length;
  // "Nani kapata nyingi?" below what one account has paid: out of that one.
  const isOfAccount = ({ meant }: Mention) =>
    before.answered?.about === 'moves' && meant.every(({ kind }) => kind === 'bank');
  const ofAnybody = names.filter((name) => isNoParty(name) || isOfAccount(name));
  const were = { ...talk.was, names: isOfAnybody ? ofAnybody : areFewer ? others : names };
  const isOfBank = read.names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  // "Ya kwanza ni ya gari gani?" below the papers of trailers is one of these.
  const times = periodsTogether(read, before);
  const wasCompared = COMPARES.some((said) => talk.saidBefore.includes(said));
  // "Kituo gani zaidi?" below two days ranks the stations, and not the days.
  const isOfAllDays = isRank && !read.says.has('changed') && read.periods.length === 0;
  const together = isOfAllDays ? inOneTime(times) : null;
  const periods = together ? [together] : times;
  // "Zile za Mlima" below where one truck is
  const wasOfTruck = before.plates.length > 0 && talk.saidBefore.includes('where') && read.plates.length === 0;
  const areTheirTrucks = wasOfTruck && read.names.some((name) => !isNoParty(name));
  // "Lipi limeleta kidogo?" below what an owner's trucks have earned
  const ranksTheirTrucks =
    isRank &&
    before.names.length > 0 &&
    before.names.every(({ kind }) => kind === 'owner') &&
    talk.saidBefore.includes('income') &&
    talk.subject.every((said) => RANKS.includes(said) || said === 'income');
  const asksItsTruck = read.nth !== undefined && talk.saidBefore.includes('trailers');
  const says = new Set<Meaning>([
    ...ofKindsWithout(withoutEach(saidTogether(talk), talk), read.except).filter(
      (said) => !(asksItsTruck && said === 'trucks'),
    ),
    // "Nani kapata kubwa?" below the allowances asks for somebody.
    ...(isOfAnybody || (isRank && read.says.has('who')) ? (['who'] as const) : []),
    ...(areTheirTrucks || ranksTheirTrucks ? (['trucks'] as const) : []),
    // "Fuel float ina ngapi?" asked for what lies there.
    ...(isOfOtherAccount && talk.saidBefore.every((said) => NO_SUBJECT.includes(said)) ? (['balance'] as const) : []),
  ]);
  return {
    ...read,
    // "Which one is the worst?" below what is owed is the largest.
    says: isRank ? settled(read.words, says) : says,
    ...(isNamed
      ? {
          names: namedTogether(talk).map((name) => inDollarsToo(name, read.currency ?? before.currency)),
          plates: platesTogether(talk),
        }
      : were),
    periods,
    first: read.first ?? asManyLatest(talk),
    // "Lita je?" below two months is asked of both.
    comparesTimes:
      read.comparesTimes ||
      read.says.has('compare') ||
      ((wasCompared || read.says.has('changed') || read.periods.length === 0) && periods.length > 1),
    // "Petty cash ya Tunduma je?" has a currency of its own.
    currency: read.currency ?? (isOfBank ? undefined : before.currency),
    format: read.format ?? before.format,
    limit:
      inSameMoney(read.limit, read.currency ?? before.currency) ??
      (isOfNoLimit || (isRank && asksOfAll(read)) ? undefined : before.limit),
    except: [...new Set([...(before.except ?? []).filter((said) => !read.says.has(said)), ...read.except])],
    leftOut: [...(before.leftOut ?? []).filter((each) => !isNamedAgain(each, read)), ...(areFewer ? [] : read.leftOut)],
    takenOut: before.takenOut,
    broughtIn: before.broughtIn,
    columns: before.columns,
    orderedBy: before.orderedBy,
    search: isOfOthers ? read.search : soughtTogether(talk),
  };
}
