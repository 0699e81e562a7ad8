import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyTwoDecimals } from '@/core/money/moneyText';
import { accountCurrencyOf } from '@/records/treasury/accountCurrency';

/** Null when the record has no amount that can be read, which is never the same as 0. */
export function readPersonalAmount({ amount, total_amount, value }: JsonRecord): number | null {
  const texts = [amount, total_amount, value].map(fieldText).filter(Boolean);
  return texts.map(amountValue).find(Number.isFinite) ?? null;
}

/** The amount as money in the record's currency, or an empty text. */
export function personalAmountText(record: JsonRecord): string {
  const amount = readPersonalAmount(record);
  return amount === null ? '' : formatMoneyTwoDecimals(amount, accountCurrencyOf(record.currency) ?? 'TZS');
}
