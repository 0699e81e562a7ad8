import type { PrintedFigure } from './printedFigures';

/** The same amount in both currencies, as in "TZS 130,000 (USD 50)". */
const IN_BOTH = /\d\W*[(=/≈]\s*(?:usd|us\$|\$|tzs|tsh)\W*\d/i;
/** Lowest and highest plausible rate, in shillings per dollar. */
const [LEAST_RATE, MOST_RATE] = [1000, 5000];

/** True if a foreign amount is also printed in shillings, as in "USD 413.00 at 2,607.14 = TZS 1,076,750". */
export function hasShillingEquivalent(figures: readonly PrintedFigure[], text: string): boolean {
  const shillings = figures.filter(({ currency }) => currency === 'TZS');
  const others = figures.filter(({ currency }) => currency && currency !== 'TZS');
  const isRate = (rate: number) => IN_BOTH.test(text) && rate > LEAST_RATE && rate < MOST_RATE;
  return others.some(({ amount }) =>
    shillings.some((whole) => (amount > 1 && isTimes(figures, whole.amount, amount)) || isRate(whole.amount / amount)),
  );
}

function isTimes(figures: readonly PrintedFigure[], product: number, amount: number, leastRate = 1): boolean {
  return figures.some(({ amount: rate }) => rate > leastRate && Math.abs(amount * rate - product) <= product * 0.0001);
}

/** Finds a dollar amount whose value in shillings is printed too, as in "USD 3,400.00, rate 2,600, TZS 8,840,000". */
export function findDollarsAndShillings(
  figures: readonly PrintedFigure[],
): readonly [dollars: number, shillings: number] | undefined {
  const inCurrency = (wanted: string) => figures.flatMap(({ currency, amount }) => (currency === wanted ? amount : []));
  const shillings = inCurrency('TZS');
  return inCurrency('USD')
    .flatMap((dollars) => {
      const worth = shillings.find((whole) => dollars > 1 && isTimes(figures, whole, dollars, LEAST_RATE));
      return worth ? [[dollars, worth] as const] : [];
    })
    .toSorted(([one], [other]) => other - one)[0];
}

const LEAST_EXCHANGED = 100_000;

/** True if `paid` is the value of a dollar amount, as in "USD 1,500.00 at 2,617.45, paid 3,926,175". */
export function isConvertedFromDollars(figures: readonly PrintedFigure[], paid: number): boolean {
  return (
    paid >= LEAST_EXCHANGED && figures.some(({ amount }) => amount > 1 && isTimes(figures, paid, amount, LEAST_RATE))
  );
}
