import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { joinFilled } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';

import {
  readOpenTrackingRowTruckKey,
  readRouteFromToCorridor,
  readRouteRowDateRange,
  readRouteRowStatusLabel,
  resolveOpenTrackingRowRouteId,
  type StartEndDates,
} from '../tracking/trackingFacts';
import { formatTripRouteDurationLabel } from '../trips/tripDuration';
import { normTruckPlate } from '../trucks/plates';
import { readTruckNumber } from '../trucks/truckNumber';
import { formatOpenRouteContextSubtitle } from './openRouteLabels';
import { compareNewestFirst } from './routeMatching';
import { readOpenRouteGoReturnLabel } from './routeTypes';

export interface RoutePickOption {
  readonly id: string;
  readonly label: string;
  readonly subtitle: string;
  readonly isClosed: boolean;
  /** YYYY-MM-DD, or empty. */
  readonly day: string;
}

export interface RouteRankingOptions {
  /** A truck's plate, or a part of it. */
  readonly query?: string;
  readonly includeClosed?: boolean;
  /** Always listed, even if they don't match. */
  readonly selectedIds?: ReadonlySet<string>;
}

/** Such as "📅 2026-01-05 → ?". Empty if neither day is known. */
export function formatRouteDates({ start, end }: StartEndDates): string {
  return start || end ? `📅 ${start || '?'} → ${end || '?'}` : '';
}

/** Finds a truck's routes by its id or a part of its plate. An empty filter finds all routes. */
export function buildExpenseRoutePickOptions(
  routes: readonly JsonRecord[],
  truckFilter: string,
): readonly RoutePickOption[] {
  const wanted = truckFilter.trim().toLowerCase();
  const ofTruck = routes.filter((route) =>
    [readTruckNumber(route).toLowerCase(), readOpenTrackingRowTruckKey(route)].some((text) => text.includes(wanted)),
  );
  return rankExpenseMultiRouteOptions(
    ofTruck.map(buildExpenseRoutePickOption).filter((option) => option !== null),
    {
      includeClosed: true,
    },
  );
}

/** Null if the server gave the route no real id. */
export function buildExpenseRoutePickOption(route: JsonRecord): RoutePickOption | null {
  const id = resolveOpenTrackingRowRouteId(route);
  if (!looksLikeUuid(id)) return null;
  const days = readRouteRowDateRange(route);
  const status = readRouteRowStatusLabel(route);
  const facts = [
    readOpenRouteGoReturnLabel(route),
    readRouteFromToCorridor(route),
    formatRouteDates(days),
    formatTripRouteDurationLabel(route, 'route'),
    status,
  ];
  return {
    id,
    label: readTruckNumber(route) || 'Truck —',
    subtitle: joinFilled(facts, ' · '),
    isClosed: isClosedRoute(route),
    day: days.start || days.end,
  };
}

/** `id` is the truck's id if its routes have it, otherwise its plate. */
export interface TruckPickOption {
  readonly id: string;
  readonly label: string;
  readonly subtitle: string;
}

/** Trucks sorted by plate, each with its current route. */
export const buildExpenseTruckPickOptions = memoizeByObject(
  (routes: readonly JsonRecord[]): readonly TruckPickOption[] => {
    const byTruck = new Map<string, JsonRecord[]>();
    for (const route of routes) {
      const key = readOpenTrackingRowTruckKey(route);
      const others = byTruck.get(key);
      if (others) others.push(route);
      else if (key) byTruck.set(key, [route]);
    }
    return [...byTruck].map(truckOption).sort((a, b) => compareIgnoringCase(a.label, b.label));
  },
);

function truckOption([id, routes]: readonly [string, readonly JsonRecord[]]): TruckPickOption {
  const open = routes.filter((route) => !isClosedRoute(route));
  const [shown = {}] = open.length > 0 ? open : routes;
  const plate = routes.map(readTruckNumber).find(Boolean);
  const facts = [formatOpenRouteContextSubtitle(shown, open.length), formatRouteDates(readRouteRowDateRange(shown))];
  return {
    id,
    label: plate ?? 'Truck without a number',
    subtitle: joinFilled(facts, ' · '),
  };
}

function isClosedRoute(route: JsonRecord): boolean {
  return /\bclosed\b/i.test(readRouteRowStatusLabel(route));
}

/** Open routes first, then the newest, then by plate. */
export function rankExpenseMultiRouteOptions(
  options: readonly RoutePickOption[],
  { query = '', includeClosed = false, selectedIds }: RouteRankingOptions,
): readonly RoutePickOption[] {
  return options
    .filter(
      ({ id, label, isClosed }) =>
        selectedIds?.has(id) || ((includeClosed || !isClosed) && truckLabelMatchesQuery(label, query)),
    )
    .sort(
      (a, b) =>
        Number(a.isClosed) - Number(b.isClosed) ||
        compareNewestFirst(a.day, b.day) ||
        compareIgnoringCase(a.label, b.label),
    );
}

/** Three or more digits of a plate are enough to find it. */
function truckLabelMatchesQuery(label: string, query: string): boolean {
  if (normTruckPlate(label).includes(normTruckPlate(query))) return true;
  const digits = query.replace(/\D/g, '');
  return digits.length >= 3 && label.replace(/\D/g, '').includes(digits);
}

/** The route that is suggested when the user picks a truck: its newest open one. */
export function newestMatchingTruckRoute(
  routes: readonly JsonRecord[],
  truckId: string,
  truckQuery: string,
): RoutePickOption | null {
  const [id, query] = [fieldText(truckId), fieldText(truckQuery)];
  if (!id && !query) return null;
  const [newest] = rankExpenseMultiRouteOptions(buildExpenseRoutePickOptions(routes, id || query), { query });
  return newest ?? null;
}
