import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText, nestedRecord } from '@/core/json/recordFields';
import {
  invoiceRouteSignature,
  normalizeGoReturnRouteType,
  routeInvoiceSignature,
  routeRowShowsInvoice,
} from '@/records/invoices/route-invoices/routeInvoiceIndex';

import {
  readRouteTripId,
  routeIdsFromExpenseRow,
  routeIdsFromExpenseTripRow,
  routeIdsFromRouteRow,
} from '../records/recordIdentity';
import { addToGroup, type RowsById } from './tripRoutes';

type Rows = readonly JsonRecord[];

/** Expenses or invoices, grouped by route and by trip. */
export interface GroupedFinanceRows {
  readonly rows: Rows;
  /** The keys are route ids and legs. Rows that name no route are found by their trip. */
  readonly byRoute: RowsById;
  readonly byTrip: RowsById;
}

const TRIP_OF_LEG = fieldList('trip_id', 'route_trip_id', 'route.trip_id');
const ROUTE_NUMBER = fieldList('route_number', 'route.route_number');
const OWN_INVOICE = fieldList('route_invoice', 'invoice');
const OWN_INVOICE_ID = fieldList('invoice_id', 'invoiceId');
const INVOICE_ID = fieldList('id', 'invoice_id');
const INVOICE_NUMBER = fieldList('invoice_number', 'number');
const ROUTE_ID = fieldList('id', 'route_id', 'trip_route_id');

/** Prefixes keep legs, trips and route ids apart in one map. */
const legKey = (signature: string) => signature && `sig:${signature}`;
const tripKey = (tripId: string) => tripId && `trip:${tripId}`;

export function groupFinanceRows(rows: Rows): GroupedFinanceRows {
  const byRoute = new Map<string, JsonRecord[]>();
  const byTrip = new Map<string, JsonRecord[]>();
  for (const row of rows) {
    const ids = routeIdsFromExpenseRow(row);
    // A row that names its route never counts for another route of the same trip.
    const trip = ids.length > 0 ? '' : tripKey(firstPresentText(row, TRIP_OF_LEG));
    for (const key of [...ids, legKey(invoiceRouteSignature(row)), trip]) if (key) addToGroup(byRoute, key, row);
    for (const id of routeIdsFromExpenseTripRow(row)) addToGroup(byTrip, id, row);
  }
  return { rows, byRoute, byTrip };
}

function exactMatches({ byRoute }: GroupedFinanceRows, route: JsonRecord): Set<JsonRecord> {
  const keys = [...routeIdsFromRouteRow(route), legKey(routeInvoiceSignature(route))];
  return new Set(keys.flatMap((key) => byRoute.get(key) ?? []));
}

/** Finds rows that name neither the route nor its leg. Their trip, direction and route number have to fit. */
function looseMatches({ byRoute }: GroupedFinanceRows, route: JsonRecord): Rows {
  const direction = normalizeGoReturnRouteType(route);
  if (direction === 'other') return [];
  const wanted = firstPresentText(route, ROUTE_NUMBER);
  return (byRoute.get(tripKey(readRouteTripId(route))) ?? []).filter((row) => {
    const number = firstPresentText(row, ROUTE_NUMBER);
    const isSameWay = normalizeGoReturnRouteType(nestedRecord(row, 'route') ?? row) === direction;
    return isSameWay && (wanted === '' || number === '' || wanted === number);
  });
}

export function lookupRouteExpenses(expenses: GroupedFinanceRows, route: JsonRecord): Rows {
  const found = exactMatches(expenses, route);
  return found.size > 0 ? [...found] : looseMatches(expenses, route);
}

/** An invoice that is named in the route's own row counts once, even if it's also in the list of invoices. */
export function lookupRouteInvoices(invoices: GroupedFinanceRows, route: JsonRecord): Rows {
  const found = [...exactMatches(invoices, route)];
  const own = routeRowShowsInvoice(route) ? ownInvoice(route) : null;
  if (own && !found.some((invoice) => isSameInvoice(invoice, own))) {
    found.push(invoices.rows.find((invoice) => isSameInvoice(invoice, own)) ?? own);
  }
  return found.length > 0 ? found : looseMatches(invoices, route);
}

/** What the row of a route says about its invoice. */
function ownInvoice(route: JsonRecord): JsonRecord {
  const embedded = firstPresent(route, OWN_INVOICE);
  if (isJsonRecord(embedded)) return embedded;
  const id = firstPresentText(route, OWN_INVOICE_ID);
  const number = fieldText(route.invoice_number);
  const routeId = firstPresentText(route, ROUTE_ID);
  return {
    ...(id && { id, invoice_id: id }),
    ...(number && { invoice_number: number }),
    ...(routeId && { route_id: routeId }),
  };
}

function isSameInvoice(a: JsonRecord, b: JsonRecord): boolean {
  const [idA, idB] = [firstPresentText(a, INVOICE_ID), firstPresentText(b, INVOICE_ID)];
  if (idA && idB) return idA === idB;
  const number = firstPresentText(a, INVOICE_NUMBER);
  return number !== '' && number.toLowerCase() === firstPresentText(b, INVOICE_NUMBER).toLowerCase();
}

/** The expenses of a trip's routes, then those that name only the trip. */
export function lookupTripExpenses(expenses: GroupedFinanceRows, tripId: string, routes: Rows): Rows {
  const ofRoutes = routes.flatMap((route) => lookupRouteExpenses(expenses, route));
  return [...new Set([...ofRoutes, ...(expenses.byTrip.get(tripId) ?? [])])];
}

/** The invoices of a trip's routes, then those that name only the trip. */
export function lookupTripInvoices(invoices: GroupedFinanceRows, tripId: string, routes: Rows): Rows {
  const ofRoutes = routes.flatMap((route) => lookupRouteInvoices(invoices, route));
  return [...new Set([...ofRoutes, ...(invoices.byTrip.get(tripId) ?? [])])];
}
