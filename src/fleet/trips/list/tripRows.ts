import { trackingStatusBucket, trackingStatusMatches } from '@/records/trips/tripStatus';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { sortRows } from '@/resource-list/engine/sortStage';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';

import { tripSlice } from './tripSlice';

interface TripInputs {
  readonly endpoint: string;
  readonly primaryKey: string;
  readonly statusFilter: string;
  readonly showsOpenFirst: boolean;
}

export const tripRows: RowPipeline<TripInputs> = {
  getInputs(list) {
    const { props, flags } = list.getSetup();
    return {
      endpoint: props.endpoint,
      primaryKey: props.primaryKey ?? 'name',
      statusFilter: list.read(tripSlice).statusFilter,
      showsOpenFirst: flags.isTrackingEndpoint || flags.isRoutesEndpoint,
    };
  },
  order(rows, { endpoint, primaryKey, showsOpenFirst }) {
    if (!showsOpenFirst) return sortRows(rows, endpoint, primaryKey);
    const open = new Set(rows.filter((row) => isOpen(row, endpoint)));
    return sortRows(rows, endpoint, primaryKey, (a, b) => Number(open.has(b)) - Number(open.has(a)));
  },
  filter(rows, { endpoint, statusFilter }) {
    if (statusFilter === 'all') return rows;
    return rows.filter((row) => trackingStatusMatches(endpointAwareStatus(row, endpoint), statusFilter));
  },
};

function isOpen(row: Row, endpoint: string): boolean {
  return ['planned', 'active'].includes(trackingStatusBucket(endpointAwareStatus(row, endpoint)));
}
