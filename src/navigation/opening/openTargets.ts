import type { ModuleId } from '@/core/navigation/moduleIds';

import type { ModulesRouteParams, TruckDocumentFilter } from '../workspace/moduleTab';

/** The module that a row opens, with its search and filters. */
export interface OperationsOpenTarget extends ModulesRouteParams {
  readonly openModuleId: ModuleId;
}

export type OpenTargetHandler = (target: OperationsOpenTarget) => void;

interface RowWithPlate {
  readonly plate?: string | null;
  readonly tripId?: string | null;
  readonly documentId?: string | null;
}

interface CommandCenterRow extends RowWithPlate {
  readonly kind: 'longStop' | 'offline' | 'lateTrip' | 'truckDocument' | 'trailerDocument';
  /** Status of the document, such as "expired". */
  readonly status?: string;
  readonly documentFilter?: TruckDocumentFilter;
}

interface OperationsRow extends RowWithPlate {
  readonly kind: 'availableTruck' | 'trip' | 'smartAlert';
  /** Only for smart alerts. */
  readonly alertKind?: string;
  readonly assetKind?: string | null;
}

const AT_GPS = ['long_stop', 'gps_offline', 'border'];

export function commandCenterOpenTarget(row: CommandCenterRow): OperationsOpenTarget {
  const openSearchQuery = row.plate?.trim() ?? '';
  if (row.kind === 'longStop' || row.kind === 'offline') return { openModuleId: 'gps-ops', openSearchQuery };
  if (row.kind === 'lateTrip') {
    return { openModuleId: 'trips', openSearchQuery, openItemId: row.tripId?.trim() ?? '' };
  }
  const documentId = row.documentId?.trim();
  const isExpired = row.status?.trim().toLowerCase() === 'expired';
  return {
    openModuleId: row.kind === 'trailerDocument' ? 'trailer-documents' : 'truck-documents',
    openSearchQuery,
    ...(documentId && { openItemId: documentId }),
    openTruckDocumentFilter: row.documentFilter ?? (isExpired ? 'expired' : 'expiring'),
  };
}

export function operationsOpenTarget(row: OperationsRow): OperationsOpenTarget {
  const { kind, alertKind = '', plate, tripId, documentId, assetKind } = row;
  if (kind === 'availableTruck' || AT_GPS.includes(alertKind)) return buildGpsTarget(plate);
  if (kind === 'trip' || alertKind === 'overdue_trip') return buildTripTarget(plate, tripId);
  const documentKind = assetKind === 'trailer' ? 'trailerDocument' : 'truckDocument';
  return commandCenterOpenTarget({ kind: documentKind, plate, documentId });
}

export function buildGpsTarget(plate: string | null | undefined): OperationsOpenTarget {
  return commandCenterOpenTarget({ kind: 'offline', plate });
}

export function buildTripTarget(
  plate: string | null | undefined,
  tripId: string | null | undefined,
): OperationsOpenTarget {
  return commandCenterOpenTarget({ kind: 'lateTrip', plate, tripId });
}
