import { oddsOf, type Weights } from './oddsOf';
import type { SignedAmount } from './signsOfAmounts';
import WEIGHTS from './weightsOfAmounts.json';

export interface LikelyAmount extends Pick<SignedAmount, 'amount' | 'isRepeated'> {
  /** From 0 to 1. */
  readonly chance: number;
  /** With that of the same money in other currencies. */
  readonly chanceOfWorth: number;
}

/** That none of the figures which were read is the amount. */
export const NONE: ReadonlySet<string> = new Set(['none']);

/** Of amounts with their odds, and of the odds that it is none of them */
function chancesOf(
  amounts: readonly (Pick<SignedAmount, 'amount' | 'worth' | 'isRepeated'> & { readonly odds: number })[],
  none: number,
): readonly LikelyAmount[] {
  const all = amounts.reduce((sum, { odds }) => sum + odds, none);
  const sumOf = (some: readonly number[]) =>
    amounts.reduce((sum, { amount, odds }) => (some.includes(amount) ? sum + odds : sum), 0);
  return amounts
    .map(({ amount, worth, odds, isRepeated }) => ({
      amount,
      ...(isRepeated && { isRepeated }),
      chance: odds / all,
      chanceOfWorth: (odds + sumOf(worth)) / all,
    }))
    .toSorted((one, other) => other.chance - one.chance);
}

/** Which amounts a paper may be about, the likeliest first, as a thousand other papers have taught it. */
export function likelyAmounts(signed: readonly SignedAmount[], weights: Weights = WEIGHTS): readonly LikelyAmount[] {
  return chancesOf(
    signed.map((each) => ({ ...each, odds: oddsOf(each.signs, weights) })),
    oddsOf(NONE, weights),
  );
}
