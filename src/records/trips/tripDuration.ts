import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { parseDateAlone, parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';

const FIELDS = {
  trip: {
    status: fieldList('status', 'trip_status', 'trip.status', 'trip.trip_status'),
    start: fieldList('start_date', 'trip_date', 'date', 'created_at', 'trip.start_date'),
    end: fieldList('end_date', 'completed_at', 'closed_at', 'trip.end_date'),
  },
  route: {
    status: fieldList('status', 'route_status', 'route.status', 'trip_status'),
    start: fieldList('start_date', 'route_start_date', 'route.start_date', 'tracking_date', 'trip.start_date'),
    end: fieldList('end_date', 'route_end_date', 'route.end_date'),
  },
};
const DAY_MS = 24 * 60 * 60 * 1000;

export interface TripRouteDuration {
  /** The first and the last day both count. */
  readonly days: number;
  readonly ongoing: boolean;
}

/** Only for durations: elsewhere, other words also mean "closed". */
export function isClosedTripRouteStatus(status: string): boolean {
  return /closed|failed|ended|cancel/i.test(status);
}

/** Null if we don't know the start. An open trip or route is counted up to today. */
export function computeTripRouteDurationDays(
  row: JsonRecord,
  kind: keyof typeof FIELDS,
  now = new Date(),
): TripRouteDuration | null {
  const fields = FIELDS[kind];
  const start = dayOf(firstPresentText(row, fields.start));
  if (!start) return null;
  const ongoing = !isClosedTripRouteStatus(firstPresentText(row, fields.status));
  const end = (!ongoing && dayOf(firstPresentText(row, fields.end))) || businessDay(now);
  const days = Math.floor((parseTime(end) - parseTime(start)) / DAY_MS) + 1;
  return { days: Math.max(1, days || 1), ongoing };
}

function dayOf(date: string): string {
  const day = readIsoDay(date) || parseDateAlone(date);
  const time = parseTime(date);
  return day || Number.isNaN(time) ? day : businessDay(time);
}

/** Such as "12 days", or "1 day (open)". */
export function formatTripRouteDurationLabel(row: JsonRecord, kind: keyof typeof FIELDS, now?: Date): string {
  const duration = computeTripRouteDurationDays(row, kind, now);
  if (!duration) return '';
  const { days, ongoing } = duration;
  return `${days} ${days === 1 ? 'day' : 'days'}${ongoing ? ' (open)' : ''}`;
}

export function formatTripDurationSuffix(trip: JsonRecord, now?: Date): string {
  return suffix(formatTripRouteDurationLabel(trip, 'trip', now));
}

export function formatRouteDurationSuffix(route: JsonRecord, now?: Date): string {
  return suffix(formatTripRouteDurationLabel(route, 'route', now));
}

function suffix(label: string): string {
  return label && ` · ${label}`;
}
