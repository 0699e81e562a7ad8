/*
 * Turns the age of a vehicle's last update into the short texts and the marker colours that show
 * it. Each function sorts `lastUpdate` through `classifyGpsInstant` and picks its own wording for
 * the result, so they share the same limits. The provider's status only refines some cases, and
 * coordinates matter only for the marker.
 */
import { classifyGpsInstant, formatDurationSince, hasCoordinates } from './freshness';
import type { LiveVehicle } from './liveVehicle';

/** Texts and colours of one vehicle. Pass the same `nowMs` to all these functions, so that they agree. */
export type LiveMarkerTone = 'fresh' | 'stale' | 'unavailable';

export interface LiveMarkerColors {
  readonly border: string;
  readonly fill: string;
}

/**
 * The `Record` type demands an entry for each tone, so a new tone doesn't compile until it has
 * colours here.
 */
const MARKER_COLORS: Readonly<Record<LiveMarkerTone, LiveMarkerColors>> = {
  fresh: { border: '#16a34a', fill: '#22c55e' },
  stale: { border: '#ca8a04', fill: '#eab308' },
  unavailable: { border: '#64748b', fill: '#94a3b8' },
};

const UNTRUSTED = 'Untrusted';
const NO_TIME = 'Time not recorded';
/**
 * Both compared with the vehicle's location label and shown as the text, so a new wording here
 * would also change which labels are recognised.
 */
const TRACKING_UNAVAILABLE = 'Tracking unavailable';

const STATUS_TEXTS: ReadonlyMap<string, string> = new Map([
  ['online', 'Recent signal'],
  ['offline', 'No recent signal'],
  ['no_location', 'Not on map'],
]);

/**
 * A status without a text of its own comes back unchanged.
 */
export function friendlyLiveStatus(status: string): string {
  return STATUS_TEXTS.get(status) ?? status;
}

/** The text after a live location, such as "Online". The age of the position decides, not the provider's status. */
export function formatWialonOnlineOfflineSuffix(vehicle: LiveVehicle, nowMs = Date.now()): string {
  // Comes before the age, so this label wins even over a fresh update.
  if (vehicle.locationLabel === TRACKING_UNAVAILABLE) return TRACKING_UNAVAILABLE;
  switch (classifyGpsInstant(vehicle.lastUpdate, nowMs)) {
    case 'fresh':
      return 'Online';
    case 'missing':
      return 'No live position';
    case 'stale':
      return `Offline · ${formatDurationSince(vehicle.lastUpdate, nowMs)} ago`;
    // Takes both "future" and "invalid": a time that can't be right gets no age.
    default:
      return UNTRUSTED;
  }
}

export function liveGpsPhrase(vehicle: LiveVehicle, nowMs: number): string {
  switch (classifyGpsInstant(vehicle.lastUpdate, nowMs)) {
    case 'fresh':
    case 'stale':
      return `${formatDurationSince(vehicle.lastUpdate, nowMs)} ago`;
    case 'missing':
      return NO_TIME;
    default:
      return UNTRUSTED;
  }
}

export function liveFleetSignalLabel(vehicle: LiveVehicle, nowMs: number): string {
  switch (classifyGpsInstant(vehicle.lastUpdate, nowMs)) {
    case 'fresh':
      // A fresh position outweighs the status "offline", which also reads "Recent signal" here.
      // Only "no_location" keeps its own text.
      return friendlyLiveStatus(vehicle.status === 'no_location' ? 'no_location' : 'online');
    case 'stale':
      return friendlyLiveStatus('offline');
    case 'missing':
      return NO_TIME;
    default:
      return UNTRUSTED;
  }
}

export function liveFleetListStatusDetail(vehicle: LiveVehicle, nowMs: number): string {
  switch (classifyGpsInstant(vehicle.lastUpdate, nowMs)) {
    case 'fresh':
      return `Position updated ${formatDurationSince(vehicle.lastUpdate, nowMs)} ago`;
    case 'stale':
      return `Last seen: ${formatDurationSince(vehicle.lastUpdate, nowMs)} ago`;
    case 'missing':
      return vehicle.status === 'no_location' ? 'This truck has no position on the map yet' : NO_TIME;
    default:
      return UNTRUSTED;
  }
}

export function liveMarkerTone(vehicle: LiveVehicle, nowMs: number): LiveMarkerTone {
  const age = classifyGpsInstant(vehicle.lastUpdate, nowMs);
  // Stale is settled before the coordinates are looked at, so an old fix without a place stays
  // "stale", while a fresh one without a place is "unavailable".
  if (age === 'stale') return 'stale';
  return age === 'fresh' && hasCoordinates(vehicle) ? 'fresh' : 'unavailable';
}

export function liveMarkerColors(vehicle: LiveVehicle, nowMs: number): LiveMarkerColors {
  return MARKER_COLORS[liveMarkerTone(vehicle, nowMs)];
}
