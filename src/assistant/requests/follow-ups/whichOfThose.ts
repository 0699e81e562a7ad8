import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { findAnswer } from '../question-frame/findAnswer';
import type { ReadRequest } from '../readRequest';
import { AMONG_THEM, restOf, type Step } from '../talkBefore';
import { eachOneAsked, requestsBefore } from './allOfThem';
import { repeats } from './ofRecords';

const RANKS: readonly Meaning[] = ['most', 'least'];
/** "Ipi kubwa?" is one of the rows, and "gari ipi?" any truck. */
const WHICH_DOES = new RegExp(
  wrapped`
    ^\W*(?:(?:na|sasa|basi|and|so)\s+)*(?:kati\s+(?:yao|ya\s+\p{L}+(?:\s+(?:mbili|wawili|mawili|tatu|watatu))?)[\s,]+)?
    (?:(?:ni\s+)?(?:ipi|lipi|yupi)|which(?:\s+ones?)?(?:\s+of\s+(?:them|these|those))?)\s+
    (?!(?:(?:ni|iko|is|was)\s+)?(?:the\s+)?(?:kubwa|ndogo|largest|biggest|smallest|[ywl]a)\b)
  `,
  'iu',
);

/** "Ipi inatulipa zaidi?" below the trips to one country, and then to another: no list holds these two against each other. */
export function ranksTwoPlaces({ words, says, names }: ReadRequest, before: AskedBefore): boolean {
  const both = eachOneAsked([...requestsBefore(before), before].slice(-2));
  const arePlaces =
    both?.names.length === 2 && both.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  return arePlaces && names.length === 0 && RANKS.some((rank) => says.has(rank)) && WHICH_DOES.test(words);
}

/** "Ipi imetumia zaidi?" below the costs of one truck, and then of another, holds these two against each other. */
export const whichOfThose: Step = (talk) => {
  const { read, before, was, asked, subject, saidBefore, isNamed } = talk;
  const isRank = (said: Meaning) => RANKS.includes(said);
  const isOfThem = WHICH_DOES.test(read.words) || (read.says.has('who') && AMONG_THEM.test(read.words));
  if (isNamed || read.periods.length > 0 || !subject.some(isRank) || !isOfThem) return undefined;
  const requests = [...requestsBefore(before), before];
  // "Deni la Gurudumu na Kibaha" has named both at once.
  const both = before.names.length > 1 ? was : undefined;
  const all = both ?? eachOneAsked(requests) ?? eachOneAsked(requests.slice(-2));
  if (!all || (!both && requests.length < 2)) return undefined;
  // "Imetumia" below the diesel says no more than that.
  const isSaidAgain = (said: Meaning) => saidBefore.includes(said) || repeats(said, talk);
  const isSame = subject.every((said) => isRank(said) || isSaidAgain(said));
  // "Nani kati yao ametumia zaidi?" of trucks
  const own = asked.filter((said) => !(said === 'who' && all.plates.length > 0) && !(isSame && isSaidAgain(said)));
  // "Which one is the worst?" of debts is the largest.
  const says = settled(read.words, new Set([...(isSame ? saidBefore : []), ...own]));
  const whole: ReadRequest = { ...read, ...restOf(before, read), ...all, periods: before.periods, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

/** "Ipi ilikuwa nyingi?": a month has many, and none of the rows. */
const WHICH_MONTH =
  /^\W*(?:na\s+)?(?:(?:ni\s+)?(?:mwezi\s+(?:upi|gani)|[iu]pi\s+[iu]likuwa\s+(?:na\s+)?(?:nyingi|mwingi))|which month|which (?:one )?(?:was|had) more)\b/i;

const monthsTold = ({ after, periods }: AskedBefore) => [...(after?.periods ?? []), ...periods];
const areTwo = ([one, other, another]: AskedBefore['periods']) =>
  one !== undefined && other !== undefined && !another && one.from !== other.from;

/** It ranks the two months that were told one after the other, and none of the rows. */
export const asksWhichMonth = ({ words }: Pick<ReadRequest, 'words'>, before: AskedBefore): boolean =>
  WHICH_MONTH.test(words) && areTwo(monthsTold(before));

/** "Mwezi upi uliingiza zaidi?" below what came in last month, and then this month, holds these two against each other. */
export const whichMonth: Step = ({ read, before, was, asked, subject, saidBefore, isNamed }) => {
  const periods = monthsTold(before);
  const isRank = subject.some((said) => RANKS.includes(said));
  if (!isRank || isNamed || read.periods.length > 0 || !asksWhichMonth(read, before)) return undefined;
  const says = new Set([...saidBefore, ...asked]);
  return { ...read, ...restOf(before, read), ...was, periods, comparesTimes: true, says };
};
