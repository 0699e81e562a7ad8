import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { monthlyIndirectAmount, readMonthlyExpensePaid } from '@/records/expenses/monthly/monthlyExpenses';

import { lastDaysPeriod } from '../../language/periodRanges';
import { withCountries } from '../logistics/places';
import { sumOf, tzs } from '../reading/answerTexts';
import { loadApiRows, loadCostRows, loadOpenRoutes } from '../reading/companyLists';
import { createTruckPersonFinder, readOwnerNameAndId, withOwner } from '../reading/truckOwners';
import { readTripCost, type TripCost } from '../trip-costs/tripCost';
import { buildShillingAmount, type RecordList } from './recordList';

const WITHOUT_PERIOD_DAYS = 30;

/** Types of cost: the words for titles, and what staff write in the records. */
export const COST_TYPE_FILTERS = {
  diesel: ['za Diesel', /diesel|fuel|mafuta/i],
  tyres: ['za matairi', /tyre|tire|tairi/i],
  parking: ['za parking', /parking|maegesho/i],
  toll: ['za toll', /toll/i],
  repair: ['za matengenezo', /repair|matengenezo/i],
  spares: ['za spare parts', /spare|vipuri/i],
  escort: ['za escort', /escort/i],
  allowance: ['za posho', /allowance|posho/i],
  atBorder: ['za mpakani', /border|mpaka/i],
} as const;
export const COST_TYPES = Object.keys(COST_TYPE_FILTERS) as readonly (keyof typeof COST_TYPE_FILTERS)[];

/** Unpaid amount of a cost. 0 if more than the cost was paid. */
const openOf = ({ amount, paid }: Pick<TripCost, 'amount' | 'paid'>) => Math.max(0, amount - paid);
const UNPAID_WORDS = ['unpaid', 'owing', 'debt'];
const isAboutDebt = (says: readonly string[]) => UNPAID_WORDS.some((word) => says.includes(word));
const paidLine = (costs: readonly Pick<TripCost, 'amount' | 'paid'>[]) =>
  `• Imelipwa: ${tzs(sumOf(costs, (cost) => cost.amount - openOf(cost)))} · bado: ${tzs(sumOf(costs, openOf))}`;

const howPaid = (cost: Pick<TripCost, 'amount' | 'paid'>) =>
  openOf(cost) > 0 ? `bado ${tzs(openOf(cost))} kati ya ${tzs(cost.amount)}` : `imelipwa yote, ${tzs(cost.amount)}`;

interface Cost extends TripCost {
  readonly supplier: string;
  readonly supplierId: string;
  readonly company: string;
  /** Account from which the cost was paid. */
  readonly account: string;
  readonly owner: readonly string[];
  readonly driver: readonly string[];
  readonly isOfOpenTrip: boolean;
}

const isOfType =
  (written: RegExp) =>
  ({ type }: Cost) =>
    written.test(type);
const UNPAID = ['ambazo hazijalipwa', (cost: Cost) => openOf(cost) > 0] as const;

/** Returns the trip number: "1108-2" is one route of trip 1108. */
export const readTripNumber = (number: string) => number.split('-')[0] ?? '';

function readCost(
  row: JsonRecord,
  { ownerOf, driverOf }: Record<'ownerOf' | 'driverOf', (plate: string) => readonly string[]>,
  openTrips: ReadonlySet<string>,
): Cost {
  const cost = readTripCost(row);
  return {
    ...cost,
    owner: ownerOf(cost.truck),
    driver: driverOf(cost.truck),
    isOfOpenTrip: openTrips.has(readTripNumber(cost.routeNumber)),
    supplier: fieldText(row.supplier_name),
    supplierId: fieldText(row.supplier_id),
    company: fieldText(row.registration_name),
    account: fieldText(row.account_name),
  };
}

const isDiesel = isOfType(COST_TYPE_FILTERS.diesel[1]);
const litresOf = (costs: readonly Cost[]) => Math.round(sumOf(costs.filter(isDiesel), ({ quantity }) => quantity));

/** Average price of one item, or of one litre if all costs are for diesel. */
function perUnitOf(costs: readonly Cost[]): string | undefined {
  const counted = costs.filter(({ quantity }) => quantity > 0);
  const quantity = sumOf(counted, (cost) => cost.quantity);
  const unit = counted.every(isDiesel) ? 'lita' : 'moja';
  return quantity > 0 ? `${tzs(sumOf(counted, ({ amount }) => amount) / quantity)} kwa ${unit}` : undefined;
}

function litresLine(all: readonly Cost[]): string {
  const costs = all.filter(isDiesel);
  const litres = sumOf(costs, ({ quantity }) => quantity);
  return `• Lita: ${Math.round(litres)}${litres > 0 ? ` · ${tzs(sumOf(costs, ({ amount }) => amount) / litres)} kwa lita` : ''}`;
}

/** Costs of trips, with what the money was spent on and for which truck. */
export const expenses: RecordList<Cost> = {
  title: 'Gharama',
  fields: {
    paid: { called: '', by: ['unpaid', 'owing', 'debt', 'paidOut'], of: howPaid },
    suppliers: {
      called: 'supplier',
      by: ['where', 'who'],
      of: ({ supplier }) => supplier,
    },
    trucks: { called: 'lori', of: ({ truck }) => truck },
    when: { called: '', of: ({ day }) => day },
    perUnit: {
      called: '',
      of: (cost) => perUnitOf([cost]) ?? '',
    },
  },
  moduleId: 'expenses',
  async read(token, asked) {
    const [rows, ownerOf, driverOf, open] = await Promise.all([
      loadCostRows(token, asked.period),
      createTruckPersonFinder('owner', token, asked),
      createTruckPersonFinder('driver', token, asked),
      asked.says.includes('thisTrip') ? loadOpenRoutes(token) : [],
    ]);
    const trips = new Set(open.map(({ number }) => readTripNumber(number)));
    return rows.map((row) => readCost(row, { ownerOf, driverOf }, trips));
  },
  // Questions about debts, or about one trip, truck or supplier, cover all dates. Other questions without a period
  // cover the last 30 days.
  meant(asked) {
    const isOfSome =
      asked.number ||
      asked.plate ||
      asked.names.some(({ kind }) => kind !== 'company') ||
      asked.says.some((word) => ['thisTrip', 'last'].includes(word)) ||
      isAboutDebt(asked.says);
    // "Tulinunua mafuta wapi?" (where did we buy fuel?) asks for suppliers.
    const isOfDrivers = asked.says.includes('allowance') && asked.says.includes('who');
    // "Wastani wa bei kwa lita" (average price per litre) doesn't ask for the average purchase.
    const isOfUnit = asked.says.includes('perUnit');
    const says = asked.says
      .filter((word) => !(isOfUnit && word === 'average'))
      .map((word) => (word === 'where' ? 'suppliers' : word === 'who' && isOfDrivers ? 'drivers' : word));
    return { ...asked, says, period: asked.period ?? (isOfSome ? undefined : lastDaysPeriod(WITHOUT_PERIOD_DAYS)) };
  },
  only: [
    Object.fromEntries(
      COST_TYPES.map((type) => [type, [COST_TYPE_FILTERS[type][0], isOfType(COST_TYPE_FILTERS[type][1])] as const]),
    ),
    {
      unpaid: UNPAID,
      owing: UNPAID,
      debt: UNPAID,
      paid: ['zilizolipwa', (cost) => openOf(cost) === 0],
    },
    { half: ['zilizolipwa sehemu', (cost) => openOf(cost) > 0 && cost.paid > 0] },
    { noSupplier: ['bila supplier', ({ supplier }) => !supplier], noTruck: ['bila lori', ({ truck }) => !truck] },
    { cash: ['kwa cash', ({ account }) => /cash/i.test(account)] },
    { thisTrip: ['za safari hii', ({ isOfOpenTrip }) => isOfOpenTrip] },
  ],
  of: {
    truck: ({ truck }) => [truck],
    supplier: ({ supplier, supplierId }) => [supplier, supplierId],
    company: ({ company }) => [company],
    owner: ({ owner }) => owner,
    driver: ({ driver }) => driver,
    kind: ({ type }) => [type || 'Other'],
    place: ({ from, to }) => withCountries([from, to]),
    origin: ({ from }) => withCountries([from]),
    destination: ({ to }) => withCountries([to]),
    number: ({ routeNumber }) => [routeNumber, readTripNumber(routeNumber)],
    trip: ({ routeNumber }) => [readTripNumber(routeNumber)],
  },
  dayOf: ({ day }) => day,
  moneyOf: (cost, says) => buildShillingAmount(isAboutDebt(says) ? openOf(cost) : cost.amount),
  total: (costs, says) => (says.includes('perUnit') ? perUnitOf(costs) : undefined),
  // Prices are compared by supplier.
  sums: ({ says }) => (says.includes('perUnit') ? ['supplier'] : ['kind', 'truck']),
  ofSum(costs, says) {
    if (says.includes('perUnit')) return '';
    const litres = says.includes('diesel') ? litresOf(costs) : 0;
    return litres > 0
      ? ` · lita ${litres} · ${tzs(sumOf(costs.filter(isDiesel), ({ amount }) => amount) / litres)} kwa lita`
      : '';
  },
  more: (costs, { says }) => [
    ...(isAboutDebt(says) ? [] : [paidLine(costs)]),
    ...(says.includes('diesel') ? [litresLine(costs)] : []),
  ],
  lineOf(cost) {
    const { day, truck, type, supplier, amount } = cost;
    const state = openOf(cost) > 0 ? `bado ${tzs(openOf(cost))}` : 'imelipwa';
    return joinFilled([day, truck || 'bila lori', type, supplier, tzs(amount), state], ' · ');
  },
  cellsOf: ({ day, truck, type, supplier, from, to, amount, paid }) => ({
    expense_date: day,
    expense_name: type,
    truck,
    supplier_name: supplier,
    initial_location: from,
    final_location: to,
    total_amount: amount,
    paid_amount: paid,
  }),
};

const NAME = fieldList('expense_name', 'name');
const monthlyOf = (row: JsonRecord) => ({
  amount: monthlyIndirectAmount(row),
  paid: readMonthlyExpensePaid(row),
});
const MONTHLY_UNPAID = ['ambazo hazijalipwa', (row: JsonRecord) => openOf(monthlyOf(row)) > 0] as const;

/** Monthly costs of trucks, such as insurance, which don't depend on trips. */
export const monthlyExpenses: RecordList<JsonRecord> = {
  title: 'Monthly expenses',
  fields: {
    paid: { called: '', by: ['unpaid', 'owing', 'debt', 'paidOut'], of: (row) => howPaid(monthlyOf(row)) },
    suppliers: { called: 'supplier', by: ['who'], of: (row) => fieldText(row.supplier_name) },
  },
  moduleId: 'monthly-expenses',
  async read(token, asked) {
    const [rows, ownerOf] = await Promise.all([
      loadApiRows('/monthly-expenses', token),
      createTruckPersonFinder('owner', token, asked),
    ]);
    return rows.map((row) => withOwner(row, ownerOf(fieldText(row.truck_registration_number))));
  },
  only: [
    { insurance: ['za bima', (row) => /insurance|bima/i.test(firstFilledText(row, NAME))] },
    {
      unpaid: MONTHLY_UNPAID,
      owing: MONTHLY_UNPAID,
      debt: MONTHLY_UNPAID,
      paid: ['zilizolipwa', (row) => openOf(monthlyOf(row)) === 0],
    },
  ],
  of: {
    truck: (row) => [fieldText(row.truck_registration_number)],
    supplier: (row) => [fieldText(row.supplier_name), fieldText(row.supplier_id)],
    company: (row) => [fieldText(row.registration_name)],
    owner: readOwnerNameAndId,
    kind: (row) => [firstFilledText(row, NAME)],
  },
  dayOf: (row) => fieldText(row.expense_date).slice(0, 10),
  moneyOf: (row, says) => buildShillingAmount(isAboutDebt(says) ? openOf(monthlyOf(row)) : monthlyOf(row).amount),
  sums: () => ['kind', 'truck'],
  more: (rows) => [paidLine(rows.map(monthlyOf))],
  lineOf: (row) =>
    joinFilled(
      [
        fieldText(row.expense_date).slice(0, 10),
        fieldText(row.truck_registration_number),
        firstFilledText(row, NAME),
        fieldText(row.supplier_name),
        tzs(monthlyOf(row).amount),
        openOf(monthlyOf(row)) > 0 ? `bado ${tzs(openOf(monthlyOf(row)))}` : 'imelipwa',
      ],
      ' · ',
    ),
  cellsOf: (row) => row,
};
