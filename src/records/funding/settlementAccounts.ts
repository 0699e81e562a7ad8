/*
 * Prepares the company's accounts for paying a debt. `settlementAccounts` reads and sorts the
 * rows, and its result goes to `settlementAccountOptions` with the currency of the payment, which
 * marks what can be chosen.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

import { isDisbursementLabel } from './disbursementAccount';
import { type FundingOption, fundingPickerOptions } from './fundingPicker';
import { type FundingSource, fundingSourceCurrency, mentionsCash } from './fundingSources';

const NUMBER = fieldList('account_number', 'accountNumber');
/**
 * The bank's name serves as the account's name if no other is filled.
 */
const NAME = fieldList('account_name', 'accountName', 'bank_name');
const BANK = fieldList('bank_name', 'bankName');
const BALANCE = fieldList('current_balance', 'currentBalance', 'balance');

/** The accounts that can pay a debt, cash first. The company's account at Selcom can't: it only pays through Selcom. */
export function settlementAccounts(rows: readonly JsonRecord[]): readonly FundingSource[] {
  // Number and name are checked together, since either may identify the account at Selcom.
  const accounts = rows.map(readAccount).filter(({ id, name, accountLabel }) => {
    return id !== '' && !isDisbursementLabel(`${accountLabel} ${name}`);
  });
  return [...accounts.filter(({ kind }) => kind === 'cash'), ...accounts.filter(({ kind }) => kind === 'bank')];
}

interface SettlementOption extends FundingOption {
  readonly selectable: boolean;
}

/** Accounts in another currency are shown, but can't be chosen, because there is no exchange rate. */
export function settlementAccountOptions(
  accounts: readonly FundingSource[],
  currency: string,
): readonly SettlementOption[] {
  // Both sides are normalised, so "usd" equals "USD" and anything else counts as TZS.
  const needed = fundingSourceCurrency(currency);
  return fundingPickerOptions(accounts).map((option) => {
    // Looked up by id, because the picker moves salary accounts to the front and positions no
    // longer agree.
    const source = accounts.find(({ id }) => id === option.id);
    const has = fundingSourceCurrency(source?.currency);
    const selectable = has === needed;
    const subtitle = selectable ? option.subtitle : `${source?.name} is ${has}; this payment is ${needed}.`;
    return { ...option, subtitle, selectable };
  });
}

/**
 * The return type is inferred so that `accountLabel` is a definite string for the filter above,
 * and `as const` keeps `kind` to its two literals.
 */
function readAccount(row: JsonRecord) {
  const name = firstFilledText(row, NAME) || 'Account';
  return {
    id: fieldText(row.id),
    name,
    kind: mentionsCash(`${name} ${fieldText(row.bank_name)}`) ? 'cash' : 'bank',
    currency: fieldText(row.currency) || 'TZS',
    available: Math.round(amountOrZero(firstPresent(row, BALANCE))),
    bankName: firstFilledText(row, BANK),
    accountLabel: firstFilledText(row, NUMBER),
  } as const;
}
