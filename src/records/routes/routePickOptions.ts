import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { joinFilled } from '@/core/json/recordFields';
import { compareLetters } from '@/core/text/compareTexts';

import {
  type DayRange,
  readOpenTrackingRowTruckKey,
  readRouteFromToCorridor,
  readRouteRowDateRange,
  readRouteRowStatusLabel,
  resolveOpenTrackingRowRouteId,
} from '../tracking/trackingFacts';
import { formatTripRouteDurationLabel } from '../trips/tripDuration';
import { normTruckPlate } from '../trucks/plates';
import { readTruckNumber } from '../trucks/truckNumber';
import { newestFirst } from './routeMatching';
import { readOpenRouteGoReturnLabel } from './routeTypes';

/** A route as pickers offer it. */
export interface RoutePickOption {
  readonly id: string;
  readonly label: string;
  readonly subtitle: string;
  readonly isClosed: boolean;
  /** YYYY-MM-DD, or empty. */
  readonly day: string;
}

export interface RouteRanking {
  /** A truck's plate, or a part of it. */
  readonly query?: string;
  readonly includeClosed?: boolean;
  /** Stay whatever else is asked for. */
  readonly selectedIds?: ReadonlySet<string>;
}

/** Such as "📅 2026-01-05 → ?"; empty when neither day is known. */
export function formatRouteDays({ start, end }: DayRange): string {
  return start || end ? `📅 ${start || '?'} → ${end || '?'}` : '';
}

/** The routes of a truck, by its id or a part of its plate; of all trucks without one. */
export function buildExpenseRoutePickOptions(
  routes: readonly JsonRecord[],
  truckFilter: string,
): readonly RoutePickOption[] {
  const wanted = truckFilter.trim().toLowerCase();
  const ofTruck = routes.filter((route) =>
    [readTruckNumber(route).toLowerCase(), readOpenTrackingRowTruckKey(route)].some((text) => text.includes(wanted)),
  );
  return rankExpenseMultiRouteOptions(
    ofTruck.map(routeOption).filter((option) => option !== null),
    {
      includeClosed: true,
    },
  );
}

function routeOption(route: JsonRecord): RoutePickOption | null {
  const id = resolveOpenTrackingRowRouteId(route);
  if (!looksLikeUuid(id)) return null;
  const days = readRouteRowDateRange(route);
  const status = readRouteRowStatusLabel(route);
  const facts = [
    readOpenRouteGoReturnLabel(route),
    readRouteFromToCorridor(route),
    formatRouteDays(days),
    formatTripRouteDurationLabel(route, 'route'),
    status,
  ];
  return {
    id,
    label: readTruckNumber(route) || 'Truck —',
    subtitle: joinFilled(facts, ' · ') || `ID ${id.slice(0, 8)}…`,
    isClosed: /\bclosed\b/i.test(status),
    day: days.start || days.end,
  };
}

/** Open ones first, then the newest, then by plate. */
export function rankExpenseMultiRouteOptions(
  options: readonly RoutePickOption[],
  { query = '', includeClosed = false, selectedIds }: RouteRanking,
): readonly RoutePickOption[] {
  return options
    .filter(
      ({ id, label, isClosed }) =>
        selectedIds?.has(id) || ((includeClosed || !isClosed) && truckLabelMatchesQuery(label, query)),
    )
    .sort(
      (a, b) =>
        Number(a.isClosed) - Number(b.isClosed) || newestFirst(a.day, b.day) || compareLetters(a.label, b.label),
    );
}

/** The digits of a plate are enough, from three on. */
function truckLabelMatchesQuery(label: string, query: string): boolean {
  if (normTruckPlate(label).includes(normTruckPlate(query))) return true;
  const digits = query.replace(/\D/g, '');
  return digits.length >= 3 && label.replace(/\D/g, '').includes(digits);
}

/** The route that is proposed when somebody picks a truck: its newest open one. */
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
