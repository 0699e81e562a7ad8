import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { parseTime } from '@/core/time/parseTime';
import { darDateTime } from '@/records/rowDates';

import type { CapturedLocation } from '../device-location/capturedLocation';

/** A pin that is older than this doesn't show where the truck is now. */
const FRESH_MS = 180_000;

export function isLocationStale({ newAt }: CapturedLocation): boolean {
  return Date.now() - newAt > FRESH_MS;
}

/** Who will receive a pin, and the name of its place. */
export interface LocationSharePreview {
  readonly placeName: string;
  readonly recipients: string;
}

export function readLocationSharePreview(reply: unknown): LocationSharePreview {
  const preview = isJsonRecord(reply) ? reply : {};
  return { placeName: fieldText(preview.placeName), recipients: fieldText(preview.recipients) };
}

/** A pin that the office has received. */
export interface LocationShare {
  readonly id: string;
  readonly title: string;
  readonly mapUrl: string;
  readonly capturedAt: string;
}

export function readLocationShare(row: JsonRecord): LocationShare {
  return {
    id: fieldText(row.id),
    title: fieldText(row.label) || fieldText(row.placeName) || 'Location shared',
    mapUrl: fieldText(row.mapUrl),
    capturedAt: fieldText(row.capturedAt),
  };
}

/** Whether the office's pin is the one measured at this time. Servers may drop fractions of a second. */
export function isShareCapturedAt({ capturedAt }: LocationShare, measuredAt: string): boolean {
  return Math.abs(parseTime(capturedAt) - parseTime(measuredAt)) < 1000;
}

type Source = CapturedLocation['source'];

const SOURCE_NAMES: Readonly<Record<Source, TextPair>> = {
  gps: ['Mahali ulipo', 'Your location'],
  map: ['Mahali ulipochagua kwenye ramani', 'Selected on map'],
  manual: ['Mahali ulipoandika', 'Saved location'],
};
const KINDS: Readonly<Record<Source, TextPair>> = {
  gps: ['GPS', 'GPS'],
  map: ['Ramani', 'Map pin'],
  manual: ['Namba', 'Advanced'],
};

export function formatLocationName(
  { source }: CapturedLocation,
  placeName: string,
  landmark: string,
  t: DriverText,
): string {
  return placeName || landmark.trim() || t(...SOURCE_NAMES[source]);
}

export function formatLocationSource({ source, lastKnown, capturedAt }: CapturedLocation, t: DriverText): string {
  const kind = source === 'gps' && lastKnown ? t('GPS ya mwisho', 'Last known GPS') : t(...KINDS[source]);
  return `${kind} · ${darDateTime(capturedAt)}`;
}
