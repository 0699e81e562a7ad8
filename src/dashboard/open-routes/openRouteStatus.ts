/*
 * Decides from a raw route record whether the route is open and which type it counts as. The
 * status text is found first and sorted into a bucket, and the type is read only for open routes.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { trackingSummaryRecord } from '@/records/tracking/trackingSummary';

export const OPEN_ROUTE_TYPES = ['going', 'return', 'service'] as const;
export type OpenRouteType = (typeof OPEN_ROUTE_TYPES)[number];

/**
 * In order of preference. A blank field is skipped, so a status of " " with a trip status of
 * "open" counts as open.
 */
const STATUS = fieldList(
  'status',
  'route_status',
  'route.status',
  'trip.status',
  'trip.trip_status',
  'trip_status',
  'current_stage',
);

export function dashboardRouteRowStatusText(row: JsonRecord): string {
  return firstFilledText(row, STATUS);
}

/** Look for open statuses first, because "NOT_COMPLETED" also contains "completed". */
export function dashboardRouteOpenBucket(status: string): 'open' | 'closed' | 'other' {
  const text = status.toLowerCase();
  if (/not_complete|not_started|open|ongoing|progress/.test(text)) return 'open';
  return /closed|completed|done/.test(text) ? 'closed' : 'other';
}

export function dashboardRouteTypeLabel(row: JsonRecord): string {
  // Lower case here lets the exact comparison below accept "GOING".
  return (fieldText(row.route_type) || fieldText(trackingSummaryRecord(row)?.route_type)).toLowerCase();
}

/** Null if the route is closed, or if the home screen doesn't count its type. */
export function readOpenRouteType(row: JsonRecord): OpenRouteType | null {
  if (dashboardRouteOpenBucket(dashboardRouteRowStatusText(row)) !== 'open') return null;
  const label = dashboardRouteTypeLabel(row);
  // "Returning" is the one other spelling that is accepted. An unknown label gives null.
  return label === 'returning' ? 'return' : (OPEN_ROUTE_TYPES.find((type) => type === label) ?? null);
}
