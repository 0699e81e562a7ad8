import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { type Period, type PeriodPlace, untilToday } from '@/assistant/language/periods/calendarPeriods';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { isToday } from '../../answers/reading/days';
import type { Meaning } from '../meanings';
import { saysAny } from '../settled/settling';
import type { Figures } from './figures';
import { OF_THAT_DAY } from './paidThen';

/** "Nataka kumaliza order zote kesho, zimebaki ngapi?": then it shall be done, and the day chooses no orders. */
const PLANS = /\b(?:na|nina|tuna)(?:taka|panga)\s+ku(?!jua|ona|pata|angalia)\p{L}{3,}/iu;

function isDayOfPlan(words: string, { period, from }: PeriodPlace): boolean {
  const [clause = ''] = /[^,.;:?]*$/.exec(words.slice(0, from)) ?? [];
  const [rest = ''] = /^[^,.;:?]*/.exec(words.slice(from)) ?? [];
  return period.from > businessDay() && PLANS.test(clause + rest);
}

const GOES_ON_NOW = /\b(?:zi|ya|i|li|wa|a)na(?:yo|zo|lo|o|ye)?rudi\b|\b(?:is|are) (?:coming|heading|returning)\b/i;

/** "Yanarudi wiki hii?": they are on their way, and when one arrives no record tells. */
export const isOnTheWayThen =
  (words: string, says: ReadonlySet<Meaning>) =>
  ({ period: { from, to } }: PeriodPlace): boolean =>
    says.has('returning') && GOES_ON_NOW.test(words) && from <= businessDay() && businessDay() <= to;

/** "Deni la Pwani kwa leo" is what they owe as of today, and "deni la leo" was made today. */
const AS_OF_TODAY: readonly Meaning[] = ['debt', 'owed', 'owing', 'balance'];

const SPENT: readonly Meaning[] = ['expenses', 'paidOut', 'wentOut', ...COST_TYPES];

/** "This week, say from Sunday" */
const RESTATES = /^\W*(?:say|yaani|i mean|or rather|(?:nili)?namaanisha|(?:au\s+)?tuseme)\b/i;

/** "Jackson amefanya safari ngapi?", "how many trips has he done?": also those that are over. Of a truck, the days of the talk hold. */
const HAS_MADE = new RegExp(
  wrapped`
    (?<!\p{L})(?:a|wa|tu)(?:li|me(?:sha)?)(?:fany|pig|end)(?:a|ia)?\s+(?:safari|trips?)(?!\p{L})|
    \btrips?\s+(?:has|have|did)\b.*\b(?:made?|do|done|gone|driven|drive)\b
  `,
  'iu',
);

/** The days that choose what is told. */
export function countedDays(
  words: string,
  says: ReadonlySet<Meaning>,
  { periods, times, numbers, untilNow }: Figures,
): readonly Period[] {
  const isAsOfToday = ({ period, from }: PeriodPlace) =>
    isToday(period) &&
    AS_OF_TODAY.some((said) => says.has(said)) &&
    // "Transfers za salio leo" were made then.
    !saysAny(says, ['changed', 'transfers']) &&
    !OF_THAT_DAY.test(words.slice(0, from));
  // "Escort tumelipia kiasi gani hadi leo?": all that it has cost, and not only what is usually shown.
  const isOfAllDays =
    untilNow.length > 0 && times.length + numbers.length === 0 && [...says].some((said) => SPENT.includes(said));
  const areAllMade =
    HAS_MADE.test(words) && says.has('trips') && says.has('count') && periods.length + numbers.length === 0;
  const isOnTheWay = isOnTheWayThen(words, says);
  const isRestated = ({ to }: PeriodPlace) =>
    periods.some(({ from }) => from > to && RESTATES.test(words.slice(to, from)));
  return periods
    .filter((place) => !isDayOfPlan(words, place) && !isOnTheWay(place) && !isAsOfToday(place) && !isRestated(place))
    .map(({ period }) => period)
    .concat(isOfAllDays || areAllMade ? untilToday() : []);
}
