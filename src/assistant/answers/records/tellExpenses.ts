import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';

import type { AskedRecords } from '../../requests/assistantAction';
import { sumOf, tzs } from '../reading/answerTexts';
import { type Bill, isAboutDebt, moneyOfBill, paidPartOf, withPaidPart } from './bill';
import { expenses, monthlyExpenses, tripOf } from './expenses';
import { rowsOf } from './recordList';
import type { TellRecords } from './recordsAnswer';
import { tellList } from './tellList';
import { tellPaid } from './tellPaid';

/** Beside these, only some of its costs are asked for, or something else about them. */
const OF_SOME = [
  ...(expenses.only ?? []).flatMap(Object.keys),
  ...['trips', 'goingTo', 'comingFrom', 'underWay', 'returning', 'suppliers', 'kinds', 'each'],
  ...['last', 'perUnit', 'average', 'compare', 'changed', 'share', 'when'],
];

const isOfWholeTruck = ({ says, names, plate, plates, number, search, limit }: AskedRecords) =>
  plate !== undefined &&
  names.length === 0 &&
  [plates, number, search, limit].every((each) => each === undefined) &&
  !says.some((said) => OF_SOME.includes(said));

const isOfStanding = (said: string) => ['trips', 'paid'].includes(said) || isAboutDebt([said]);

/** What a supplier does is done on the road, or each month. */
const isOfSupplier = ({ says, names, plate, number, search, limit }: AskedRecords) =>
  names.length > 0 &&
  names.every(({ kind }) => kind === 'supplier') &&
  [plate, number, search, limit].every((each) => each === undefined) &&
  !says.some((said) => OF_SOME.includes(said) && !isOfStanding(said));

/** "Gharama za safari ya mwisho" are all that this trip has cost, and not the last cost. */
async function ofLastTrip(token: string, asked: AskedRecords): Promise<AskedRecords> {
  const isOfLast = ['trips', 'last'].every((word) => asked.says.some((said) => said === word));
  if (!isOfLast || asked.number !== undefined) return asked;
  const says = asked.says.filter((said) => said !== 'last');
  const costs = await rowsOf(expenses, token, { ...asked, says });
  const [last] = costs.filter(({ routeNumber }) => routeNumber).sort((a, b) => b.day.localeCompare(a.day));
  return last ? { ...asked, says, number: tripOf(last.routeNumber) } : asked;
}

/** A truck also costs what stands in no trip: its insurance, each month. */
export const tellExpenses: TellRecords = async (token, question) => {
  const asked = await ofLastTrip(token, question);
  const ofTrips = await tellPaid(expenses)(token, asked);
  const ofMonths = isOfWholeTruck(asked) || isOfSupplier(asked) ? await tellList(monthlyExpenses)(token, asked) : null;
  if (!ofTrips.behind || !ofMonths?.behind) return ofMonths?.behind ? ofMonths : ofTrips;
  const monthly = ofMonths.behind.rows.map((row) => ({
    expense_date: fieldText(row.expense_date).slice(0, 10),
    expense_name: row.expense_name,
    truck: row.truck_registration_number,
    supplier_name: row.supplier_name,
    total_amount: row.amount,
    paid_amount: row.paid_amount,
  }));
  const rows = [...ofTrips.behind.rows, ...monthly];
  const billOf = ({ total_amount, paid_amount }: JsonRecord): Bill => ({
    amount: readableAmount(total_amount),
    paid: readableAmount(paid_amount),
  });
  const bills = rows.map(billOf);
  const says = withPaidPart(asked.says);
  const sum = paidPartOf(bills, says) ?? tzs(sumOf(bills, (bill) => moneyOfBill(bill, says).tzs));
  return {
    ...ofTrips,
    message: `${ofTrips.message}\n\n${ofMonths.message}\n\nJumla yote: ${sum}`,
    behind: { ...ofTrips.behind, rows },
  };
};
