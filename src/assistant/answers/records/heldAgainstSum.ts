import { expenses, monthlyExpenses } from '@/assistant/answers/records/costs-invoices/expenses';
import { countsMonthly } from '@/assistant/answers/records/costs-invoices/tellExpenses';
import { inAskedMoney } from '@/assistant/answers/records/list-answers/moneyAsked';
import { allOf, foundRows } from '@/assistant/answers/records/list-answers/recordGroups';
import type { AskedRecords } from '../../requests/assistantAction';
import { inShillings, isWithinLimit, type Money, type RecordList, withTimes } from './recordList';
import type { TellRecords } from './recordsAnswer';

/** What all rows of a question come to, or how many they are; null where there are none, or where they hold no money. */
async function sumOfAll<Row>(list: RecordList<Row>, token: string, question: AskedRecords): Promise<Money | null> {
  const priced = await inAskedMoney(list, token, question);
  const asked = { ...(list.meant?.(question) ?? question), limit: undefined };
  const { moneyOf } = priced;
  const isCount = question.limit?.isCount === true;
  const rows = moneyOf || isCount ? await foundRows(withTimes(priced), token, asked) : [];
  if (isCount) return inShillings(priced.howMany?.(rows) ?? rows.length);
  return moneyOf && rows.length > 0 ? allOf(rows.map((row) => moneyOf(row, asked.says))) : null;
}

/** "Tumetumia zaidi ya milioni 400 mwezi huu?": whether it is so, and then all of it; no single cost is held against that. */
export function tellWhetherSo(list: RecordList<unknown>, tell: TellRecords): TellRecords {
  return async (token, asked) => {
    const { limit, periods = [], ...question } = asked;
    if (!limit?.isOfAll || periods.length > 1) return tell(token, asked);
    const sums = [await sumOfAll(list, token, asked)];
    if (sums[0] && Object.is(list, expenses) && countsMonthly(question))
      sums.push(await sumOfAll(monthlyExpenses, token, asked));
    const all = sums.filter((sum) => sum !== null);
    const told = await tell(token, question);
    if (all.length === 0) return told;
    const isSo = isWithinLimit(allOf(all), limit);
    return {
      ...told,
      message: `${isSo ? 'Ndiyo' : 'Hapana'}, ${isSo ? 'ni' : 'si'} ${limit.name}.\n\n${told.message}`,
    };
  };
}
