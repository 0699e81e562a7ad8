import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { largestSums } from '../money/moneyAnswers';
import { sumOf, tzs } from '../reading/answerTexts';
import { readCostsOf } from '../reading/companyLists';
import { normPlate, plateMatches } from '../reading/plates';
import type { TripCost } from '../trip-costs/tripCost';
import { rowsBehind, scopeOf, type TellRecords } from './recordsAnswer';

const WITHOUT_PERIOD_DAYS = 30;

/** What a cost was for, as clerks write it. */
const TYPES: Readonly<Record<string, RegExp>> = {
  diesel: /diesel|fuel|mafuta/i,
  tyres: /tyre|tire|tairi/i,
  parking: /parking|maegesho/i,
  toll: /toll/i,
  repair: /repair|matengenezo/i,
  spares: /spare|vipuri/i,
  escort: /escort/i,
  allowance: /allowance|posho/i,
  atBorder: /border|mpaka/i,
};
export const COST_TYPES = Object.keys(TYPES);

/** What was spent in some days, on what and for which trucks. */
export const tellExpenses: TellRecords = async (token, asked) => {
  const today = businessDay();
  const days = asked.period ?? {
    from: addCalendarDays(today, -WITHOUT_PERIOD_DAYS),
    to: today,
    name: `siku ${WITHOUT_PERIOD_DAYS} zilizopita`,
  };
  const types = COST_TYPES.filter((type) => asked.says.includes(type));
  const isOfType = ({ type }: TripCost) => types.length === 0 || types.some((each) => TYPES[each]?.test(type));
  const isUnpaid = asked.says.includes('unpaid');
  const costs = (await readCostsOf(token, days.from, days.to)).filter(
    (cost) =>
      isOfType(cost) &&
      (!isUnpaid || cost.paid < cost.amount) &&
      (!asked.plate || plateMatches(normPlate(asked.plate), cost.plate)),
  );
  const found = [...new Set(costs.map(({ type }) => type))];
  const what = types.length > 0 ? ` za ${found.length > 0 ? found.join(', ') : types.join(', ')}` : '';
  const title = `Gharama${what}${isUnpaid ? ' ambazo hazijalipwa' : ''} — ${scopeOf({ ...asked, period: days })} (${days.from} – ${days.to})`;
  if (costs.length === 0) return { message: `${title}: hakuna iliyoandikwa.` };
  const total = sumOf(costs, ({ amount }) => amount);
  const paid = sumOf(costs, (cost) => cost.paid);
  return {
    message: [
      `${title}: ${tzs(total)} · mistari ${costs.length}`,
      `• Imelipwa: ${tzs(paid)} · bado: ${tzs(Math.max(0, total - paid))}`,
      ...(found.length > 1 ? ['', 'Kwa aina:', ...largestSums(costs, ({ type }) => type || 'Other', 6)] : []),
      ...(asked.plate ? [] : ['', 'Kwa lori:', ...largestSums(costs, ({ truck }) => truck || 'Bila lori', 5)]),
    ].join('\n'),
    ...rowsBehind(
      'expenses',
      title,
      costs.map(({ day, truck, type, from, to, amount, paid }) => ({
        expense_date: day,
        expense_name: type,
        truck,
        initial_location: from,
        final_location: to,
        total_amount: amount,
        paid_amount: paid,
      })),
    ),
  };
};
