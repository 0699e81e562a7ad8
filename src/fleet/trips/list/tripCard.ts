import { trackingStatusLabel } from '@/records/trips/tripStatus';
import type { CardPlaces } from '@/resource-list/contract/recordKind';
import { endpointAwareStatus } from '@/resource-list/labels/rowStatus';

export const tripCard: CardPlaces = {
  header(row, list) {
    const { endpoint, isTripsEndpoint } = list.opening().flags;
    return {
      status: trackingStatusLabel(endpointAwareStatus(row, endpoint)),
      alwaysShowMeta: isTripsEndpoint,
    };
  },
};
