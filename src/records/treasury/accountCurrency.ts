import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

export type AccountCurrency = 'TZS' | 'USD';

const CURRENCY = fieldList('currency', 'account_currency');

/** "usd", "US$" and "USD account" are dollars, "Tsh" is shillings; null for anything else. */
export function accountCurrencyOf(value: unknown): AccountCurrency | null {
  const text = fieldText(value).toLowerCase();
  if (text.includes('usd') || text.includes('$')) return 'USD';
  return /^(tzs|tsh)/.test(text) ? 'TZS' : null;
}

export function normalizeBankAccountListCurrency(account: JsonRecord): AccountCurrency | null {
  return accountCurrencyOf(firstFilledText(account, CURRENCY));
}

/** The currency that a statement is printed in. */
export function normalizeStatementCurrency(value: unknown): AccountCurrency {
  return accountCurrencyOf(value) ?? 'TZS';
}
