/*
 * Carries a route's invoice from an open form to a saved record on the trips screen. The view
 * model holds a single draft with the id of its route, and the form functions change only that
 * state. `createRouteInvoice` sends the draft and passes the answer to `showInvoiced` or `refuse`.
 * Both can call `reload`, which picks the smallest refresh that covers the route. Success also
 * removes the route from the missing invoices and shows a notice for a few seconds.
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

import type { RoutePieceProps } from '../cards/pieceProps';
import { withoutErrorsOfChangedFields } from '../forms/changeDraft';
import { CHANGE, showFormErrors, writeForms } from '../forms/sendTripChange';
import { readTripStableId, tripIdOfRoute } from '../records/recordIdentity';
import type { TripsViewModel } from '../screen/tripsViewModel';
import { EMPTY_INVOICE, type RouteInvoiceDraft } from './invoiceDraft';

/**
 * What remains of the result type without success, so `refuse` can rely on a `phase`.
 */
type Refusal = Exclude<ManualInvoiceCreateResult, { readonly ok: true }>;

/**
 * Just the two props that saving needs, so the list of missing invoices can use it without the
 * rest of a route card.
 */
export type BilledRoute = Pick<RoutePieceProps, 'route' | 'routeId'>;

/**
 * Lifetime of an entry in `savedInvoices`: 8000 ms, or 8 seconds.
 */
const NOTICE_MS = 8000;
/**
 * Has a title for each phase that reaches the general alert in `refuse`. A new phase needs an
 * entry here.
 */
const TITLES = { blocked: 'Invoice haiwezi kuundwa', api: 'Error', unconfirmed: 'Not confirmed' };

/**
 * Names the running change by route, so that progress can be shown on the right form: route 7
 * gives 'route-7-invoice'.
 */
export function invoiceChangeName(routeId: string): string {
  return `route-${routeId}-invoice`;
}

/**
 * For `pendingRevealId`, which scrolls to the form. One invoice may be open both on its route and in the list of
 * missing invoices.
 */
export function invoiceFormId(routeId: string, isListed = false): string {
  // The suffix keeps the two places apart: 'invoice-7' on the route, 'invoice-7-listed' in the
  // list.
  return `invoice-${routeId}${isListed ? '-listed' : ''}`;
}

/** If the user has already typed an invoice for this route, it's still there. */
export function openInvoiceForm(viewModel: TripsViewModel, routeId: string, isListed = false): void {
  // Suppose that route 7 has a draft. Opening route 7 again keeps it, but opening route 9 replaces
  // it with an empty one, and going back to 7 then starts afresh.
  const isAnother = viewModel.read().forms.invoicedRouteId !== routeId;
  writeForms(viewModel, {
    isInvoiceOpen: true,
    ...(isAnother && { invoicedRouteId: routeId, invoice: EMPTY_INVOICE, invoiceErrors: {} }),
  });
  // Also written if the form was already open, so that the screen can scroll to it again.
  viewModel.write({ pendingRevealId: invoiceFormId(routeId, isListed) });
}

/**
 * Hides the form without clearing it. A successful save is what clears the draft.
 */
export function closeInvoiceForm(viewModel: TripsViewModel): void {
  writeForms(viewModel, { isInvoiceOpen: false });
}

/** For buttons outside the route's details, which contain the form. */
export function addInvoiceTo(viewModel: TripsViewModel, routeId: string): void {
  viewModel.openRoute(routeId);
  openInvoiceForm(viewModel, routeId);
}

export function changeInvoice(viewModel: TripsViewModel, change: Partial<RouteInvoiceDraft>): void {
  // Fields that aren't in `change` keep their values. Errors are filtered by the same `change`, so
  // the two stay in step.
  const { invoice, invoiceErrors } = viewModel.read().forms;
  writeForms(viewModel, {
    invoice: { ...invoice, ...change },
    invoiceErrors: withoutErrorsOfChangedFields(invoiceErrors, change),
  });
}

/** Creates the invoice from what the user has typed. */
export async function createRouteInvoice(viewModel: TripsViewModel, { route, routeId }: BilledRoute): Promise<void> {
  // The draft is fixed at this moment, and later typing doesn't affect what is sent.
  const { invoice: draft } = viewModel.read().forms;
  // `CHANGE` is the key under which the action runs, and the name at the end tells which route it
  // is for. The function before the name words the alert if the work throws.
  await viewModel.runAction(
    CHANGE,
    async () => {
      const result = await submitManualInvoiceCreate({ token: viewModel.token, routeId, route, draft });
      // The screen is updated before the extra notes appear, and neither alert holds up the end of
      // the action.
      if (result.ok) showInvoiced(viewModel, { route, routeId }, result.created);
      else refuse(viewModel, route, result);
      if (result.ok && result.adjustmentNote) void showAlert('Namba ya invoice', result.adjustmentNote);
      if (result.ok && result.customerHint) void showAlert('Customer', result.customerHint);
    },
    (error) => ['Error', `${parseApiError(error, "Couldn't load the invoices.")} Nothing was saved.`],
    invoiceChangeName(routeId),
  );
}

function refuse(viewModel: TripsViewModel, route: JsonRecord, refusal: Refusal): void {
  if (refusal.phase === 'validation') {
    // Puts each error at its field, then shows all of them together in one message, one per line.
    writeForms(viewModel, { invoiceErrors: refusal.fieldErrors });
    void showFormErrors(Object.values(refusal.fieldErrors).join('\n'));
    return;
  }
  void showAlert(TITLES[refusal.phase], refusal.message);
  // Without confirmation, it's open whether the invoice was stored. Reloading shows the actual
  // state, and the form keeps its values.
  if (refusal.phase === 'unconfirmed') reload(viewModel, route);
}

function showInvoiced(viewModel: TripsViewModel, { route, routeId }: BilledRoute, created: JsonRecord): void {
  // The cached list still contains this route, so it's dropped before the reload starts.
  invalidateRoutesWithoutInvoiceCache();
  const trip = reload(viewModel, route);
  // Adds the new row at once instead of waiting for the reload. It's skipped if the trip isn't
  // open. The route id comes last, so it overrides one in the answer.
  if (trip) viewModel.showWritten(trip, 'invoices', (rows) => [...rows, { ...created, route_id: routeId }]);
  // Removes the route from the list on screen too. If there is no list, the value stays null.
  viewModel.write(({ unbilledRoutes }) => ({
    unbilledRoutes: unbilledRoutes?.filter((row) => readTripsRouteId(row) !== routeId) ?? null,
  }));
  // The form may belong to another route by now, and then its draft is left alone.
  if (viewModel.read().forms.invoicedRouteId === routeId) {
    writeForms(viewModel, { isInvoiceOpen: false, invoicedRouteId: '', invoice: EMPTY_INVOICE, invoiceErrors: {} });
  }
  // Builds a new map, so the one in the state isn't changed in place. Without an invoice number,
  // the entry still exists, with the text 'saved'.
  const { savedInvoices } = viewModel.read().forms;
  writeForms(viewModel, {
    savedInvoices: new Map(savedInvoices).set(routeId, fieldText(created.invoice_number) || 'saved'),
  });
  setTimeout(() => {
    // Filters the map as it is when the timer fires, not as it was when the timer was set, so
    // notices added since then for other routes stay.
    const others = [...viewModel.read().forms.savedInvoices].filter(([id]) => id !== routeId);
    writeForms(viewModel, { savedInvoices: new Map(others) });
  }, NOTICE_MS);
}

/** Reloads everything that the screen shows about a route. Returns its trip if the trip is open. */
function reload(viewModel: TripsViewModel, route: JsonRecord): JsonRecord | undefined {
  const { lists, truckSearchTrips, expandedTrips } = viewModel.read();
  const tripId = tripIdOfRoute(route);
  // Searches the main list first and then the results of the truck search. If the trip is in both,
  // the one from the main list is used.
  const trip = [...lists.trips, ...truckSearchTrips].find((each) => readTripStableId(each) === tripId);
  const isOpen = trip !== undefined && expandedTrips.has(tripId);
  // An open trip is refreshed by itself; otherwise the screen's data is loaded silently. Neither
  // is awaited, so callers go on with the current state.
  void (isOpen ? viewModel.tripChanged(trip) : viewModel.load('silent'));
  return isOpen ? trip : undefined;
}
