import { parseTime } from '@/core/time/parseTime';
import { openExternalUrl } from '@/platform/links';

import { formatDar, parseUtc } from '@/records/command-center/gpsClock';
import { durationText } from './presentedTruck';

const DATA_UNAVAILABLE = 'Data unavailable';
export const LOCATION_PENDING_LABEL = 'Location pending';
export const FIELD_NOT_INCLUDED_LABEL = 'Not included in this command center response';

const DAY_MS = 86_400_000;

export interface DetailLine {
  readonly label: string;
  readonly value: string;
}

export function shown(value: string | null | undefined): string {
  return value || DATA_UNAVAILABLE;
}

export function placeTitle(row: { readonly placeName?: string | null }): string {
  return row.placeName || LOCATION_PENDING_LABEL;
}

export function joinWithDots(parts: readonly (string | null | undefined | false)[]): string {
  return parts.filter(Boolean).join(' · ');
}

/** Time since `since`, such as "2 h 5 min". Empty if `since` is missing or in the future. */
export function durationLabel(since: string | undefined, nowMs: number): string {
  const start = parseUtc(since);
  if (start === null || start > nowMs) return '';
  return durationText(Math.floor((nowMs - start) / 60_000));
}

export function storedSignalLabel(time: string | undefined): string {
  if (!time) return 'Last signal time was not stored';
  const clock = formatDar(time);
  return clock ? `${clock} Tanzania` : `Stored signal ${time}`;
}

export function eventLabel(time: string | undefined): string {
  if (!time) return 'Event time was not stored';
  const clock = formatDar(time);
  return clock ? `${clock} Dar` : time;
}

export function routeLine(origin: string | undefined, destination: string | undefined, included: boolean): string {
  if (!included) return FIELD_NOT_INCLUDED_LABEL;
  return formatOriginToDestination(origin, destination) || 'No open trip';
}

/** Start and destination of a route; empty if both are missing. */
export function formatOriginToDestination(origin: string | undefined, destination: string | undefined): string {
  if (!origin && !destination) return '';
  return `${origin || 'Origin not stored'} → ${destination || 'Destination not stored'}`;
}

export function daysLabel(days: number | null): string {
  if (days === null || !Number.isFinite(days)) return DATA_UNAVAILABLE;
  if (days === 0) return 'Due today';
  const count = Math.abs(days);
  return `${count} ${count === 1 ? 'day' : 'days'} ${days < 0 ? 'overdue' : 'remaining'}`;
}

export function overdueLabel(endDate: string | undefined, nowMs = Date.now()): string {
  const end = parseTime(endDate ?? '');
  if (!Number.isFinite(end)) return 'Overdue days were not stored';
  const days = Math.floor((nowMs - end) / DAY_MS);
  return days > 0 ? `${days} days overdue` : 'The stored end date is not overdue';
}

export function daysFromYmd(date: string | undefined, nowMs = Date.now()): string {
  const end = parseTime(date ?? '');
  if (!Number.isFinite(end)) return 'Days remaining were not stored';
  // On the expiry date itself this is -0, which means "Due today".
  const days = Math.ceil((end - nowMs) / DAY_MS);
  if (days < 0) return `${-days} days overdue`;
  return days > 0 ? `${days} days remaining` : 'Due today';
}

export function priorityLabel(severity: string | undefined): string {
  if (severity === 'warning' || severity === 'medium') return 'Warning';
  return severity === 'information' ? 'Information' : 'Critical';
}

/** Opens the truck on a web map. Undefined if its coordinates aren't known. */
export function mapAction(row: { readonly gpsLatitude?: unknown; readonly gpsLongitude?: unknown }) {
  const { gpsLatitude, gpsLongitude } = row;
  if (typeof gpsLatitude !== 'number' || typeof gpsLongitude !== 'number') return undefined;
  return () => openMap(gpsLatitude, gpsLongitude);
}

export function openMap(latitude: number, longitude: number): void {
  const place = `?mlat=${latitude}&mlon=${longitude}#map=12/${latitude}/${longitude}`;
  openExternalUrl(`https://www.openstreetmap.org/${place}`).catch(() => {});
}
