import { amountOrNull } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { type FundingSource, fundingSourceCurrency } from '@/records/funding/fundingSources';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { formatPayrollAmount, sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { getRecordedSalaryBatch } from '@/records/payroll/recordedSalaryBatch';

import type { FundingLists } from '../funding/fundingLists';
import { type ConfirmGate, confirmPaymentGate } from './confirmGate';
import { fundingBalanceIssue, salaryUsdFundingFields, salaryUsdFundingIssue } from './fundingIssues';
import { salaryLedgerEffectCopy } from './historicalLinks';
import type { PaymentTarget, PayrollPaymentForm } from './payrollPaymentForm';
import { parseSalaryAmount, type SalaryBatchTotals, salaryBatchTotals } from './salaryAmounts';
import { type SalaryBatch, type SalaryBatchAnswer, salaryAmountMismatchWarning } from './salaryBatch';

export interface SalaryBatchPreview {
  readonly answer: SalaryBatchAnswer;
  /** The reviewed batch as JSON. If the form's batch differs, the review is out of date. */
  readonly reviewed: string;
  /** A short summary of the review. */
  readonly words: string;
}

/** How a batch changes the account's balance, in the account's currency. Null means unknown. */
export interface AccountBalanceChange {
  readonly available: number | null;
  readonly deducted: number | null;
  readonly after: number | null;
}

/** Everything that is calculated from the payment form. */
export interface PayrollPaymentState {
  readonly source: FundingSource | null;
  readonly totals: SalaryBatchTotals;
  /** The salaries are linked to an entry in the books. */
  readonly isLinked: boolean;
  /** What recording takes from the account, in shillings. */
  readonly debit: number;
  readonly figures: AccountBalanceChange;
  readonly remainingAfter: number;
  readonly dateIssue: string;
  readonly selectionIssue: string;
  readonly usdIssue: string;
  readonly balanceIssue: string;
  readonly batch: SalaryBatch;
  /** The review matches the form as it is now. */
  readonly isReviewed: boolean;
  readonly gate: ConfirmGate;
  readonly ledgerEffect: string;
}

interface PaymentFacts {
  readonly target: PaymentTarget;
  readonly form: PayrollPaymentForm;
  readonly lists: FundingLists;
  readonly preview: SalaryBatchPreview | null;
  readonly busy: boolean;
  readonly mayBeRecorded: boolean;
}

const NOBODY = 'Select at least one unpaid salary, personal expense, or rent row.';
const NO_AMOUNT =
  'The payment amount is TZS 0. Enter an amount above zero for at least one selected item. Recording stays off.';

export function paymentState({ target, form, lists, preview, busy, mayBeRecorded }: PaymentFacts): PayrollPaymentState {
  const { rows } = target;
  const source = lists[form.fundingKind].find(({ id }) => id === form.fundingId) ?? null;
  const totals = salaryBatchTotals(rows, form.amounts);
  const isLinked = form.links.salaryExpenseId !== '' || form.links.salaryWithdrawId !== '';
  const debit = isLinked ? 0 : totals.recording;
  const batch = paymentBatch(target, form, source);
  const isReviewed = preview?.reviewed === JSON.stringify(batch);
  const issues = {
    dateIssue: payrollMonthPeriod(form.paidOn) ? '' : 'Enter a valid payment date before this salary can be recorded.',
    selectionIssue: rows.length === 0 ? NOBODY : totals.recording <= 0 ? NO_AMOUNT : '',
    usdIssue: salaryUsdFundingIssue(source?.currency, totals.recording, form.dollars),
    balanceIssue: source ? fundingBalanceIssue({ ...source, total: debit }) : '',
  };
  return {
    source,
    totals,
    isLinked,
    debit,
    figures: accountFigures(source, form, debit),
    remainingAfter: sumWholeShillings(rows, (row) => Math.max(0, row.remaining - parseSalaryAmount(row, form.amounts))),
    ...issues,
    batch,
    isReviewed,
    gate: confirmPaymentGate({
      busy,
      // Payments that colleagues have recorded are in the employees' figures.
      mayBeRecorded: mayBeRecorded || target.chosen.some(({ paid }) => paid > 0),
      ...issues,
      fundingSelected: source !== null,
      batchReference: form.reference,
      reservedReference: getRecordedSalaryBatch()?.reference,
      overpayments: totals.overpayments,
      preview: isReviewed ? preview.answer : null,
      amountIssue: preview ? salaryAmountMismatchWarning(preview.answer, batch) : '',
    }),
    ledgerEffect:
      preview?.answer.ledgerEffect ||
      salaryLedgerEffectCopy({ linked: isLinked, debit, fundingName: source?.name || 'SALARY ACCOUNT' }),
  };
}

function accountFigures(source: FundingSource | null, form: PayrollPaymentForm, debit: number): AccountBalanceChange {
  const available = amountOrNull(source?.available);
  const isDollars = fundingSourceCurrency(source?.currency) === 'USD';
  const dollars = parseAmountInput(form.dollars.amount);
  const deducted = !isDollars || debit === 0 ? debit : dollars > 0 ? dollars : null;
  return { available, deducted, after: available === null || deducted === null ? null : available - deducted };
}

export type PaymentRow = PaymentTarget['rows'][number];

/** The chosen or saved payment method of an employee. Null means the fallback method. */
export function payoutMethod({ employeeId, preferredMethod }: PaymentRow, { methods }: PayrollPaymentForm) {
  return methods[employeeId] || preferredMethod || null;
}

function paymentBatch(target: PaymentTarget, form: PayrollPaymentForm, source: FundingSource | null): SalaryBatch {
  const { rows, periodStart, periodEnd, installment } = target;
  const batch = {
    confirm: false,
    period_start: periodStart,
    period_end: periodEnd,
    installment,
    paid_on: form.paidOn,
    method: form.fallbackMethod,
    payouts: rows.map((row) => {
      const method = payoutMethod(row, form);
      return { employee_id: row.employeeId, ...(method && { method }) };
    }),
    batch_reference: form.reference.trim(),
    receipt: form.receipt.trim() || null,
    action: 'record',
    funding_kind: form.fundingKind,
    funding_id: form.fundingId,
    ...salaryUsdFundingFields(source?.currency, form.dollars),
    selection: rows.length === 1 ? 'one' : 'selected',
    employee_ids: rows.map(({ employeeId }) => employeeId),
    amounts: rows
      .map((row) => ({
        employee_id: row.employeeId,
        amount: parseSalaryAmount(row, form.amounts),
        expected_remaining: row.remaining,
      }))
      .filter(({ amount }) => amount > 0),
    allow_partial: true,
    linked_expense_payment_id: form.links.salaryExpenseId || null,
    link_withdrawal_id: form.links.salaryWithdrawId || null,
  } as const;
  return batch;
}

/** Names a batch in messages, such as "12 salaries, 15th installment of March 2027, TZS 4,500,000". */
export function batchTitle({ payrollMonth, month, installment }: PaymentTarget, { amounts }: SalaryBatch): string {
  const place = `${INSTALLMENT_NAMES[installment].title} of ${payrollMonth || month}`;
  const count = `${amounts.length} ${amounts.length === 1 ? 'salary' : 'salaries'}`;
  return `${count}, ${place}, ${formatPayrollAmount(sumWholeShillings(amounts, ({ amount }) => amount))}`;
}
