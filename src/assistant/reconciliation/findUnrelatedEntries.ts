import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { bankLineAmount } from './matchStatement';
import { groupBy, roundForCurrency } from './pairEntries';
import type { BankReconLine, BankReconSystemLine } from './reconciliationTypes';
import { closingBalanceFromUpload } from './statementRows';

const BALANCE = fieldList('current_balance', 'balance');
const CENT = 0.011;

/** Current balance of the account, or null if the books don't state one. */
export function readCurrentBalance(accounts: readonly JsonRecord[], accountId: string): number | null {
  const balance = firstPresent(accounts.find(({ id }) => fieldText(id) === accountId) ?? {}, BALANCE);
  return balance === undefined || balance === null ? null : amountOrZero(balance);
}

/**
 * Finds entries that belong to none of these lines, however similar they look. The balance of the books proves it:
 * either all lines are missing, or exactly those without an equal entry on their day.
 */
export function findUnrelatedEntries(
  lines: readonly BankReconLine[],
  entries: readonly BankReconSystemLine[],
  balance: number | null,
  currency: AccountCurrency,
): readonly string[] {
  const closing = closingBalanceFromUpload(lines);
  if (closing === null || balance === null || lines.some(({ unclear }) => unclear)) return [];
  const keyOf = (date: string, amount: number) => `${date} ${roundForCurrency(amount, currency)}`;
  const others = groupBy(entries, ({ date, amount }) => keyOf(date, amount));
  const lacking = lines.filter((line) => !others.get(keyOf(line.date, bankLineAmount(line)))?.shift());
  const areAllThatLacks = (some: readonly BankReconLine[]) =>
    Math.abs(balance + some.reduce((sum, line) => sum + bankLineAmount(line), 0) - closing) < CENT;
  const apart = areAllThatLacks(lacking) ? [...others.values()].flat() : areAllThatLacks(lines) ? entries : [];
  return apart.map(({ id }) => id);
}
