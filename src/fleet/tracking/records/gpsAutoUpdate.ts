/*
 * Reads what a route's row says about automatic updates by GPS, and turns its timeline of stages
 * into texts for the screen. The status and the timeline are read independently from the same row.
 * Values that are missing or can't be understood come out as "unavailable" or a dash, so that a
 * gap in the data doesn't look like a fact.
 */
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

/**
 * Whether the server updates the stages of a route by GPS. "unavailable" means that we don't know, which isn't the same
 * as "off".
 */
export type GpsAutoUpdateStatus = 'on' | 'off' | 'locked' | 'unavailable';

const LABELS: Readonly<Record<GpsAutoUpdateStatus, string>> = {
  on: 'ON',
  off: 'OFF',
  locked: 'Locked',
  unavailable: 'Unavailable',
};

/**
 * A status that the server names outright wins, in small or capital letters. Otherwise it's worked
 * out from the two flags, and the order of the checks matters.
 */
export function readGpsAutoUpdateStatus(row: JsonRecord): GpsAutoUpdateStatus {
  const named = fieldText(row.gps_auto_status).toLowerCase();
  if (isStatus(named)) return named;
  // This comes before the lock: `gps_auto_locked` alone, without `gps_auto_update`, still gives
  // "unavailable".
  if (row.gps_auto_update === undefined || row.gps_auto_update === null) return 'unavailable';
  // A locked route may have its updates switched on as well, so the lock is checked before "on".
  if (isYes(row.gps_auto_locked)) return 'locked';
  if (isYes(row.gps_auto_update)) return 'on';
  // Only an explicit false or 0 means "off". Any other value, such as "maybe", gives
  // "unavailable".
  return row.gps_auto_update === false || fieldText(row.gps_auto_update) === '0' ? 'off' : 'unavailable';
}

export function gpsAutoStatusLabel(status: GpsAutoUpdateStatus): string {
  return LABELS[status];
}

function isStatus(text: string): text is GpsAutoUpdateStatus {
  return text in LABELS;
}

function isYes(value: unknown): boolean {
  return value === true || fieldText(value) === '1';
}

/** One event in the timeline of a route, as texts for the screen. */
export interface RouteStageEvent {
  readonly stage: string;
  readonly place: string;
  readonly arrival: string;
  readonly departure: string;
  readonly duration: string;
  readonly source: string;
}

const UNKNOWN = '—';
const SOURCES: ReadonlyMap<string, string> = new Map([
  ['GPS_AUTO', 'GPS automatic'],
  ['STAFF_CONFIRMED', 'Staff confirmed'],
  ['STAFF_MANUAL', 'Manual'],
]);
const CONFIRMED_BY_STAFF = ['Offloading', 'customs_cleared', 'loaded', 'payment', 'trip_closure'];

export function readStageTimeline(row: JsonRecord): readonly RouteStageEvent[] {
  return readRecords(row.stage_timeline).map((event) => {
    // A source without a label is shown as the server sent it, but in capital letters.
    const source = fieldText(event.source).toUpperCase();
    const unverified = durationOf(event.duration_unverified_ms);
    return {
      stage: `${fieldText(event.stage) || UNKNOWN}${event.needs_confirmation ? ' *' : ''}`,
      place: fieldText(event.side) || fieldText(event.place) || UNKNOWN,
      arrival: fieldText(event.arrival) || UNKNOWN,
      departure: fieldText(event.departure) || UNKNOWN,
      duration: `${durationOf(event.duration_confirmed_ms)}${unverified === UNKNOWN ? '' : ` (+${unverified} unverified)`}`,
      source: SOURCES.get(source) ?? (source || UNKNOWN),
    };
  });
}

/** The stages that only staff can confirm, because GPS can't. */
export function readStaffConfirmedStages(row: JsonRecord): readonly string[] {
  // The fixed list stands in only if the server sends no array. An empty array is kept and means
  // no stages.
  return Array.isArray(row.confirmation_only) ? row.confirmation_only.map(fieldText) : CONFIRMED_BY_STAFF;
}

/** For example "1h 33m" for 5,580,000. */
function durationOf(ms: unknown): string {
  // Zero counts as unknown, and so does a number sent as text.
  if (typeof ms !== 'number' || !Number.isFinite(ms) || ms <= 0) return UNKNOWN;
  // Rounding to whole minutes comes before the split into hours, so the rest never reaches 60:
  // 3,599,000 ms round to 60 minutes and give "1h", not "59 min". 5,580,000 ms are 93 minutes,
  // thus "1h 33m".
  const minutes = Math.round(ms / 60_000);
  if (minutes < 60) return `${minutes} min`;
  const rest = minutes % 60;
  return `${Math.floor(minutes / 60)}h${rest > 0 ? ` ${rest}m` : ''}`;
}
