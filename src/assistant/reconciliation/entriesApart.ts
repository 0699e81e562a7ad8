import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { bankLineAmount } from './matchStatement';
import { bookedAmount, groupBy } from './pairEntries';
import type { BankReconLine, BankReconSystemLine } from './reconciliationTypes';
import { closingBalanceFromUpload } from './statementRows';

const BALANCE = fieldList('current_balance', 'balance');
const CENT = 0.011;

/** What the books say that is in an account now; null where they don't. */
export function balanceNow(accounts: readonly JsonRecord[], accountId: string): number | null {
  const balance = firstPresent(accounts.find(({ id }) => fieldText(id) === accountId) ?? {}, BALANCE);
  return balance === undefined || balance === null ? null : readableAmount(balance);
}

/**
 * Books that stand where the statement begins have none of its lines, however much one of their entries looks like it.
 * The same holds for the lines that are left when some are there to the day: if the balance of the books lacks exactly
 * these, all other entries are something else.
 */
export function entriesApart(
  lines: readonly BankReconLine[],
  entries: readonly BankReconSystemLine[],
  balance: number | null,
  currency: AccountCurrency,
): readonly string[] {
  const closing = closingBalanceFromUpload(lines);
  if (closing === null || balance === null || lines.some(({ unclear }) => unclear)) return [];
  const keyOf = (date: string, amount: number) => `${date} ${bookedAmount(amount, currency)}`;
  const others = groupBy(entries, ({ date, amount }) => keyOf(date, amount));
  const lacking = lines.filter((line) => !others.get(keyOf(line.date, bankLineAmount(line)))?.shift());
  const areAllThatLacks = (some: readonly BankReconLine[]) =>
    Math.abs(balance + some.reduce((sum, line) => sum + bankLineAmount(line), 0) - closing) < CENT;
  const apart = areAllThatLacks(lacking) ? [...others.values()].flat() : areAllThatLacks(lines) ? entries : [];
  return apart.map(({ id }) => id);
}
