/*
 * Reckons profit by reading invoices, trip expenses and monthly expenses into Parts of one shape,
 * and taking both kinds of cost from what was earned. `meant` rewrites the words of a question,
 * and `read` then gives one of three things: a Part for a trip, a Part for a truck's trip within a
 * month, or the single rows as they were read. The functions after it turn those Parts into sums,
 * lines and cells. A loss stays a negative number until `resultOf` puts it into words.
 */
import { withCountries } from '@/assistant/answers/logistics/places';
import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { loadAllRoutes } from '@/assistant/answers/reading/companyLists';
import { choosesBy } from '@/assistant/answers/reading/namedKinds';
import { isOpenRoute, type RouteFacts } from '@/assistant/answers/reading/routeFacts';
import { inShillings, type RecordList, type Subject } from '@/assistant/answers/records/recordList';
import { isWithin } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { NameKind } from '@/records/matching/mentions';
import { expenses, monthlyExpenses, tripOf } from './expenses';
import { invoices, tripOfInvoice } from './invoices';

/** What was earned or spent at once, or all that one trip brought in and cost. */
interface Part {
  /**
   * Handled as text: `byTrip` sorts days and takes the first seven characters as the month, so the
   * year has to come first, then the month.
   */
  readonly day: string;
  readonly earned: number;
  readonly spent: number;
  readonly monthly: number;
  readonly of: { readonly [Of in Subject]?: readonly string[] };
  /** Its leg, as "1108-2"; empty for what belongs to no trip. */
  readonly leg: string;
  /** By which it was billed. */
  readonly invoice?: string;
  /** The trip goes on. */
  readonly isOpen?: boolean;
}

const SUBJECTS = ['truck', 'company', 'owner'] as const;
/**
 * Earned 900, spent 400 and monthly 100 leave 400; below zero it is a loss.
 */
const profitOf = ({ earned, spent, monthly }: Part) => earned - spent - monthly;
const total = (parts: readonly Part[], of: (part: Part) => number) => sumOf(parts, of);

async function readParts<Row>(
  list: RecordList<Row>,
  token: string,
  asked: AskedRecords,
  goesTo: 'earned' | 'spent' | 'monthly',
  legOf: (row: Row) => string = () => '',
): Promise<readonly Part[]> {
  // Of the words only "owners" is handed on: "least", "loss" or "trips" speak of the profit and
  // must not choose among single invoices and costs.
  const says = asked.says.includes('owners') ? ['owners'] : [];
  // All three amounts start at 0 and `goesTo` then overwrites one, so the order of these entries
  // matters: a trip cost of 400 becomes earned 0, spent 400, monthly 0.
  return (await list.read(token, { ...asked, says })).map((row) => ({
    day: list.dayOf?.(row, []) ?? '',
    ...{ earned: 0, spent: 0, monthly: 0 },
    [goesTo]: list.moneyOf?.(row, []).worth ?? 0,
    of: Object.fromEntries(SUBJECTS.map((subject) => [subject, list.of?.[subject]?.(row, []) ?? []])),
    leg: legOf(row),
    invoice: goesTo === 'earned' ? list.of?.number?.(row, [])[0] : undefined,
  }));
}

const OF_TRIPS: readonly string[] = ['trips', 'thisTrip', 'customers', 'drivers'];
const TRIP_NAMES: readonly NameKind[] = ['customer', 'driver', 'place', 'origin', 'destination'];
const isOfTrips = (asked: AskedRecords) =>
  asked.number !== undefined || asked.says.some((word) => OF_TRIPS.includes(word)) || choosesBy(asked, ...TRIP_NAMES);
/** There and back may be for two customers. */
const isOfLegs = (asked: AskedRecords) => asked.says.includes('customers') || choosesBy(asked, 'customer');

/** All that belongs to a trip, on the day on which it began. */
function tripsOf(parts: readonly Part[], routes: readonly RouteFacts[], asked: AskedRecords): readonly Part[] {
  // Money and routes must go by the same key, or they don't meet. Asked by customer, leg 1108-2
  // stands alone; otherwise `tripOf` gives the key.
  const keyOf = isOfLegs(asked) ? (leg: string) => leg : tripOf;
  const trips = new Map<string, Part[]>();
  for (const part of parts) {
    // Money without a leg can't be put on a trip and is left out here.
    if (part.leg) trips.set(keyOf(part.leg), [...(trips.get(keyOf(part.leg)) ?? []), part]);
  }
  const ways = new Map<string, RouteFacts[]>();
  for (const route of routes) ways.set(keyOf(route.number), [...(ways.get(keyOf(route.number)) ?? []), route]);
  return [...trips].flatMap(([key, own]) => {
    // The earliest route gives the trip its day and driver. The array was built just above, so
    // sorting it in place leaves `routes` as it was.
    const [first, ...others] = (ways.get(key) ?? []).sort((a, b) => a.began.localeCompare(b.began));
    const [part] = own;
    // Money whose trip is not among the routes is dropped, as it would have no day, driver or
    // places.
    if (!first || !part) return [];
    const all = [first, ...others];
    // Truck, company and owner are those of the trip's first Part, which is an invoice where there
    // is one, because `read` puts the invoices first. Customers and places come from all routes of
    // the trip.
    return {
      day: first.began,
      earned: total(own, ({ earned }) => earned),
      spent: total(own, ({ spent }) => spent),
      monthly: 0,
      leg: key,
      isOpen: all.some(isOpenRoute),
      of: {
        ...part.of,
        trip: [tripOf(key)],
        // "Faida ya HC-0350" is that of the trip for which it was written.
        number: [key, tripOf(key), ...own.flatMap(({ invoice }) => invoice ?? [])],
        customer: all.flatMap(({ customer, customerId }) => [customer, customerId]),
        driver: [first.driver, first.driverPhone],
        place: withCountries(all.flatMap(({ from, to }) => [from, to])),
        origin: withCountries(all.map(({ from }) => from)),
        destination: withCountries(all.map(({ to }) => to)),
      },
    };
  });
}

/** What one truck earned and spent on a trip in a month is one line. */
function byTrip(parts: readonly Part[]): readonly Part[] {
  // What has no leg is its own key, and objects equal only themselves: two costs of 50 on one day
  // stay two lines.
  const trips = new Map<unknown, Part>();
  for (const part of parts) {
    const key = part.leg ? [own('truck')(part), tripOf(part.leg), part.day.slice(0, 7)].join() : part;
    const { day, earned, spent } = trips.get(key) ?? { day: part.day, earned: 0, spent: 0 };
    const [began = day] = [day, part.day].sort();
    // Apart from leg, day and the two sums, the Part read last gives the values. `monthly` needs
    // no adding, since monthly expenses are read without a leg and so are not merged.
    trips.set(key, {
      ...part,
      leg: tripOf(part.leg),
      day: began,
      earned: earned + part.earned,
      spent: spent + part.spent,
    });
  }
  return [...trips.values()];
}

const own = (subject: Subject) => (part: Part) => part.of[subject] ?? [];
const NAMED = 'truck company owner customer driver trip number place origin destination'.split(' ') as Subject[];
/**
 * Words that already say what the lines are: with one of them `ofTrucks` adds nothing, and a loss
 * can mean all that lies below nothing.
 */
const EACH = ['trips', 'trucks', 'customers', 'drivers', 'owners', 'companies', 'months'];
const earnedAndSpent = (parts: readonly Part[]) =>
  `(mapato ${tzs(total(parts, ({ earned }) => earned))}, gharama ${tzs(total(parts, ({ spent, monthly }) => spent + monthly))})`;
/**
 * A profit of -250 is told as "hasara" with 250, since the word replaces the minus.
 */
const resultOf = (profit: number) => (profit < 0 ? `hasara ${tzs(-profit)}` : tzs(profit));

const RANKED = ['most', 'least', 'last'];

/** "Faida, tano za juu", "za mwisho tatu": no single invoice or cost has a profit, and so its truck is meant. */
function ofTrucks(asked: AskedRecords): AskedRecords {
  const { says, names, plate, number } = asked;
  const isOfNothing =
    says.some((said) => RANKED.includes(said)) &&
    !says.some((said) => EACH.includes(said) || said === 'who' || said === 'thisTrip') &&
    names.length === 0 &&
    [plate, number].every((each) => each === undefined);
  // The last of a ranking are those with the lowest profit, and not the latest.
  const ranked = says.map((said) => (said === 'last' ? 'least' : said));
  return isOfNothing ? { ...asked, says: [...ranked, 'trucks'] } : asked;
}

/** Whoever asks for a loss asks for the worst, or for all below nothing. */
function meant(question: AskedRecords): AskedRecords {
  const asked = ofTrucks(question);
  const { says, limit } = asked;
  if (!says.includes('loss') || says.includes('profit')) return asked;
  const worst = says.map((word) => (word === 'most' ? 'least' : word));
  const isOfSome = !limit && !asked.number && !asked.plate && says.some((word) => EACH.includes(word));
  // "loss, most" without a name becomes "loss, most, trucks" in `ofTrucks`, and here "loss, least,
  // trucks, each" with a limit under 0. With a limit, plate or number of its own, only the ranking
  // is turned round.
  return isOfSome
    ? { ...asked, says: [...worst, 'each'], limit: { under: 0, name: 'zenye hasara' } }
    : { ...asked, says: worst };
}

/** What was earned and what it cost: of some days, trips, trucks, owners, customers or companies. */
export const result: RecordList<Part> = {
  title: 'Faida',
  moduleId: 'invoices',
  meant,
  state: (asked) =>
    isOfTrips(asked) && !asked.number && !asked.says.includes('thisTrip') ? 'ya safari zenye invoice na gharama' : '',
  async read(token, asked) {
    const isTrips = isOfTrips(asked);
    // A trip's costs may be older than its invoice.
    const wanted = isTrips ? { ...asked, period: undefined } : asked;
    // Of one truck or owner, the lines are trips, and no single costs.
    const isOfFew = !isTrips && (asked.plate !== undefined || asked.names.some(({ kind }) => kind === 'owner'));
    // Without routes `legs` stays empty, and the trip numbers come from the rows themselves.
    const routes = isTrips || isOfFew ? await loadAllRoutes(token) : [];
    const legs = new Map(routes.map(({ id, number }) => [id, number]));
    const parts = await Promise.all([
      readParts(invoices, token, wanted, 'earned', (row: JsonRecord) => {
        // The number of the linked route goes before the one on the invoice. Expenses do the same,
        // so that both sides of a trip get one key.
        return legs.get(fieldText(row.route_id)) ?? tripOfInvoice(row);
      }),
      readParts(expenses, token, wanted, 'spent', ({ routeId, routeNumber }) => legs.get(routeId) ?? routeNumber),
      isTrips ? [] : readParts(monthlyExpenses, token, wanted, 'monthly'),
    ]);
    // Days are chosen before the grouping, so a line holds only the money of the period asked for.
    if (isOfFew) return byTrip(parts.flat().filter(({ day }) => isWithin(day, asked)));
    if (!isTrips) return parts.flat();
    // What isn't billed yet has lost nothing, and what has no costs yet has no profit.
    return tripsOf(parts.flat(), routes, asked).filter(
      ({ earned, spent }) => asked.number || (earned > 0 && spent > 0),
    );
  },
  only: [{ thisTrip: ['ya safari hii', ({ isOpen }) => isOpen === true] }],
  of: Object.fromEntries(NAMED.map((subject) => [subject, own(subject)])),
  dayOf: ({ day }) => day,
  moneyOf: (part) => inShillings(profitOf(part)),
  // Breaks the sum down by what was not yet chosen: a plate by month, names by truck, and
  // otherwise by company. Trips are lines already.
  sums: ({ names, plate, number, says }) =>
    number || says.includes('trips') || says.includes('thisTrip')
      ? []
      : [plate ? 'month' : names.length > 0 ? 'truck' : 'company'],
  // Only `tripsOf` fills in the trip, so other lines get no count. An empty list passes `every`
  // and gives "safari 0".
  count: (parts) => (parts.every(({ of }) => of.trip) ? `safari ${parts.length}` : ''),
  total: (parts) => resultOf(total(parts, profitOf)),
  // "Compare these two trucks, income and costs": each of them has both.
  ofSum: (parts, says) => (says.includes('compare') || says.includes('income') ? ` ${earnedAndSpent(parts)}` : ''),
  more: (parts) => [
    `• Mapato (invoice): ${tzs(total(parts, ({ earned }) => earned))}`,
    `• Gharama za safari: ${tzs(total(parts, ({ spent }) => spent))}`,
    ...(parts.some(({ monthly }) => monthly > 0)
      ? [`• Monthly expenses: ${tzs(total(parts, ({ monthly }) => monthly))}`]
      : []),
    '• Dola zimehesabiwa kwa shilingi za invoice. Mishahara na order hazimo.',
  ],
  lineOf(part) {
    const [truck, customer, from, to] = (['truck', 'customer', 'origin', 'destination'] as const).map(
      (subject) => own(subject)(part)[0] ?? '',
    );
    const road = from && to && `${from} → ${to}`;
    const money = `${resultOf(profitOf(part))} ${earnedAndSpent([part])}`;
    return joinFilled([part.leg && `Safari ${part.leg}`, truck, customer, road, part.day, money], ' · ');
  },
  // Monthly expenses are within the costs, so income less costs equals the profit in each row.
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
