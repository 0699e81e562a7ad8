/*
 * Calculates profit by bringing invoices, expenses and monthly expenses into one common shape and
 * subtracting. For a company, truck or owner, every invoice and cost stays a row of its own. For
 * questions about trips, the rows are joined by trip with the routes, which add the customer,
 * driver and places. Questions about losses are first rewritten as questions about the lowest
 * profits. After that the result behaves like any other record list, except that its amounts can
 * be negative.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { withCountries } from '../logistics/places';
import { sumOf, tzs } from '../reading/answerTexts';
import { loadAllRoutes } from '../reading/companyLists';
import type { RouteFacts } from '../reading/routeFacts';
import { expenses, monthlyExpenses, readTripNumber } from './expenses';
import { invoices, readInvoiceTripNumber } from './invoices';
import { buildShillingAmount, type RecordList, type RecordSubject } from './recordList';

/** An invoice or a cost, or the totals of a whole trip. */
interface Part {
  /**
   * Empty if the source list gives no day. For a trip this is the day on which it began.
   */
  readonly day: string;
  /**
   * Amounts of a part are kept as `worth`, so they can be added and subtracted without regard to
   * the currency of the source. A part made from a single record has at most one of the three
   * filled.
   */
  readonly earned: number;
  readonly spent: number;
  readonly monthly: number;
  readonly of: { readonly [Of in RecordSubject]?: readonly string[] };
  /** Route or trip number, such as "1108-2"; empty for amounts that belong to no trip. */
  readonly leg: string;
}

/**
 * Subjects that are copied from the source lists. Customers, drivers and places are added later
 * from the routes, and only for trips.
 */
const SUBJECTS = ['truck', 'company', 'owner'] as const;
const profitOf = ({ earned, spent, monthly }: Part) => earned - spent - monthly;
const total = (parts: readonly Part[], of: (part: Part) => number) => sumOf(parts, of);

async function readParts<Row>(
  list: RecordList<Row>,
  token: string,
  asked: RecordQuestionDetails,
  goesTo: 'earned' | 'spent' | 'monthly',
  legOf: (row: Row) => string = () => '',
): Promise<readonly Part[]> {
  // Of the question's words only "owners" is passed on, so words about profit or trips don't
  // influence what the source lists read.
  const says = asked.says.includes('owners') ? ['owners'] : [];
  // All three amounts start at 0, and `[goesTo]` then replaces one of them, so it has to stay
  // after the spread. An invoice worth 500 becomes earned 500, spent 0 and monthly 0.
  return (await list.read(token, { ...asked, says })).map((row) => ({
    day: list.dayOf?.(row, []) ?? '',
    ...{ earned: 0, spent: 0, monthly: 0 },
    [goesTo]: list.moneyOf?.(row, []).worth ?? 0,
    of: Object.fromEntries(SUBJECTS.map((subject) => [subject, list.of?.[subject]?.(row, []) ?? []])),
    leg: legOf(row),
  }));
}

const OF_TRIPS: readonly string[] = ['trips', 'customers', 'drivers'];
const TRIP_NAMES: readonly string[] = ['customer', 'driver', 'place', 'origin', 'destination'];
const isOfTrips = ({ says, names, number }: RecordQuestionDetails) =>
  number !== undefined ||
  says.some((word) => OF_TRIPS.includes(word)) ||
  names.some(({ kind }) => TRIP_NAMES.includes(kind));
/** The route there and the route back may be for different customers, so their profits are separate. */
const isOfLegs = ({ says, names }: RecordQuestionDetails) =>
  says.includes('customers') || names.some(({ kind }) => kind === 'customer');

/** Adds up the invoices and costs of each trip, dated by the day on which the trip began. */
function tripsOf(parts: readonly Part[], routes: readonly RouteFacts[], asked: RecordQuestionDetails): readonly Part[] {
  // Decides what counts as one trip. For customers each leg stays separate; otherwise legs with
  // the same trip number are added together.
  const keyOf = isOfLegs(asked) ? (leg: string) => leg : readTripNumber;
  const trips = new Map<string, Part[]>();
  for (const part of parts) {
    // Amounts without a trip number can't be assigned to a trip and are left out.
    if (part.leg) trips.set(keyOf(part.leg), [...(trips.get(keyOf(part.leg)) ?? []), part]);
  }
  const ways = new Map<string, RouteFacts[]>();
  for (const route of routes) ways.set(keyOf(route.number), [...(ways.get(keyOf(route.number)) ?? []), route]);
  return [...trips].flatMap(([key, own]) => {
    // The route that began first gives the trip its day and its driver. The array was built in
    // this function, so sorting it in place changes nothing for the caller.
    const [first, ...others] = (ways.get(key) ?? []).sort((a, b) => a.began.localeCompare(b.began));
    // Truck, company and owner of the whole trip come from its first invoice or cost.
    const [part] = own;
    // Amounts whose number matches no loaded route are dropped, because the day and the driver
    // would be unknown.
    if (!first || !part) return [];
    const all = [first, ...others];
    return {
      day: first.began,
      earned: total(own, ({ earned }) => earned),
      spent: total(own, ({ spent }) => spent),
      monthly: 0,
      leg: key,
      of: {
        ...part.of,
        trip: [readTripNumber(key)],
        number: [key, readTripNumber(key)],
        customer: all.flatMap(({ customer, customerId }) => [customer, customerId]),
        driver: [first.driver],
        place: withCountries(all.flatMap(({ from, to }) => [from, to])),
        origin: withCountries(all.map(({ from }) => from)),
        destination: withCountries(all.map(({ to }) => to)),
      },
    };
  });
}

const own = (subject: RecordSubject) => (part: Part) => part.of[subject] ?? [];
const NAMED = 'truck company owner customer driver trip number place origin destination'.split(' ') as RecordSubject[];
/**
 * Words that ask about several things at once, so that a question about losses means all of them
 * and not just the worst.
 */
const EACH = ['trips', 'trucks', 'customers', 'drivers', 'owners', 'companies', 'months'];
/**
 * A loss is written as a positive amount after the word "hasara" (loss): −500 is shown as a loss
 * of 500.
 */
const resultOf = (profit: number) => (profit < 0 ? `hasara ${tzs(-profit)}` : tzs(profit));

/** A question about losses asks for the lowest profit, or for all profits below 0. */
function meant(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, limit } = asked;
  // If the question mentions both profit and loss, nothing is rewritten and the result can be
  // either.
  if (!says.includes('loss') || says.includes('profit')) return asked;
  // The biggest loss is the lowest profit, so "most" has to become "least" for the ranking.
  const worst = says.map((word) => (word === 'most' ? 'least' : word));
  // The limit of 0 is added only if the question has no limit of its own and isn't about a single
  // trip or truck. For these, a profit is told too.
  const isOfSome = !limit && !asked.number && !asked.plate && says.some((word) => EACH.includes(word));
  return isOfSome
    ? { ...asked, says: [...worst, 'each'], limit: { under: 0, name: 'zenye hasara' } }
    : { ...asked, says: worst };
}

/** Profit of a period, trip, truck, owner, customer or company: its invoices minus its costs. */
export const result: RecordList<Part> = {
  title: 'Faida',
  moduleId: 'invoices',
  meant,
  state: (asked) => (isOfTrips(asked) && !asked.number ? 'ya safari zenye invoice na gharama' : ''),
  async read(token, asked) {
    const isTrips = isOfTrips(asked);
    // A trip's costs may be older than its invoice, so all dates are loaded.
    const wanted = isTrips ? { ...asked, period: undefined } : asked;
    const routes = isTrips ? await loadAllRoutes(token) : [];
    // Leads from the id of a route to its number. Invoices and costs use this link first and fall
    // back to the number that they carry themselves. For questions that aren't about trips the map
    // is empty.
    const legs = new Map(routes.map(({ id, number }) => [id, number]));
    const parts = await Promise.all([
      readParts(invoices, token, wanted, 'earned', (row: JsonRecord) => {
        return legs.get(fieldText(row.route_id)) ?? readInvoiceTripNumber(row);
      }),
      readParts(expenses, token, wanted, 'spent', ({ routeId, routeNumber }) => legs.get(routeId) ?? routeNumber),
      isTrips ? [] : readParts(monthlyExpenses, token, wanted, 'monthly'),
    ]);
    // Monthly expenses take part only here. They carry no trip number, so they aren't loaded for
    // trips at all.
    if (!isTrips) return parts.flat();
    // Leaves out trips that have no invoice or no costs yet, because their profit isn't known.
    return tripsOf(parts.flat(), routes, asked).filter(
      ({ earned, spent }) => asked.number || (earned > 0 && spent > 0),
    );
  },
  of: Object.fromEntries(NAMED.map((subject) => [subject, own(subject)])),
  // A trip falls in the period in which it began, even if its invoice or costs have a later date.
  dayOf: ({ day }) => day,
  moneyOf: (part) => buildShillingAmount(profitOf(part)),
  // A question about one trip or about a list of trips gets no breakdown. Otherwise a truck is
  // divided by month, a named customer or owner by truck, and everything else by company.
  sums: ({ names, plate, number, says }) =>
    number || says.includes('trips') ? [] : [plate ? 'month' : names.length > 0 ? 'truck' : 'company'],
  // Counts different trip numbers, so two legs of the same trip count once. If even one part isn't
  // a trip, the text is empty and only the amount is shown.
  count: (parts) => (parts.every(({ of }) => of.trip) ? `safari ${new Set(parts.flatMap(own('trip'))).size}` : ''),
  // Own wording for the total, so that a negative sum is called a loss.
  total: (parts) => resultOf(total(parts, profitOf)),
  more: (parts) => [
    `• Mapato (invoice): ${tzs(total(parts, ({ earned }) => earned))}`,
    `• Gharama za safari: ${tzs(total(parts, ({ spent }) => spent))}`,
    ...(parts.some(({ monthly }) => monthly > 0)
      ? [`• Monthly expenses: ${tzs(total(parts, ({ monthly }) => monthly))}`]
      : []),
    '• Invoice za dola zimehesabiwa kwa kiasi chake cha TZS. Mishahara na order hazijajumlishwa.',
  ],
  lineOf(part) {
    const [truck, customer, from, to] = (['truck', 'customer', 'origin', 'destination'] as const).map(
      (subject) => own(subject)(part)[0] ?? '',
    );
    // The road is shown only if both ends are known.
    const road = from && to && `${from} → ${to}`;
    // With 700 earned and 1,000 spent, this gives a loss of 300 with both amounts in brackets.
    const money = `${resultOf(profitOf(part))} (mapato ${tzs(part.earned)}, gharama ${tzs(part.spent + part.monthly)})`;
    return joinFilled([part.leg && `Safari ${part.leg}`, truck, customer, road, part.day, money], ' · ');
  },
  // Costs include the monthly expenses, so income minus costs equals the profit in each exported
  // row.
  cellsOf: (part) => ({
    date: part.day,
    trip: part.leg,
    truck: own('truck')(part)[0],
    company: own('company')(part)[0],
    customer_name: own('customer')(part)[0],
    income: part.earned,
    costs: part.spent + part.monthly,
    profit: profitOf(part),
  }),
};
