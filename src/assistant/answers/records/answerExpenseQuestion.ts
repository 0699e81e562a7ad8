import { fieldText } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { sumOf, tzs } from '../reading/answerTexts';
import { createListQuestionHandler } from './createListQuestionHandler';
import { expenses, monthlyExpenses } from './expenses';
import type { RecordQuestionHandler } from './recordsAnswer';

/** What a question about all costs may contain. Anything else narrows it down, or asks for another figure. */
const OF_ALL = ['expenses', 'amount', 'money', 'count', 'which', 'trucks'];

const isOfAll = ({ says, names, plates, number, search, limit }: RecordQuestionDetails) =>
  names.length === 0 &&
  [plates, number, search, limit].every((each) => each === undefined) &&
  says.every((said) => OF_ALL.includes(said));

/** Adds the monthly expenses, such as insurance, when all costs of a truck or of the company are asked for. */
export const answerExpenseQuestion: RecordQuestionHandler = async (token, asked) => {
  const ofTrips = await createListQuestionHandler(expenses)(token, asked);
  const { period } = expenses.meant?.(asked) ?? asked;
  const ofMonths = isOfAll(asked)
    ? await createListQuestionHandler(monthlyExpenses)(token, { ...asked, period })
    : null;
  if (!ofMonths?.behind) return ofTrips;
  if (!ofTrips.behind) return { ...ofMonths, message: `${ofTrips.message}\n\n${ofMonths.message}` };
  const monthly = ofMonths.behind.rows.map((row) => ({
    expense_date: fieldText(row.expense_date).slice(0, 10),
    expense_name: row.expense_name,
    truck: row.truck_registration_number,
    supplier_name: row.supplier_name,
    total_amount: row.amount,
    paid_amount: row.paid_amount,
  }));
  const rows = [...ofTrips.behind.rows, ...monthly];
  const sum = tzs(sumOf(rows, ({ total_amount }) => amountOrZero(total_amount)));
  return {
    ...ofTrips,
    message: `${ofTrips.message}\n\n${ofMonths.message}\n\nJumla yote: ${sum}`,
    behind: { ...ofTrips.behind, rows },
  };
};
