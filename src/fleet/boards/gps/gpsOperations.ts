import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { capitalize, codeToWords } from '@/core/text/codeToWords';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';

export interface GpsOpsTruck {
  readonly key: string;
  readonly plate: string;
  readonly lines: readonly string[];
}

export interface GpsOperationsReport {
  readonly notes: readonly string[];
  readonly pollError: string;
  /** Null if the server doesn't report its own health. */
  readonly health: { readonly lines: readonly string[]; readonly error: string; readonly isLimited: boolean } | null;
  readonly counts: readonly { readonly bucket: string; readonly label: string; readonly count: string }[];
  readonly trucks: readonly GpsOpsTruck[];
}

const BUCKETS = ['moving', 'stopped', 'border', 'loading', 'offloading', 'arrived', 'gps_offline', 'attention'];
const MISSING = 'Not recorded';
const UNKNOWN = 'Not available';

export function readGpsOperationsReport(reply: unknown): GpsOperationsReport {
  const report = record(reply);
  const poll = record(report.poll);
  const counts = record(report.counts);
  return {
    notes: [pollNote(poll, fieldText(report.speedUnit)), providerNote(record(report.providerHealth))],
    pollError: fieldText(poll.lastPollError),
    health: readHealth(report),
    counts: BUCKETS.map((bucket) => ({
      bucket,
      label: capitalize(codeToWords(bucket)).replace('Gps', 'GPS'),
      count: fieldText(counts[bucket]) || '0',
    })),
    trucks: readRecords(report.trucks).map((truck, index) => ({
      key: `${fieldText(truck.plate)} ${index}`,
      plate: fieldText(truck.plate),
      lines: truckLines(truck),
    })),
  };
}

function record(value: unknown): JsonRecord {
  return isJsonRecord(value) ? value : {};
}

function pollNote({ enabled }: JsonRecord, speedUnit: string): string {
  const unit = speedUnit && ` (${speedUnit})`;
  const state = enabled
    ? 'Positions update automatically'
    : "Positions don't update. Ask your administrator to turn this on";
  return `GPS events come from Navirec only. A stop is recorded after 15 minutes. Attention starts at 2 hours. GPS stale status starts at 30 minutes. GPS attention starts at 2 hours. Speed is stored and not used for alerts${unit}. ${state}.`;
}

function providerNote(provider: JsonRecord): string {
  const text = (name: string, missing: string) => fieldText(provider[name]) || missing;
  const moment = (name: string, missing: string) => {
    const at = parseTime(text(name, ''));
    return Number.isNaN(at) ? text(name, missing) : formatShortDateTime(at);
  };
  return [
    `Navirec: ${codeToWords(text('status', 'no update yet'))}.`,
    `Last update: ${moment('lastSuccessAt', 'none')}.`,
    `Last failed update: ${moment('lastFailureAt', 'none')}. Failures in a row: ${text('consecutiveFailures', '0')}.`,
    `Next update: ${moment('nextPollAt', 'within a minute')}.`,
    "Trucks don't count as offline just because Navirec is busy.",
  ].join(' ');
}

export function countText(value: unknown): string {
  return typeof value === 'number' && Number.isFinite(value) ? String(value) : UNKNOWN;
}

function readHealth({ systemHealth, liveHealth }: JsonRecord): GpsOperationsReport['health'] {
  if (!isJsonRecord(systemHealth) && !isJsonRecord(liveHealth)) return null;
  const system = record(systemHealth);
  const live = record(liveHealth);
  const [api, push] = [record(system.api), record(system.push)];
  const states: Readonly<Record<string, string>> = { ok: 'OK', attention: 'Needs attention' };
  const isLimited = !isJsonRecord(systemHealth);
  const state = isLimited ? 'Movement counts only' : (states[fieldText(system.status)] ?? UNKNOWN);
  const received = countText(system.received ?? live.vehiclesReceived);
  const matched = countText(system.matched ?? live.trucksMatched);
  const external = typeof system.external === 'number' ? ` · ${system.external} external tracking` : '';
  const devices = typeof push.registeredDevices === 'number' ? ` · ${push.registeredDevices} registered devices` : '';
  return {
    isLimited,
    error: fieldText(system.lastError),
    lines: [
      `Navirec: ${state}`,
      `${received} received · ${matched} matched · ${countText(system.unmatched)} unmatched${external}`,
      `Last sync: ${fieldText(system.lastSync) || MISSING}`,
      `Service: ${fieldText(api.status) || UNKNOWN} · Checked ${fieldText(api.checkedAt) || MISSING}`,
      `Push: ${fieldText(push.status) || UNKNOWN}${devices}`,
      ...readRecords(system.scheduledJobs).map(
        ({ name, lastRun, note, schedule }) =>
          `${fieldText(name)}: ${fieldText(lastRun) || fieldText(note) || MISSING} · ${fieldText(schedule)}`,
      ),
    ],
  };
}

export function gpsFreshness({ gpsTime, offline }: JsonRecord): string {
  if (!fieldText(gpsTime)) return `GPS data: ${MISSING}`;
  return offline ? 'GPS data: Stale' : 'GPS data: Current';
}

function truckLines(truck: JsonRecord): readonly string[] {
  const text = (name: string) => fieldText(truck[name]);
  const { latitude, longitude } = truck;
  const place = typeof latitude === 'number' && typeof longitude === 'number';
  const coordinates = place ? ` · ${latitude.toFixed(5)}, ${longitude.toFixed(5)}` : '';
  const known = [text('bucket'), text('insideFence'), text('customerName')].filter(Boolean).join(' · ');
  const time = text('gpsTime');
  return [
    known + (text('finalLocation') && ` → ${text('finalLocation')}`),
    `${truck.offline ? 'Offline' : text('bucket')} · ${time ? `Last GPS ${time}` : `Last GPS: ${MISSING}`} · ${gpsFreshness(truck)}`,
    `Last known location: ${text('insideFence') || MISSING}${coordinates}`,
  ];
}
