import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { truckFinanceSnapshotFromListRow } from '@/records/trucks/truckFinance';
import { truckListRowId } from '@/records/trucks/truckRows';

import type { TruckListState } from './truckSlice';

/** The truck's net profit, or 0 if it isn't known. */
export function netProfit(truck: JsonRecord): number {
  return truckFinanceSnapshotFromListRow(truck)?.truckNet ?? 0;
}

export interface ProfitRange {
  readonly from: number;
  readonly to: number;
}

/** The profit range of the middle half of the trucks. With fewer than three trucks, it covers all of them. */
export const getMiddleProfitRange = memoizeByObject((trucks: readonly JsonRecord[]): ProfitRange => {
  const nets = trucks
    .filter(truckListRowId)
    .map(netProfit)
    .sort((a, b) => a - b);
  if (nets.length < 3) return { from: nets.at(0) ?? 0, to: nets.at(-1) ?? 0 };
  return { from: percentile(nets, 0.25), to: percentile(nets, 0.75) };
});

/** Interpolates between the two nearest values. */
function percentile(sorted: readonly number[], share: number): number {
  const place = (sorted.length - 1) * share;
  const rank = Math.floor(place);
  const below = sorted[rank] ?? 0;
  const above = sorted[rank + 1] ?? below;
  return below + (above - below) * (place - rank);
}

export function isInProfitTier(
  truck: JsonRecord,
  tier: TruckListState['truckProfitTierFilter'],
  { from, to }: ProfitRange,
): boolean {
  if (tier === 'all') return true;
  const net = netProfit(truck);
  if (truckListRowId(truck) === '') return false;
  if (tier === 'mid') return net >= from && net <= to;
  return tier === 'top' ? net > 0 : net < 0;
}
