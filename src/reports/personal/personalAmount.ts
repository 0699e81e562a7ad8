import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyTwoDecimals } from '@/core/money/moneyText';
import { normalizeAccountCurrency } from '@/records/treasury/accountCurrency';

/** Null if the record has no readable amount, which isn't the same as 0. */
export function readPersonalAmount({ amount, total_amount, value }: JsonRecord): number | null {
  const texts = [amount, total_amount, value].map(fieldText).filter(Boolean);
  return texts.map(amountValue).find(Number.isFinite) ?? null;
}

/** Empty if there is no amount. */
export function formatPersonalAmount(record: JsonRecord): string {
  const amount = readPersonalAmount(record);
  return amount === null ? '' : formatMoneyTwoDecimals(amount, normalizeAccountCurrency(record.currency) ?? 'TZS');
}
