import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  buildGoReturnInvoiceIndex,
  isRouteMissingGoReturnInvoiceLocal,
} from '@/records/invoices/route-invoices/routeInvoiceIndex';

import { type GroupedFinanceRows, lookupRouteInvoices } from '../data/groupedFinanceRows';

type Rows = readonly JsonRecord[];

/** The routes of a trip that still need an invoice. One invoice is enough for all rows of the same leg. */
export function findUnbilledRoutes(
  routes: Rows,
  invoices: GroupedFinanceRows,
  options?: { readonly activeOnly: boolean },
): Rows {
  const found = routes.map((route) => lookupRouteInvoices(invoices, route));
  const index = buildGoReturnInvoiceIndex(found.flat(), routes);
  return routes.filter(
    (route, place) => found[place]?.length === 0 && isRouteMissingGoReturnInvoiceLocal(route, index, options),
  );
}
