import { formatDar, parseGpsMs } from '@/records/command-center/gpsClock';
import type { GpsAttentionRow } from '@/records/command-center/payload';
import { classifyGpsInstant } from '@/records/gps/freshness';
import { type DetailLine, durationLabel, FIELD_NOT_INCLUDED_LABEL, formatOriginToDestination } from './cardTexts';

/** True if the server sent GPS data, even if the time in it is empty. */
export function hasGpsDetail(row: GpsAttentionRow): boolean {
  return row.gpsTime !== undefined;
}

export function conditionLine({ longStop, offline, offlineAttention }: GpsAttentionRow): string {
  if (longStop) return offline ? 'Long stop, and the GPS device is offline' : 'Long stop. GPS is still reporting';
  return offline || offlineAttention ? 'GPS offline. This is not a confirmed stop' : '';
}

export function followUp({ longStop, offline, offlineAttention }: GpsAttentionRow): string {
  if (longStop) {
    return offline || offlineAttention
      ? 'Open GPS Operations and confirm the stop and the last GPS update.'
      : 'Open GPS Operations and confirm why the truck is still stopped.';
  }
  if (offline) return 'Open GPS Operations and check why the GPS is offline.';
  return offlineAttention ? 'Open GPS Operations and check the last GPS update.' : '';
}

export function movementLine(row: GpsAttentionRow, nowMs = Date.now()): string {
  if (!hasGpsDetail(row)) return FIELD_NOT_INCLUDED_LABEL;
  if (classifyGpsInstant(parseGpsMs(row.gpsTime), nowMs) !== 'fresh') {
    return `Movement unknown.${row.gpsTime ? ` Last known location ${row.gpsTime}.` : ''}`;
  }
  return row.stopped ? 'Stopped' : 'Moving';
}

/** The card details of a truck that has stopped too long or has a GPS problem. */
export function gpsDetailLines(row: GpsAttentionRow, nowMs: number, isStop: boolean): readonly DetailLine[] {
  if (!hasGpsDetail(row)) return [{ label: 'Details', value: FIELD_NOT_INCLUDED_LABEL }];
  const { tripNumber, routeStatus, origin, destination, customerName, gpsLatitude, gpsLongitude } = row;
  const clock = (time: string | undefined) => {
    const known = formatDar(time);
    return known && `${known} Tanzania`;
  };
  const trip = [
    ['Trip', tripNumber],
    ['Status', routeStatus],
    ['Route', formatOriginToDestination(origin, destination)],
    ['Customer', customerName],
  ] as const;
  const hasTrip = trip.some(([, value]) => value);
  const hasPlace = typeof gpsLatitude === 'number' && typeof gpsLongitude === 'number';
  const lines: readonly (readonly [label: string, value: string | false | undefined])[] = [
    ['Stop started', isStop && (clock(row.stoppedSince) || 'Stop start time was not stored')],
    ['Stopped for', isStop && (durationLabel(row.stoppedSince, nowMs) || 'Stop clock was not stored')],
    ['Last GPS update', clock(row.gpsTime)],
    ['Movement', typeof row.stopped === 'boolean' && movementLine(row, nowMs)],
    ['Problem', !isStop && conditionLine(row)],
    ['Follow-up', !isStop && followUp(row)],
    ...trip,
    ['Trip', !hasTrip && isStop && 'No open trip'],
    ['Coordinates', hasPlace && `${gpsLatitude}, ${gpsLongitude}`],
  ];
  return lines.flatMap(([label, value]) => (value ? { label, value } : []));
}
