import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';

import { formatStoredAmount } from '../rowAmounts';
import { type AccountCurrency, normalizeBankAccountListCurrency } from './accountCurrency';

const ID = fieldList('id', 'account_id');
const NAMES = fieldList('account_name', 'bank_name');
const LABEL = fieldList('account_name', 'bank_name', 'account_number');
const BALANCE = fieldList('current_balance', 'balance');

export function readBankAccountLabelFromRecord(account: JsonRecord): string {
  return joinFilled(fieldTexts(account, LABEL), ' · ');
}

/** Such as "Operations · CRDB · USD". Pickers don't show the account number. */
export function formatBankAccountPickerLabel(account: JsonRecord, fallback = ''): string {
  const names = joinFilled(fieldTexts(account, NAMES), ' · ') || fallback;
  return names && joinFilled([names, normalizeBankAccountListCurrency(account)], ' · ');
}

/** The balance in the account's currency. Empty if it isn't known. */
export function formatBankAccountListBalance(account: JsonRecord): string {
  const balance = firstFilledText(account, BALANCE);
  return balance === '-' ? '' : formatStoredAmount(balance, normalizeBankAccountListCurrency(account) ?? 'TZS');
}

export function findBankAccount(accounts: readonly JsonRecord[], id: string): JsonRecord | undefined {
  const wanted = id.trim();
  return wanted ? accounts.find((known) => firstPresentText(known, ID) === wanted) : undefined;
}

export function bankAccountCurrencyById(accounts: readonly JsonRecord[], id: string): AccountCurrency | null {
  const account = findBankAccount(accounts, id);
  return account ? normalizeBankAccountListCurrency(account) : null;
}
