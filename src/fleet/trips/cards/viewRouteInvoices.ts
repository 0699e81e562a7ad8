import type { TripsViewModel } from '../screen/tripsViewModel';

/** For `pendingRevealId`, which scrolls to the invoices of a route. */
export function routeInvoicesId(routeId: string): string {
  return `invoices-${routeId}`;
}

/** Opens a route and scrolls to its invoices, which are far below its first line on a phone. */
export function viewRouteInvoices(viewModel: TripsViewModel, routeId: string): void {
  viewModel.openRoute(routeId);
  viewModel.write({ pendingRevealId: routeInvoicesId(routeId) });
}
