/*
 * Narrows the fleet index by one filter and a free text, and decides where a found truck opens.
 * The target depends on the filter as well as the row, and the action label is derived from that
 * target, so text and destination agree.
 */
import {
  buildGpsTarget,
  buildTripTarget,
  type OperationsOpenTarget,
  operationsOpenTarget,
} from '@/navigation/opening/openTargets';
import type { FleetIndexRow } from '@/records/command-center/payload';

export const FLEET_SEARCH_FILTERS = ['all', 'moving', 'stopped', 'offline', 'border', 'delayed', 'document'] as const;
export type FleetSearchFilter = (typeof FLEET_SEARCH_FILTERS)[number];

export function searchFleet(
  rows: readonly FleetIndexRow[],
  search: string,
  filter: FleetSearchFilter,
): readonly FleetIndexRow[] {
  const wanted = search.trim().toLowerCase();
  return rows.filter(
    (row) => passes(row, filter) && (wanted === '' || searchedText(row).toLowerCase().includes(wanted)),
  );
}

function passes(row: FleetIndexRow, filter: FleetSearchFilter): boolean {
  // The flags are compared with true, so a missing flag doesn't match. The default covers moving,
  // stopped and offline, and a new filter without its own case would be compared with movement
  // too.
  switch (filter) {
    case 'all':
      return true;
    case 'border':
      return row.atBorder === true;
    case 'delayed':
      return row.delayed === true;
    case 'document':
      return row.documentAttention === true;
    default:
      return row.movement === filter;
  }
}

/**
 * join turns missing fields into empty text. A search can span neighbouring fields: "T 1 11" finds
 * plate T 1 with trip number 11.
 */
function searchedText({ plate, tripNumber, customerName, driverName, placeName }: FleetIndexRow): string {
  return [plate, tripNumber, customerName, driverName, placeName].join(' ');
}

/** A truck found with a filter opens what the filter is about, such as its document. Others open their trip. */
export function fleetTarget(row: FleetIndexRow, filter?: FleetSearchFilter): OperationsOpenTarget {
  if (filter === 'document' && row.documentAttention) {
    return operationsOpenTarget({ ...row, kind: 'smartAlert', alertKind: 'document' });
  }
  // Under the border filter a truck at the border opens in GPS even if it has a trip. GPS is also
  // the fallback without a trip ID.
  const isForBorder = filter === 'border' && row.atBorder;
  return row.tripId && !isForBorder ? buildTripTarget(row.plate, row.tripId) : buildGpsTarget(row.plate);
}

export function fleetActionLabel(row: FleetIndexRow, filter: FleetSearchFilter): string {
  const { openModuleId } = fleetTarget(row, filter);
  if (openModuleId === 'gps-ops') return 'Open in GPS';
  return openModuleId === 'trips' ? 'Open trip' : 'Open document';
}
