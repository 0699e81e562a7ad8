import { amountValue } from './amounts';
import { formatWhole } from './moneyText';
import { formatPersonalUsdBookAmount } from './typedAmounts';

/** What money changes into on its way from one account to another. */
export type ExchangeType = 'USD_TO_TZS' | 'TZS_TO_USD' | 'USD_TO_USD' | 'TZS_TO_TZS';

/** A rate says how many shillings one dollar is. 1 or less is none: both columns hold the same figure. */
export function invoiceUsdAutoRate(rate: number): number | null {
  return Number.isFinite(rate) && rate > 1 ? rate : null;
}

/** The rate hidden in one amount that a record has in both currencies. */
export function inferUsdToTshRateFromAmounts(tzs: unknown, usd: unknown): number | null {
  const [shillings, dollars] = [amountValue(tzs), amountValue(usd)];
  return shillings > 0 && dollars > 0 ? invoiceUsdAutoRate(shillings / dollars) : null;
}

/** What a form fills in beside a typed dollar amount; empty while amount or rate is missing. */
export function personalFxTzsFromUsd(usd: number, rate: number | null): string {
  return rate && rate > 0 && usd > 0 ? formatWhole(usd * rate) : '';
}

export function personalFxUsdFromTzs(tzs: number, rate: number | null): string {
  return rate && rate > 0 && tzs > 0 ? formatPersonalUsdBookAmount(tzs / rate) : '';
}

/** Null while one of the currencies isn't known. */
export function deriveCashTransferExchangeType(
  from: 'TZS' | 'USD' | null,
  to: 'TZS' | 'USD' | null,
): ExchangeType | null {
  return from && to && `${from}_TO_${to}`;
}

/** Accounts exchange whole shillings and whole dollars. */
export function computeCashTransferConvertedAmount(amount: number, rate: number, type: ExchangeType | null): number {
  if (type === 'USD_TO_TZS') return Math.round(amount * rate);
  return type === 'TZS_TO_USD' ? Math.round(amount / rate) : amount;
}
