import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

/** The route and the trip that a cost belongs to. Null if unknown. */
export interface ExpenseTripRouteLink {
  readonly routeId: string | null;
  readonly tripId: string | null;
  readonly tripStatus: string | null;
}

const ROUTE_ID = fieldList('route_id', 'route.id');
const TRIP_ID = fieldList('trip_id', 'route.trip.id');
const TRIP_STATUS = fieldList('trip_status', 'trip_status_name', 'route.trip.trip_status', 'route.trip.status');

export function readExpenseTripRouteLink(expense: JsonRecord): ExpenseTripRouteLink {
  return {
    routeId: firstFilledText(expense, ROUTE_ID) || null,
    tripId: firstFilledText(expense, TRIP_ID) || null,
    tripStatus: firstFilledText(expense, TRIP_STATUS) || null,
  };
}
