/*
 * Applies an edit to the bank lines by replaying the whole history rather than adjusting single
 * balances. The edit works on a copy, which is then sorted and compared with the old lines to see
 * how each account's posted credits and debits move. Only after the funds check has passed for
 * every account are the shared lines and the account totals overwritten.
 */
import { roundToCents } from '@/core/money/amounts';

import { requireFunds } from '../funds';
import { sumOf } from '../listPages';
import type { BankAccount } from './bankAccounts';
import type { BankLine } from './bankLines';
import type { Records } from './records';

type Book = Pick<Records, 'bankAccounts' | 'bankLines'>;

/**
 * Adds, changes or deletes account lines, and updates the balances. If an account would be overdrawn, nothing changes.
 */
export function changeBook({ bankAccounts, bankLines }: Book, change: (lines: BankLine[]) => void): void {
  const lines = [...bankLines];
  change(lines);
  lines.sort((a, b) => a.date.localeCompare(b.date) || a.created_at.localeCompare(b.created_at));

  const changes = bankAccounts.map((account) => {
    const [before, after] = [movedOn(account, bankLines), movedOn(account, lines)];
    // Taking all posted lines back out gives the balance before the first line: 500 now, with 300
    // credited and 100 debited, started at 300.
    const opening = account.current_balance - before.credit + before.debit;
    return { account, opening, credit: after.credit - before.credit, debit: after.debit - before.debit };
  });
  for (const { account, credit, debit } of changes) {
    // Removing a posted credit of 200 also needs 200, because the change in credit is then -200.
    const needed = roundToCents(debit - credit);
    requireFunds(account.account_name, account.current_balance, needed, { currency: account.currency });
  }

  const balances = new Map(changes.map(({ account, opening }) => [account.id, opening]));
  const entered = lines.map((line) => {
    const running_balance = roundToCents((balances.get(line.account_id) ?? 0) + signedAmount(line));
    balances.set(line.account_id, running_balance);
    return { ...line, running_balance };
  });
  // The array is refilled in place, so that others who hold it see the new lines.
  bankLines.splice(0, bankLines.length, ...entered);
  for (const { account, credit, debit } of changes) {
    account.current_balance = roundToCents(balances.get(account.id) ?? 0);
    account.total_deposits = roundToCents(account.total_deposits + credit);
    account.total_withdrawals = roundToCents(account.total_withdrawals + debit);
  }
}

function signedAmount({ posted, direction, amount }: BankLine): number {
  // A pending line therefore repeats the running balance of the line before it.
  if (!posted) return 0;
  return direction === 'credit' ? amount : -amount;
}

function movedOn({ id }: BankAccount, lines: readonly BankLine[]) {
  const moved = lines.filter(({ account_id, posted }) => posted && account_id === id);
  const sum = (wanted: BankLine['direction']) =>
    sumOf(moved, ({ direction, amount }) => (direction === wanted ? amount : 0));
  return { credit: sum('credit'), debit: sum('debit') };
}
