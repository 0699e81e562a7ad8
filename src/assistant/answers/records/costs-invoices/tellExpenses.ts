import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { ofBoth } from '@/assistant/answers/records/list-answers/meantOfList';
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { RANKS, type RecordList, rowsOf, type Said, type Subject } from '@/assistant/answers/records/recordList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type Bill, isAboutDebt, moneyOfBill, paidPartOf, withPaidPart } from './bill';
import { expenses, monthlyExpenses, monthlyOf, tripOf } from './expenses';
import { tellPaid } from './tellPaid';

/** Beside these, only some of its costs are asked for, or something else about them. */
const OF_SOME: Said = [
  ...(expenses.only ?? []).flatMap(Object.keys).filter((said) => said !== 'paid' && !isAboutDebt([said])),
  ...['goingTo', 'comingFrom', 'underWay', 'returning', 'suppliers', 'kinds', ...RANKS],
  ...['last', 'longest', 'perUnit', 'average', 'compare', 'changed', 'share', 'when'],
];
/** They have costs on the road, and each month. */
const WHOSE: readonly Subject[] = ['supplier', 'owner'];

/** All that a truck costs or a supplier does, or all that is owed: also what stands in no trip. */
function isOfMonthsToo({ says, names, plate, plates, number, search, limit }: AskedRecords): boolean {
  const isOfSupplier = names.length > 0 && names.every(({ kind }) => kind === 'supplier');
  return (
    (plate !== undefined || names.length > 0 || isAboutDebt(says)) &&
    names.every(({ kind }) => WHOSE.includes(kind)) &&
    [plates, number, search, limit].every((each) => each === undefined) &&
    !says.some((said) => OF_SOME.includes(said)) &&
    // What a supplier does for trips is all that he does.
    (isOfSupplier || !says.includes('trips'))
  );
}

const ONE_BY_ONE: Said = ['last', 'when', 'perUnit', 'average', 'compare', ...RANKS];

/** "Service ya T 945 DUC", "what has that garage mended?": who does it by contract is paid each month. */
function serviceContracts(asked: AskedRecords): AskedRecords | null {
  const { says, names, plate, number, search } = asked;
  const isOfGarage = names.length > 0 && names.every(({ kind }) => kind === 'supplier');
  const isOfAll =
    (asked.period !== undefined || isAboutDebt(says)) &&
    isOfWhole({ ...asked, says: says.filter((said) => said !== 'repair') });
  if (!says.includes('repair') || number || search || !(plate || isOfGarage || isOfAll)) return null;
  return { ...asked, says: says.map((said) => (said === 'repair' ? 'serviced' : said)) };
}

/** Nothing chooses some of them. */
const isOfWhole = ({ says, names, plate, plates, number, search, limit, periods, except = [] }: AskedRecords) =>
  names.length + except.length === 0 &&
  [plate, plates, number, search, limit, periods].every((each) => each === undefined) &&
  !says.some((said) => said === 'file' || said === 'trips' || OF_SOME.includes(said));

/** All costs of some days; a file of them is that of the module. */
const isOfDays = (asked: AskedRecords) => asked.period !== undefined && isOfWhole(asked);

/** "Gharama za safari ya mwisho" are all that this trip has cost, and not the last cost. */
async function ofLastTrip(token: string, asked: AskedRecords): Promise<AskedRecords> {
  const isOfLast = ['trips', 'last'].every((word) => asked.says.some((said) => said === word));
  if (!isOfLast || asked.number !== undefined) return asked;
  const says = asked.says.filter((said) => said !== 'last');
  const costs = await rowsOf(expenses, token, { ...asked, says });
  const [last] = costs.filter(({ routeNumber }) => routeNumber).sort((a, b) => b.day.localeCompare(a.day));
  return last ? { ...asked, says, number: tripOf(last.routeNumber) } : asked;
}

const cellsOfMonthly = (row: JsonRecord) => ({
  expense_date: fieldText(row.expense_date).slice(0, 10),
  expense_name: row.expense_name,
  truck: row.truck_registration_number,
  supplier_name: row.supplier_name,
  total_amount: row.amount,
  paid_amount: row.paid_amount,
});

/** The costs behind an answer, also where it has only told what they come to for each truck. */
async function costsOf<Row>(list: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly Row[]> {
  const { periods = [asked.period], ...meant } = ofBoth(list.meant?.(asked) ?? asked);
  const rows = periods.map((period) => rowsOf(list, token, { ...meant, period }));
  return (await Promise.all(rows)).flat();
}

/** Are the costs of each month told with those of the trips? */
export const countsMonthly = (asked: AskedRecords) => isOfMonthsToo(asked) || isOfDays(asked);

/** A truck also costs what stands in no trip: its insurance, each month. */
export const tellExpenses: TellRecords = async (token, question) => {
  const asked = await ofLastTrip(token, question);
  const ofTrips = await tellPaid(expenses)(token, asked);
  const eachMonth = countsMonthly(asked) ? asked : serviceContracts(asked);
  const ofMonths = eachMonth && (await tellList(monthlyExpenses)(token, eachMonth));
  if (!eachMonth || !ofTrips.behind || !ofMonths?.behind) return ofMonths?.behind ? ofMonths : ofTrips;
  const costs = await costsOf(expenses, token, asked);
  const monthly = await costsOf(monthlyExpenses, token, eachMonth);
  const bills: readonly Bill[] = [...costs, ...monthly.map(monthlyOf)];
  const { says } = ofBoth({ ...asked, says: withPaidPart(asked.says) });
  const sum = paidPartOf(bills, says) ?? tzs(sumOf(bills, (bill) => moneyOfBill(bill, says).tzs));
  // Of the whole company, the sum of each month's costs says enough; the bills of the garages are few.
  const isOfAll =
    asked.plate === undefined && asked.names.length === 0 && (eachMonth === asked || !isAboutDebt(asked.says));
  const [total] = ofMonths.message.split('\n', 1);
  // "Matengenezo ya mwezi huu" are the repairs: what the contracts cost is only told beside them.
  const isBeside = (isOfAll && eachMonth !== asked) || asked.says.some((said) => ONE_BY_ONE.includes(said));
  const inAll = isBeside ? '' : `\n\nJumla yote: ${sum}`;
  return {
    ...ofTrips,
    message: `${ofTrips.message}\n\n${isOfAll ? total : ofMonths.message}${inAll}`,
    behind: { ...ofTrips.behind, rows: [...costs.map(expenses.cellsOf), ...monthly.map(cellsOfMonthly)] },
  };
};
