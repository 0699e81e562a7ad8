import { type TrackingStatusBucket, trackingStatusBucket } from '@/records/trips/tripStatus';
import type { Row } from '@/resource-list/contract/row';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';

export interface TripCounts extends Readonly<Record<Exclude<TrackingStatusBucket, 'other'>, number>> {
  /** Includes rows with an unknown status, which have no count of their own. */
  readonly all: number;
  readonly open: number;
}

export function countTripsByStatus(rows: readonly Row[], endpoint: string): TripCounts {
  const counts = { planned: 0, active: 0, completed: 0, cancelled: 0, other: 0 };
  for (const row of rows) counts[trackingStatusBucket(endpointAwareStatus(row, endpoint))] += 1;
  const { other: _other, ...known } = counts;
  return { ...known, all: rows.length, open: known.planned + known.active };
}
