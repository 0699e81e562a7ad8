import { fieldText } from '@/core/json/jsonRecord';
import { type DriverLang, mileageStatusCopy } from '@/core/language/driverTexts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** The server's reason why an allowance can or can't be requested. */
export function allowanceReasonLabel(action: { readonly reason?: unknown } | null | undefined, fallback = ''): string {
  return fieldText(action?.reason) || fallback.trim();
}

export function requestStatusLabel(status: string | null | undefined, language: DriverLang = 'en'): string {
  return mileageStatusCopy(status, language).label;
}

/**
 * An amount on a driver's card. Null means none yet and shows as "TZS 0", a missing amount shows as "TZS —". The page
 * of the Selcom account has its own `moneyTzs`, where a missing amount is 0.
 */
export function moneyTzs(value: unknown): string {
  const amount = Number(value);
  return Number.isFinite(amount) ? formatMoneyWhole(amount) : 'TZS —';
}
