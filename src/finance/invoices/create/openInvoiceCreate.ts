import type { OpenList } from '@/resource-list/contract/openList';
import { lazyAction } from '@/ui/lazy/lazyAction';

export const openInvoiceCreateForm = lazyAction(async () => (await import('./invoiceCreate')).startInvoice);

const openFormForRoute = lazyAction(async () => (await import('./invoiceCreate')).startInvoiceOfRoute);

/** Opens the form for the route with which the screen was opened, each time that it names another one. */
export function followRouteToInvoice(list: OpenList): () => void {
  let followed = '';
  const follow = () => {
    const { props, session, rights } = list.opening();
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
