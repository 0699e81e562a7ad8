import { joinFilled } from '@/core/json/recordFields';
import { trackingLines } from '@/records/tracking/trackingLines';
import { trackingIdleDays } from '@/records/tracking/trackingSummary';
import type { CardPlaces } from '@/resource-list/contract/recordKind';

import { trackingSlice } from './trackingSlice';

const TOO_LONG_DAYS = 3;

export const trackingCard: CardPlaces = {
  header(row, list) {
    const { liveFleet, liveFleetStatus } = list.read(trackingSlice);
    const days = trackingIdleDays(row);
    const idle = days > 0 ? `Idle: ${days} ${days === 1 ? 'day' : 'days'}` : '';
    return { subtitleAfterPrimary: joinFilled([...trackingLines(row, liveFleet, liveFleetStatus), idle], '\n') };
  },
  isUrgent: (row) => trackingIdleDays(row) >= TOO_LONG_DAYS,
};
