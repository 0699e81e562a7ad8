/*
 * Opens, edits and submits the one invoice draft that the trips screen keeps in its view model.
 * `openInvoiceForm` ties the draft to a route, `updateRouteInvoiceDraft` merges typed values, and
 * `createRouteInvoice` submits the result. The answer then goes either to `refuse`, which keeps
 * the draft so that the user can correct it, or to `showInvoiced`, which updates the screen and
 * clears the draft. State is read again after each wait, because the user may have moved on to
 * another route.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import {
  type ManualInvoiceCreateResult,
  submitManualInvoiceCreate,
} from '@/records/invoices/new-invoices/createInvoice';
import { readTripsRouteId } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { invalidateRoutesWithoutInvoiceCache } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import type { RouteRecordProps } from '../cards/tripRecordProps';
import { clearChangedFieldErrors } from '../forms/clearChangedFieldErrors';
import { SAVING_TRIP_CHANGE, showValidationError, updateTripForms } from '../forms/sendTripChange';
import { readRouteTripId, readTripStableId } from '../records/recordIdentity';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { EMPTY_ROUTE_INVOICE_DRAFT, type RouteInvoiceDraft } from './routeInvoiceDraft';

/**
 * The results without an invoice. Their `phase` decides what the user is told.
 */
type Refusal = Exclude<ManualInvoiceCreateResult, { readonly ok: true }>;

export type InvoiceRouteProps = Pick<RouteRecordProps, 'route' | 'routeId'>;

/**
 * How long a route shows the number of its new invoice, in milliseconds: 8 seconds.
 */
const NOTICE_MS = 8000;
/**
 * Titles by `phase`. 'validation' is missing because `refuse` handles it before it looks here. The
 * first title says that the invoice can't be created.
 */
const TITLES = { blocked: 'Invoice haiwezi kuundwa', api: 'Error', unconfirmed: 'Not confirmed' };

/**
 * `createRouteInvoice` runs under this name and the form's button compares it with the running
 * change, so both must get it here. Route 42 gives 'route-42-invoice'.
 */
export function invoiceChangeKey(routeId: string): string {
  return `route-${routeId}-invoice`;
}

/**
 * For `pendingRevealId`, which scrolls to the form. One invoice may be open both on its route and in the list of
 * missing invoices.
 */
export function invoiceFormId(routeId: string, isListed = false): string {
  // Route 42 gives 'invoice-42' on its card and 'invoice-42-listed' in the list.
  return `invoice-${routeId}${isListed ? '-listed' : ''}`;
}

/** If the user has already typed an invoice for this route, it's still there. */
export function openInvoiceForm(viewModel: TripsViewModel, routeId: string, isListed = false): void {
  // A draft for a different route is discarded here, along with its errors. For the same route,
  // both stay.
  const isAnother = viewModel.read().forms.invoicedRouteId !== routeId;
  updateTripForms(viewModel, {
    isInvoiceOpen: true,
    ...(isAnother && { invoicedRouteId: routeId, invoice: EMPTY_ROUTE_INVOICE_DRAFT, invoiceErrors: {} }),
  });
  viewModel.write({ pendingRevealId: invoiceFormId(routeId, isListed) });
}

/**
 * Leaves `invoicedRouteId` and the draft in place, which is what lets the form reopen with the
 * typed values.
 */
export function closeInvoiceForm(viewModel: TripsViewModel): void {
  updateTripForms(viewModel, { isInvoiceOpen: false });
}

/** For buttons outside the route's details, which contain the form. */
export function openRouteWithInvoiceForm(viewModel: TripsViewModel, routeId: string): void {
  viewModel.openRoute(routeId);
  openInvoiceForm(viewModel, routeId);
}

export function updateRouteInvoiceDraft(viewModel: TripsViewModel, change: Partial<RouteInvoiceDraft>): void {
  // Merges into the current draft, so two quick changes to different fields both survive.
  const { invoice, invoiceErrors } = viewModel.read().forms;
  updateTripForms(viewModel, {
    invoice: { ...invoice, ...change },
    invoiceErrors: clearChangedFieldErrors(invoiceErrors, change),
  });
}

/** Creates the invoice from what the user has typed. */
export async function createRouteInvoice(
  viewModel: TripsViewModel,
  { route, routeId }: InvoiceRouteProps,
): Promise<void> {
  // Read once when the button is pressed. Anything typed while the invoice is being sent isn't
  // part of it.
  const { invoice: draft } = viewModel.read().forms;
  // Uses the same key as the other trip changes, so it can't overlap with them. A refusal is a
  // normal result and goes to `refuse`; the error message below is for exceptions.
  await viewModel.runAction(
    SAVING_TRIP_CHANGE,
    async () => {
      const result = await submitManualInvoiceCreate({ token: viewModel.token, routeId, route, draft });
      if (result.ok) showInvoiced(viewModel, { route, routeId }, result.created);
      else refuse(viewModel, route, result);
      // These alerts aren't awaited, so the action ends without waiting for the user to close
      // them.
      if (result.ok && result.adjustmentNote) void showAlert('Namba ya invoice', result.adjustmentNote);
      if (result.ok && result.customerHint) void showAlert('Customer', result.customerHint);
    },
    (error) => ['Error', `${parseApiError(error, "Couldn't load the invoices.")} Nothing was saved.`],
    invoiceChangeKey(routeId),
  );
}

function refuse(viewModel: TripsViewModel, route: JsonRecord, refusal: Refusal): void {
  if (refusal.phase === 'validation') {
    // The errors must be stored first, because `showValidationError` moves the focus to the first
    // invalid field.
    updateTripForms(viewModel, { invoiceErrors: refusal.fieldErrors });
    void showValidationError(Object.values(refusal.fieldErrors).join('\n'));
    return;
  }
  void showAlert(TITLES[refusal.phase], refusal.message);
  // The invoice may exist after all, so the records are reloaded to let the user see it. The draft
  // stays.
  if (refusal.phase === 'unconfirmed') reload(viewModel, route);
}

function showInvoiced(viewModel: TripsViewModel, { route, routeId }: InvoiceRouteProps, created: JsonRecord): void {
  invalidateRoutesWithoutInvoiceCache();
  // Starts the reload without waiting for it. Only an open trip is returned, and its new invoice
  // is shown right away. `route_id` is set here so that the row belongs to this route whatever the
  // answer contains.
  const trip = reload(viewModel, route);
  if (trip) viewModel.showWritten(trip, 'invoices', (rows) => [...rows, { ...created, route_id: routeId }]);
  // The route now has an invoice, so it leaves the list of missing ones. A list that is null stays
  // null.
  viewModel.write(({ unbilledRoutes }) => ({
    unbilledRoutes: unbilledRoutes?.filter((row) => readTripsRouteId(row) !== routeId) ?? null,
  }));
  // If the user has opened another route's form in the meantime, that draft must not be cleared.
  if (viewModel.read().forms.invoicedRouteId === routeId) {
    updateTripForms(viewModel, {
      isInvoiceOpen: false,
      invoicedRouteId: '',
      invoice: EMPTY_ROUTE_INVOICE_DRAFT,
      invoiceErrors: {},
    });
  }
  // Copies the map instead of changing the one in the state. If the answer has no invoice number,
  // the text 'saved' takes its place.
  const { savedInvoices } = viewModel.read().forms;
  updateTripForms(viewModel, {
    savedInvoices: new Map(savedInvoices).set(routeId, fieldText(created.invoice_number) || 'saved'),
  });
  setTimeout(() => {
    // Reads the map again, since other routes may have been added during the 8 seconds. Only this
    // route's entry is removed.
    const others = [...viewModel.read().forms.savedInvoices].filter(([id]) => id !== routeId);
    updateTripForms(viewModel, { savedInvoices: new Map(others) });
  }, NOTICE_MS);
}

/** Reloads everything that the screen shows about a route. Returns its trip if the trip is open. */
function reload(viewModel: TripsViewModel, route: JsonRecord): JsonRecord | undefined {
  const { lists, truckSearchTrips, expandedTrips } = viewModel.read();
  const tripId = readRouteTripId(route);
  // A trip found by truck search may be missing from the main list, so both are searched.
  const trip = [...lists.trips, ...truckSearchTrips].find((each) => readTripStableId(each) === tripId);
  const isOpen = trip !== undefined && expandedTrips.has(tripId);
  // A trip that is closed or not found has no details to refresh, so the lists are loaded instead.
  void (isOpen ? viewModel.tripChanged(trip) : viewModel.load('silent'));
  return isOpen ? trip : undefined;
}
