import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { currenciesIn } from '@/core/money/namedCurrency';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';

/** They stand in the names of accounts, and name none. */
const OF_ANY = new Set('bank benki benk account akaunti statement taarifa ltd limited company'.split(' '));
/** "Ops" for operations, "tdm" for Tunduma. */
const SHORT = /^[a-z][b-df-hj-np-tv-z]{1,3}$/;
const LEAST_LETTERS = 3;
const LEAST_DIGITS = 4;

const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

function isMeant(word: string, said: string): boolean {
  if (/^\d+$/.test(said)) return said.length >= LEAST_DIGITS && word.endsWith(said);
  return said.length >= LEAST_LETTERS && (word.startsWith(said) || said.startsWith(word + word.at(-1)));
}

export function isShortFor(word: string, said: string): boolean {
  return SHORT.test(said) && new RegExp(`^${[...said].join('[a-z]*')}`).test(word);
}

/** "Kilimo" and "ops" stand in the name of an account. */
export function isPartOfName(name: string, said: string): boolean {
  const each = said.toLowerCase();
  return wordsOf(name).some((word) => !OF_ANY.has(word) && (isMeant(word, each) || isShortFor(word, each)));
}

/** Does a text have words of the account's name, such as "Harbo ops", and no others but its bank's: "Pwani ops"? */
export function isCalled(account: JsonRecord, said: string): boolean {
  const [name = '', bank = ''] = [account.account_name, account.bank_name].map(fieldText);
  const words = wordsOf(said).filter((word) => !OF_ANY.has(word));
  return (
    words.some((each) => isPartOfName(name, each)) &&
    words.every((each) => isPartOfName(name, each) || isPartOfName(bank, each))
  );
}

const LEAST_INITIALS = 3;

/** "DSM" for "Dar es Salaam": it has the first letter of each of these words, but not of the small ones. */
function isShortForSeveral(words: readonly string[], said: string): boolean {
  return words.some((_, at) => {
    const last = words.slice(at);
    const initials = last.flatMap((word) => (word.length >= LEAST_LETTERS ? word.charAt(0) : []));
    const hasInitials = initials.length > 1 && new RegExp(initials.join('.*')).test(said);
    return said.length >= LEAST_INITIALS && hasInitials && isShortFor(last.join(''), said);
  });
}

/** "Pwani" of "Benki ya Pwani" */
export const ownWordOfBank = ({ bank_name }: JsonRecord): string =>
  wordsOf(fieldText(bank_name)).find((word) => word.length >= LEAST_LETTERS && !OF_ANY.has(word)) ?? '';

/** "Kilimo" and "KSB" name Kilimo Savings Bank. */
export function isAtBankIn(text: string, account: JsonRecord): boolean {
  const bank = wordsOf(fieldText(account.bank_name));
  return wordsOf(text).some((said) => said === ownWordOfBank(account) || isShortForSeveral(bank, said));
}

/** How many words of a text name the account: whole ones or their beginnings, never what lies inside others. */
export function scoreAccount(account: JsonRecord, text: string): number {
  const words = [account.bank_name, account.account_name, account.branch_name, account.account_number]
    .flatMap((name) => wordsOf(fieldText(name)))
    .filter((word) => !OF_ANY.has(word));
  const said = [...new Set(wordsOf(text))].filter((word) => !OF_ANY.has(word));
  const name = wordsOf(fieldText(account.account_name));
  const named = said.filter(
    (each) => words.some((word) => isMeant(word, each) || isShortFor(word, each)) || isShortForSeveral(name, each),
  );
  const isInCurrency = currenciesIn(text).some((currency) => currency === normalizeStatementCurrency(account.currency));
  // A currency alone never picks an account.
  return named.length === 0 ? 0 : named.length * 2 + (isInCurrency ? 1 : 0);
}
