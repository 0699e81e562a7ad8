import { trackingStatusLabel } from '@/records/trips/tripStatus';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';

export const tripCard: CardPlaces = {
  header: (row, list) => ({ status: trackingStatusLabel(endpointAwareStatus(row, list.opening().props.endpoint)) }),
};
