import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedObjectQuiet } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { normalizeGoReturnRouteType, routeRowShowsInvoice } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';
import { readUnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { enrichRouteRowsWithTruck } from '@/records/routes/truckPlates';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import type { TypeaheadOption } from '@/ui/typeahead/types';

interface InvoiceRoutes {
  readonly routes: readonly JsonRecord[];
  readonly isLoading: boolean;
  /** Why the routes couldn't be loaded. Empty otherwise. */
  readonly error: string;
}

/** The routes without an invoice, for the picker in the form. */
export const unbilledRoutesSlice: ListSlice<InvoiceRoutes> = {
  id: 'invoiceRoutes',
  createInitialState: () => ({ routes: [], isLoading: false, error: '' }),
};

const INVOICE_ROUTE = fieldList('route_id', 'route.id');
const TRIP = fieldList('trip_number', 'trip.trip_number');

export async function loadUnbilledRoutes(list: OpenList, forceRefresh = false): Promise<void> {
  const { token } = list.getSetup().session;
  if (!token || list.read(unbilledRoutesSlice).isLoading) return;
  list.write(unbilledRoutesSlice, { isLoading: true, error: '' });
  try {
    const routes = await fetchRoutesGoingReturnWithoutInvoice(token, { forceRefresh });
    list.write(unbilledRoutesSlice, { routes, isLoading: false });
    list.write(unbilledRoutesSlice, { routes: await enrichRouteRowsWithTruck(routes, token) });
  } catch (error) {
    const sentence = parseApiError(error, "Couldn't load the routes.");
    list.write(unbilledRoutesSlice, { isLoading: false, error: sentence });
  }
}

/** The routes to choose from, without those that already have an invoice in the list. */
export function invoiceRoutePickOptions(
  routes: readonly JsonRecord[],
  invoices: readonly Row[],
): readonly TypeaheadOption[] {
  const billed = new Set(invoices.map((invoice) => firstPresentText(invoice, INVOICE_ROUTE)));
  return routes
    .filter((route) => normalizeGoReturnRouteType(route) !== 'other' && !routeRowShowsInvoice(route))
    .map(routeOption)
    .filter(({ id }) => id && !billed.has(id));
}

function routeOption(route: JsonRecord) {
  const { id, truck, customer, type, from, to, start, end } = readUnbilledLeg(route);
  const day = (text: string) => (text === '-' ? '?' : text);
  return {
    id,
    label: truck || customer || `Route ${id.slice(0, 8)}`,
    subtitle: joinFilled(
      [
        type,
        customer,
        (from || to) && `${from || '-'} → ${to || '-'}`,
        (start !== '-' || end !== '-') && `📅 ${day(start)} → ${day(end)}`,
      ],
      ' · ',
    ),
  };
}

/** The text for a route that the screen was opened for. If the route can't be loaded, its id. */
export async function readRouteLabel(token: string, routeId: string): Promise<string> {
  const route = await fetchAuthedObjectQuiet(apiPath`/routes/${routeId}`, token);
  return (route && formatRouteSummary(route)) || routeId;
}

/**
 * For example "Beta Freight · T 123 ABC · Trip 1041 · Dar es Salaam → Lusaka". Empty if the route has none of these.
 */
export function formatRouteSummary(route: JsonRecord): string {
  const { truck, customer, from, to } = readUnbilledLeg(route);
  const trip = firstPresentText(route, TRIP);
  return joinFilled([customer, truck, trip && `Trip ${trip}`, joinFilled([from, to], ' → ')], ' · ');
}
