/*
 * Formats the going and return routes that have no invoice as a numbered chat message. The caller
 * has already chosen the routes; here they are only cut to a maximum and described one per line.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import {
  readCustomerFromDashboardRoute,
  readInvoiceRouteCaption,
  readTruckFromDashboardRoute,
} from '@/records/routes/routeRows';

const MOST = 20;
const DAY = fieldList('start_date', 'tracking_date');

export function formatRoutesWithoutInvoiceListMessage(routes: readonly JsonRecord[]): string {
  if (routes.length === 0) {
    return [
      'Going/return bila invoice — hakuna route zilizobaki.',
      '',
      'Routes zote za going/return zina invoice, au hakuna route hai kwa sasa.',
    ].join('\n');
  }
  // With 23 routes, 20 are listed and the closing line counts 3 more. With 20 or fewer this is
  // zero or negative, and that line is left out.
  const more = routes.length - MOST;
  return [
    `Going/return bila invoice — ${routes.length} ${routes.length === 1 ? 'route' : 'routes'}:`,
    ...routes.slice(0, MOST).map((route, index) => `${index + 1}. ${describe(route)}`),
    ...(more > 0 ? ['', `… na ${more} zingine.`] : []),
    'Baada ya orodha — sema "Export PDF bila invoice" au "Export Excel bila invoice".',
    'Au fungua Menu → Going/return bila invoice kuunda invoice kwa kila route.',
  ].join('\n');
}

function describe(route: JsonRecord): string {
  const places = joinFilled([fieldText(route.initial_location), fieldText(route.final_location)], ' → ');
  const day = firstPresentText(route, DAY);
  // Empty parts become a dash, so the five parts keep their places. A day such as
  // "2026-03-05T08:00" is cut to "2026-03-05", while text that doesn't start that way stays whole.
  return [
    fieldText(route.route_type).toUpperCase(),
    readTruckFromDashboardRoute(route),
    readCustomerFromDashboardRoute(route),
    places || readInvoiceRouteCaption(route),
    /^\d{4}-\d\d-\d\d/.exec(day)?.[0] ?? day,
  ]
    .map((part) => part || '—')
    .join(' · ');
}
