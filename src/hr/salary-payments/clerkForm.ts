import type { PayrollInstallment } from '@/hr/shell/payrollMonthSummary';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { isPayMethod, type PayMethod } from '@/records/payroll/payMethods';
import type { PayrollMonthPeriod } from '@/records/payroll/payrollMonth';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import type { FundingKind, FundingLists } from '../funding/fundingLists';
import {
  type DollarPaymentDraft,
  fundingBalanceIssue,
  salaryUsdFundingFields,
  salaryUsdFundingIssue,
} from './fundingIssues';
import { parseSalaryAmount, salaryBatchTotals } from './salaryAmounts';
import { EMPTY_SALARY_AMOUNTS, type SalaryAmountsDraft, updateTypedAmounts } from './salaryAmountsDraft';
import type { SalaryBatch } from './salaryBatch';

export type ClerkPerson = PayrollInstallment['employees'][number];

interface TickedPerson {
  readonly id: string;
  readonly name: string;
}

export interface ClerkForm extends SalaryAmountsDraft {
  readonly paidOn: string;
  readonly installment: InstallmentChoice;
  readonly selection: 'one' | 'selected' | 'all';
  /** In the order in which the clerk ticked them. */
  readonly ticked: readonly TickedPerson[];
  /**
   * Employees who were unticked because they aren't on this installment. Shown until the clerk changes the selection.
   */
  readonly unticked: readonly string[];
  /** For employees without a saved payment method. */
  readonly method: PayMethod;
  readonly methods: Readonly<Record<string, PayMethod>>;
  readonly reference: string;
  readonly receipt: string;
  readonly fundingKind: FundingKind;
  readonly fundingId: string;
  readonly dollars: DollarPaymentDraft;
  /** The expense payment in the books that already covers these salaries. */
  readonly linked: PickerChoice;
}

export const NO_LINKED_EXPENSE: PickerChoice = { id: '', label: '' };

export function createInitialClerkForm(today: string): ClerkForm {
  return {
    paidOn: today,
    installment: '15th',
    selection: 'one',
    ticked: [],
    unticked: [],
    method: 'cash',
    methods: {},
    ...EMPTY_SALARY_AMOUNTS,
    reference: '',
    receipt: '',
    fundingKind: 'bank',
    fundingId: '',
    dollars: { amount: '', rate: '' },
    linked: NO_LINKED_EXPENSE,
  };
}

export function actualMethod({ employeeId, preferredMethod }: ClerkPerson, { methods, method }: ClerkForm): PayMethod {
  return methods[employeeId] ?? (isPayMethod(preferredMethod) ? preferredMethod : method);
}

interface ClerkFacts {
  readonly form: ClerkForm;
  readonly period: PayrollMonthPeriod;
  readonly installments: readonly PayrollInstallment[];
  /** The employee selected on the HR screen. Empty if there is none. */
  readonly employeeId: string;
  readonly lists: FundingLists;
}

function installmentPeople({ form, installments }: ClerkFacts): readonly ClerkPerson[] {
  return installments.find(({ label }) => label === form.installment)?.employees ?? [];
}

/** The employees whom the clerk has selected, including those who are already paid in full. */
function chosenPeople(facts: ClerkFacts): readonly ClerkPerson[] {
  const { form, employeeId } = facts;
  const people = installmentPeople(facts);
  if (form.selection === 'all') return people;
  const ids = form.selection === 'one' ? [employeeId] : form.ticked.map(({ id }) => id);
  const byId = new Map(people.map((person) => [person.employeeId, person]));
  return ids.flatMap((id) => byId.get(id) ?? []);
}

/** Updates the form for a new selection or new figures. Another installment or month clears the typed amounts. */
export function updateClerkForm(before: ClerkFacts, now: ClerkFacts): ClerkForm {
  const { form, period, employeeId } = now;
  const isSame = period.periodStart === before.period.periodStart && form.installment === before.form.installment;
  const hidden = hiddenTicks(now);
  const isOld = !isSame || form.ticked !== before.form.ticked;
  // While the clerk searches for an employee, the typed amount stays, because on blur the previous one may be selected
  // again.
  const isPicking = form.selection === 'one' && !employeeId;
  return {
    ...form,
    ticked: hidden.length > 0 ? form.ticked.filter((each) => !hidden.includes(each)) : form.ticked,
    unticked: hidden.length > 0 || isOld ? hidden.map(({ name }) => name) : form.unticked,
    ...(!isSame
      ? EMPTY_SALARY_AMOUNTS
      : !isPicking && updateTypedAmounts(form, chosenPeople(before), chosenPeople(now))),
  };
}

/**
 * Ticked employees who aren't on the installment, so the clerk couldn't untick them. An empty list may still be
 * loading, so it removes nobody.
 */
function hiddenTicks(facts: ClerkFacts): ClerkForm['ticked'] {
  const ids = new Set(installmentPeople(facts).map(({ employeeId }) => employeeId));
  return ids.size > 0 ? facts.form.ticked.filter(({ id }) => !ids.has(id)) : [];
}

/** Everything that is calculated from the clerk's form. */
export function summarizeClerkForm(facts: ClerkFacts) {
  const { form, period, lists } = facts;
  const chosen = chosenPeople(facts);
  const rows = form.selection === 'all' ? chosen.filter(({ remaining }) => remaining > 0) : chosen;
  const source = lists[form.fundingKind].find(({ id }) => id === form.fundingId) ?? null;
  const totals = salaryBatchTotals(rows, form.amounts);
  const total = form.linked.id ? 0 : totals.recording;
  return {
    chosen,
    rows,
    source,
    totals,
    usdIssue: salaryUsdFundingIssue(source?.currency, totals.recording, form.dollars),
    balanceIssue: source ? fundingBalanceIssue({ ...source, total }) : '',
    batch: clerkBatch(form, period, rows, source),
  };
}

function clerkBatch(
  form: ClerkForm,
  { periodStart, periodEnd }: PayrollMonthPeriod,
  rows: readonly ClerkPerson[],
  source: FundingSource | null,
): SalaryBatch {
  const batch = {
    confirm: false,
    period_start: periodStart,
    period_end: periodEnd,
    installment: form.installment,
    paid_on: form.paidOn,
    method: form.method,
    batch_reference: form.reference.trim(),
    receipt: form.receipt.trim() || null,
    funding_kind: form.fundingKind,
    funding_id: form.fundingId,
    ...salaryUsdFundingFields(source?.currency, form.dollars),
    // Always sends the employees' ids. "all" would also pay employees whom the clerk hasn't seen.
    selection: form.selection === 'one' ? 'one' : 'selected',
    employee_ids: rows.map(({ employeeId }) => employeeId),
    amounts: rows
      .map((row) => ({
        employee_id: row.employeeId,
        amount: parseSalaryAmount(row, form.amounts),
        expected_remaining: row.remaining,
      }))
      .filter(({ amount }) => amount > 0),
    payouts: rows.map((row) => ({ employee_id: row.employeeId, method: actualMethod(row, form) })),
    linked_expense_payment_id: form.linked.id || null,
  } as const;
  return batch;
}
