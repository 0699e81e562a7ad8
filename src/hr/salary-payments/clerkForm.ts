import type { PayrollInstallment } from '@/hr/shell/payrollMonthSummary';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { isPayMethod, type PayMethod } from '@/records/payroll/payMethods';
import type { PayrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type DollarEntry, fundingBalanceIssue, salaryUsdFundingFields, salaryUsdFundingIssue } from './fundingIssues';
import type { FundingKind, FundingLists } from './fundingLists';
import {
  salaryBatchTotals,
  salaryRecordingIssue,
  selectedInstallmentEmployees,
  type TypedAmounts,
  typedShillings,
} from './salaryAmounts';
import type { SalaryBatch } from './salaryBatch';

export type ClerkPerson = PayrollInstallment['employees'][number];

export interface ClerkForm {
  readonly paidOn: string;
  readonly installment: InstallmentChoice;
  readonly selection: 'one' | 'selected' | 'all';
  /** In the order of their ticking. */
  readonly ticked: readonly string[];
  /** For whoever has no method of their own. */
  readonly method: PayMethod;
  readonly methods: Readonly<Record<string, PayMethod>>;
  /** Only what was typed: everybody else is paid all that is left. */
  readonly amounts: TypedAmounts;
  readonly reference: string;
  readonly receipt: string;
  readonly fundingKind: FundingKind;
  readonly fundingId: string;
  readonly dollars: DollarEntry;
  /** The expense payment that the books have already. */
  readonly linkedId: string;
}

export function firstClerkForm(today: string): ClerkForm {
  return {
    paidOn: today,
    installment: '15th',
    selection: 'one',
    ticked: [],
    method: 'cash',
    methods: {},
    amounts: {},
    reference: '',
    receipt: '',
    fundingKind: 'bank',
    fundingId: '',
    dollars: { amount: '', rate: '' },
    linkedId: '',
  };
}

/** Somebody who was paid meanwhile is owed another amount: what was typed for them stays only while it can be paid. */
export function keptAmounts(
  amounts: TypedAmounts,
  before: readonly ClerkPerson[],
  now: readonly ClerkPerson[],
): TypedAmounts {
  const owed = new Map(before.map(({ employeeId, remaining }) => [employeeId, remaining]));
  const old = new Set(
    now
      .filter(({ employeeId, remaining }) => owed.get(employeeId) !== remaining)
      .filter(({ employeeId, remaining }) => salaryRecordingIssue(amounts[employeeId] ?? '', remaining) !== '')
      .map(({ employeeId }) => employeeId),
  );
  return Object.fromEntries(Object.entries(amounts).filter(([employeeId]) => !old.has(employeeId)));
}

export function actualMethod({ employeeId, preferredMethod }: ClerkPerson, { methods, method }: ClerkForm): PayMethod {
  return methods[employeeId] ?? (isPayMethod(preferredMethod) ? preferredMethod : method);
}

interface ClerkFacts {
  readonly form: ClerkForm;
  readonly period: PayrollMonthPeriod;
  readonly installments: readonly PayrollInstallment[];
  /** The one employee whom HR works on; empty for none. */
  readonly employeeId: string;
  readonly lists: FundingLists;
}

/** Everything that follows from the clerk's form. */
export function clerkState({ form, period, installments, employeeId, lists }: ClerkFacts) {
  const { selection, installment } = form;
  const one = employeeId ? [employeeId] : [];
  const ids = selection === 'one' ? one : selection === 'selected' ? form.ticked : [];
  const rows = selectedInstallmentEmployees(installments, installment, selection === 'all' ? 'all' : ids);
  const source = lists[form.fundingKind].find(({ id }) => id === form.fundingId) ?? null;
  const totals = salaryBatchTotals(rows, form.amounts);
  const total = form.linkedId.trim() ? 0 : totals.recording;
  return {
    rows,
    source,
    totals,
    count: selection === 'all' ? rows.length : ids.length,
    usdIssue: salaryUsdFundingIssue(source?.currency, totals.recording, form.dollars),
    balanceIssue: source ? fundingBalanceIssue({ ...source, total }) : '',
    batch: clerkBatch(form, period, ids, rows, source),
  };
}

function clerkBatch(
  form: ClerkForm,
  { periodStart, periodEnd }: PayrollMonthPeriod,
  ids: readonly string[],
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
    selection: form.selection,
    employee_ids: ids,
    amounts: rows
      .map((row) => ({
        employee_id: row.employeeId,
        amount: typedShillings(row, form.amounts),
        expected_remaining: row.remaining,
      }))
      .filter(({ amount }) => amount > 0),
    payouts: rows.map((row) => ({ employee_id: row.employeeId, method: actualMethod(row, form) })),
    linked_expense_payment_id: form.linkedId.trim() || null,
  } as const;
  return batch;
}
