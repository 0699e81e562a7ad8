import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldTexts, firstPresentText } from '@/core/json/recordFields';

/** These functions tell which rows are the same trip or route, and which expenses and invoices belong to it. */
const TRIP_ID = fieldList('id', 'trip_id', 'uuid', 'trip_uuid');
const TRIP_KEYS = fieldList('id', 'trip_id', 'uuid', 'trip_uuid', 'trip_code', 'trip_name', 'name');
const ROUTE_IDS = fieldList('id', 'route_id', 'trip_route_id', 'uuid');
const ROUTE_KEYS = fieldList(
  'id',
  'route_id',
  'uuid',
  'trip_route_id',
  'trip_id',
  'trip.id',
  'trip.trip_id',
  'trip.uuid',
  'trip_code',
  'trip_name',
);
const ROUTE_OF_MONEY = fieldList(
  'route_id',
  'routeId',
  'trip_route_id',
  'tripRouteId',
  'route.id',
  'route.route_id',
  'route.uuid',
);
const TRIP_OF_MONEY = fieldList(
  'trip_id',
  'tripId',
  'route.trip_id',
  'route.trip.id',
  'route.trip.trip_id',
  'trip.id',
  'trip.trip_id',
);
const TRIP_OF_ROUTE = fieldList('trip_id', 'trip.id');
const TRUCK_OF_TRIP = fieldList('truck_id', 'truck.id');
const PLATE = fieldList(
  'truck_registration_number',
  'registration_number',
  'truck.registration_number',
  'trip.truck.registration_number',
);
const MONEY_ID = fieldList('id', 'expense_id', 'uuid', 'expense_uuid');

function filledTexts(row: JsonRecord, fields: FieldList): readonly string[] {
  return [...new Set(fieldTexts(row, fields))].filter(Boolean);
}

const lowerCase = (text: string) => text.toLowerCase();

/** The id under which the screen stores everything about a trip. */
export function readTripStableId(trip: JsonRecord): string {
  return firstPresentText(trip, TRIP_ID);
}

export function tripRowMatchKeys(trip: JsonRecord): readonly string[] {
  return filledTexts(trip, TRIP_KEYS).map(lowerCase);
}

/** In the order in which we try them to find the trip of a route. */
export function routeRowMatchKeys(route: JsonRecord): readonly string[] {
  return filledTexts(route, ROUTE_KEYS).map(lowerCase);
}

export function routeIdsFromRouteRow(route: JsonRecord): readonly string[] {
  return filledTexts(route, ROUTE_IDS);
}

/** The id under which the screen stores everything about a route. */
export function routeRowId(route: JsonRecord): string {
  return firstPresentText(route, ROUTE_IDS);
}

/** The route ids of an expense or invoice. */
export function routeIdsFromExpenseRow(row: JsonRecord): readonly string[] {
  return filledTexts(row, ROUTE_OF_MONEY);
}

export function routeIdsFromExpenseTripRow(row: JsonRecord): readonly string[] {
  return filledTexts(row, TRIP_OF_MONEY);
}

export function expenseRowId(expense: JsonRecord): string {
  return firstPresentText(expense, MONEY_ID);
}

export function readRouteTripId(route: JsonRecord): string {
  return firstPresentText(route, TRIP_OF_ROUTE);
}

export function readTripTruckId(trip: JsonRecord): string {
  return firstPresentText(trip, TRUCK_OF_TRIP);
}

/** Empty if the row names no truck. */
export function readRowPlate(row: JsonRecord): string {
  return firstPresentText(row, PLATE);
}
