import { trackingStatusLabel } from '@/records/trips/tripStatus';
import type { CardDefinition } from '@/resource-list/contract/recordKind';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';

export const tripCard: CardDefinition = {
  header: (row, list) => ({ status: trackingStatusLabel(endpointAwareStatus(row, list.getSetup().props.endpoint)) }),
};
