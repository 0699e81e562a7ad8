import type { PaidAmount } from '../paidAmount';
import { type SignedAmount, signsOfAmounts } from './signsOfAmounts';
import WEIGHTS from './weightsOfSigns.json';

export interface LikelyAmount {
  readonly amount: number;
  /** From 0 to 1. */
  readonly chance: number;
  /** With that of the same money in other currencies. */
  readonly chanceOfWorth: number;
}

const weights: Readonly<Record<string, number>> = WEIGHTS;
/** That none of the figures which were read is the amount. */
const NONE = 'none';

const oddsOf = (signs: Iterable<string>) => Math.exp([...signs].reduce((sum, sign) => sum + (weights[sign] ?? 0), 0));

/** Of amounts with their odds, and of the odds that it is none of them */
export function chancesOf(
  amounts: readonly (Pick<SignedAmount, 'amount' | 'worth'> & { readonly odds: number })[],
  none: number,
): readonly LikelyAmount[] {
  const all = amounts.reduce((sum, { odds }) => sum + odds, none);
  const oddsOf = (some: readonly number[]) =>
    amounts.reduce((sum, { amount, odds }) => (some.includes(amount) ? sum + odds : sum), 0);
  return amounts
    .map(({ amount, worth, odds }) => ({
      amount,
      chance: odds / all,
      chanceOfWorth: (odds + oddsOf(worth)) / all,
    }))
    .toSorted((one, other) => other.chance - one.chance);
}

/** Which amounts a paper may be about, the likeliest first, as thousand other papers have taught it. */
export function likelyAmounts(text: string, read: PaidAmount): readonly LikelyAmount[] {
  const signed = signsOfAmounts(text, read);
  return chancesOf(
    signed.map((each) => ({ ...each, odds: oddsOf(each.signs) })),
    oddsOf([NONE]),
  );
}
