import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { parseTime } from '@/core/time/parseTime';
import { normalizeGoReturnRouteType } from '@/records/invoices/route-invoices/routeInvoiceIndex';

import { readRowPlate } from './recordIdentity';

const TRIP_NAME = fieldList('trip_number', 'trip_name', 'trip_code', 'name');
const TRIP_DAY = fieldList('trip_date', 'date', 'start_date', 'created_at');
const ROUTE_NAME = fieldList('route_name', 'trip_route_name', 'route_code', 'name');
const ROUTE_TYPE = fieldList('route_type', 'trip_type');
const MOMENT = fieldList('created_at', 'updated_at', 'start_date', 'date');
const AMOUNT = fieldList('total_amount', 'amount');
const DIRECTIONS = ['going', 'return', 'other'];

export function rowTruckPlate(row: JsonRecord): string {
  return readRowPlate(row) || '-';
}

/** For example "1041", or "Trip - T 123 ABC (2026-03-05)" if the trip has no readable name. */
export function tripDisplayName(trip: JsonRecord): string {
  const name = firstPresentText(trip, TRIP_NAME);
  if (name && !looksLikeUuid(name)) return name;
  const plate = readRowPlate(trip).replace(/^-$/, '');
  const day = firstPresentText(trip, TRIP_DAY).slice(0, 10);
  if (!plate) return day ? `Trip - ${day}` : 'Trip';
  return day ? `Trip - ${plate} (${day})` : `Trip - ${plate}`;
}

export function routeDisplayName(route: JsonRecord): string {
  const name = firstPresentText(route, ROUTE_NAME);
  if (name) return name;
  const plate = rowTruckPlate(route);
  if (plate !== '-') return `Route - ${plate}`;
  const type = firstPresentText(route, ROUTE_TYPE);
  return type ? `Route (${type})` : 'Route';
}

/** For example "TZS 1,250,000". Text that isn't an amount counts as 0. */
export function formatTzs(value: unknown): string {
  return formatMoney(amountOrZero(value));
}

/** False for an invoice if we only know its number. */
export function hasRowAmount(row: JsonRecord): boolean {
  return firstPresentText(row, AMOUNT) !== '';
}

/** The total of an expense or invoice; 0 if it has none. */
export function rowAmount(row: JsonRecord): number {
  return amountOrZero(firstPresentText(row, AMOUNT));
}

export function sumRowAmounts(rows: readonly JsonRecord[]): number {
  return rows.reduce((sum, row) => sum + rowAmount(row), 0);
}

export function rowTimestamp(row: JsonRecord): number {
  return parseTime(firstPresentText(row, MOMENT)) || 0;
}

export const sortNewestFirst = memoizeByObject((rows: readonly JsonRecord[]): readonly JsonRecord[] =>
  rows
    .map((row) => ({ row, time: rowTimestamp(row) }))
    .sort((a, b) => b.time - a.time)
    .map(({ row }) => row),
);

/** Going routes come first, then return routes, then all others. In each group, the newest comes first. */
export function sortRoutesByDirection(routes: readonly JsonRecord[]): readonly JsonRecord[] {
  const newest = sortNewestFirst(routes);
  return DIRECTIONS.flatMap((direction) => newest.filter((row) => normalizeGoReturnRouteType(row) === direction));
}
