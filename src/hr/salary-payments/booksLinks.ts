import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { INSTALLMENTS, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { moneyInt } from '@/records/payroll/payrollAmounts';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

/** The reference that a batch gets unless its user has another. Its ending is a name, the same in every month. */
export function suggestedHistoricalReference(month: string, installment: InstallmentChoice): string {
  return `HIST-${month.slice(0, 7)}-${INSTALLMENTS[installment].batchCode}`;
}

/** When an installment was due; empty when its month isn't known. A month end is a 30th in every month. */
function historicalPaidOn(month: string, installment: InstallmentChoice, dueOn: string): string {
  if (/^\d{4}-\d\d-\d\d$/.test(dueOn)) return dueOn;
  const start = month.slice(0, 7);
  if (!/^\d{4}-\d\d$/.test(start)) return '';
  return `${start}-${{ '15th': '15', 'Month end': '30', Monthly: '01' }[installment]}`;
}

/** The same as a day that can be paid on: February has no 30th. */
export function proposedPaymentDay(month: string, installment: InstallmentChoice, dueOn: string): string {
  const day = historicalPaidOn(month, installment, dueOn);
  return payrollMonthPeriod(day) ? day : (payrollMonthPeriod(`${day.slice(0, 7)}-01`)?.periodEnd ?? '');
}

/** Money that the books have as spent already. */
interface BooksEntry {
  readonly id: string;
  readonly paidOn: string;
  readonly amount: number;
  /** What no salaries were recorded against yet. */
  readonly open: number;
  /** What it says of itself. */
  readonly words: string;
}

export interface BooksEntries {
  readonly expensePayments: readonly BooksEntry[];
  readonly withdraws: readonly BooksEntry[];
}

export function readBooksEntries(reply: unknown): BooksEntries {
  const lists = isJsonRecord(reply) ? reply : {};
  const read = (rows: unknown, amountField: string, wordsField: string) =>
    recordsIn(rows).map((row): BooksEntry => {
      const amount = moneyInt(amountOrNull(row[amountField]));
      return {
        id: fieldText(row.id),
        paidOn: fieldText(row.paidOn).slice(0, 10),
        amount,
        open: amount - moneyInt(amountOrNull(row.alreadyAllocated)),
        words: fieldText(row[wordsField]),
      };
    });
  return {
    expensePayments: read(lists.expensePayments, 'amountPaid', 'label'),
    withdraws: read(lists.withdraws, 'amount', 'notes'),
  };
}

/** Where the account was debited for these salaries before; both ids empty when it wasn't. */
export interface HistoricalLinks {
  readonly salaryExpenseId: string;
  readonly salaryWithdrawId: string;
  /** What recording does to the account then. */
  readonly copy: string;
}

export const NO_LINKS: HistoricalLinks = { salaryExpenseId: '', salaryWithdrawId: '', copy: '' };

const SALARY_WORDS = /\b(salary|salaries|payroll|installment|hist-\w)/i;

/** One entry that can be meant; when several can, none is. */
function pickEntry(entries: readonly BooksEntry[], total: number, day: string): BooksEntry | null {
  const open = entries.filter((entry) => entry.open > 0 && entry.paidOn === day);
  const exact = open.filter((entry) => entry.open === total);
  const fitting =
    exact.length > 0 ? exact : open.filter(({ open, words }) => open >= total && SALARY_WORDS.test(words));
  return fitting.length === 1 ? (fitting[0] ?? null) : null;
}

export function chooseHistoricalLinks(salaryTotal: number, paidOn: string, entries: BooksEntries): HistoricalLinks {
  const total = Math.max(0, moneyInt(salaryTotal));
  const day = paidOn.slice(0, 10);
  if (total > 0) {
    const expense = pickEntry(entries.expensePayments, total, day);
    if (expense) return { ...NO_LINKS, salaryExpenseId: expense.id, copy: linkCopy('expense payment', expense, total) };
    const withdrawal = pickEntry(entries.withdraws, total, day);
    if (withdrawal) {
      return { ...NO_LINKS, salaryWithdrawId: withdrawal.id, copy: linkCopy('withdrawal', withdrawal, total) };
    }
  }
  return {
    ...NO_LINKS,
    copy: total > 0 ? debitCopy('', total) : 'Nothing will be posted to the funding account.',
  };
}

function linkCopy(what: string, { id, words, amount, open }: BooksEntry, total: number): string {
  const money = formatMoneyWhole;
  return `Existing ${what} “${words || id}”. Amount ${money(amount)}. Unmatched remaining before this record ${money(open)}. This batch ${money(total)}. Unmatched after linking ${money(open - total)}. SALARY ACCOUNT is not debited again.`;
}

function debitCopy(account: string, total: number): string {
  return `Books debit ${account}${formatMoneyWhole(total)}. This does not send a transfer. Confirm only if this amount is not already on the account.`;
}

interface LedgerEffect {
  /** The books have the money as spent. */
  readonly linked: boolean;
  readonly debit: number;
  readonly fundingName?: string;
}

/** What recording does to the account, until the server has said it. */
export function salaryLedgerEffectCopy({ linked, debit, fundingName }: LedgerEffect): string {
  if (linked) {
    return `No new ${fundingName || 'funding account'} debit. This records payroll against an existing books entry. Employees are not paid again.`;
  }
  if (moneyInt(debit) <= 0) return 'Nothing will be posted to the funding account.';
  return debitCopy(`${fundingName || 'the funding account'} `, debit);
}
