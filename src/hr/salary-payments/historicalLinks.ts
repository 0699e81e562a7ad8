import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { INSTALLMENT_NAMES, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { moneyInt } from '@/records/payroll/payrollAmounts';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

/** The default reference of a batch, such as "HIST-2027-03-15". Its last part stands for the installment. */
export function suggestedHistoricalReference(month: string, installment: InstallmentChoice): string {
  return `HIST-${month.slice(0, 7)}-${INSTALLMENT_NAMES[installment].batchCode}`;
}

/** The day an installment was due. Empty if the month is unknown. "Month end" is always the 30th, even in February. */
function historicalPaidOn(month: string, installment: InstallmentChoice, dueOn: string): string {
  if (/^\d{4}-\d\d-\d\d$/.test(dueOn)) return dueOn;
  const start = month.slice(0, 7);
  if (!/^\d{4}-\d\d$/.test(start)) return '';
  return `${start}-${{ '15th': '15', 'Month end': '30', Monthly: '01' }[installment]}`;
}

/** The due day as a date that exists: in February, the last of the month instead of the 30th. */
export function proposedPaymentDay(month: string, installment: InstallmentChoice, dueOn: string): string {
  const day = historicalPaidOn(month, installment, dueOn);
  return payrollMonthPeriod(day) ? day : (payrollMonthPeriod(`${day.slice(0, 7)}-01`)?.periodEnd ?? '');
}

/** An expense payment or a withdrawal that is already in the books. */
interface BooksEntry {
  readonly id: string;
  readonly paidOn: string;
  readonly amount: number;
  /** The part of the amount that no salaries are linked to yet. */
  readonly open: number;
  /** The entry's label or notes. */
  readonly words: string;
}

export interface SalaryLedgerEntries {
  readonly expensePayments: readonly BooksEntry[];
  readonly withdraws: readonly BooksEntry[];
}

export function readSalaryLedgerEntries(reply: unknown): SalaryLedgerEntries {
  const lists = isJsonRecord(reply) ? reply : {};
  const read = (rows: unknown, amountField: string, wordsField: string) =>
    readRecords(rows).map((row): BooksEntry => {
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

/** An entry in the books that already covers these salaries. Both ids are empty if there is none. */
export interface HistoricalLinks {
  readonly salaryExpenseId: string;
  readonly salaryWithdrawId: string;
  /** Tells the user how recording the salaries changes the account. */
  readonly copy: string;
}

export const NO_HISTORICAL_LINKS: HistoricalLinks = { salaryExpenseId: '', salaryWithdrawId: '', copy: '' };

const SALARY_WORDS = /\b(?:(?:salary|salaries|payroll|installment)\b|hist-\w)/i;

/** The only entry that fits the amount and the day. Null if several fit. */
function pickEntry(entries: readonly BooksEntry[], total: number, day: string): BooksEntry | null {
  const open = entries.filter((entry) => entry.open > 0 && entry.paidOn === day);
  const exact = open.filter((entry) => entry.open === total);
  const fitting =
    exact.length > 0 ? exact : open.filter(({ open, words }) => open >= total && SALARY_WORDS.test(words));
  return fitting.length === 1 ? (fitting[0] ?? null) : null;
}

export function chooseHistoricalLinks(
  salaryTotal: number,
  paidOn: string,
  entries: SalaryLedgerEntries,
): HistoricalLinks {
  const total = Math.max(0, moneyInt(salaryTotal));
  const day = paidOn.slice(0, 10);
  if (total > 0) {
    const expense = pickEntry(entries.expensePayments, total, day);
    if (expense)
      return { ...NO_HISTORICAL_LINKS, salaryExpenseId: expense.id, copy: linkCopy('expense payment', expense, total) };
    const withdrawal = pickEntry(entries.withdraws, total, day);
    if (withdrawal) {
      return {
        ...NO_HISTORICAL_LINKS,
        salaryWithdrawId: withdrawal.id,
        copy: linkCopy('withdrawal', withdrawal, total),
      };
    }
  }
  return {
    ...NO_HISTORICAL_LINKS,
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
  /** The salaries are linked to an entry in the books. */
  readonly linked: boolean;
  readonly debit: number;
  readonly fundingName?: string;
}

/** How recording changes the account. Shown until the server's review says so. */
export function salaryLedgerEffectCopy({ linked, debit, fundingName }: LedgerEffect): string {
  if (linked) {
    return `No new ${fundingName || 'funding account'} debit. This records payroll against an existing books entry. Employees are not paid again.`;
  }
  if (moneyInt(debit) <= 0) return 'Nothing will be posted to the funding account.';
  return debitCopy(`${fundingName || 'the funding account'} `, debit);
}
