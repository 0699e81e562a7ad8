import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { SlipHints } from '@/records/documents/slipHints';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readBankAccountSearchHaystack, scoreBankAccountMatch } from '@/records/matching/bankAccounts';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { type AccountCurrency, normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';

import { moduleTitle } from '../actions/moduleAccess';
import { hasWordStartingWith } from './nameFinder';

type Rows = readonly JsonRecord[];

/** One of the company's accounts, found by a name in a reply. */
export interface NamedAccount {
  readonly id: string;
  /** The bank and the account's name, with " · " between them. */
  readonly label: string;
  readonly currency: AccountCurrency;
}

const ID = fieldList('id', 'account_id');
const CURRENCY = /\b(?:tzs|usd)\b/i;
/** The "ya" in "Operations ya Pwani" (Operations at Pwani), but not the one in the bank's name "Benki ya Pwani". */
const OF = /(?<!\b(?:benki?|bank|akaunti|account))\s+(?:ya|za|of|at|in)\s+/gi;
const DOLLARS = /\b(?:usd|dola|dollars?)\b/i;

function currencyOf(account: JsonRecord): AccountCurrency {
  return normalizeBankAccountListCurrency(account) ?? 'TZS';
}

function labelOf(account: JsonRecord): string {
  return joinFilled([fieldText(account.bank_name), fieldText(account.account_name)], ' · ');
}

/** One account goes by several names: "NMB", "Operations", "NMB TZS" and "Operations TZS". */
export function readAccountAliases(account: JsonRecord): readonly string[] {
  const names = [account.bank_name, account.account_name].map(fieldText).filter(Boolean);
  return [labelOf(account), ...names, ...names.map((name) => `${name} ${currencyOf(account)}`)];
}

/** Nothing can be booked on a closed account. */
export const isOpenAccount = ({ status }: JsonRecord) => status !== 'inactive';

/** The accounts that fit `isPreferred`, or all of them if none does. */
function preferring(accounts: Rows, isPreferred: (account: JsonRecord) => boolean): Rows {
  const preferred = accounts.filter(isPreferred);
  return preferred.length > 0 ? preferred : accounts;
}

/**
 * Finds the accounts that a name may mean. The one in the money's currency wins, but "CRDB TZS" never finds a dollar
 * account. Closed accounts count only if no open one fits equally well.
 */
function accountsLike(accounts: Rows, typed: string, currency: AccountCurrency = 'TZS'): Rows {
  const name = typed.replace(OF, ' ');
  const said = CURRENCY.exec(name)?.[0].toUpperCase();
  const possible = said ? accounts.filter((account) => currencyOf(account) === said) : accounts;
  const asked = normalizeAssistantText(name);
  const named = possible.filter((account) =>
    readAccountAliases(account).some((each) => normalizeAssistantText(each) === asked),
  );
  const tokens = bankQueryTokens(name).join(' ');
  const isNamed = (account: JsonRecord) =>
    tokens === '' || hasWordStartingWith(readBankAccountSearchHaystack(account), tokens);
  const scores = possible.map((account) => (isNamed(account) ? scoreBankAccountMatch(account, name) : 0));
  const best = Math.max(...scores);
  const alike = named.length > 0 ? named : possible.filter((_, index) => best > 0 && scores[index] === best);
  const meant = DOLLARS.test(name) ? 'USD' : currency;
  return preferring(preferring(alike, isOpenAccount), (account) => currencyOf(account) === meant);
}

/**
 * Null if several accounts fit the name equally well, or only a closed one. Money must never leave a guessed account.
 */
export function findAccount(accounts: Rows, name: string, currency?: AccountCurrency): NamedAccount | null {
  const [account, another] = accountsLike(accounts, name, currency);
  if (!account || another || !isOpenAccount(account)) return null;
  return { id: firstPresentText(account, ID), label: labelOf(account) || name, currency: currencyOf(account) };
}

/** The only open account in this currency, or else the only open account. Null if there are several, or none. */
export function findOnlyOpenAccount(accounts: Rows, currency: AccountCurrency = 'TZS'): NamedAccount | null {
  const [account, another] = preferring(accounts.filter(isOpenAccount), (each) => currencyOf(each) === currency);
  return account && !another
    ? { id: firstPresentText(account, ID), label: labelOf(account), currency: currencyOf(account) }
    : null;
}

/** The account that a slip names. A currency alone, such as "TZS", is not a name. */
export function readSlipAccountName({ bankQuery = '', bankName, accountNumber }: SlipHints): string | undefined {
  const isNamed = bankQuery.replace(CURRENCY, '').trim() !== '';
  return isNamed ? bankQuery : bankName && joinFilled([bankName, accountNumber], ' ');
}

/** The question to ask if several accounts fit the name, or a message if the account is closed. Otherwise null. */
export function accountClarificationMessage(accounts: Rows, name: string, currency?: AccountCurrency): string | null {
  const alike = accountsLike(accounts, name, currency);
  const [account, another] = alike;
  if (another) return `"${name}" ni akaunti gani? Zipo ${alike.length}: ${alike.map(labelOf).join(', ')}.`;
  return account && !isOpenAccount(account) ? `Akaunti ${labelOf(account)} imefungwa. Taja akaunti nyingine.` : null;
}

export function accountNotFoundMessage(accounts: Rows, name: string, currency?: AccountCurrency): string {
  return accountClarificationMessage(accounts, name, currency) ?? `Sikupata akaunti ya benk "${accountQuery(name)}".`;
}

/** Finds abbreviations without vowels, such as "Tdm" for Tunduma. */
function isShortFor(word: string, account: JsonRecord): boolean {
  const short = /^[b-df-hj-np-tv-z]{2,4}$/i.test(word) ? new RegExp(`\\b${[...word].join('[a-z]*')}`, 'i') : null;
  return short?.test(labelOf(account)) === true;
}

/** Splits an unclear name such as "petty tdm lunch" after the last word that is part of an account's name. */
export function splitAccountAndPurpose(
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
  // "Wino wa muhuri" (ink for the stamp) names no account.
  if (end === 0 && words.length > 1) return { account: '', purpose: name };
  if (alike.length < 2 || end === 0 || end === words.length) return null;
  return { account: words.slice(0, end).join(' '), purpose: words.slice(end).join(' ') };
}

/** The part of a name that the search for accounts uses. */
export function accountQuery(name: string): string {
  return bankQueryTokens(name).join(' ') || name;
}

/** Suggested answers, each of which finds exactly one account. If several accounts fit `name`, only those. */
export function accountNameSuggestions(accounts: Rows, name = '', currency?: AccountCurrency): readonly string[] {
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

/** Suggestions for a payment in shillings: up to three accounts, and the module. */
export function shillingAccountSuggestions(accounts: Rows, moduleId: ModuleId, name?: string): readonly string[] {
  const names = accountNameSuggestions(accounts, name).filter((each) => each.endsWith('TZS'));
  return [...names.slice(0, 3), `Fungua ${moduleTitle(moduleId)}`];
}

/** Booking dollars in shillings needs an exchange rate, and only the module's form asks for one. */
export function exchangeRateNeededMessage(account: string, moduleId: ModuleId): string {
  return (
    `${account} ni akaunti ya USD na inahitaji exchange rate, ambayo huwezi kuiweka hapa kwenye chat. ` +
    `Rekodi kwenye ${moduleTitle(moduleId)}, au taja akaunti ya TZS.`
  );
}
