import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, fieldTexts, firstFilledText, firstPresentText } from '@/core/json/recordFields';
import { dedupeRows } from '@/core/server-calls/listCalls';

import { readRowPlate } from '../records/recordIdentity';

const TYPE = fieldList('route_type', 'trip_type', 'type');
const ROUTE_FACTS = [
  fieldList('route_name', 'trip_route_name', 'route_code'),
  fieldList('customer_name', 'customer_id'),
  fieldList('invoice_id', 'invoice_number'),
];
const TRACKING_FACTS = fieldList('current_stage', 'stage', 'tracking_date');
const PLACES = ['data', 'items', 'results', 'rows', 'routes', 'trip_routes', 'tracking', 'route', 'trip'];
const DEEPEST = 4;
const SIGNATURE = fieldList('id', 'route_id', 'trip_route_id', 'uuid', 'route_name', 'trip_route_name');

/**
 * Lists of routes also contain posted positions of trips. These rows have a position or a stage, but no type, customer
 * or invoice.
 */
export function isLikelyTrackingOnlyRow(row: JsonRecord): boolean {
  const isRoute =
    /going|return|service|^go$/i.test(firstPresentText(row, TYPE)) ||
    ROUTE_FACTS.some((fields) => firstPresentText(row, fields) !== '');
  if (isRoute) return false;
  return firstFilledText(row, TRACKING_FACTS) !== '' || Boolean(row.current_position ?? row.currentPosition);
}

const routeSignature = memoizeByObject((row: JsonRecord) =>
  [...fieldTexts(row, SIGNATURE), readRowPlate(row)].filter(Boolean).join('|').toLowerCase(),
);

/** Keeps the first row of each route. */
export function dedupeRoutes(rows: readonly JsonRecord[]): readonly JsonRecord[] {
  return dedupeRows(rows, routeSignature);
}

export function filterCountableTripRoutes(rows: readonly JsonRecord[]): readonly JsonRecord[] {
  return dedupeRoutes(rows.filter((row) => !isLikelyTrackingOnlyRow(row)));
}

/** Collects the records of all lists in a reply, whatever its shape. Any of them may be a route. */
export function collectNestedRouteRows(answer: unknown): readonly JsonRecord[] {
  const rows: JsonRecord[] = [];
  const seen = new Set<unknown>();
  const visit = (value: unknown, depth: number) => {
    if (depth > DEEPEST || seen.has(value)) return;
    seen.add(value);
    if (Array.isArray(value)) {
      rows.push(...readRecords(value));
      for (const entry of value) visit(entry, depth + 1);
    } else if (isJsonRecord(value)) {
      for (const place of PLACES) visit(value[place], depth + 1);
    }
  };
  visit(answer, 0);
  return rows;
}
