import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { resolveRouteIdForTruckAndDate } from '@/finance/expenses/route/routeForDate';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import {
  compareNewestFirst,
  findBestRouteForTruck,
  findBestRouteForTruckInMonth,
  findBestTripForTruckInMonth,
  readTripStartDateYmd,
  routeRowMatchesTruckFilter,
  tripRowMatchesTruck,
  truckHasRouteOrTripInMonth,
} from '@/records/routes/routeMatching';
import type { TruckPickOption } from '@/records/routes/routePickOptions';
import {
  isOpenRouteRowForTrackingReport,
  readRouteRowDateRange,
  resolveOpenTrackingRowRouteId,
} from '@/records/tracking/trackingFacts';

/** One truck of a bill for several trucks. All have the same amount. */
export interface SupplierExpenseBatchLine {
  readonly lineId: string;
  readonly truck_filter_id: string;
  readonly truck_query: string;
  readonly expense_date: string;
  /** Why the line couldn't be posted. Empty if nothing is wrong. */
  readonly problem: string;
}

/** The records in which a line's date and route are looked up. */
export interface RoutesAndTrips {
  readonly routes: readonly JsonRecord[];
  readonly trips: readonly JsonRecord[];
}

const TRIP_ID = fieldList('id', 'trip_id');
const TRIP_OF_ROUTE = fieldList('trip_id', 'trip.id', 'route_trip.trip_id');

/** The server also gets this id, so that it books a line only once. */
export function newSupplierExpenseBatchLineId(): string {
  return `bl-${Date.now()}-${Math.random().toString(36).slice(2, 9)}`;
}

export function emptySupplierExpenseBatchLine(day = ''): SupplierExpenseBatchLine {
  return {
    lineId: newSupplierExpenseBatchLineId(),
    truck_filter_id: '',
    truck_query: '',
    expense_date: day.trim().slice(0, 10) || businessDay(),
    problem: '',
  };
}

/**
 * The day on which the truck started its trip in the month. Without a month, the start of its current or latest route.
 */
export function resolveExpenseDateForTruckSelection(
  { id, label }: ListChoice,
  month: string,
  { routes, trips }: RoutesAndTrips,
): string {
  if (isCompleteMonth(month)) {
    const route = findBestRouteForTruckInMonth(id, label, month, routes);
    if (route) return readRouteRowDateRange(route).start;
    const trip = findBestTripForTruckInMonth(id, label, month, trips);
    return trip ? readTripStartDateYmd(trip) : '';
  }
  const route = findBestRouteForTruck(id, label, routes);
  const [latest = ''] = trips
    .filter((trip) => tripRowMatchesTruck(trip, id, label))
    .map(readTripStartDateYmd)
    .sort(compareNewestFirst);
  return (route && readRouteRowDateRange(route).start) || latest;
}

/** The trucks that started a trip in the month. Without a complete month, all trucks. */
export function filterTrucksByTripMonth(
  trucks: readonly TruckPickOption[],
  month: string,
  { routes, trips }: RoutesAndTrips,
): readonly TruckPickOption[] {
  if (!isCompleteMonth(month)) return trucks;
  return trucks.filter(({ id, label }) => truckHasRouteOrTripInMonth(id, label, month, routes, trips));
}

export function buildBatchLinesFromMonthTrucks(
  trucks: readonly ListChoice[],
  month: string,
  ways: RoutesAndTrips,
): readonly SupplierExpenseBatchLine[] {
  return trucks.flatMap((truck) => {
    const day = resolveExpenseDateForTruckSelection(truck, month, ways);
    return day ? { ...emptySupplierExpenseBatchLine(day), truck_filter_id: truck.id, truck_query: truck.label } : [];
  });
}

/**
 * Moves the lines to their trucks' trips in another month. Unconfirmed lines stay, because they may already be booked.
 */
export function redateSupplierBatchLines(
  lines: readonly SupplierExpenseBatchLine[],
  month: string,
  ways: RoutesAndTrips,
  unanswered: ReadonlySet<string> = new Set(),
): readonly SupplierExpenseBatchLine[] {
  return lines.map((line) => {
    if (!line.truck_filter_id || unanswered.has(line.lineId)) return line;
    const day = resolveExpenseDateForTruckSelection(readBatchLineTruck(line), month, ways);
    return day && day !== line.expense_date ? { ...line, expense_date: day, problem: '' } : line;
  });
}

export function readBatchLineTruck({ truck_filter_id, truck_query }: SupplierExpenseBatchLine): ListChoice {
  return { id: truck_filter_id, label: truck_query };
}

export interface BatchLineRoute {
  readonly routeId: string;
  readonly route: JsonRecord;
}

/** The truck's route on that day, or else a route of its trip in that month. */
export function resolveRouteForBatchExpenseLine(
  { truck_filter_id: id, truck_query: label, expense_date: day }: SupplierExpenseBatchLine,
  { routes, trips }: RoutesAndTrips,
): BatchLineRoute | null {
  const onDay = resolveRouteIdForTruckAndDate(id, label, day, routes);
  if (onDay || !looksLikeIsoDate(day)) return onDay;
  const tripId = firstPresentText(findBestTripForTruckInMonth(id, label, day.slice(0, 7), trips), TRIP_ID);
  if (!tripId) return null;
  const isOpen = (route: JsonRecord) => Number(isOpenRouteRowForTrackingReport(route));
  const [route] = routes
    .filter((each) => firstPresentText(each, TRIP_OF_ROUTE) === tripId && routeRowMatchesTruckFilter(each, id, label))
    .sort(
      (a, b) =>
        isOpen(b) - isOpen(a) || compareNewestFirst(readRouteRowDateRange(a).start, readRouteRowDateRange(b).start),
    );
  const routeId = route ? resolveOpenTrackingRowRouteId(route) : '';
  return route && routeId ? { routeId, route } : null;
}

export function looksLikeIsoDate(text: string): boolean {
  return /^\d{4}-\d\d-\d\d$/.test(text);
}
