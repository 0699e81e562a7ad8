import { buildGpsTarget, buildTripTarget, type OperationsOpenTarget } from '@/navigation/opening/openTargets';
import { formatDarClock, parseGpsMs } from '@/records/command-center/gpsClock';
import type { CommandCenterPayload, GpsSignalRow, SectionStatus } from '@/records/command-center/payload';

export interface InsightCard {
  readonly title: string;
  readonly details: readonly (readonly [label: string, value: string | undefined])[];
  /** What a press on the card opens, if anything. */
  readonly target?: OperationsOpenTarget;
}

export interface InsightBlock {
  readonly title: string;
  readonly status: SectionStatus;
  readonly note: string | undefined;
  readonly cards: readonly InsightCard[];
  readonly emptyText: string;
}

const NO_TRIP_NUMBER = 'Trip number was not stored';
const KINDS: Readonly<Record<string, string>> = {
  confirmed: 'Confirmed operational event',
  gps_observation: 'GPS observation',
  inferred_proximity: 'Inferred GPS proximity',
};
const GROUPS: Readonly<Record<string, string>> = { thirty: '30 minutes', oneTwenty: '120 minutes' };

/** The server's further analyses, in their order on screen. */
export function buildInsightBlocks(data: CommandCenterPayload, now: number): readonly InsightBlock[] {
  return [
    {
      title: 'Trip timeline',
      status: data.tripTimelineStatus,
      note: data.tripTimelineNote,
      emptyText: 'No stored milestone was returned.',
      cards: (data.tripTimelines ?? []).map((row) => ({
        title: titleOf(row.plate, row.title || 'Event'),
        details: [
          ['Kind', KINDS[row.kind ?? ''] ?? 'Kind was not stored'],
          ['When', row.atLabel ? `${row.atLabel} Dar` : 'Time was not stored'],
          ['Trip', row.tripNumber || NO_TRIP_NUMBER],
          ['Detail', row.detail],
        ],
        target: targetOf(row),
      })),
    },
    {
      title: 'GPS signal monitoring',
      status: data.gpsSignalStatus,
      note: data.gpsSignalNote,
      emptyText: 'No truck is past the 30-minute window.',
      cards: (data.gpsSignals ?? []).map((row) => ({
        title: titleOf(row.plate, GROUPS[row.group ?? ''] ?? 'Longer'),
        details: [
          ['Last signal', signalWhen(row)],
          ['Silent', silentLabel(row, now)],
          ['Place', row.placeName || 'Location pending'],
          ['Trip', row.tripNumber || 'No open trip was stored'],
          ['Customer', row.customerName || 'Customer was not included'],
          ['Note', row.note],
        ],
        target: buildGpsTarget(row.plate),
      })),
    },
    {
      title: 'Cargo delivery follow-up',
      status: data.deliveryFollowUpStatus,
      note: data.deliveryFollowUpNote,
      emptyText: 'No missing delivery document was returned.',
      cards: (data.deliveryFollowUp ?? []).map((row) => ({
        title: titleOf(row.plate, row.customerName || 'Customer was not stored'),
        details: [
          ['Trip', row.tripNumber || NO_TRIP_NUMBER],
          ['Missing', row.missing || 'Requirement was not stored'],
          ['Note', row.note],
        ],
        target: targetOf(row),
      })),
    },
    {
      title: 'Truck maintenance',
      status: data.maintenanceStatus,
      note: data.maintenanceNote,
      emptyText: 'No odometer reading was returned.',
      cards: (data.maintenance ?? []).map((row) => ({
        title: formatPlateOrPlaceholder(row.plate),
        details: [
          ['Odometer', withUnit(row.odometerKm, 'km', 'Not stored')],
          ['Reading date', row.readingDate || 'Date was not stored'],
          ['Detail', row.detail],
        ],
      })),
    },
    {
      title: 'Fuel usage review',
      status: data.fuelReviewStatus,
      note: data.fuelReviewNote,
      emptyText: 'No fuel volume was stored.',
      cards: (data.fuelReview ?? []).map((row) => ({
        title: titleOf(row.plate, withUnit(row.litres, 'L', 'Volume not stored')),
        details: [
          ['Trip', row.tripNumber || NO_TRIP_NUMBER],
          ['Date', row.expenseDate || 'Date was not stored'],
          ['Discrepancy', row.discrepancy || 'No documented discrepancy'],
          ['Efficiency', withUnit(row.efficiencyKmPerLitre, 'km/L', 'Not calculated')],
          ['Note', row.note],
        ],
        target: targetOf(row),
      })),
    },
    {
      title: 'Driver follow-up',
      status: data.driverFollowUpStatus,
      note: data.driverFollowUpNote,
      emptyText: 'No follow-up was returned.',
      cards: (data.driverFollowUp ?? []).map((row) => ({
        title: titleOf(row.plate, row.tripNumber || 'No trip number'),
        details: [
          ['Reasons', row.reasons?.join(', ') || 'Reason was not stored'],
          ['Driver', row.driverName || 'Driver name was not included'],
          ['Phone', row.driverPhone || 'No verified phone was included'],
        ],
        target: targetOf(row),
      })),
    },
  ];
}

export function formatPlateOrPlaceholder(plate: string | undefined): string {
  return plate || 'Plate was not stored';
}

function titleOf(plate: string | undefined, words: string): string {
  return `${formatPlateOrPlaceholder(plate)} · ${words}`;
}

function targetOf({ plate, tripId }: { readonly plate?: string; readonly tripId?: string }) {
  return tripId ? buildTripTarget(plate, tripId) : undefined;
}

function withUnit(value: number | null | undefined, unit: string, missing: string): string {
  return typeof value === 'number' ? `${value} ${unit}` : missing;
}

function signalWhen({ lastSignal, lastSignalLabel }: GpsSignalRow): string {
  const clock = lastSignalLabel || formatDarClock(lastSignal);
  if (clock) return `${clock} Dar`;
  return lastSignal ? 'Stored signal time could not be formatted' : 'Last signal time was not stored';
}

function silentLabel({ minutesSilent, lastSignal }: GpsSignalRow, now: number): string {
  if (typeof minutesSilent === 'number') return `${minutesSilent} min`;
  const at = parseGpsMs(lastSignal);
  if (at !== null) return `${Math.max(0, Math.floor((now - at) / 60_000))} min`;
  return lastSignal ? 'Stored time could not be measured' : 'Not measured';
}
