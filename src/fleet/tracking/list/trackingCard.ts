import { trackingLines } from '@/records/tracking/trackingLines';
import { trackingIdleDays } from '@/records/tracking/trackingSummary';
import type { CardPlaces } from '@/resource-list/contract/recordKind';

import { trackingSlice } from './trackingSlice';

const TOO_LONG_DAYS = 3;

export const trackingCard: CardPlaces = {
  header(row, list) {
    const { liveFleet, liveFleetStatus } = list.read(trackingSlice);
    return { subtitleAfterPrimary: trackingLines(row, liveFleet, liveFleetStatus).join('\n') };
  },
  isUrgent: (row) => trackingIdleDays(row) >= TOO_LONG_DAYS,
};
