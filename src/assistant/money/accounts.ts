import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { pickBestBankAccount } from '@/records/matching/bankAccounts';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { type AccountCurrency, normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';

import { moduleTitle } from '../actions/moduleAccess';

type Rows = readonly JsonRecord[];

/** One of the company's accounts, as a reply has named it. */
export interface NamedAccount {
  readonly id: string;
  /** "{bank} · {account}". */
  readonly label: string;
  readonly currency: AccountCurrency;
}

const ID = fieldList('id', 'account_id');
const CURRENCY = /\b(?:tzs|usd)\b/i;

function currencyOf(account: JsonRecord): AccountCurrency {
  return normalizeBankAccountListCurrency(account) ?? 'TZS';
}

/** "CRDB TZS" is never an account in dollars, even when the bank has no other. */
export function findAccount(accounts: Rows, name: string): NamedAccount | null {
  const currency = CURRENCY.exec(name)?.[0].toUpperCase();
  const possible = currency ? accounts.filter((account) => currencyOf(account) === currency) : accounts;
  const account = pickBestBankAccount(possible, name);
  if (!account) return null;
  return {
    id: firstPresentText(account, ID),
    label: joinFilled([fieldText(account.bank_name), fieldText(account.account_name)], ' · ') || name,
    currency: currencyOf(account),
  };
}

/** What the search for an account has looked for. */
export function accountQuery(name: string): string {
  return bankQueryTokens(name).join(' ') || name;
}

/** Names that can be tapped for an answer: each finds its own account. */
export function accountNames(accounts: Rows): readonly string[] {
  return accounts.flatMap((account) => {
    const name = joinFilled(
      [fieldText(account.account_name) || fieldText(account.bank_name), currencyOf(account)],
      ' ',
    );
    return findAccount(accounts, name)?.id === firstPresentText(account, ID) ? name : [];
  });
}

/** For who must pay in shillings: their accounts, and the module for all others. */
export function shillingAccounts(accounts: Rows, moduleId: string): readonly string[] {
  const names = accountNames(accounts.filter((account) => currencyOf(account) === 'TZS'));
  return [...names.slice(0, 3), `Fungua ${moduleTitle(moduleId)}`];
}

/** Dollars that are booked in shillings need a rate, which only the module's form asks for. */
export function rateNeeded(account: string, moduleId: string): string {
  return (
    `${account} ni akaunti ya USD: inahitaji exchange rate, ambayo haiulizwi hapa kwenye chat. ` +
    `Rekodi kwenye ${moduleTitle(moduleId)}, au taja akaunti ya TZS.`
  );
}
