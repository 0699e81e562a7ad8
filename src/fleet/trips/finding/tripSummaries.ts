/*
 * Turns trips, routes and invoices into the short texts and counts that the screen shows. The
 * customer indexes map ids to names, and readRouteCustomerLabel falls back on them when a route
 * doesn't name its customer. The trip line, the route card and the search haystack all take their
 * customers from that one function, so they agree on the name. Missing values travel as '' and are
 * dropped when the texts are joined.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { normalizeGoReturnRouteType } from '@/records/invoices/route-invoices/routeInvoiceIndex';

import { lookupRoutesForTrip, type RowsById } from '../data/tripRoutes';
import { readTripStableId } from '../records/recordIdentity';

type Rows = readonly JsonRecord[];
export type NamesById = ReadonlyMap<string, string>;

export interface FilteredTripsSummary {
  readonly openTrips: number;
  readonly closedTrips: number;
  readonly totalRoutes: number;
}

export interface RouteCardInvoiceSummary {
  readonly customer: string;
  readonly invoiceDetail: string;
}

const CUSTOMER_NAME = fieldList('customer_name', 'name');
const ROUTE_CUSTOMER = fieldList('customer_name', 'customer.customer_name', 'customer.name');
const ROUTE_CUSTOMER_ID = fieldList('customer_id', 'customer.id');
const STATUS = fieldList('status', 'trip_status');
const INVOICE_NUMBER = fieldList('invoice_number', 'number');

/** The names of the customers by id. */
export function buildCustomerDisplayIndex(customers: Rows): NamesById {
  const entries = customers.map(
    (customer) => [fieldText(customer.id), firstPresentText(customer, CUSTOMER_NAME)] as const,
  );
  // Without an id or a name, an entry is useless for lookups. If an id occurs twice, the later
  // customer wins.
  return new Map(entries.filter(([id, name]) => id && name));
}

/** The same names in lower case, for comparisons. */
export function buildCustomerNameIndex(customers: Rows): NamesById {
  return new Map([...buildCustomerDisplayIndex(customers)].map(([id, name]) => [id, name.toLowerCase()]));
}

export function summarizeFilteredTrips(
  trips: Rows,
  routesByTrip: RowsById,
  detailRoutesByTripId: RowsById,
): FilteredTripsSummary {
  let [openTrips, closedTrips, totalRoutes] = [0, 0, 0];
  for (const trip of trips) {
    const status = firstPresentText(trip, STATUS).toLowerCase();
    // Looks for a part of the status, so "reopened" counts as open. A status such as "not_started"
    // counts as neither, so the two counts may add up to less than the number of trips.
    if (status.includes('open')) openTrips += 1;
    if (status.includes('close')) closedTrips += 1;
    const id = readTripStableId(trip);
    // A trip without an id still counts by its status, but its routes can't be looked up.
    if (id) totalRoutes += lookupRoutesForTrip(trip, id, routesByTrip, detailRoutesByTripId).length;
  }
  return { openTrips, closedTrips, totalRoutes };
}

export function readRouteCustomerLabel(route: JsonRecord, customerNames?: NamesById): string {
  const name = firstPresentText(route, ROUTE_CUSTOMER);
  return name || (customerNames?.get(firstPresentText(route, ROUTE_CUSTOMER_ID)) ?? '');
}

/** For example "GOING: Beta Freight · RETURN: Ziwa Foods". If neither names a customer, lists those of all routes. */
export function formatTripGoReturnCustomerLine(routes: Rows, customerNames?: NamesById): string {
  // Only the first route of each way is asked for its customer. A way without a route or a name
  // becomes '' and leaves the line.
  const ways = (['going', 'return'] as const).map((direction) => {
    const first = routes.find((route) => normalizeGoReturnRouteType(route) === direction);
    const customer = first ? readRouteCustomerLabel(first, customerNames) : '';
    return customer && `${direction.toUpperCase()}: ${customer}`;
  });
  const line = joinFilled(ways, ' · ');
  if (line) return line;
  // The set names a customer of several routes once.
  const customers = new Set(routes.map((route) => readRouteCustomerLabel(route, customerNames)));
  const names = joinFilled([...customers], ' · ');
  return names && `Customer: ${names}`;
}

export function formatRouteCardInvoiceSummary(
  route: JsonRecord,
  invoices: Rows,
  customerNames?: NamesById,
): RouteCardInvoiceSummary {
  // Only going and return routes need an invoice, so "other" routes show a bare dash when they
  // have none.
  const isRequired = normalizeGoReturnRouteType(route) !== 'other';
  return {
    customer: readRouteCustomerLabel(route, customerNames),
    invoiceDetail: invoices.map(invoiceText).join(' | ') || (isRequired ? '— (required)' : '—'),
  };
}

function invoiceText(invoice: JsonRecord): string {
  const [tzs, usd] = [amountOrZero(invoice.total_amount), amountOrZero(invoice.total_amount_usd)];
  // The type "usd" decides first. Otherwise an invoice is in dollars only if it has dollars and no
  // shillings, both rounded: 0 and 200 give USD, while 0 and 0 give TZS.
  const isUsd =
    fieldText(invoice.invoice_type).toLowerCase() === 'usd' || (Math.round(usd) > 0 && Math.round(tzs) <= 0);
  // The balance must come from the same currency as the amount, or the text would put the wrong
  // currency on it.
  const [amount, balance] = isUsd ? [usd, invoice.unpaid_amount_usd] : [tzs, invoice.unpaid_amount];
  const money = (value: unknown) => formatMoneyWhole(amountOrZero(value), isUsd ? 'USD' : 'TZS');
  return `#${firstPresentText(invoice, INVOICE_NUMBER) || '—'} · Amt ${money(amount)} · Bal ${money(balance)}`;
}
