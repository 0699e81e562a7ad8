import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import type { SlipHints } from '@/records/documents/slipHints';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readBankAccountSearchHaystack, scoreBankAccountMatch } from '@/records/matching/bankAccounts';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { type AccountCurrency, normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';

import { moduleTitle } from '../actions/moduleAccess';
import { beginsWordOf } from './namesakes';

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
/** "Operations ya Pwani", but not "benki ya Pwani" */
const OF = /(?<!\b(?:benki?|bank|akaunti|account))\s+(?:ya|za|of|at|in)\s+/gi;
const DOLLARS = /\b(?:usd|dola|dollars?)\b/i;

function currencyOf(account: JsonRecord): AccountCurrency {
  return normalizeBankAccountListCurrency(account) ?? 'TZS';
}

function labelOf(account: JsonRecord): string {
  return joinFilled([fieldText(account.bank_name), fieldText(account.account_name)], ' · ');
}

/** "NMB", "Operations", "NMB TZS" and "Operations TZS" are all names of one account. */
export function namesOfAccount(account: JsonRecord): readonly string[] {
  const names = [account.bank_name, account.account_name].map(fieldText).filter(Boolean);
  return [labelOf(account), ...names, ...names.map((name) => `${name} ${currencyOf(account)}`)];
}

/** Nothing is booked on an account that the company has closed. */
export const isOpen = ({ status }: JsonRecord) => status !== 'inactive';

/** Those that some of the accounts are, or all where none is. */
function preferring(accounts: Rows, isPreferred: (account: JsonRecord) => boolean): Rows {
  const preferred = accounts.filter(isPreferred);
  return preferred.length > 0 ? preferred : accounts;
}

/**
 * The accounts that a name may mean. Of a bank's accounts it is the one in the currency of the money, but "CRDB TZS" is
 * never an account in dollars, even when the bank has no other. A closed one is meant only where no open one is as like.
 */
function accountsLike(accounts: Rows, typed: string, currency: AccountCurrency = 'TZS'): Rows {
  const name = typed.replace(OF, ' ');
  const said = CURRENCY.exec(name)?.[0].toUpperCase();
  const possible = said ? accounts.filter((account) => currencyOf(account) === said) : accounts;
  const asked = normalizeAssistantText(name);
  const named = possible.filter((account) =>
    namesOfAccount(account).some((each) => normalizeAssistantText(each) === asked),
  );
  const tokens = bankQueryTokens(name).join(' ');
  const isNamed = (account: JsonRecord) =>
    tokens === '' || beginsWordOf(readBankAccountSearchHaystack(account), tokens);
  const scores = possible.map((account) => (isNamed(account) ? scoreBankAccountMatch(account, name) : 0));
  const best = Math.max(...scores);
  const alike = named.length > 0 ? named : possible.filter((_, index) => best > 0 && scores[index] === best);
  const meant = DOLLARS.test(name) ? 'USD' : currency;
  return preferring(preferring(alike, isOpen), (account) => currencyOf(account) === meant);
}

/** Nothing where the name may mean several: money never leaves the first that is like it, nor the neighbour of a closed one. */
export function findAccount(accounts: Rows, name: string, currency?: AccountCurrency): NamedAccount | null {
  const [account, another] = accountsLike(accounts, name, currency);
  if (!account || another || !isOpen(account)) return null;
  return { id: firstPresentText(account, ID), label: labelOf(account) || name, currency: currencyOf(account) };
}

/** The one that money in a currency is paid from, of those that a name may mean; null where it may be several, or none. */
export function accountAmong(accounts: Rows, currency: AccountCurrency = 'TZS'): NamedAccount | null {
  const [account, another] = preferring(accounts.filter(isOpen), (each) => currencyOf(each) === currency);
  return account && !another
    ? { id: firstPresentText(account, ID), label: labelOf(account), currency: currencyOf(account) }
    : null;
}

/** What a slip says of its account; that it is one in shillings names none. */
export function accountOnSlip({ bankQuery = '', bankName, accountNumber }: SlipHints): string | undefined {
  const isNamed = bankQuery.replace(CURRENCY, '').trim() !== '';
  return isNamed ? bankQuery : bankName && joinFilled([bankName, accountNumber], ' ');
}

/** What is to be said of a name that several accounts have in theirs, or a closed one. */
export function whichAccount(accounts: Rows, name: string, currency?: AccountCurrency): string | null {
  const alike = accountsLike(accounts, name, currency);
  const [account, another] = alike;
  if (another) return `"${name}" ni akaunti gani? Zipo ${alike.length}: ${alike.map(labelOf).join(', ')}.`;
  return account && !isOpen(account) ? `Akaunti ${labelOf(account)} imefungwa. Taja akaunti nyingine.` : null;
}

/** Why `findAccount` gives none. */
export function accountNotFound(accounts: Rows, name: string, currency?: AccountCurrency): string {
  return whichAccount(accounts, name, currency) ?? `Sikupata akaunti ya benk "${accountQuery(name)}".`;
}

/** "Tdm" for Tunduma. */
function isShortFor(word: string, account: JsonRecord): boolean {
  const short = /^[b-df-hj-np-tv-z]{2,4}$/i.test(word) ? new RegExp(`\\b${[...word].join('[a-z]*')}`, 'i') : null;
  return short?.test(labelOf(account)) === true;
}

/** "Petty tdm lunch", where several accounts are like it: the name ends with the last word that one of them has. */
export function accountAndPurpose(
  accounts: Rows,
  name: string,
  currency?: AccountCurrency,
): { readonly account: string; readonly purpose: string } | null {
  const alike = accountsLike(accounts, name, currency);
  const words = name.split(' ');
  const isOfName = (word: string) =>
    word.length > 2 &&
    accounts.some((account) => scoreBankAccountMatch(account, word) > 0 || isShortFor(word, account));
  const end = words.findLastIndex(isOfName) + 1;
  // "Wino wa muhuri" names none.
  if (end === 0 && words.length > 1) return { account: '', purpose: name };
  if (alike.length < 2 || end === 0 || end === words.length) return null;
  return { account: words.slice(0, end).join(' '), purpose: words.slice(end).join(' ') };
}

/** What the search for an account has looked for. */
export function accountQuery(name: string): string {
  return bankQueryTokens(name).join(' ') || name;
}

/** Names that can be tapped for an answer: each finds its own account. Those that `name` may mean, if it means several. */
export function accountNames(accounts: Rows, name = '', currency?: AccountCurrency): readonly string[] {
  const alike = name ? accountsLike(accounts, name, currency) : [];
  return (alike.length > 1 ? alike : accounts).flatMap((account) => {
    const [bank, own] = [fieldText(account.bank_name), fieldText(account.account_name)];
    const names = [
      own || bank,
      joinFilled([bank, own], ' '),
      joinFilled([bank, own, fieldText(account.account_number)], ' '),
    ];
    const isItsOwn = (each: string) => findAccount(accounts, each)?.id === firstPresentText(account, ID);
    return names.map((each) => `${each} ${currencyOf(account)}`).find(isItsOwn) ?? [];
  });
}

/** For who must pay in shillings: their accounts, and the module for all others. */
export function shillingAccounts(accounts: Rows, moduleId: string, name?: string): readonly string[] {
  const names = accountNames(accounts, name).filter((each) => each.endsWith('TZS'));
  return [...names.slice(0, 3), `Fungua ${moduleTitle(moduleId)}`];
}

/** Dollars that are booked in shillings need a rate, which only the module's form asks for. */
export function rateNeeded(account: string, moduleId: string): string {
  return (
    `${account} ni akaunti ya USD: inahitaji exchange rate, ambayo haiulizwi hapa kwenye chat. ` +
    `Rekodi kwenye ${moduleTitle(moduleId)}, au taja akaunti ya TZS.`
  );
}
