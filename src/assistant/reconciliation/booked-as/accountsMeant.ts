import { namesDeskCost } from '@/assistant/imports/cost-kinds/officeCosts';
import { asPettyCash, isTill } from '@/assistant/reading/names/till';
import { isOfAnyPayment, wordsOf as tellingWords } from '@/assistant/reconciliation/matching/tellingWords';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import {
  isAtBankIn,
  isCalled,
  isPartOfName,
  isShortFor,
  ownWordOfBank,
} from '@/assistant/reconciliation/statement-file/accountSaid';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { currenciesIn } from '@/core/money/namedCurrency';
import { costKindIn } from '@/records/expenses/costKind';
import { namesBank } from '@/records/payouts/institutions';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { isNumberIn, plainNumber } from '@/records/treasury/accountNumbers';

/** "Dr" is none. */
const LEAST_SHORT = 3;

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
const nameWords = (account: JsonRecord) => wordsOf(fieldText(account.account_name));

/** "HARBO LOGISTICS operations" is an account of Harbo Logistics, "Petty cash Tunduma" one of the petty cash. */
const ownerOf = (account: JsonRecord) => nameWords(account).slice(0, 2).join(' ');

/** "Harbo Logistics Co. Ltd" */
const wholeOwner = (account: JsonRecord) => String.raw`\b${ownerOf(account)}(?:\W+(?:co|ltd|limited)\b)*`;

/** "Harbo Logistics Ltd USD a/c"; beside an amount, it is that of the amount. */
function currencyOfOwner(account: JsonRecord, text: string): string | undefined {
  const behind = new RegExp(String.raw`${wholeOwner(account)}\W+([a-z]{3,7})\b(?!\W*\d)`, 'i');
  return currenciesIn(behind.exec(text)?.[1] ?? '')[0];
}

/** "Trf Harbo Logistics Pwani" without the bank, of which a customer may have the name, too. */
export function withoutBanks(text: string, accounts: readonly JsonRecord[]): string {
  return accounts.reduce((left, account) => {
    const bank = ownWordOfBank(account);
    // "Harbo Logistics operations a/c Pwani", "Harbo Logistics, Benki ya Pwani"
    const between = ['benki', 'bank', 'ya', 'of', 'at', 'a/c', 'acc', 'account', ...nameWords(account).slice(2)].join(
      '|',
    );
    const atBank = new RegExp(
      String.raw`(${wholeOwner(account)}(?:\W+(?:${between})\b)*)\W+${bank}\b(?!\W+[a-z])`,
      'i',
    );
    return bank && ownerOf(account) ? left.replace(atBank, '$1') : left;
  }, text);
}

/** "Harbo operations" is short for "HARBO LOGISTICS operations". */
const shortNames = (account: JsonRecord) => {
  const [first, ...others] = nameWords(account);
  return others.map((word) => `${first} ${word}`);
};

/** Names of both sides may stand there: "from Kopa to Harbo Logistics" comes from a customer, "bank to wallet" from a bank. */
function isOtherSide(text: string, owner: string, { credit }: BankReconLine): boolean {
  const words = ` ${wordsOf(text).join(' ')} `;
  const at = words.indexOf(` ${owner} `);
  const before = words.slice(0, at + 1);
  return (
    at >= 0 &&
    !(credit > 0 ? / (?:to|kwenda|for) (?!(?:wallet|bank) )/.test(before) : / (?:from|kutoka|by) /.test(before))
  );
}

const othersThan = (accountId: string, accounts: readonly JsonRecord[]) =>
  accounts.filter(({ id }) => fieldText(id) !== accountId);

/** The company's other accounts of which a text has the number. */
export function accountsNumbered(text: string, accountId: string, accounts: readonly JsonRecord[]) {
  return othersThan(accountId, accounts).filter(({ account_number }) => isNumberIn(text, plainNumber(account_number)));
}

/** "Settlement to 01891625371", on that account's own list: it says where the money of the other lines is. */
export function staysInAccount(
  { debit, narration }: BankReconLine,
  accountId: string,
  accounts: readonly JsonRecord[],
) {
  const own = accounts.find(({ id }) => fieldText(id) === accountId);
  const [, behind = ''] = /\b(?:settle\w*|to|into|kwenda|paid out)\s(.+)$/i.exec(narration) ?? [];
  return debit > 0 && own !== undefined && isNumberIn(behind, plainNumber(own.account_number));
}

const COMES_FROM = /\b(?:from|kutoka|toka|(?:i|zi)(?:me|li)toka)\s+(.+)$/i;
const GOES_TO =
  /\b(?:transfer\w*|trf|tfr|uhamisho|(?:i|tu)?mehamish\w+|banked|deposited|(?:i|tu|zi)?me?pelek\w+)\b.*?\b(?:to|into|kwenda)\s+(.+)$/i;
const BEHIND_NAME = /\s(?:kwa|for|ya|za|by|ref)\b.*$|[^\p{L}\s].*$/iu;
/** "Kutoka benki", "from the head office" */
const OF_COMPANY = /^(?:the\s+)?(?:bank|benki?|(?:head\s+)?office|ofisi|hq|makao makuu)\b(?!\s+ya\b)/i;
/** "Own account transfer", "internal transfer Harbo Logistics" */
const BETWEEN_OWN =
  /\bown (?:acc(?:oun)?ts?|a\/c)\b|\b(?:akaunti|account) (?:yetu|zetu)\b|\binternal (?:transfer|trf|tfr)\b(?: (?:to|from))?(.*)$/i;

/** Has a name all words of a text? */
const isWithin = (text: string, name: string) => wordsOf(text).every((word) => wordsOf(name).includes(word));

function isBetweenOwn(narration: string, own: JsonRecord | undefined): boolean {
  const [found, behind = ''] = BETWEEN_OWN.exec(narration) ?? [];
  return found !== undefined && isWithin(behind, fieldText(own?.account_name));
}

/** A till is filled with the company's own money. */
const FILLS_TILL = /\b(?:top[ -]?ups?|float|replenish\w*|imprest|(?:i|zi)(?:me|li)ongez\w+|nyongeza)\b/i;

/** "Kutoka Dar (operations)" */
const IN_BRACKETS = /\(([^()]+)\)/;

/** What a line says of the other side, and the accounts that are called so. */
function calledBehind({ narration, credit }: BankReconLine, others: readonly JsonRecord[]) {
  const [, behind = ''] = (credit > 0 ? COMES_FROM : GOES_TO).exec(narration) ?? [];
  // "Chenji kutoka Dar" comes from the town.
  const calledBy = (name: string) =>
    others.filter(
      (account) => isCalled(account, name) && (wordsOf(name).length > 1 || !isTill(fieldText(account.bank_name))),
    );
  const inBrackets = IN_BRACKETS.exec(behind)?.[1] ?? '';
  const name = calledBy(inBrackets).length > 0 ? inBrackets : behind.replace(BEHIND_NAME, '');
  return { name, called: calledBy(name) };
}

/** "Cash from bank (Pwani ops)" comes from the company itself, whichever customer is called Pwani, too. */
export function comesFromCompany(line: BankReconLine, accountId: string, accounts: readonly JsonRecord[]): boolean {
  const { name, called } = calledBehind(line, othersThan(accountId, accounts));
  return line.credit > 0 && (called.length > 0 || OF_COMPANY.test(name));
}

/**
 * "Imeongezwa kutoka Harbo operations" has an account's short name, and no other words, and "kutoka operations" what only
 * one of them is called. Where less of it stands there, or only "the bank", it is left open which account that is.
 */
function accountsCalled(line: BankReconLine, own: JsonRecord | undefined, others: readonly JsonRecord[]) {
  const { name, called } = calledBehind(line, others);
  const [first = '', another] = wordsOf(name);
  const isWhole = another !== undefined && called.every((account) => nameWords(account)[0] === first);
  const hasOwnWord = (account: JsonRecord) =>
    wordsOf(name).some((word) => isPartOfName(nameWords(account).slice(2).join(' '), word));
  if (called.length > 0 && (isWhole || (called.length === 1 && called.every(hasOwnWord)))) return called;
  // "To Ziwa Commercial Bank" says nothing of whose account there it is.
  const isBank = another !== undefined && others.some(({ bank_name }) => isWithin(name, fieldText(bank_name)));
  const isFilled = line.credit > 0 && isTill(fieldText(own?.bank_name)) && FILLS_TILL.test(line.narration);
  const isOwn = called.length > 0 || isBank || OF_COMPANY.test(name) || isBetweenOwn(line.narration, own);
  return isOwn || isFilled ? 'open' : [];
}

/** Money in another currency is another account's: "FX TO OPERATIONS @2605". */
export const EXCHANGED =
  /\b(?:fx|forex|conv(?:ersion|erted)?|exchanged?|(?:sale|sold|purchase|bought)\b.*\b(?:usd|dollars?|dola))\b/i;

/** Those that a line may mean: by their number, else those of whose name it has most. */
function accountsNamed(line: BankReconLine, accountId: string, accounts: readonly JsonRecord[]) {
  const { narration } = line;
  const own = accounts.find(({ id }) => fieldText(id) === accountId);
  const others = othersThan(accountId, accounts);
  const numbered = accountsNumbered(narration, accountId, accounts);
  if (numbered.length > 0) return numbered;
  const shown = others.filter(({ id }) => fieldText(id) === line.otherSide?.accountId);
  if (shown.length > 0) return shown;
  const said = new Set(wordsOf(narration));
  /** "PETTY CASH DSM" */
  const isShort = (account: JsonRecord) => {
    const place = nameWords(account).slice(2).join('');
    return [...said].some((word) => word.length >= LEAST_SHORT && isShortFor(place, word));
  };
  const sharedBy = (account: JsonRecord) =>
    nameWords(account).filter((word) => said.has(word)).length + Number(isShort(account));
  /** "Petty cash Dar" is the one of Dar es Salaam, "Harbo Logistics USD a/c" the one in dollars. */
  const isToldApart = (account: JsonRecord) => {
    const others = nameWords(account).slice(2);
    const isToldByCurrency =
      account.currency !== own?.currency && currencyOfOwner(account, narration) === account.currency;
    return others.length === 0 || others.some((word) => said.has(word)) || isShort(account) || isToldByCurrency;
  };
  const named = others.filter(
    (account) =>
      shortNames(account).some((name) => isOtherSide(narration, name, line)) &&
      (ownerOf(account) !== ownerOf(own ?? {}) || isToldApart(account)),
  );
  const most = Math.max(0, ...named.map(sharedBy));
  if (named.length > 0) return named.filter((account) => sharedBy(account) === most);
  if (!EXCHANGED.test(narration)) return accountsCalled(line, own, others);
  return others.filter((account) => account.currency !== own?.currency && sharedBy(account) > 0);
}

const MOVED_WITH = /\b(?:from|kutoka|toka|by|to|kwenda|wallet|transfer|uhamisho|trf|tfr|ift|eft|tiss|rtgs)\W+$/i;

/** "John Mwita Harbo Logistics freight" may be a customer's payment to the company, "trf Harbo Logistics" comes from it. */
function isMovedWith(owner: JsonRecord, narration: string): boolean {
  const found = new RegExp(wholeOwner(owner), 'i').exec(narration);
  if (!found || MOVED_WITH.test(narration.slice(0, found.index))) return true;
  const others = tellingWords(narration.replace(found[0], ' '));
  return others.every((word) => isOfAnyPayment(word) || isPartOfName(fieldText(owner.bank_name), word));
}

/**
 * "From Qim Transport KSB" tells whose account it is, and at which bank: there he may have a single one in this currency.
 * Of a bank where the company has none, nobody knows which account is meant.
 */
function onlyFitting(all: readonly JsonRecord[], narration: string, currency: AccountCurrency): readonly JsonRecord[] {
  const named = all.filter((account) => isMovedWith(account, narration));
  const atBank = named.filter((account) => isAtBankIn(narration, account));
  if (atBank.length === 0 && namesBank(narration)) return all;
  const other = currency === 'USD' ? 'TZS' : 'USD';
  const isExchanged = EXCHANGED.test(narration) || currenciesIn(narration).includes(other);
  const fitting = (atBank.length > 0 ? atBank : named).filter(
    (account) => account.currency === (isExchanged ? other : currency),
  );
  return fitting.length === 1 ? fitting : all;
}

/** What is kept in a till, or puts money there; an office has more than that, and its cash lies there. */
const OF_TILL = /(?<!\p{L})(?:petty|float|till|imprest|replenish\w*|top[ -]?up|droo|drawer)(?!\p{L})/iu;
const CASH = /(?<!\p{L})(?:cash|keshi|taslimu|pesa|hela|fedha)(?!\p{L})/iu;
const OFFICE = /(?<!\p{L})(?:office|ofisi(?:ni)?)(?!\p{L})/iu;

/**
 * "Float Tunduma", "CASH WDL TUNDUMA OFFICE E NYONI": money that a bank has given out for the till of a town, whoever fetched it. What it was
 * spent on would be said.
 */
export function withTillCalled(narration: string, accounts: readonly JsonRecord[]): string {
  const isForTill = OF_TILL.test(narration) || (CASH.test(narration) && OFFICE.test(narration));
  if (!isForTill || costKindIn(narration) !== null || namesDeskCost(narration)) return narration;
  const isOfTown = (account: JsonRecord) => {
    const town = nameWords(account).slice(2);
    return wordsOf(narration).some(
      (word) => isPartOfName(town.join(' '), word) || (word.length >= LEAST_SHORT && isShortFor(town.join(''), word)),
    );
  };
  const [only, another] = accounts.filter((account) => isTill(fieldText(account.bank_name)) && isOfTown(account));
  return only && !another ? `${narration} to ${fieldText(only.account_name)}` : narration;
}

type OfAccount = Pick<BankReconDraft, 'accountId' | 'currency'>;

/** The other accounts of the company that a line may mean; "open" where it only says that it is one of them. */
export function accountsMeant(
  printed: BankReconLine,
  { accountId, currency }: OfAccount,
  accounts: readonly JsonRecord[],
) {
  const line = { ...printed, narration: asPettyCash(printed.narration) };
  const named = accountsNamed(line, accountId, accounts);
  return named === 'open' ? named : onlyFitting(named, line.narration, currency);
}
