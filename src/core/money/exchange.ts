import { amountValue } from './amounts';
import { formatWhole } from './moneyText';
import { formatPersonalUsdBookAmount } from './typedAmounts';

/** The currencies of a transfer between two accounts. */
export type ExchangeType = 'USD_TO_TZS' | 'TZS_TO_USD' | 'USD_TO_USD' | 'TZS_TO_TZS';

/** The rate in shillings per dollar. Null if it is 1 or less, because then both fields contain the same amount. */
export function invoiceUsdAutoRate(rate: number): number | null {
  return Number.isFinite(rate) && rate > 1 ? rate : null;
}

/** Calculates the rate from an amount that a record has in both currencies. */
export function inferUsdToTshRateFromAmounts(tzs: unknown, usd: unknown): number | null {
  const [shillings, dollars] = [amountValue(tzs), amountValue(usd)];
  return shillings > 0 && dollars > 0 ? invoiceUsdAutoRate(shillings / dollars) : null;
}

/** The shillings that a form fills in next to a typed dollar amount. Empty while the amount or the rate is missing. */
export function personalFxTzsFromUsd(usd: number, rate: number | null): string {
  return rate && rate > 0 && usd > 0 ? formatWhole(usd * rate) : '';
}

export function personalFxUsdFromTzs(tzs: number, rate: number | null): string {
  return rate && rate > 0 && tzs > 0 ? formatPersonalUsdBookAmount(tzs / rate) : '';
}

/** Null while one of the currencies is unknown. */
export function deriveCashTransferExchangeType(
  from: 'TZS' | 'USD' | null,
  to: 'TZS' | 'USD' | null,
): ExchangeType | null {
  return from && to && `${from}_TO_${to}`;
}

/** Exchanged amounts are rounded to whole shillings or dollars. */
export function computeCashTransferConvertedAmount(amount: number, rate: number, type: ExchangeType | null): number {
  if (type === 'USD_TO_TZS') return Math.round(amount * rate);
  return type === 'TZS_TO_USD' ? Math.round(amount / rate) : amount;
}
