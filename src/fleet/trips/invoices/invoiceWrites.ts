import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import {
  type ManualInvoiceCreateResult,
  submitManualInvoiceCreate,
} from '@/records/invoices/new-invoices/createInvoice';
import { readTripsRouteId } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { invalidateRoutesWithoutInvoiceCache } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import type { RoutePieceProps } from '../cards/pieceProps';
import { withoutErrorsOfChangedFields } from '../forms/changeDraft';
import { CHANGE, showFormErrors, writeForms } from '../forms/sendTripChange';
import { readTripStableId, tripIdOfRoute } from '../records/recordIdentity';
import type { TripsDesk } from '../screen/tripsDesk';
import { EMPTY_INVOICE, type RouteInvoiceDraft } from './invoiceDraft';

type Refusal = Exclude<ManualInvoiceCreateResult, { readonly ok: true }>;

export type BilledRoute = Pick<RoutePieceProps, 'route' | 'routeId'>;

const NOTICE_MS = 8000;
const TITLES = { blocked: 'Invoice haiwezi kuundwa', api: 'Error', unconfirmed: 'Not confirmed' };

export function invoiceChangeName(routeId: string): string {
  return `route-${routeId}-invoice`;
}

/**
 * For `pendingRevealId`, which scrolls to the form. One invoice may be open both on its route and in the list of
 * missing invoices.
 */
export function invoiceFormId(routeId: string, isListed = false): string {
  return `invoice-${routeId}${isListed ? '-listed' : ''}`;
}

/** If the user has already typed an invoice for this route, it's still there. */
export function openInvoiceForm(desk: TripsDesk, routeId: string, isListed = false): void {
  const isAnother = desk.read().forms.invoicedRouteId !== routeId;
  writeForms(desk, {
    isInvoiceOpen: true,
    ...(isAnother && { invoicedRouteId: routeId, invoice: EMPTY_INVOICE, invoiceErrors: {} }),
  });
  desk.write({ pendingRevealId: invoiceFormId(routeId, isListed) });
}

export function closeInvoiceForm(desk: TripsDesk): void {
  writeForms(desk, { isInvoiceOpen: false });
}

/** For buttons outside the route's details, which contain the form. */
export function addInvoiceTo(desk: TripsDesk, routeId: string): void {
  desk.openRoute(routeId);
  openInvoiceForm(desk, routeId);
}

export function changeInvoice(desk: TripsDesk, change: Partial<RouteInvoiceDraft>): void {
  const { invoice, invoiceErrors } = desk.read().forms;
  writeForms(desk, {
    invoice: { ...invoice, ...change },
    invoiceErrors: withoutErrorsOfChangedFields(invoiceErrors, change),
  });
}

/** Creates the invoice from what the user has typed. */
export async function createRouteInvoice(desk: TripsDesk, { route, routeId }: BilledRoute): Promise<void> {
  const { invoice: draft } = desk.read().forms;
  await desk.press(
    CHANGE,
    async () => {
      const result = await submitManualInvoiceCreate({ token: desk.token, routeId, route, draft });
      if (result.ok) showInvoiced(desk, { route, routeId }, result.created);
      else refuse(desk, route, result);
      if (result.ok && result.adjustmentNote) void showAlert('Namba ya invoice', result.adjustmentNote);
      if (result.ok && result.customerHint) void showAlert('Customer', result.customerHint);
    },
    (error) => ['Error', `${parseApiError(error, "Couldn't load the invoices.")} Nothing was saved.`],
    invoiceChangeName(routeId),
  );
}

function refuse(desk: TripsDesk, route: JsonRecord, refusal: Refusal): void {
  if (refusal.phase === 'validation') {
    writeForms(desk, { invoiceErrors: refusal.fieldErrors });
    void showFormErrors(Object.values(refusal.fieldErrors).join('\n'));
    return;
  }
  void showAlert(TITLES[refusal.phase], refusal.message);
  if (refusal.phase === 'unconfirmed') readAgain(desk, route);
}

function showInvoiced(desk: TripsDesk, { route, routeId }: BilledRoute, created: JsonRecord): void {
  invalidateRoutesWithoutInvoiceCache();
  const trip = readAgain(desk, route);
  if (trip) desk.showWritten(trip, 'invoices', (rows) => [...rows, { ...created, route_id: routeId }]);
  desk.write(({ unbilledRoutes }) => ({
    unbilledRoutes: unbilledRoutes?.filter((row) => readTripsRouteId(row) !== routeId) ?? null,
  }));
  if (desk.read().forms.invoicedRouteId === routeId) {
    writeForms(desk, { isInvoiceOpen: false, invoicedRouteId: '', invoice: EMPTY_INVOICE, invoiceErrors: {} });
  }
  const { savedInvoices } = desk.read().forms;
  writeForms(desk, {
    savedInvoices: new Map(savedInvoices).set(routeId, fieldText(created.invoice_number) || 'saved'),
  });
  setTimeout(() => {
    const others = [...desk.read().forms.savedInvoices].filter(([id]) => id !== routeId);
    writeForms(desk, { savedInvoices: new Map(others) });
  }, NOTICE_MS);
}

/** Reloads everything that the screen shows about a route. Returns its trip if the trip is open. */
function readAgain(desk: TripsDesk, route: JsonRecord): JsonRecord | undefined {
  const { lists, truckSearchTrips, expandedTrips } = desk.read();
  const tripId = tripIdOfRoute(route);
  const trip = [...lists.trips, ...truckSearchTrips].find((each) => readTripStableId(each) === tripId);
  const isOpen = trip !== undefined && expandedTrips.has(tripId);
  void (isOpen ? desk.tripChanged(trip) : desk.load('silent'));
  return isOpen ? trip : undefined;
}
