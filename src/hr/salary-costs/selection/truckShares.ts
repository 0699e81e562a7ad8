import { parseAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';

import type { ChosenTruck } from './truckSelection';

/** How the trucks of a group share its cost. */
export type GroupMethod = 'equal' | 'percent' | 'weight' | 'fixed';

export const GROUP_METHODS: readonly { readonly id: GroupMethod; readonly label: string }[] = [
  { id: 'equal', label: 'Equal' },
  { id: 'percent', label: 'Percentage' },
  { id: 'weight', label: 'Weight' },
  { id: 'fixed', label: 'Fixed amount' },
];

type ShareValidation =
  { readonly ok: true; readonly remainderNote: string } | { readonly ok: false; readonly error: string };

const KINDS = { percent: 'percentage', weight: 'weight' } as const;

export function validateGroupTruckShares(method: GroupMethod, trucks: readonly ChosenTruck[]): ShareValidation {
  const wrong = (error: string): ShareValidation => ({ ok: false, error });
  const right = (remainderNote: string): ShareValidation => ({ ok: true, remainderNote });
  if (trucks.length < 2) return wrong('Select at least two trucks for the group.');
  if (method === 'equal') return right('Equal split divides employer cost across the selected trucks automatically.');
  // Fixed amounts can differ between employees, so a truck may have no amount of its own.
  const typed = trucks.filter(({ share }) => share.trim());
  if (method !== 'fixed' && typed.length < trucks.length) {
    return wrong(`Enter a ${KINDS[method]} for each selected truck.`);
  }
  const shares = typed.map(({ share }) => parseAmountInput(share));
  if (!shares.every((share) => share > 0)) return wrong('Each selected truck needs a number greater than zero.');
  if (method === 'weight') return right('Weights split employer cost across the selected trucks.');
  if (method === 'fixed') {
    return right(
      'Fixed amounts are saved on every selected truck together. They cannot exceed that employee’s employer cost.',
    );
  }
  // Removes rounding errors: eleven shares may add up to 100.00000000000001.
  const sum = Number(shares.reduce((all, share) => all + share, 0).toFixed(9));
  if (sum > 100) return wrong('Percentages cannot exceed 100.');
  const rest = Math.round((100 - sum) * 100) / 100;
  if (rest === 0) return right('Selected trucks total 100%.');
  return right(`Selected trucks ${sum}%. Company / office share is the remaining ${rest}%.`);
}

/** Explains an equal split. The last truck also gets the remainder. */
export function equalSplitSummary(amounts: readonly number[]): string {
  const [perTruck, last] = [amounts[0], amounts.at(-1)];
  if (perTruck === undefined || last === undefined) {
    return 'Select the trucks for this group. No salary cost is allocated yet.';
  }
  const total = amounts.reduce((sum, amount) => sum + amount, 0);
  const split = `Equal split: ${formatMoneyWhole(total)} across ${amounts.length} selected trucks`;
  if (perTruck === last) return `${split} = ${formatMoneyWhole(perTruck)} per truck.`;
  return `${split}. ${amounts.length - 1} trucks get ${formatMoneyWhole(perTruck)} and the last selected truck gets ${formatMoneyWhole(last)}.`;
}
