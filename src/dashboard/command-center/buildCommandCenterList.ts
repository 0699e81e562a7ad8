import {
  buildGpsTarget,
  buildTripTarget,
  type OpenTargetHandler,
  operationsOpenTarget,
} from '@/navigation/opening/openTargets';
import type { CommandCenterPayload, DocumentExpiryRow } from '@/records/command-center/payload';
import type { AlertCardContent } from './AlertCard';
import {
  daysFromYmd,
  daysLabel,
  durationLabel,
  joinWithDots,
  LOCATION_PENDING_LABEL,
  mapAction,
  overdueLabel,
  placeTitle,
  shown,
  storedSignalLabel,
} from './cardTexts';
import { documentDays, documentTarget } from './documentAlerts';
import { conditionLine } from './gpsDetailLines';

/** The lists that tiles of the command center open. */
export type CommandCenterListName = 'stops' | 'gps' | 'late' | 'documents' | 'reportDocuments';

export interface CommandCenterList {
  readonly title: string;
  readonly cards: readonly AlertCardContent[];
  readonly emptyText: string;
}

const NO_DOCUMENT = 'No document alert is open.';
const NO_TYPE = 'Document type was not stored';
const NO_EXPIRY = 'Expiry date was not stored';

export function buildCommandCenterList(
  name: CommandCenterListName,
  data: CommandCenterPayload,
  documents: readonly DocumentExpiryRow[],
  open: OpenTargetHandler,
  now = Date.now(),
): CommandCenterList {
  switch (name) {
    case 'stops':
      return {
        title: 'Long stops',
        emptyText: 'No truck is in a long stop.',
        cards: (data.longStops ?? []).map((row) => ({
          title: shown(row.plate),
          place: placeTitle(row),
          summary: joinWithDots([
            durationLabel(row.stoppedSince, now) || 'Stop duration was not stored',
            row.tripNumber || 'No trip number',
            row.customerName || 'No customer',
          ]),
          action: 'Open in GPS',
          onOpen: () => open(buildGpsTarget(row.plate)),
          onMap: mapAction(row),
        })),
      };
    case 'gps':
      return {
        title: 'GPS alerts',
        emptyText: 'No GPS alert is open.',
        cards: (data.offlineAttention ?? []).map((row) => ({
          title: shown(row.plate),
          place: placeTitle(row),
          summary: joinWithDots([shown(conditionLine(row)), storedSignalLabel(row.gpsTime)]),
          action: 'Open in GPS',
          onOpen: () => open(buildGpsTarget(row.plate)),
        })),
      };
    case 'late':
      return lateTrips(data, open, now);
    case 'documents':
      return {
        title: 'Documents',
        emptyText: NO_DOCUMENT,
        cards: documents.map((row) => ({
          title: shown(row.plate),
          place: row.documentName || NO_TYPE,
          summary: joinWithDots([row.expiredDate || NO_EXPIRY, daysLabel(documentDays(row))]),
          action: 'Open document',
          onOpen: () => open(documentTarget(row)),
        })),
      };
    case 'reportDocuments':
      return {
        title: 'Documents',
        emptyText: NO_DOCUMENT,
        cards: (data.smartAlerts ?? [])
          .filter(({ kind }) => kind === 'document')
          .map((alert) => ({
            title: shown(alert.plate),
            place: alert.title || NO_TYPE,
            summary: joinWithDots([
              alert.eventTime ? `Expiry ${alert.eventTime}` : NO_EXPIRY,
              daysFromYmd(alert.eventTime, now),
            ]),
            action: 'Open document',
            onOpen: () => open(operationsOpenTarget({ ...alert, kind: 'smartAlert', alertKind: 'document' })),
          })),
      };
  }
}

function lateTrips(
  { lateTrips = [], tripProgress = [] }: CommandCenterPayload,
  open: OpenTargetHandler,
  now: number,
): CommandCenterList {
  const places = new Map(tripProgress.map(({ tripId, placeName }) => [tripId, placeName]));
  return {
    title: 'Late trips',
    emptyText: 'No trip is overdue on its stored end date.',
    cards: lateTrips.map((row) => {
      const customer = row.routes?.[0] ? row.routes[0].customerName : row.customerName;
      const overdue =
        typeof row.overdueDays === 'number' ? `${row.overdueDays} days overdue` : overdueLabel(row.endDate, now);
      return {
        title: shown(row.plate),
        place: row.placeName || (row.tripId && places.get(row.tripId)) || LOCATION_PENDING_LABEL,
        summary: joinWithDots([
          customer || 'No customer',
          [row.origin, row.destination].filter(Boolean).join(' → ') || 'Route was not stored',
          overdue,
        ]),
        action: 'Open trip',
        onOpen: () => open(buildTripTarget(row.plate, row.tripId)),
      };
    }),
  };
}
