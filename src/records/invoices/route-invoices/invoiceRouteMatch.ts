import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { readIsoDay } from '@/core/time/readIsoDay';

import { scoreCustomerMatch } from '@/records/matching/customers';
import {
  readCustomerFromDashboardRoute,
  readRouteStatus,
  readTruckFromDashboardRoute,
} from '@/records/routes/routeRows';
import { plateSimilarityScore } from '@/records/trucks/plateMatch';
import { normalizeGoReturnRouteType } from './routeInvoiceIndex';

const NEAR_PLATE = 75;
const CLEAR_LEAD = 10;
const MOST_CANDIDATES = 5;

function isOpen(route: JsonRecord): boolean {
  return readRouteStatus(route).toLowerCase().includes('open');
}

export interface RouteMatch {
  /** Null if no route fits, or several do. */
  readonly route: JsonRecord | null;
  /** The best match first. */
  readonly candidates: readonly JsonRecord[];
}

interface RouteMatchOptions {
  readonly routeTypeHint?: string;
  readonly customerLabel?: string;
}

function firstDay(route: JsonRecord, names: readonly string[]): string {
  return names.map((name) => readIsoDay(route[name])).find(Boolean) ?? '';
}

/** The date that we suggest for an invoice of this route. */
export function readRouteInvoiceDate(route: JsonRecord): string {
  return firstDay(route, ['start_date', 'tracking_date', 'end_date', 'created_at']);
}

/**
 * The first and last day of a route, or "". An open route has no end yet, so the date of its last position doesn't
 * count.
 */
const readRouteRange = memoizeByObject((route: JsonRecord) => {
  const start = firstDay(route, ['start_date', 'tracking_date', 'created_at']);
  const isUnderWay = isOpen(route) && !firstDay(route, ['end_date']);
  return { start, end: isUnderWay ? '' : firstDay(route, ['end_date', 'tracking_date', 'start_date']) || start };
});

/** True if the truck was on this route on the given day. Missing dates rule nothing out. */
export function dateInRouteRange(date: string, route: JsonRecord): boolean {
  const day = readIsoDay(date);
  const { start, end } = readRouteRange(route);
  return !day || ((!start || day >= start) && (!end || day <= end));
}

/**
 * The going or return route that a truck drove on a given day. The plate may have been misread, so the user has to
 * check it.
 */
export function matchRoutesByTruckAndDate(
  routes: readonly JsonRecord[],
  plate: string,
  date: string,
  { routeTypeHint = '', customerLabel = '' }: RouteMatchOptions = {},
): RouteMatch {
  const wanted = normalizeGoReturnRouteType({ route_type: routeTypeHint });
  const found = routes
    .flatMap((route) => {
      const direction = normalizeGoReturnRouteType(route);
      if (direction === 'other' || (wanted !== 'other' && direction !== wanted)) return [];
      const nearness = plateSimilarityScore(plate, readTruckFromDashboardRoute(route));
      if (nearness < NEAR_PLATE || !dateInRouteRange(date, route)) return [];
      return { route, score: nearness + (isOpen(route) ? 3 : 0) };
    })
    .sort((a, b) => b.score - a.score);
  const label = customerLabel.trim();
  const fitting = label
    ? found.filter(({ route }) => scoreCustomerMatch({ name: readCustomerFromDashboardRoute(route) }, label) > 0)
    : found;
  const [first, second] = fitting;
  if (first && (!second || first.score - second.score >= CLEAR_LEAD)) {
    return { route: first.route, candidates: [first.route] };
  }
  const open = fitting.length > 0 ? fitting : found;
  return { route: null, candidates: open.slice(0, MOST_CANDIDATES).map(({ route }) => route) };
}
