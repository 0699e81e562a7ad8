/*
 * Scores bank accounts against the words that a chat request leaves once its fillers are gone, and
 * picks the best one. A pick reads the request once and scores each account with the same words,
 * so it agrees with the single score.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts } from '@/core/json/recordFields';
import { bankQueryTokens } from './bankRequest';
import { findBestMatch } from './bestMatch';

const SEARCHED = fieldList('bank_name', 'account_name', 'account_number', 'branch_name', 'currency');
const CURRENCIES: ReadonlySet<string> = new Set(['tzs', 'usd']);

export function readBankAccountSearchHaystack(account: JsonRecord): string {
  return fieldTexts(account, SEARCHED).join(' ').toLowerCase();
}

export function scoreBankAccountMatch(account: JsonRecord, query: string): number {
  return score(account, bankQueryTokens(query));
}

/** The first account with the highest score. If the request names none, ask the user first. */
export function pickBestBankAccount<Row extends JsonRecord>(accounts: readonly Row[], query: string): Row | null {
  const words = bankQueryTokens(query);
  return findBestMatch(accounts, (account) => score(account, words))?.row ?? null;
}

function score(account: JsonRecord, words: readonly string[]): number {
  // Without words to go by, each account gets 1 point, so the pick is the first account and not
  // null.
  if (words.length === 0) return 1;
  const haystack = readBankAccountSearchHaystack(account);
  const currency = fieldText(account.currency).toLowerCase();
  // The bank's name must stay first, because the points for the whole phrase look only at
  // `names[0]`.
  const names = [account.bank_name, account.account_name, account.branch_name, account.account_number].map((name) =>
    fieldText(name).toLowerCase(),
  );

  const nameWords = words.filter((word) => !CURRENCIES.has(word));
  const foundNames = nameWords.filter((word) => haystack.includes(word));
  // If the request names an account, the right currency alone isn't enough.
  if (nameWords.length > 0 && foundNames.length === 0) return 0;

  const found = foundNames.length + words.filter((word) => CURRENCIES.has(word) && word === currency).length;
  if (found === 0) return 0;

  const phrase = nameWords.join(' ');
  // "nmb tzs" for NMB Bank in TZS: 24 for two words, 25 because none is missing, 8 for the word in
  // a name and 20 for the phrase in the bank's name, 77 in all.
  let total = 12 * found;
  if (found === words.length) total += 25;
  total += 8 * foundNames.filter((word) => names.some((name) => name.includes(word))).length;
  if (phrase.length >= 3 && names[0]?.includes(phrase)) total += 20;
  return total;
}
