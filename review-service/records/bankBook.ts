import { roundedToCents } from '@/core/money/amounts';

import { sumOf } from '../listPages';
import type { BankAccount } from './bankAccounts';
import type { BankLine } from './bankLines';
import type { Records } from './records';

type Book = Pick<Records, 'bankAccounts' | 'bankLines'>;

/** Enters, changes or strikes lines of the accounts; every balance after them follows, to the cent. */
export function changeBook({ bankAccounts, bankLines }: Book, change: (lines: BankLine[]) => void): void {
  const openings = bankAccounts.map((account) => {
    const { credit, debit } = movedOn(account, bankLines);
    return {
      account,
      balance: account.current_balance - credit + debit,
      deposits: account.total_deposits - credit,
      withdrawals: account.total_withdrawals - debit,
    };
  });
  change(bankLines);
  bankLines.sort((a, b) => a.date.localeCompare(b.date) || a.created_at.localeCompare(b.created_at));
  const balances = new Map(openings.map(({ account, balance }) => [account.id, balance]));
  for (const [index, line] of bankLines.entries()) {
    const before = balances.get(line.account_id) ?? 0;
    const balance = roundedToCents(before + signedAmount(line));
    balances.set(line.account_id, balance);
    if (line.running_balance !== balance) bankLines[index] = { ...line, running_balance: balance };
  }
  for (const { account, deposits, withdrawals } of openings) {
    const { credit, debit } = movedOn(account, bankLines);
    account.current_balance = roundedToCents(balances.get(account.id) ?? 0);
    account.total_deposits = roundedToCents(deposits + credit);
    account.total_withdrawals = roundedToCents(withdrawals + debit);
  }
}

function signedAmount({ posted, direction, amount }: BankLine): number {
  if (!posted) return 0;
  return direction === 'credit' ? amount : -amount;
}

function movedOn({ id }: BankAccount, lines: readonly BankLine[]) {
  const moved = lines.filter(({ account_id, posted }) => posted && account_id === id);
  const sum = (wanted: BankLine['direction']) =>
    sumOf(moved, ({ direction, amount }) => (direction === wanted ? amount : 0));
  return { credit: sum('credit'), debit: sum('debit') };
}
