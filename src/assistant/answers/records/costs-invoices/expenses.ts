/*
 * Describes costs as record lists: those of trips, the same ones by who entered them, and the
 * monthly ones of trucks. Reading joins each trip cost with its route, owner and driver into one
 * flat value, and the filters, names, sums and lines then work from that value without loading
 * again. Routes are loaded just for questions that need them, so facts about a trip stay empty or
 * false elsewhere. The rewording of a question and the reading depend on the same words and must
 * be changed together.
 */
import { withCountries } from '@/assistant/answers/logistics/places';
import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { loadAllRoutes, loadOpenRoutes, readCostRows, readList } from '@/assistant/answers/reading/companyLists';
import { isToday } from '@/assistant/answers/reading/days';
import { choosesBy } from '@/assistant/answers/reading/namedKinds';
import { isOpenRoute, type RouteFacts } from '@/assistant/answers/reading/routeFacts';
import { ownerIn, readPersonOf, withOwner } from '@/assistant/answers/reading/truckOwners';
import { RANKS, type RecordList } from '@/assistant/answers/records/recordList';
import { readTripCost, type TripCost } from '@/assistant/answers/trip-costs/tripCost';
import { lastDays } from '@/assistant/language/periods/calendarPeriods';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { readExpenseRowPostedBy } from '@/records/expenses/expenseNames';
import { readExpenseOrderNumber } from '@/records/expenses/lists/expenseLabels';
import {
  type Bill,
  howAllPaid,
  howPaid,
  isAboutDebt,
  isPaid,
  isPaidInPart,
  moneyOfBill,
  openOf,
  paidPartOf,
  withPaidPart,
} from './bill';

const WITHOUT_PERIOD_DAYS = 30;

/** What a cost was for, as clerks write it. */
export const COST_WORDS = {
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
export const COST_TYPES = Object.keys(COST_WORDS) as readonly (keyof typeof COST_WORDS)[];

/**
 * One cost row joined with what is known of its trip. Facts that come from routes are '', empty or
 * false when `read` didn't load these, so a false `isOfOpenTrip` doesn't prove that the trip is
 * closed.
 */
interface Cost extends TripCost {
  readonly supplier: string;
  readonly supplierId: string;
  readonly company: string;
  readonly order: string;
  /** From which it was paid. */
  readonly account: string;
  readonly owner: readonly string[];
  readonly driver: readonly string[];
  /** For whom its truck drove, where that is asked for. */
  readonly customer: readonly string[];
  readonly isOfOpenTrip: boolean;
  /** On the way that it drives now: there or back. */
  readonly isOfOpenWay: boolean;
  readonly isOfTripBefore: boolean;
  /** When its trip began, where that is asked for. */
  readonly tripBegan: string;
  /** Which its trip crosses, where that is asked for. */
  readonly border: string;
  /**
   * Goes by the id of the type and not by its text: a cost with a written type but no id is still
   * one without a kind.
   */
  readonly hasType: boolean;
  readonly enteredBy: string;
}

/**
 * Patterns are searched anywhere in the type, so a longer text with "diesel" in it is diesel, too.
 * They have no `g` flag, which matters because they are shared: with it, `test` would go on from
 * its last match and miss some costs.
 */
const isOfType =
  (written: RegExp) =>
  ({ type }: Cost) =>
    written.test(type);
/**
 * One pair stands behind `unpaid`, `owing` and `debt`, so the three words choose the same costs.
 */
const UNPAID = ['ambazo hazijalipwa', (cost: Cost) => openOf(cost) > 0] as const;

/** "1108-2" is a leg of trip 1108. */
export const tripOf = (number: string) => number.split('-')[0] ?? '';

/** Of each truck, the trip before the one that goes on, or else its last one. */
export function tripsBefore(routes: readonly RouteFacts[]): ReadonlySet<string> {
  // Whole trips are compared, not legs: while 1108-2 is open, 1108-1 may have ended but isn't the
  // trip before.
  const isOpen = new Set(routes.filter(isOpenRoute).map(({ number }) => tripOf(number)));
  const ended = routes.filter(({ number }) => !isOpen.has(tripOf(number)));
  // Earliest first, since the Map below keeps the last entry of each plate. Of trips 1101 and 1105
  // of one truck, begun in that order, 1105 overwrites 1101. Sorted the other way, each truck
  // would get its oldest trip.
  const inOrder = [...ended].sort((a, b) => a.began.localeCompare(b.began));
  return new Set(new Map(inOrder.map(({ plate, number }) => [plate, tripOf(number)])).values());
}

/** Costs are listed with their trip, and not with the way there or back. */
const isOfLeg = ({ number = '', numbers = [number] }: AskedRecords) => numbers.some((each) => each !== tripOf(each));

/** "Gharama za safari zilizoanza jana" may be of any day since. */
const isOfTripsBegun = (says: AskedRecords['says']) => says.includes('began');

/** "Border clearance ya Kasumbalesa" was paid on trips that cross there. */
const isOfBorder = (asked: AskedRecords) => asked.says.includes('atBorder') && choosesBy(asked, 'place');

/** There and back may be for two customers. */
const isOfCustomers = (asked: AskedRecords) => asked.says.includes('customers') || choosesBy(asked, 'customer');

/** A price is that of whoever sells, wherever the truck went; unless it is asked for by trips. */
export const isPriceThere = ({ says }: Pick<AskedRecords, 'says'>) =>
  says.includes('perUnit') && !says.includes('trips');

/**
 * Loading all routes is left out unless one of these asks for a leg, a border, a customer, the
 * start of a trip or the trip before. A new use of route facts needs its condition here, or it
 * would find them empty.
 */
const needsLegs = (asked: AskedRecords) =>
  [isOfLeg(asked), isOfBorder(asked), isOfCustomers(asked), isOfTripsBegun(asked.says)].some(Boolean) ||
  asked.says.includes('tripBefore');

function readCost(
  row: JsonRecord,
  { ownerOf, driverOf }: Record<'ownerOf' | 'driverOf', (plate: string) => readonly string[]>,
  { open, ways, before }: Readonly<Record<'open' | 'ways' | 'before', ReadonlySet<string>>>,
  legs: ReadonlyMap<string, RouteFacts>,
): Cost {
  const written = readTripCost(row);
  const route = legs.get(written.routeId);
  // The route's own number replaces the one written on the cost: a cost written on 1108 becomes
  // one of 1108-2, and a question about that leg can find it. Without a loaded route the written
  // number stays.
  const cost = { ...written, routeNumber: route?.number ?? written.routeNumber, border: route?.border ?? '' };
  return {
    ...cost,
    tripBegan: route?.began ?? '',
    owner: ownerOf(cost.truck),
    driver: driverOf(cost.truck),
    customer: route ? [route.customer, route.customerId] : [],
    hasType: fieldText(row.expense_type_id) !== '',
    isOfOpenWay: ways.has(cost.routeId),
    isOfOpenTrip: open.has(cost.routeNumber) || open.has(tripOf(cost.routeNumber)),
    isOfTripBefore: before.has(tripOf(cost.routeNumber)),
    supplier: fieldText(row.supplier_name),
    supplierId: fieldText(row.supplier_id),
    company: fieldText(row.registration_name),
    order: readExpenseOrderNumber(row),
    account: fieldText(row.account_name),
    enteredBy: readExpenseRowPostedBy(row),
  };
}

const isDiesel = isOfType(COST_WORDS.diesel[1]);
const litresOf = (costs: readonly Cost[]) => Math.round(sumOf(costs.filter(isDiesel), ({ quantity }) => quantity));

/** "TZS 3,091 kwa lita" */
const priceOf = (costs: readonly Cost[], price: string) => `${price} kwa ${costs.every(isDiesel) ? 'lita' : 'moja'}`;

/**
 * The mean is weighted by quantity: 100 litres for 300,000 and 300 for 960,000 make 1,260,000 /
 * 400 = 3,150, and not the 3,100 between 3,000 and 3,200.
 */
function unitOf(costs: readonly Cost[]) {
  // Costs without a quantity are left out of both sums, as their amounts would raise the price of
  // the others.
  const counted = costs.filter(({ quantity }) => quantity > 0);
  const quantity = sumOf(counted, (cost) => cost.quantity);
  return { quantity, price: quantity > 0 ? sumOf(counted, ({ amount }) => amount) / quantity : 0 };
}

/** What one of them cost, or one litre: the last time first, since that is the price by now. */
function perUnitOf(costs: readonly Cost[]): string | undefined {
  const counted = costs.filter(({ quantity }) => quantity > 0).sort((a, b) => a.day.localeCompare(b.day));
  const last = counted.at(-1);
  if (!last) return undefined;
  const mean = unitOf(counted).price;
  if (counted.length === 1) return priceOf(counted, tzs(mean));
  const lastPrices = counted.filter(({ day }) => day === last.day).map(({ amount, quantity }) => amount / quantity);
  // Lowest and highest are compared as they are written, so prices that read the same show once,
  // while 3,091 and 3,120 show as a range with "hadi" between.
  const range = [...new Set([Math.min(...lastPrices), Math.max(...lastPrices)].map(tzs))].join(' hadi ');
  return `${priceOf(counted, range)} (${last.day}) · wastani ${tzs(mean)}`;
}

function litresLine(all: readonly Cost[]): string {
  const costs = all.filter(isDiesel);
  const litres = sumOf(costs, ({ quantity }) => quantity);
  return `• Lita: ${Math.round(litres)}${litres > 0 ? ` · ${tzs(sumOf(costs, ({ amount }) => amount) / litres)} kwa lita` : ''}`;
}

/** A truck on its way home: what the way there has cost, and what this one. */
function thereAndBack(costs: readonly Cost[]): readonly string[] {
  // What isn't of the open way counts as the way there, which makes sense just for the costs of
  // one truck's trip, as `more` asks for.
  const [back, there] = [costs.filter(({ isOfOpenWay }) => isOfOpenWay), costs.filter((cost) => !cost.isOfOpenWay)];
  // Turned round from the line above: sums[0] is the way there, sums[1] the way back.
  const sums = [there, back].map((each) => tzs(sumOf(each, ({ amount }) => amount)));
  return back.length > 0 && there.length > 0 ? [`• Kwenda: ${sums[0]} · kurudi: ${sums[1]}`] : [];
}

/** What was spent on the road, on what and for which trucks. */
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
  isOfTrip: true,
  // For trips begun in a period, rows are loaded without it, since costs may be of other days;
  // `dayOf` then gives the day the trip began in place of the cost's. Both halves must stay in
  // step. The loads run side by side, and one that fails makes the whole read fail.
  async read(token, asked) {
    const [rows, ownerOf, driverOf, open, legs] = await Promise.all([
      readCostRows(token, isOfTripsBegun(asked.says) ? undefined : asked.period),
      readPersonOf('owner', token, asked),
      readPersonOf('driver', token, asked),
      asked.says.some((word) => ['thisTrip', 'underWay'].includes(word)) ? loadOpenRoutes(token) : [],
      needsLegs(asked) ? loadAllRoutes(token) : [],
    ]);
    const legOf = new Map(legs.map((route) => [route.id, route]));
    // With customers, a leg counts by itself: if 1108-2 is open, a cost of 1108-1 isn't under way.
    // Otherwise the set holds 1108, and `readCost` finds it for both legs by the whole trip.
    const partOf = isOfCustomers(asked) ? (number: string) => number : tripOf;
    const trips = {
      open: new Set(open.map(({ number }) => partOf(number))),
      ways: new Set(open.map(({ id }) => id)),
      before: tripsBefore(legs),
    };
    const costs = rows.map((row) => readCost(row, { ownerOf, driverOf }, trips, legOf));
    // For a price, the ends of the truck's road are emptied so that `place`, `origin` and
    // `destination` don't choose a cost by where the truck went. The border is kept.
    return asked.search && isPriceThere(asked) ? costs.map((cost) => ({ ...cost, from: '', to: '' })) : costs;
  },
  // What is owed, and what a trip, a truck or a supplier cost, is of all days.
  meant(asked) {
    // Whatever narrows the question enough to cover all days. A company alone doesn't count. The
    // value may be the number or plate itself, so use it for its truth alone.
    const isOfSome =
      asked.number ||
      asked.plate ||
      asked.names.some(({ kind }) => kind !== 'company') ||
      asked.says.some((word) =>
        ['thisTrip', 'tripBefore', 'underWay', 'last', 'months', 'noKind', 'overpaid'].includes(word),
      ) ||
      isAboutDebt(asked.says);
    // "Tulinunua mafuta wapi?" asks from whom.
    // and "nani anapokea posho nyingi?" for drivers.
    const isOfDrivers = asked.says.includes('allowance') && asked.says.includes('who');
    // "Wastani wa bei kwa lita" is that of each litre, and not of each time.
    const isOfUnit = asked.says.includes('perUnit');
    const isOfSuppliers =
      !isOfUnit && asked.says.includes('suppliers') && RANKS.some((rank) => asked.says.includes(rank));
    // One customer may have several trips under way.
    const ofOpenTrips = isOfCustomers(asked) ? 'underWay' : 'thisTrip';
    // Words are replaced here, so later steps see the one they know: `allowance` with `who`
    // becomes `drivers`, and `where` becomes `suppliers`. `average` goes when `perUnit` is there,
    // because `total` already works out a mean for prices.
    const says = withPaidPart(asked.says)
      .filter((word) => !(isOfUnit && word === 'average'))
      .map((word) => (word === 'thisTrip' ? ofOpenTrips : word))
      .map((word) => (word === 'where' ? 'suppliers' : word === 'who' && isOfDrivers ? 'drivers' : word));
    // "Bei ya diesel leo" is the last one that was paid.
    const period = isOfUnit && isToday(asked.period) ? undefined : asked.period;
    // A period that was asked for wins, except today for a unit price. That one is dropped, and
    // then either all days count, as for one truck, or the last 30, and `perUnitOf` starts from
    // the latest purchase among them.
    return {
      ...asked,
      says,
      period: period ?? (isOfSome || isOfSuppliers ? undefined : lastDays(WITHOUT_PERIOD_DAYS)),
    };
  },
  only: [
    Object.fromEntries(COST_TYPES.map((type) => [type, [COST_WORDS[type][0], isOfType(COST_WORDS[type][1])] as const])),
    {
      unpaid: UNPAID,
      owing: UNPAID,
      debt: UNPAID,
      paid: ['zilizolipwa', isPaid],
    },
    {
      half: ['zilizolipwa sehemu', isPaidInPart],
      overpaid: ['zilizolipwa zaidi ya bei', (cost) => cost.paid > cost.amount],
    },
    { noSupplier: ['bila supplier', ({ supplier }) => !supplier], noTruck: ['bila lori', ({ truck }) => !truck] },
    { noKind: ['bila aina', ({ hasType }) => !hasType] },
    { cash: ['kwa cash', ({ account }) => /cash/i.test(account)] },
    // "Posho za madereva walioko njiani"
    {
      thisTrip: ['za safari hii', ({ isOfOpenTrip }) => isOfOpenTrip],
      tripBefore: ['za safari iliyopita', ({ isOfTripBefore }) => isOfTripBefore],
      underWay: ['za safari zilizo wazi', ({ isOfOpenTrip }) => isOfOpenTrip],
    },
    { began: ['za safari zilizoanza', ({ tripBegan }) => tripBegan !== ''] },
  ],
  of: {
    truck: ({ truck }) => [truck],
    supplier: ({ supplier, supplierId }) => [supplier, supplierId],
    company: ({ company }) => [company],
    owner: ({ owner }) => owner,
    driver: ({ driver }) => driver,
    customer: ({ customer }) => customer,
    kind: ({ type }) => [type || 'Other'],
    place: ({ from, to, border }) => withCountries([from, to, border]),
    origin: ({ from }) => withCountries([from]),
    destination: ({ to }) => withCountries([to]),
    // Both the leg and its trip: asking for 1108 finds a cost of 1108-2, while asking for 1108-2
    // doesn't find one of 1108-1.
    number: ({ routeNumber }) => [routeNumber, tripOf(routeNumber)],
    trip: ({ routeNumber }) => [tripOf(routeNumber)],
    way: ({ from, to }) => [joinFilled([from, to], ' → ')],
  },
  ofShown: { enteredBy: { called: 'aliandika', of: ({ enteredBy }) => enteredBy } },
  dayOf: ({ day, tripBegan }, says) => (isOfTripsBegun(says) ? tripBegan : day),
  moneyOf: moneyOfBill,
  unitOf,
  litresOf,
  total(costs, says) {
    if (!says.includes('perUnit')) return paidPartOf(costs, says);
    // Who is the cheapest is told by what all litres cost there, and not by the last one.
    const isRanked = says.includes('most') || says.includes('least');
    // A ranking tells the weighted mean over these purchases; otherwise the last price comes
    // first, and costs without a quantity give undefined.
    return isRanked ? `wastani ${priceOf(costs, tzs(unitOf(costs).price))}` : perUnitOf(costs);
  },
  // Prices are those of whoever sells.
  sums: ({ says }) => (says.includes('perUnit') ? ['supplier'] : ['kind', 'truck']),
  ofSum(costs, says) {
    if (says.includes('perUnit')) return costs.every(isDiesel) ? ` · lita ${litresOf(costs)}` : '';
    const litres = says.includes('diesel') ? litresOf(costs) : 0;
    return litres > 0
      ? ` · lita ${litres} · ${tzs(sumOf(costs.filter(isDiesel), ({ amount }) => amount) / litres)} kwa lita`
      : '';
  },
  more: (costs, { says, plate }) =>
    says.includes('perUnit')
      ? []
      : [
          ...howAllPaid(costs, says),
          ...(says.includes('thisTrip') && plate ? thereAndBack(costs) : []),
          ...(says.includes('diesel') ? [litresLine(costs)] : []),
        ],
  lineOf(cost, says) {
    const { day, truck, type, supplier, amount, quantity } = cost;
    const state = openOf(cost) > 0 ? `bado ${tzs(openOf(cost))}` : 'imelipwa';
    // Paid 120,000 on a cost of 100,000 puts the 120,000 behind the state, so the overpayment can
    // be seen.
    const twice = cost.paid > amount && tzs(cost.paid);
    const isOfLitres = says.includes('perUnit') || says.includes('diesel');
    const litres = isOfLitres && isDiesel(cost) && quantity > 0 && `lita ${quantity}`;
    // Takes the place of amount and state in the line; a cost without a quantity has no unit
    // price, and the line falls back to these.
    const price = says.includes('perUnit') && joinFilled([litres, perUnitOf([cost])], ' · ');
    return joinFilled(
      [
        day,
        truck || 'bila lori',
        type,
        supplier,
        price || joinFilled([litres, tzs(amount), joinFilled([state, twice], ' ')], ' · '),
      ],
      ' · ',
    );
  },
  // `unpaid_amount` stops at 0: 120,000 paid on 100,000 leaves 0 and not -20,000. `litres` is a
  // column of diesel rows alone, as spreading false adds nothing.
  cellsOf: (cost) => ({
    expense_date: cost.day,
    expense_name: cost.type,
    truck: cost.truck,
    supplier_name: cost.supplier,
    initial_location: cost.from,
    final_location: cost.to,
    ...(isDiesel(cost) && { litres: cost.quantity }),
    total_amount: cost.amount,
    paid_amount: cost.paid,
    unpaid_amount: Math.max(0, cost.amount - cost.paid),
  }),
};

/**
 * Cuts the last pair of brackets at the end: "Name (role)" is matched as "Name". Brackets further
 * in stay.
 */
const ROLE_BEHIND = /\s*\([^()]*\)$/;

/** The same by who has written them down: "matumizi aliyoingiza Halima jana". */
export const enteredExpenses: RecordList<Cost> = {
  ...expenses,
  title: 'Gharama zilizoandikwa',
  of: { ...expenses.of, employee: ({ enteredBy }) => [enteredBy.replace(ROLE_BEHIND, '')] },
};

const NAME = fieldList('expense_name', 'name');
/**
 * Brings a monthly row into the shape of a bill, so the same rules of paid, half paid and open
 * hold for both kinds of cost.
 */
export const monthlyOf = (row: JsonRecord): Bill => ({
  amount: readableAmount(row.amount),
  paid: readableAmount(row.paid_amount),
});
const dayOfMonthly = (row: JsonRecord) => fieldText(row.expense_date).slice(0, 10);
const MONTHLY_UNPAID = ['ambazo hazijalipwa', (row: JsonRecord) => openOf(monthlyOf(row)) > 0] as const;

/** What trucks cost each month, wherever they are. */
export const monthlyExpenses: RecordList<JsonRecord> = {
  title: 'Monthly expenses',
  fields: {
    paid: { called: '', by: ['unpaid', 'owing', 'debt', 'paidOut'], of: (row) => howPaid(monthlyOf(row)) },
    suppliers: { called: 'supplier', by: ['who'], of: (row) => fieldText(row.supplier_name) },
    when: { called: '', of: dayOfMonthly },
  },
  moduleId: 'monthly-expenses',
  meant(asked) {
    // "Bima ya T 744 DBK imelipwa?" asks how they all stand.
    const choosesPaid = ['which', 'who', 'count', 'amount', 'file'].some((word) => asked.says.includes(word));
    // Drops `paid` from a plain question about insurance. Left in, it would choose the paid rows
    // alone and hide the ones still open; words such as `which` or `count` keep it.
    const asksHow = asked.says.includes('insurance') && !choosesPaid;
    const says = asksHow ? asked.says.filter((word) => word !== 'paid') : asked.says;
    return { ...asked, says: withPaidPart(says) };
  },
  // The period isn't passed on to the load; `dayOf` is what ties a row to its day.
  async read(token, asked) {
    const [rows, ownerOf] = await Promise.all([
      readList('/monthly-expenses', token),
      readPersonOf('owner', token, asked),
    ]);
    return rows.map((row) => withOwner(row, ownerOf(fieldText(row.truck_registration_number))));
  },
  only: [
    {
      insurance: ['za bima', (row) => /insurance|bima/i.test(firstFilledText(row, NAME))],
      serviced: ['za service contract', (row) => /service/i.test(firstFilledText(row, NAME))],
      weighed: ['za mizani', (row) => /weigh|mizani/i.test(firstFilledText(row, NAME))],
    },
    {
      unpaid: MONTHLY_UNPAID,
      owing: MONTHLY_UNPAID,
      debt: MONTHLY_UNPAID,
      paid: ['zilizolipwa', (row) => isPaid(monthlyOf(row))],
    },
    { half: ['zilizolipwa sehemu', (row) => isPaidInPart(monthlyOf(row))] },
  ],
  of: {
    truck: (row) => [fieldText(row.truck_registration_number)],
    supplier: (row) => [fieldText(row.supplier_name), fieldText(row.supplier_id)],
    company: (row) => [fieldText(row.registration_name)],
    owner: ownerIn,
    kind: (row) => [firstFilledText(row, NAME)],
  },
  dayOf: dayOfMonthly,
  moneyOf: (row, says) => moneyOfBill(monthlyOf(row), says),
  total: (rows, says) => paidPartOf(rows.map(monthlyOf), says),
  sums: () => ['kind', 'truck'],
  more: (rows, { says }) => howAllPaid(rows.map(monthlyOf), says),
  lineOf: (row) =>
    joinFilled(
      [
        dayOfMonthly(row),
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
