import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { readRouteStatus } from '@/records/routes/routeRows';

/** The routes that have an invoice. */
export interface GoReturnInvoiceIndex {
  /** The list is empty if only the route's own row mentions an invoice. */
  readonly invoicesByRouteId: ReadonlyMap<string, readonly JsonRecord[]>;
  readonly invoicedSignatures: ReadonlySet<string>;
}

export type GoReturnRouteType = 'going' | 'return' | 'other';

interface ActiveOnly {
  /** Leaves out routes that are finished. */
  readonly activeOnly?: boolean;
}

export const ROUTES_NEEDING_INVOICE_ACTIVE_STATUSES: ReadonlySet<string> = new Set([
  'open',
  'not_started',
  'not_complete',
]);
export const ROUTES_NEEDING_INVOICE_DENIED_STATUSES: ReadonlySet<string> = new Set([
  'failed',
  'fail',
  'cancelled',
  'canceled',
  'deleted',
]);

const ROUTE_ID = fieldList('route_id', 'trip_route_id');
const OWN_ID = fieldList('id', 'uuid');
const DIRECTION = fieldList('route_type', 'trip_type', 'type');

const TRIP_ID = fieldList('trip_id', 'trip.id');
const ROUTE_TYPE = fieldList('route_type', 'trip_type');
const ROUTE_NUMBER = fieldList('route_number');
const CUSTOMER_ID = fieldList('customer_id', 'customer.id');

const ROW_INVOICE = fieldList('route_invoice', 'invoice');
const ROW_INVOICE_ID = fieldList('invoice_id', 'invoiceId');
const ROW_INVOICE_NUMBER = fieldList('invoice_number');
const EMBEDDED_ID = fieldList('id', 'invoice_id');
const EMBEDDED_NUMBER = fieldList('invoice_number', 'number');

const INVOICE_ROUTE_ID = fieldList('route_id', 'trip_route_id', 'route.id');
const INVOICE_TRIP_ID = fieldList('trip_id', 'route_trip_id');
const INVOICE_ROUTE_TYPE = fieldList('route_type');
const INVOICE_CUSTOMER_ID = fieldList('customer_id');

export function readTripsRouteId(row: JsonRecord): string {
  return firstPresentText(row, ROUTE_ID) || firstPresentText(row, OWN_ID);
}

export function normalizeGoReturnRouteType(row: JsonRecord): GoReturnRouteType {
  const direction = firstPresentText(row, DIRECTION).toLowerCase();
  if (direction === 'go' || direction.includes('going')) return 'going';
  return direction.includes('return') || direction.includes('back') ? 'return' : 'other';
}

function readStatus(route: JsonRecord): string {
  return readRouteStatus(route).toLowerCase();
}

export function isActiveRouteNeedingGoReturnInvoice(route: JsonRecord): boolean {
  return ROUTES_NEEDING_INVOICE_ACTIVE_STATUSES.has(readStatus(route));
}

/** Rows with the same signature are the same route, so they share their invoice. */
export function routeInvoiceSignature(route: JsonRecord): string {
  return signature(
    firstPresentText(route, TRIP_ID),
    firstPresentText(route, ROUTE_TYPE),
    firstPresentText(route, ROUTE_NUMBER),
    firstPresentText(route, CUSTOMER_ID),
  );
}

export function invoiceRouteSignature(invoice: JsonRecord): string {
  if (isJsonRecord(invoice.route)) return routeInvoiceSignature(invoice.route);
  return signature(
    firstPresentText(invoice, INVOICE_TRIP_ID),
    firstPresentText(invoice, INVOICE_ROUTE_TYPE),
    firstPresentText(invoice, ROUTE_NUMBER),
    firstPresentText(invoice, INVOICE_CUSTOMER_ID),
  );
}

function signature(tripId: string, routeType: string, routeNumber: string, customerId: string): string {
  return tripId && routeType ? [tripId, routeType.toLowerCase(), routeNumber, customerId].join('|') : '';
}

/** True if the route's own row mentions an invoice. */
export function routeRowShowsInvoice(route: JsonRecord): boolean {
  const embedded = firstPresent(route, ROW_INVOICE);
  const isInEmbedded =
    isJsonRecord(embedded) &&
    (firstPresentText(embedded, EMBEDDED_ID) !== '' || isInvoiceNumber(firstPresentText(embedded, EMBEDDED_NUMBER)));
  return (
    isInEmbedded ||
    firstPresentText(route, ROW_INVOICE_ID) !== '' ||
    isInvoiceNumber(firstPresentText(route, ROW_INVOICE_NUMBER))
  );
}

function isInvoiceNumber(text: string): boolean {
  return text !== '' && text.toLowerCase() !== 'n/a';
}

export function buildGoReturnInvoiceIndex(
  invoices: readonly JsonRecord[],
  routes: readonly JsonRecord[],
): GoReturnInvoiceIndex {
  const routesById = new Map(routes.map((route) => [readTripsRouteId(route), route]));
  const invoicesByRouteId = new Map<string, JsonRecord[]>();
  const invoicedSignatures = new Set<string>();

  for (const invoice of invoices) {
    const id = firstPresentText(invoice, INVOICE_ROUTE_ID);
    if (!id) continue;
    const known = invoicesByRouteId.get(id);
    if (known) known.push(invoice);
    else invoicesByRouteId.set(id, [invoice]);
    const route = routesById.get(id);
    invoicedSignatures.add(route ? routeInvoiceSignature(route) : invoiceRouteSignature(invoice));
  }
  for (const route of routes) {
    if (!routeRowShowsInvoice(route)) continue;
    const id = readTripsRouteId(route);
    if (id && !invoicesByRouteId.has(id)) invoicesByRouteId.set(id, []);
    invoicedSignatures.add(routeInvoiceSignature(route));
  }
  invoicedSignatures.delete('');
  return { invoicesByRouteId, invoicedSignatures };
}

export function routeHasGoReturnInvoice(
  route: JsonRecord,
  { invoicesByRouteId, invoicedSignatures }: GoReturnInvoiceIndex,
): boolean {
  return (
    routeRowShowsInvoice(route) ||
    Boolean(invoicesByRouteId.get(readTripsRouteId(route))?.length) ||
    invoicedSignatures.has(routeInvoiceSignature(route))
  );
}

/** True for an active route without an invoice. */
export function isMissingGoReturnInvoiceRoute(route: JsonRecord, index: GoReturnInvoiceIndex): boolean {
  return isRouteMissingGoReturnInvoiceLocal(route, index, { activeOnly: true });
}

/** Only going and return routes get an invoice. Cancelled routes never do. */
export function isRouteMissingGoReturnInvoiceLocal(
  route: JsonRecord,
  index: GoReturnInvoiceIndex,
  { activeOnly = false }: ActiveOnly = {},
): boolean {
  const isWanted = activeOnly
    ? isActiveRouteNeedingGoReturnInvoice(route)
    : !ROUTES_NEEDING_INVOICE_DENIED_STATUSES.has(readStatus(route));
  return isWanted && normalizeGoReturnRouteType(route) !== 'other' && !routeHasGoReturnInvoice(route, index);
}

export function filterGoReturnRoutesMissingInvoice(
  routes: readonly JsonRecord[],
  {
    allStatuses = false,
    invoices = [],
  }: { readonly allStatuses?: boolean; readonly invoices?: readonly JsonRecord[] } = {},
): readonly JsonRecord[] {
  const index = buildGoReturnInvoiceIndex(invoices, routes);
  return routes.filter((route) => isRouteMissingGoReturnInvoiceLocal(route, index, { activeOnly: !allStatuses }));
}

export function countMissingGoReturnInvoicesForRoutes(
  routes: readonly JsonRecord[],
  invoices: readonly JsonRecord[],
  { activeOnly = false }: ActiveOnly = {},
): number {
  return filterGoReturnRoutesMissingInvoice(routes, { allStatuses: !activeOnly, invoices }).length;
}

export function countActiveGoReturnRoutes(routes: readonly JsonRecord[]): number {
  return routes.filter(
    (route) => isActiveRouteNeedingGoReturnInvoice(route) && normalizeGoReturnRouteType(route) !== 'other',
  ).length;
}
