import type { OpenList } from '@/resource-list/contract/openList';
import { lazyAction } from '@/ui/lazy/lazyAction';

export const openInvoiceCreateForm = lazyAction(async () => (await import('./invoiceCreate')).openInvoiceFormWithDraft);

const openFormForRoute = lazyAction(async () => (await import('./invoiceCreate')).openInvoiceFormForRoute);

/** If the screen is opened for a route, opens the form for a new invoice of this route. */
export function watchInvoiceRouteRequests(list: OpenList): () => void {
  let followed = '';
  const follow = () => {
    const { props, session, rights } = list.getSetup();
    const routeId = props.initialCreateRouteId?.trim() ?? '';
    const asked = routeId && `${routeId} ${props.opening ?? ''}`;
    if (asked === followed) return;
    followed = asked;
    if (routeId && session.token && rights.canMutate) void openFormForRoute(list, routeId, () => followed === asked);
  };
  follow();
  const stop = list.subscribe(follow);
  return () => {
    stop();
    followed = '';
  };
}
