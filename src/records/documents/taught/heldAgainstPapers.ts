import type { PaidAmount } from '@/records/documents/amounts/paidAmount';
import { type LikelyAmount, likelyAmounts } from './likelyAmounts';
import { signsOfAmounts } from './signsOfAmounts';

/** What the rules have read counts, unless more than this speaks against it on papers like this one. */
const LEAST_CHANCE = 0.7;
/** Between several amounts that they leave open, other papers decide only where hardly anything speaks against it. */
const SURE = 0.97;
const MAY_BE = 0.05;
/** What the rules only propose, or what stands on two lines, was paid where other papers say so, too. */
const BORNE_OUT = 0.85;

const isSame = (one: number, other: number) => Math.abs(one - other) < 1;

/**
 * What was paid, as two readers see it: one goes by rules, the other by what papers like this one have taught it. Where they
 * differ, the user says which amount it was.
 */
export function heldAgainst(read: PaidAmount, likely: readonly LikelyAmount[]): PaidAmount {
  const { paid, isGuessed, oneOf = [], ...rest } = read;
  const [first] = likely;
  const isLikely = first !== undefined && first.chance >= BORNE_OUT;
  // Of a figure that stands alone, or that sums prove, they can't tell whether it was read whole.
  const isChosen = isLikely && likely.length > 1 && !rest.isProven;
  if (isGuessed && isChosen && paid !== undefined && isSame(paid, first.amount)) return { ...rest, paid };
  const chance = likely.find(({ amount }) => paid !== undefined && isSame(amount, paid))?.chanceOfWorth;
  // "500 litres at 2,910 = 1,455,000", and no other amount is likelier
  const isReckoned = read.isReckoned && chance !== undefined && likely.every((other) => other.chance <= chance);
  // What was worked out, or is only written out, stands among no figures, and whoever corrects himself says which counts.
  if (
    paid !== undefined &&
    (chance === undefined ||
      chance >= LEAST_CHANCE ||
      isReckoned ||
      isGuessed ||
      read.isPutRight ||
      likely.length === 1)
  )
    return read;
  if (isChosen && first.isRepeated && !rest.inWords && !rest.isBroken) return { ...rest, paid: first.amount };
  if (paid !== undefined) {
    const [most = paid, ...others] = likely.filter((each) => each.chance > MAY_BE).map(({ amount }) => amount);
    return { ...rest, oneOf: [...new Set([most, ...[...others, paid].toSorted((one, other) => other - one)])] };
  }
  if (!first || rest.inWords) return read;
  const [only, another] = oneOf;
  const isOnly = only !== undefined && another === undefined && !rest.isBroken && isSame(only, first.amount);
  const isClear = isOnly ? isLikely : another !== undefined && first.chance >= SURE;
  return isClear ? { ...rest, paid: first.amount } : read;
}

export const heldAgainstPapers = (read: PaidAmount, text: string) =>
  heldAgainst(read, likelyAmounts(signsOfAmounts(text, read)));
