import type { Currency } from './namedCurrency';

/**
 * About what one of a currency is worth in shillings. It proves no amount: it tells shillings from other money, and what is far
 * from it is asked about.
 */
const ABOUT: Readonly<Record<Currency, number>> = {
  ...{ TZS: 1, USD: 2600, EUR: 2900, GBP: 3400, CNY: 365, AED: 710, INR: 30 },
  ...{ ZMW: 110, MWK: 1.5, CDF: 1, RWF: 1.8, BIF: 0.9, KES: 20, UGX: 0.7, MZN: 41, ZAR: 145 },
};

interface Worth {
  readonly amount: number;
  readonly currency: Currency;
}

/** Over the years, a currency moves. */
const MOST_OFF = 5;
/** Whoever names a rate or a worth knows it as it is today. */
export const AS_TODAY = 2;
/** However badly somebody has changed his money, or corrects what a paper says: what is further off was misheard. */
export const BEYOND_REASON = 20;

/** Could so many shillings be what one of a currency is worth? */
export const isAboutRate = (shillings: number, currency: Currency, off = MOST_OFF) =>
  shillings > ABOUT[currency] / off && shillings < ABOUT[currency] * off;

/** Could so many shillings be what an amount of a currency is worth? */
export const isAboutWorth = (shillings: number, amount: number, currency: Currency, off = MOST_OFF) =>
  amount > 0 && isAboutRate(shillings / amount, currency, off);

/** Could one amount be what the other is worth, in two currencies? */
export const areWorthAlike = (one: Worth, other: Worth) =>
  isAboutWorth(one.amount * ABOUT[one.currency], other.amount, other.currency, AS_TODAY);

/** Worth many shillings: a figure that is so much larger than an amount can be nothing else. */
export const isWorthMany = (currency: Currency) => ABOUT[currency] > MOST_OFF * 2;
