import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';

export interface GroupTruck {
  readonly truckId: string;
  readonly registration: string;
  /** The saved percentage or weight of the truck. Null if it has none. */
  readonly share: number | null;
}

/** The user's unsaved changes. Only these are applied to the saved list, so a colleague's changes are kept. */
export interface GroupTruckChanges {
  readonly removed: readonly string[];
  readonly added: readonly GroupTruck[];
}

export const NO_GROUP_TRUCK_CHANGES: GroupTruckChanges = { removed: [], added: [] };

export function applyGroupTruckChanges(
  saved: readonly GroupTruck[],
  { removed, added }: GroupTruckChanges,
): readonly GroupTruck[] {
  const kept = saved.filter(({ truckId }) => !removed.includes(truckId));
  return [...kept, ...added.filter(({ truckId }) => !kept.some((truck) => truck.truckId === truckId))];
}

/**
 * Splits a month's amount between trucks in whole shillings. The last truck gets the rounding difference. Percentages
 * below 100 in total leave a part unassigned.
 */
export function truckMonthAmounts(
  total: number,
  method: string,
  count: number,
  trucks: readonly GroupTruck[],
): readonly number[] {
  const whole = Math.round(total);
  if (count < 1 || whole <= 0) return [];
  if (trucks.length === count && method === 'percent') {
    const points = trucks.map(({ share }) => Math.round((share ?? 0) * 100));
    const joint = Math.round((whole * sum(points)) / 10_000);
    return lastTakesRest(
      joint,
      points.map((point) => Math.round((whole * point) / 10_000)),
    );
  }
  if (trucks.length === count && method === 'weight') {
    const weights = trucks.map(({ share }) => share ?? 0);
    const all = sum(weights);
    if (all <= 0) return weights.map(() => 0);
    return lastTakesRest(
      whole,
      weights.map((weight) => Math.floor((whole * weight) / all)),
    );
  }
  return lastTakesRest(whole, new Array<number>(count).fill(Math.floor(whole / count)));
}

function sum(numbers: readonly number[]): number {
  return numbers.reduce((all, number) => all + number, 0);
}

function lastTakesRest(whole: number, shares: readonly number[]): readonly number[] {
  const others = shares.slice(0, -1);
  return [...others, whole - sum(others)];
}

/** Describes an equal split. Empty if there is nothing to split. */
export function formatEqualSplit(total: number, count: number): string {
  const amounts = truckMonthAmounts(total, 'equal', count, []);
  const [first = 0, last = 0] = [amounts.at(0), amounts.at(-1)];
  if (amounts.length === 0) return '';
  if (first === last) return `Each truck this month ${formatMoneyWhole(first)}.`;
  return `${count - 1} trucks get ${formatMoneyWhole(first)} this month. The last truck gets ${formatMoneyWhole(last)}.`;
}

/** Throws if a truck has no share or the shares are fixed amounts, because this screen has no field for them. */
export function buildGroupSplitBody(method: string, effectiveOn: string, trucks: readonly GroupTruck[]): JsonRecord {
  const hasShares = method === 'percent' || method === 'weight';
  if (method === 'fixed' || (hasShares && trucks.some(({ share }) => share === null))) {
    throw new Error('Enter the share for each added truck before saving.');
  }
  return {
    method,
    effective_on: effectiveOn,
    trucks: trucks.map(({ truckId, share }) => ({ truck_id: truckId, ...(hasShares && { [method]: share }) })),
  };
}
