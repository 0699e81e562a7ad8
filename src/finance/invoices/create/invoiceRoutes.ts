import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedObjectQuiet } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { readUnbilledLeg } from '@/finance/routes-needing-invoice/unbilledLeg';
import { normalizeGoReturnRouteType, routeRowShowsInvoice } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';
import { enrichRouteRowsWithTruck } from '@/records/routes/truckPlates';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import type { TypeaheadOption } from '@/ui/typeahead/types';

interface InvoiceRoutes {
  readonly routes: readonly JsonRecord[];
  readonly isLoading: boolean;
  /** Why they could not be loaded: then nobody knows whether there are any. */
  readonly error: string;
}

/** The legs that wait for an invoice, for whoever writes one in the list. */
export const invoiceRoutesSlice: ListSlice<InvoiceRoutes> = {
  id: 'invoiceRoutes',
  first: () => ({ routes: [], isLoading: false, error: '' }),
};

const INVOICE_ROUTE = fieldList('route_id', 'route.id');
const TRIP = fieldList('trip_number', 'trip.trip_number');

export async function loadInvoiceRoutes(list: OpenList, forceRefresh = false): Promise<void> {
  const { token } = list.opening().session;
  if (!token || list.read(invoiceRoutesSlice).isLoading) return;
  list.write(invoiceRoutesSlice, { isLoading: true, error: '' });
  try {
    const routes = await fetchRoutesGoingReturnWithoutInvoice(token, { forceRefresh });
    list.write(invoiceRoutesSlice, { routes, isLoading: false });
    list.write(invoiceRoutesSlice, { routes: await enrichRouteRowsWithTruck(routes, token) });
  } catch (error) {
    const sentence = parseApiError(error, 'The routes could not be loaded.');
    list.write(invoiceRoutesSlice, { isLoading: false, error: sentence });
  }
}

/** Without those that an invoice in the list has billed already. */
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

/** What the form says of a route that somebody else has chosen for it; the id itself where nothing is known. */
export async function readRouteLabel(token: string, routeId: string): Promise<string> {
  const route = await fetchAuthedObjectQuiet(apiPath`/routes/${routeId}`, token);
  return (route && routeInWords(route)) || routeId;
}

/** Such as "Beta Freight · T 123 ABC · Trip 1041 · Dar es Salaam → Lusaka"; empty for a route that says nothing. */
export function routeInWords(route: JsonRecord): string {
  const { truck, customer, from, to } = readUnbilledLeg(route);
  const trip = firstPresentText(route, TRIP);
  return joinFilled([customer, truck, trip && `Trip ${trip}`, joinFilled([from, to], ' → ')], ' · ');
}
