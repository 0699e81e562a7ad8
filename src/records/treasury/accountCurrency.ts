import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

export type AccountCurrency = 'TZS' | 'USD';

const CURRENCY = fieldList('currency', 'account_currency');

/** "usd", "US$" and "USD account" mean dollars, "Tsh" means shillings. Null for anything else. */
export function normalizeAccountCurrency(value: unknown): AccountCurrency | null {
  const text = fieldText(value).toLowerCase();
  if (text.includes('usd') || text.includes('$')) return 'USD';
  return /^(tzs|tsh)/.test(text) ? 'TZS' : null;
}

export function normalizeBankAccountListCurrency(account: JsonRecord): AccountCurrency | null {
  return normalizeAccountCurrency(firstFilledText(account, CURRENCY));
}

/** The currency in which a statement is printed. */
export function normalizeStatementCurrency(value: unknown): AccountCurrency {
  return normalizeAccountCurrency(value) ?? 'TZS';
}
