import { anywhere } from '../language/phrases';
import type { Meaning } from '../requests/meanings';
import { readRequest } from '../requests/readRequest';

/** What can be asked of all lines at once. */
const OF_ALL_LINES: readonly Meaning[] = [
  ...(['amount', 'count', 'which', 'who', 'most', 'least', 'details', 'that', 'without', 'diesel'] as const),
  ...(['received', 'wentOut', 'money', 'payments', 'movements', 'withdrawals'] as const),
];
const OF_BALANCE: readonly Meaning[] = ['balance', 'banks', 'last', 'open', 'began', 'closed', 'expired', 'other'];

const AT_FIRST = anywhere(
  'opening, opened with, started with, kabla, mwanzo, mwanzoni, awali, kufungulia, tulianza, ilianza, imeanza, lilianza, tumeanza',
);
const AT_LAST = anywhere(
  'closing, ending, ended with, mwisho, mwishoni, tulimaliza, tumemaliza, ilimaliza, imemaliza, iliishia, imeishia, liliishia',
);

function saysOnly(words: string, meanings: readonly Meaning[]): boolean {
  const { says, left, names, plates, numbers, periods } = readRequest(words);
  const isNamed = names.length + plates.length + numbers.length + periods.length > 0;
  const strange = left.filter((word) => !AT_FIRST.test(word) && !AT_LAST.test(word));
  return !isNamed && strange.length === 0 && says.size > 0 && [...says].every((each) => meanings.includes(each));
}

/** "Jumla ya lita ni ngapi?", "ipi kubwa iliyotoka?" name nobody, and no time. */
export const asksOfAllLines = (words: string) => saysOnly(words, OF_ALL_LINES);

/** "Salio la mwisho ni ngapi?", "tulianza na ngapi?": the end of a statement whose balance is asked for. */
export function balanceAsked(words: string): 'opening' | 'closing' | null {
  if (!saysOnly(words, [...OF_BALANCE, 'amount', 'count', 'which', 'that', 'money'])) return null;
  return AT_FIRST.test(words) ? 'opening' : AT_LAST.test(words) ? 'closing' : null;
}
