import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { normTruckPlate } from '@/records/trucks/plates';

export interface TruckShare {
  readonly plate: string;
  readonly amount: number;
}

/** Of a shared cost, what some trucks carry in place of what the others do. */
export interface OwnShares {
  /** That of the draft when they were said: with another one, they are out. */
  readonly beside: number;
  readonly shares: readonly TruckShare[];
}

const IS = /^[\s:=–-]*(?:(?:ni|iwe|liwe|ilipe|lilipe|inalipa|linalipa|lina|ina|is|was|pays|gets|kiasi|tzs)\s+)*$/i;
const FOR = /^\s*(?:ni\s+)?(?:(?:kwa|ya|la|for|to|on|lori|gari|truck)\s+)*$/i;

/** "T 403 DGH ni 480,000, T 575 DRU ni 420,000": nothing where a truck, or an amount, stands alone. */
export function truckSharesIn(words: string): readonly TruckShare[] {
  const trucks = platePlacesIn(words);
  const amounts = readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  if (trucks.length === 0 || trucks.length !== amounts.length) return [];
  const shares = trucks.flatMap(({ plate, from, to }, at) => {
    const amount = amounts[at];
    const isBehind = amount !== undefined && amount.from >= to;
    const isBeside =
      amount && (isBehind ? IS.test(words.slice(to, amount.from)) : FOR.test(words.slice(amount.to, from)));
    return isBeside && amount.value ? { plate, amount: amount.value } : [];
  });
  return shares.length === trucks.length ? shares : [];
}

export function shareOf(plate: string, { shares }: OwnShares): number | undefined {
  return shares.find((each) => normTruckPlate(each.plate) === normTruckPlate(plate))?.amount;
}
