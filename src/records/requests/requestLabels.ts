import { fieldText } from '@/core/json/jsonRecord';
import { type DriverLang, mileageStatusCopy } from '@/core/language/driverTexts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** Why an allowance may be asked for or not, in the server's words. */
export function allowanceReasonLabel(action: { readonly reason?: unknown } | null | undefined, fallback = ''): string {
  return fieldText(action?.reason) || fallback.trim();
}

export function requestStatusLabel(status: string | null | undefined, language: DriverLang = 'en'): string {
  return mileageStatusCopy(status, language).label;
}

/** An amount on a driver's card: null is none yet, one that is missing or can't be read is unknown. */
export function moneyTzs(value: unknown): string {
  const amount = Number(value);
  return Number.isFinite(amount) ? formatMoneyWhole(amount) : 'TZS —';
}
