/*
 * Turns route, invoice and GPS records into the figures of the card and the rows of the list. Both
 * start from the same set of open routes, so they agree on what is open and on duplicates. For the
 * list, each route is then joined with its invoices by route ID and with its trackers by
 * registration. A route without a match stays in the list, with empty text or a dash instead.
 * Results are cached by array object, so pass a new array when data changes and don't edit the old
 * one.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { compareTexts } from '@/core/text/compareTexts';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import { readPostedPositionFromRoute } from '@/records/gps/truckLocation';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { buildRouteRowById } from '@/records/routes/mergeRoutes';
import {
  readCustomerFromDashboardRoute,
  readInvoiceRouteCaption,
  readTruckFromDashboardRoute,
} from '@/records/routes/routeRows';

import type { DashboardData, DashboardOperationalCounts, ServerRows } from '../load/dashboardData';
import { formatLiveGpsLine, pickLiveVehiclesForTruck } from './liveVehicles';
import { type OpenRouteType, readOpenRouteType } from './openRouteStatus';

/** An open route in the list of the home screen. Texts may be empty. */
export interface DashboardOpenRouteRow {
  readonly routeId: string;
  /** The registration, or "-" if the route has no truck. */
  readonly truck: string;
  readonly routeType: OpenRouteType;
  /** The truck's position as last posted by staff. */
  readonly posted: string;
  /** One line for each GPS tracker of the truck. */
  readonly liveLines: readonly string[];
  readonly line: string;
  /**
   * From the route itself, or else from its invoices.
   */
  readonly customer: string;
  /** The numbers of the route's invoices, or "—". */
  readonly invoice: string;
}

export type OpenRouteCounts = Readonly<Record<OpenRouteType, number>>;

/**
 * What all invoices of one route say together: each label once, in the order of the invoices, and
 * the first customer name that isn't empty.
 */
interface RouteInvoices {
  readonly labels: readonly string[];
  readonly customer: string;
}

const INVOICE_ROUTE = fieldList('route_id', 'route.id', 'trip_route_id');
const INVOICE_ID = fieldList('id');

/** The open routes without duplicates, because two lists may have the same route. */
const openRoutesOf = memoizeByObject((rows: ServerRows) =>
  [...buildRouteRowById(rows)].flatMap(([routeId, route]) => {
    const routeType = readOpenRouteType(route);
    // An empty list makes flatMap drop the route, so closed routes and types without a card
    // disappear here.
    return routeType ? [{ routeId, route, routeType }] : [];
  }),
);

export function countOpenRoutesByType(rows: ServerRows): OpenRouteCounts {
  // Every type starts at 0, so a type without routes is reported as 0 and not left out.
  const counts = { going: 0, return: 0, service: 0 };
  for (const { routeType } of openRoutesOf(rows)) counts[routeType] += 1;
  return counts;
}

/** If the server doesn't count the open routes, we have to load thousands of rows. */
export function hasServerRouteCounts({ openGoing, openReturn, openService }: DashboardOperationalCounts): boolean {
  // Compares with null because 0 is a valid count.
  return openGoing !== null && openReturn !== null && openService !== null;
}

/** The numbers on the three cards, by the server if possible. Null if unknown. */
export function getOpenRouteCounts(
  counts: DashboardOperationalCounts,
  rows: ServerRows | null,
): Readonly<Record<OpenRouteType, number | null>> {
  const { openGoing, openReturn, openService, openRoutes } = counts;
  if (hasServerRouteCounts(counts)) return { going: openGoing, return: openReturn, service: openService };
  // Null rows mean "not loaded" and stay null. An empty array is truthy, so it is counted and
  // gives three zeros.
  const loaded = rows && countOpenRoutesByType(rows);
  const isCounted = [openGoing, openReturn, openService].some((count) => count !== null);
  // Zeros from the rows count only if the server doesn't report open routes itself. With
  // openRoutes at 5 and no open row found, the rows can't be the full picture, and the figures
  // stay unknown.
  const isFound = loaded !== null && (loaded.going + loaded.return + loaded.service > 0 || !openRoutes);
  if (!isCounted && !isFound) return { going: null, return: null, service: null };
  // Each type is filled on its own. If the server only says 7 going, and one service route is
  // loaded, the result is 7, 0 and 1.
  return {
    going: openGoing ?? loaded?.going ?? null,
    return: openReturn ?? loaded?.return ?? null,
    service: openService ?? loaded?.service ?? null,
  };
}

const invoicesByRoute = memoizeByObject((invoices: ServerRows): ReadonlyMap<string, RouteInvoices> => {
  const byRoute = new Map<string, RouteInvoices>();
  for (const invoice of invoices) {
    const routeId = firstFilledText(invoice, INVOICE_ROUTE);
    if (!routeId) continue;
    const { labels, customer } = byRoute.get(routeId) ?? { labels: [], customer: '' };
    const label = invoiceLabel(invoice);
    // Two invoices with the number "HC-1" give one label. A customer found earlier is kept.
    byRoute.set(routeId, {
      labels: labels.includes(label) ? labels : [...labels, label],
      customer: customer || readInvoiceParty(invoice),
    });
  }
  return byRoute;
});

function invoiceLabel(invoice: JsonRecord): string {
  // An invoice without a number shows the start of its ID, so "12345678-9" becomes "12345678".
  return readInvoiceNumber(invoice) || firstFilledText(invoice, INVOICE_ID).slice(0, 8) || '—';
}

type RouteSources = Pick<DashboardData, 'tripRouteRows' | 'invoices' | 'liveVehicles'>;

/** The open routes of one type, sorted by truck. */
export function buildOpenRouteRows(
  { tripRouteRows, invoices, liveVehicles }: RouteSources,
  type: OpenRouteType,
  nowMs: number,
): readonly DashboardOpenRouteRow[] {
  const invoiced = invoicesByRoute(invoices ?? NONE);
  return openRoutesOf(tripRouteRows ?? NONE)
    .filter(({ routeType }) => routeType === type)
    .map(({ routeId, route, routeType }) => {
      // May be empty. The tracker search and the caption get this text as it is, and the dash is
      // only for display and sorting.
      const truck = readTruckFromDashboardRoute(route);
      const known = invoiced.get(routeId);
      // The route's own customer wins over the one from its invoices. The caption below gets the
      // same name, so the two columns agree.
      const customer = readCustomerFromDashboardRoute(route) || (known?.customer ?? '');
      return {
        routeId,
        truck: truck || '-',
        routeType,
        posted: readPostedPositionFromRoute(route),
        liveLines: liveLinesOf(truck, liveVehicles, nowMs),
        line: readInvoiceRouteCaption(customer ? { ...route, customer_name: customer } : route, truck),
        customer,
        invoice: known?.labels.join(', ') || '—',
      };
    })
    .sort((a, b) => compareTexts(a.truck, b.truck));
}

/**
 * Used while a list is null. Sharing one array also gives the cached functions the same key each
 * time.
 */
const NONE: ServerRows = [];

function liveLinesOf(truck: string, vehicles: readonly LiveVehicle[], nowMs: number): readonly string[] {
  return pickLiveVehiclesForTruck(truck, vehicles).map((vehicle) => formatLiveGpsLine(vehicle, nowMs));
}
