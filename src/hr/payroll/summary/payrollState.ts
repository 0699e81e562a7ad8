import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { FundingSource } from '@/records/funding/fundingSources';
import { proposedSecondInstallment } from '@/records/payroll/controlMonth';
import {
  isPayrollDraftLine,
  type PayrollApprovalStep,
  payrollApprovalStep,
  payrollDraftLineApproval,
} from '@/records/payroll/payrollStatus';

import { type ExportScope, type ExportView, exportChoice } from './exportChoice';
import { monthInWords } from './payrollMonths';
import type { PayrollPlan, Payslip } from './payrollPlan';
import type { PayrollSelection } from './payrollSelection';
import { visibleRows } from './visibleRows';

/** Notes on somebody's contributions and advances. */
export interface EmployeeNotes {
  readonly nssfNote: string;
  readonly advanceNote: string;
}

/** How the books hold the batch that was paid before the app recorded salaries. */
export interface StoredBatch {
  readonly reference: string;
  readonly count: number;
  readonly zeroCount: number;
  readonly amount: number;
}

/** Chosen by the user; a plan that is asked for after it may say another day. */
export interface SecondDate {
  readonly day: string;
}

export interface ShownPlan extends PayrollPlan {
  /** The choice that it was asked with. */
  readonly askedWith: SecondDate | null;
}

export interface PayrollState extends PayrollSelection {
  /** As it stands in its field: it may be half typed. */
  readonly month: string;
  readonly secondDate: SecondDate | null;
  readonly plan: Loaded<ShownPlan>;
  /** How many answers are on their way. */
  readonly reading: number;
  readonly notes: Loaded<ReadonlyMap<string, EmployeeNotes>>;
  /** The account that salaries are paid from; null without such an account. */
  readonly salaryAccount: Loaded<FundingSource | null>;
  /** Null when the books don't have it. */
  readonly batch: Loaded<StoredBatch | null>;
  readonly exportView: ExportView;
  readonly exportScope: ExportScope;
  /** What the user is asked to confirm. */
  readonly pending: PayrollApprovalStep['next'] | 'approve-lines' | null;
  readonly payslip: Payslip | null;
}

export function firstState(month: string): PayrollState {
  return {
    month,
    secondDate: null,
    plan: LOADING,
    reading: 0,
    notes: LOADING,
    salaryAccount: LOADING,
    batch: LOADING,
    search: '',
    sort: 'name',
    onlyMissingSalary: false,
    withQa: false,
    payFilter: 'all',
    installment: 'Month end',
    selected: [],
    employeeId: '',
    correction: { field: 'salary', amount: '', note: '' },
    isCorrecting: false,
    isPaying: false,
    toShow: null,
    said: '',
    exportView: 'full',
    exportScope: 'visible',
    pending: null,
    payslip: null,
  };
}

/** Of the month that is chosen now: only this one may be worked on. What is shown may still be the one before. */
export function currentPlan({ plan, month }: Pick<PayrollState, 'plan' | 'month'>): PayrollPlan | null {
  return plan.value?.month === month ? plan.value : null;
}

/** When the month's second installment is due: as the user chose it since, else as the plan has it. */
export function secondInstallmentOf(state: Pick<PayrollState, 'plan' | 'month' | 'secondDate'>): string {
  const { secondDate, plan, month } = state;
  const ofPlan = plan.value?.month === month ? plan.value : null;
  if (secondDate && (!ofPlan?.secondInstallmentOn || ofPlan.askedWith !== secondDate)) return secondDate.day;
  return ofPlan?.secondInstallmentOn || proposedSecondInstallment(`${month}-01`);
}

export function offeredPeriodStep(plan: PayrollPlan | null): PayrollApprovalStep | null {
  return plan?.periodId ? payrollApprovalStep(plan.periodStatus, plan.counts.calculated ?? undefined) : null;
}

/** What a press on an export would give now. */
export function exportOf(state: PayrollState, plan: PayrollPlan) {
  return exportChoice(visibleRows(plan.rows, state), {
    ...state,
    selected: new Set(state.selected),
    month: monthInWords(plan.month),
  });
}

/** In the order of the plan. */
export function selectedDraftLines({ rows }: PayrollPlan, selected: readonly string[]): readonly string[] {
  const chosen = new Set(selected);
  return rows
    .filter((row) => chosen.has(row.employeeId) && isPayrollDraftLine(row))
    .map(({ employeeId }) => employeeId);
}

/** Whether lines that were left over can be approved by themselves. */
export function draftLineOffer(plan: PayrollPlan) {
  const lines = plan.rows.filter(isPayrollDraftLine).length;
  const offer = payrollDraftLineApproval(plan.periodStatus, lines);
  return offer && { ...offer, lines };
}
