import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showChoiceDialog } from '@/platform/dialogs';
import {
  compareNewestFirst,
  expenseDateMatchesRoute,
  routeRowMatchesTruckFilter,
} from '@/records/routes/routeMatching';
import { buildExpenseRoutePickOption, formatRouteDates } from '@/records/routes/routePickOptions';
import {
  readOpenTrackingRowTruckKey,
  readRouteFromToCorridor,
  readRouteRowDateRange,
  readRouteRowStatusLabel,
  resolveOpenTrackingRowRouteId,
} from '@/records/tracking/trackingFacts';
import { readTruckNumber } from '@/records/trucks/truckNumber';

import { joinRouteChoiceLabel } from './routeExpenseDraft';

interface ChosenRoute {
  readonly routeId: string;
  /** Used to find the truck if the chosen route isn't loaded. */
  readonly truckId: string;
}

/** If the date belongs to another route of the same truck, asks the user which one is meant. */
export async function confirmExpenseRouteForDate(
  { routeId, truckId }: ChosenRoute,
  date: string,
  routes: readonly JsonRecord[],
): Promise<string> {
  const chosen = routes.find((route) => resolveOpenTrackingRowRouteId(route) === routeId);
  if (chosen && expenseDateMatchesRoute(date, chosen)) return routeId;
  const truck = (chosen && readOpenTrackingRowTruckKey(chosen)) || truckId.toLowerCase();
  const other = routes.find(
    (route) => truck && readOpenTrackingRowTruckKey(route) === truck && expenseDateMatchesRoute(date, route),
  );
  const otherId = other && resolveOpenTrackingRowRouteId(other);
  if (!otherId || otherId === routeId) return routeId;
  return showChoiceDialog('Expense date matches another route', questionAbout(other, date), [
    { label: 'Keep my selection', value: routeId, tone: 'cancel' },
    { label: 'Use this route', value: otherId },
  ]);
}

interface RouteOnDay {
  readonly route_id: string;
  readonly route_query: string;
  readonly truck_filter_id: string;
  readonly expense_date: string;
}

/** Like `confirmExpenseRouteForDate`, but for a form's draft. */
export async function confirmDraftRouteForDate(draft: RouteOnDay, routes: readonly JsonRecord[]): Promise<ListChoice> {
  const chosen = { routeId: draft.route_id, truckId: draft.truck_filter_id };
  const id = await confirmExpenseRouteForDate(chosen, draft.expense_date, routes);
  const row = id === draft.route_id ? undefined : routes.find((route) => resolveOpenTrackingRowRouteId(route) === id);
  const option = row && buildExpenseRoutePickOption(row);
  return option ? joinRouteChoiceLabel(option) : { id, label: draft.route_query };
}

function questionAbout(route: JsonRecord, date: string): string {
  const days = formatRouteDates(readRouteRowDateRange(route));
  return [
    `Tarehe ${date} iko ndani ya route:`,
    joinFilled([readTruckNumber(route) || 'Truck', readRouteFromToCorridor(route)], ' · '),
    joinFilled([days, readRouteRowStatusLabel(route)], ' · '),
    '',
    'Tumia route hii badala ya uliyochagua?',
  ].join('\n');
}

/** The route that a truck was on that day. */
export function resolveRouteIdForTruckAndDate(
  truckId: string,
  truckText: string,
  date: string,
  routes: readonly JsonRecord[],
): { readonly routeId: string; readonly route: JsonRecord } | null {
  const wasTracked = (route: JsonRecord) => Number(String(route.tracking_date ?? '').startsWith(date));
  const isOpen = (route: JsonRecord) => Number(readRouteRowStatusLabel(route) === 'Open');
  const [route] = routes
    .filter((each) => expenseDateMatchesRoute(date, each) && routeRowMatchesTruckFilter(each, truckId, truckText))
    .sort(
      (a, b) =>
        wasTracked(b) - wasTracked(a) ||
        isOpen(b) - isOpen(a) ||
        compareNewestFirst(readRouteRowDateRange(a).start, readRouteRowDateRange(b).start),
    );
  const routeId = route ? resolveOpenTrackingRowRouteId(route) : '';
  return route && routeId ? { routeId, route } : null;
}
