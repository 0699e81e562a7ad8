import { anywhere } from '@/assistant/language/phrases';
import type { Meaning } from '@/assistant/requests/meanings';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';

/** What can be asked of all lines at once. */
const OF_ANY_LINES: readonly Meaning[] = ['amount', 'count', 'which', 'most', 'least', 'details', 'that', 'without'];
const OF_MOVEMENTS: readonly Meaning[] = ['received', 'wentOut', 'payments', 'movements', 'withdrawals'];
const OF_BALANCE: readonly Meaning[] = ['balance', 'banks', 'last', 'open', 'began', 'closed', 'expired', 'other'];
/** A balance is so much, or so many. */
const OF_AMOUNT: readonly Meaning[] = ['amount', 'count', 'balance'];

const AT_FIRST = anywhere(
  'opening, opened with, started with, kabla, mwanzo, mwanzoni, awali, kufungulia, tulianza, ilianza, imeanza, lilianza, tumeanza',
);
const AT_LAST = anywhere(
  'closing, ending, ended with, mwisho, mwishoni, tulimaliza, tumemaliza, ilimaliza, imemaliza, iliishia, imeishia, liliishia',
);
/** "Tuna pesa ngapi?" is asked of all accounts, as the books have them. */
const WE_HAVE = anywhere('tuna, tunayo, tunazo, tunalo, tunacho, we have, do we have, we got');

function saysOnly(words: string, { says, left, ...named }: ReadRequest, meanings: readonly Meaning[]): boolean {
  const { names, plates, numbers, periods } = named;
  const isNamed = names.length + plates.length + numbers.length + periods.length > 0;
  const strange = left.filter((word) => !AT_FIRST.test(word) && !AT_LAST.test(word));
  const isKnown = says.size > 0 && [...says].every((each) => meanings.includes(each));
  return !isNamed && strange.length === 0 && isKnown && !WE_HAVE.test(words);
}

const IN_LITRES = /\b(?:lita|lit(?:re|er)s?)\b/i;

/** "Jumla ya lita ni ngapi?", "ipi kubwa iliyotoka?" name nobody, and no time. Only an account's lines tell who has paid. */
export function asksOfAllLines(words: string, isOfAccount = false): boolean {
  const read = readRequest(words);
  const isOfMovements = isOfAccount && OF_MOVEMENTS.some((each) => read.says.has(each));
  const beside: readonly Meaning[] = isOfMovements ? [...OF_MOVEMENTS, 'who', 'money'] : ['money'];
  // "Mafuta ni ngapi?" asks for some lines, or for what the books have.
  const ofFuel: readonly Meaning[] = IN_LITRES.test(words) ? ['diesel'] : [];
  return saysOnly(words, read, [...OF_ANY_LINES, ...beside, ...ofFuel]);
}

/** "Salio la mwisho ni ngapi?", "tulianza na ngapi?": the end of a statement whose balance is asked for. */
export function balanceAsked(words: string): 'opening' | 'closing' | null {
  const read = readRequest(words);
  const isOfAmount = OF_AMOUNT.some((each) => read.says.has(each));
  if (!isOfAmount || !saysOnly(words, read, [...OF_BALANCE, ...OF_AMOUNT, 'which', 'that', 'money'])) return null;
  return AT_FIRST.test(words) ? 'opening' : AT_LAST.test(words) ? 'closing' : null;
}
