/*
 * Works out what a trip card shows: the trip's routes with their invoices and expenses, the
 * counts, the sums and the texts. `buildTripCardFigures` groups the truck's finance rows, collects
 * those of the trip and hands the groups to `routeFigures` for each route. A route's rows can be
 * nested in its record or come from the groups, so they pass through `uniqueLines` before they are
 * counted or summed. For the trip's own money, a period in the view takes precedence over recorded
 * totals, and these over sums.
 */
import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresent, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { dedupeRows } from '@/core/server-calls/listCalls';
import { codeToWords } from '@/core/text/codeToWords';
import { lookupRouteExpenses, lookupRouteInvoices, lookupTripExpenses } from '@/fleet/trips/data/groupedFinanceRows';
import { lookupRoutesForTrip } from '@/fleet/trips/data/tripRoutes';
import { readTripStableId } from '@/fleet/trips/records/recordIdentity';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { isClosedDuzadezozStatus } from '@/records/routes/routeStatus';
import { formatTripRouteDurationLabel } from '@/records/trips/tripDuration';
import { tripExpenses, tripRevenue } from '@/records/trucks/truckTotals';
import { readTripId, sumAmounts } from '@/reports/trucks/rowReaders';

import { synthesizeRoutesFromFinanceLines } from './truckTripRows';
import { getGroupedFinanceRows, type TruckView } from './truckView';

type Rows = readonly JsonRecord[];

const LINE_ID = fieldList('id', 'invoice_id', 'expense_id');
const ROUTE_ID = fieldList('id', 'route_id', 'routeId');
const ROUTE_TYPE = fieldList('route_type', 'routeType', 'type');
const ROUTE_NUMBER = fieldList('route_number', 'routeNumber');
const FROM = fieldList('route_from', 'from', 'initial_location', 'initialLocation');
const TO = fieldList('route_to', 'to', 'final_location', 'finalLocation');
const ROUTE_STATUS = fieldList('route_status', 'status');
const TRIP_STATUS = fieldList('trip_status', 'status');
const TRIP_NUMBER = fieldList('trip_number', 'tripNumber');
const DRIVER = fieldList('driver', 'driver_name');
const DRIVER_PARTS = fieldList('driver_first_name', 'driver_last_name');
const TOTAL_EXPENSES = fieldList('total_route_expenses');
const START = fieldList('start_date', 'startDate');
const END = fieldList('end_date', 'endDate');
/**
 * Holds the exceptions only; other types are shown in capitals. Both "go" and "going" therefore
 * become GOING, and a missing type becomes ROUTE. `needsInvoice` compares with these labels, so
 * renaming one changes which routes need an invoice.
 */
const TYPE_LABELS: Readonly<Record<string, string>> = { '': 'ROUTE', go: 'GOING' };
const MOST_NUMBERS = 3;

export interface RouteFigures {
  readonly route: JsonRecord;
  readonly id: string;
  readonly type: string;
  readonly title: string;
  /** Status, duration and dates of the route. */
  readonly meta: string;
  readonly invoices: Rows;
  readonly expenseRows: Rows;
  readonly revenue: number;
  /** Null if neither the route nor its expenses say how much it was. */
  readonly expenses: number | null;
  readonly invoiceNumbers: string;
  readonly needsInvoice: boolean;
  readonly isClosed: boolean;
}

export interface TripCardFigures {
  readonly id: string;
  readonly key: string;
  readonly title: string;
  readonly driver: string;
  readonly start: string;
  readonly routes: readonly RouteFigures[];
  /** The invoices of the whole trip. They are shown if the trip has no routes. */
  readonly invoices: Rows;
  readonly invoiceCount: number;
  readonly expenseCount: number;
  readonly revenue: number;
  readonly expenses: number;
}

export function routeTypeLabel(route: JsonRecord): string {
  const type = firstFilledText(route, ROUTE_TYPE).toLowerCase();
  return TYPE_LABELS[type] ?? type.toUpperCase();
}

/** For example "Route #2 · Dar es Salaam → Lusaka". */
export function routeTitle(route: JsonRecord, place: number): string {
  const number = firstFilledText(route, ROUTE_NUMBER);
  const leg = joinFilled([firstFilledText(route, FROM), firstFilledText(route, TO)], ' → ');
  // The "#" marks a recorded number. Without one the position counts from 1, so the first route is
  // "Route 1".
  return joinFilled([number ? `Route #${number}` : `Route ${place + 1}`, leg], ' · ');
}

/** The device remembers under this key whether the trip's invoices and expenses are open. */
export function getTripRowKey(trip: JsonRecord, place: number): string {
  // The fallback depends on the position, so for a trip without an id the remembered state belongs
  // to the place in the list and not to the trip.
  return readTripId(trip) || `idx-${place}`;
}

export function buildTripCardFigures(view: TruckView, trip: JsonRecord, place: number): TripCardFigures {
  const { lists, period, routesByTrip } = view;
  const id = readTripId(trip);
  const money = { invoices: getGroupedFinanceRows(lists.invoices), expenses: getGroupedFinanceRows(lists.expenses) };
  const ownRoutes = lookupRoutesForTrip(trip, readTripStableId(trip), routesByTrip);
  // An invoice can be found through a route and through the trip as well. With A and B from the
  // routes and B and C from the trip, the result is A, B and C.
  const invoices = uniqueLines([
    ...ownRoutes.flatMap((route) => lookupRouteInvoices(money.invoices, route)),
    ...((id && money.invoices.byTrip.get(id)) || []),
  ]);
  // Without a trip id this list stays empty, but the routes still collect their own expenses in
  // `routeFigures`.
  const expenses = id ? lookupTripExpenses(money.expenses, id, ownRoutes) : [];
  // A trip without routes gets routes derived from its finance lines, so that those lines can
  // still appear under a route.
  const known = ownRoutes.length > 0 ? ownRoutes : synthesizeRoutesFromFinanceLines([...invoices, ...expenses]);
  const status = firstFilledText(trip, TRIP_STATUS);
  const routes = known.map((route, order) => routeFigures(route, order, money, status));
  // The routes' rows are counted first: routes with 1 and 2 invoices give 3, even if the trip has
  // another invoice that no route claims. The trip's own list counts only when the routes have
  // none.
  const counts = {
    invoices: routes.reduce((sum, route) => sum + route.invoices.length, 0) || invoices.length,
    expenses: routes.reduce((sum, route) => sum + route.expenseRows.length, 0) || expenses.length,
  };
  // If the trip has no totals, we add up its invoices and expenses.
  const own = {
    revenue: tripRevenue(trip) || sumAmounts(invoices),
    expenses: tripExpenses(trip) || sumAmounts(expenses),
  };
  // Within a period, a trip that has no entry gets zeros. Falling back to `own` would show money
  // from outside the period.
  const figures = period ? (period.tripFigures.get(id) ?? { revenue: 0, expenses: 0 }) : own;
  const driver = firstFilledText(trip, DRIVER) || joinFilled(fieldTexts(trip, DRIVER_PARTS), ' ');
  // Revenue without any invoice rows counts as one invoice, so 5000 with empty lists gives a count
  // of 1. Expenses have no such minimum. The title falls back from the trip number to the first
  // eight characters of the id and then to the position.
  return {
    id,
    key: getTripRowKey(trip, place),
    title: joinFilled(
      [
        `Safari #${firstFilledText(trip, TRIP_NUMBER) || id.slice(0, 8) || place + 1}`,
        codeToWords(status),
        formatTripRouteDurationLabel(trip, 'trip'),
      ],
      ' · ',
    ),
    driver,
    start: firstFilledText(trip, START).slice(0, 10),
    routes,
    invoices,
    invoiceCount: counts.invoices || (figures.revenue > 0 ? 1 : 0),
    expenseCount: counts.expenses,
    ...figures,
  };
}

function routeFigures(
  route: JsonRecord,
  place: number,
  money: Readonly<Record<'invoices' | 'expenses', ReturnType<typeof getGroupedFinanceRows>>>,
  tripStatus: string,
): RouteFigures {
  const invoices = uniqueLines([
    ...nestedRows(route, 'route_invoice', 'invoices'),
    ...lookupRouteInvoices(money.invoices, route),
  ]);
  const expenseRows = uniqueLines([
    ...nestedRows(route, 'route_expenses', 'expenses'),
    ...lookupRouteExpenses(money.expenses, route),
  ]);
  // A recorded total of 0 is kept as 0, and only an absent one gives way to the sum. Revenue
  // differs: there a recorded 0 also falls back to the sum of the invoices.
  const stored = firstPresent(route, TOTAL_EXPENSES);
  const sum = expenseRows.length > 0 ? sumAmounts(expenseRows) : null;
  const type = routeTypeLabel(route);
  const status = firstFilledText(route, ROUTE_STATUS);
  // Returns an empty text without a date, so that the label doesn't stand alone.
  const day = (label: string, fields: typeof START) => {
    const text = firstFilledText(route, fields).slice(0, 10);
    return text && `${label} ${text}`;
  };
  const facts = [
    codeToWords(status),
    formatTripRouteDurationLabel(route, 'route'),
    day('Start', START),
    day('End', END),
  ];
  const numbers = invoices.map(readInvoiceNumber).filter(Boolean);
  // Five invoice numbers become the first three followed by " +", and none becomes "—".
  // `needsInvoice` looks at the type alone, even if invoices exist. A closed trip closes each of
  // its routes, whatever their own status says.
  return {
    route,
    id: firstFilledText(route, ROUTE_ID),
    type,
    title: routeTitle(route, place),
    meta: joinFilled(facts, ' · ') || 'Route details',
    invoices,
    expenseRows,
    revenue: amountOrZero(route.total_route_invoice) || sumAmounts(invoices),
    expenses: stored === undefined ? sum : amountOrZero(stored),
    invoiceNumbers: numbers.slice(0, MOST_NUMBERS).join(', ') + (numbers.length > MOST_NUMBERS ? ' +' : '') || '—',
    needsInvoice: type === 'GOING' || type === 'RETURN',
    isClosed: isClosedDuzadezozStatus(status) || isClosedDuzadezozStatus(tripStatus),
  };
}

/**
 * Rows under all given names are joined, not just those of the first filled name. A value may also
 * be an object that wraps its rows; an empty `data` list then still wins over `results` and
 * `items`.
 */
function nestedRows(route: JsonRecord, ...names: readonly string[]): Rows {
  return names.flatMap((name) => {
    const value = route[name];
    return readRecords(isJsonRecord(value) ? (value.data ?? value.results ?? value.items) : value);
  });
}

/** Removes duplicates, because the same invoice or expense can come from two sources. */
function uniqueLines(rows: Rows): Rows {
  // Pass rows of one kind only. An invoice and an expense with the same id would count as
  // duplicates of each other.
  return dedupeRows(rows, (row) => firstFilledText(row, LINE_ID));
}
