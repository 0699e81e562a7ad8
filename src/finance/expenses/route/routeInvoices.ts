import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { toArray } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

interface RouteInvoices {
  readonly status: 'loading' | 'ready' | 'failed';
  readonly rows: readonly JsonRecord[];
  readonly error: string | null;
}

const UNKNOWN: RouteInvoices = { status: 'loading', rows: [], error: null };

const routeInvoicesSlice: ListSlice<{ readonly byRoute: Readonly<Record<string, RouteInvoices>> }> = {
  id: 'routeInvoices',
  createInitialState: () => ({ byRoute: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { byRoute: {} }),
};

/** An expense that the customer pays is taken off one of these invoices. */
export function routeInvoices(list: OpenList, routeId: string): RouteInvoices {
  return list.read(routeInvoicesSlice).byRoute[routeId] ?? UNKNOWN;
}

export async function loadRouteInvoices(list: OpenList, routeId: string): Promise<void> {
  const { token } = list.getSetup().session;
  if (!token || !routeId) return;
  const put = (invoices: RouteInvoices) =>
    list.write(routeInvoicesSlice, ({ byRoute }) => ({ byRoute: { ...byRoute, [routeId]: invoices } }));
  const { rows } = routeInvoices(list, routeId);
  put({ ...UNKNOWN, rows });
  try {
    const reply = await fetchAuthedResource(apiPath`/invoices/route/${routeId}`, token, { priority: true });
    put({ status: 'ready', rows: toArray(reply), error: null });
  } catch (error) {
    put({ status: 'failed', rows, error: parseApiError(error, "Couldn't load the invoices of this route.") });
  }
}
