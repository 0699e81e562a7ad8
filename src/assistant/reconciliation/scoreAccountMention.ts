import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { findCurrencies } from '@/core/money/currencyMentions';
import { splitIntoNameWords } from '@/records/matching/assistantText';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';

/** Words that many account names share. */
const OF_ANY = new Set('bank benki benk account akaunti statement taarifa ltd limited company'.split(' '));
/** Abbreviations, such as "ops" for operations or "tdm" for Tunduma. */
const SHORT = /^[a-z][b-df-hj-np-tv-z]{1,3}$/;
const LEAST_LETTERS = 3;
const LEAST_DIGITS = 4;

function isMeant(word: string, said: string): boolean {
  if (/^\d+$/.test(said)) return said.length >= LEAST_DIGITS && word.endsWith(said);
  return said.length >= LEAST_LETTERS && (word.startsWith(said) || said.startsWith(word + word.at(-1)));
}

function isShortFor(word: string, said: string): boolean {
  return SHORT.test(said) && new RegExp(`^${[...said].join('[a-z]*')}`).test(word);
}

/** Scores how well a text names the account, by whole words, beginnings and abbreviations. */
export function scoreAccountMention(account: JsonRecord, text: string): number {
  const words = [account.bank_name, account.account_name, account.branch_name, account.account_number]
    .flatMap((name) => splitIntoNameWords(fieldText(name)))
    .filter((word) => !OF_ANY.has(word));
  const said = [...new Set(splitIntoNameWords(text))].filter((word) => !OF_ANY.has(word));
  const named = said.filter((each) => words.some((word) => isMeant(word, each) || isShortFor(word, each)));
  const isInCurrency = findCurrencies(text).some(
    (currency) => currency === normalizeStatementCurrency(account.currency),
  );
  // A currency alone doesn't name an account.
  return named.length === 0 ? 0 : named.length * 2 + (isInCurrency ? 1 : 0);
}
