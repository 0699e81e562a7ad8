import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { FundingSource } from '@/records/funding/fundingSources';
import { defaultSecondInstallmentDate } from '@/records/payroll/defaultPayrollMonth';
import {
  isPayrollDraftLine,
  type PayrollApprovalStep,
  payrollApprovalStep,
  payrollDraftLineApproval,
} from '@/records/payroll/payrollStatus';

import { exportChoice, type PayrollExportScope, type PayrollExportView } from './exportChoice';
import { formatPayrollMonth } from './payrollMonths';
import type { PayrollPlan, Payslip } from './payrollPlan';
import type { PayrollSelection } from './payrollSelection';
import { visibleRows } from './visibleRows';

export interface EmployeeNotes {
  readonly nssfNote: string;
  readonly advanceNote: string;
}

/** The batch of salaries that was paid before the app recorded payments, as it is in the books. */
export interface HistoricalSalaryBatch {
  readonly reference: string;
  readonly count: number;
  readonly zeroCount: number;
  readonly amount: number;
}

/** The user's due date for the second installment. A plan loaded afterwards may return another date. */
export interface SecondInstallmentDate {
  readonly day: string;
}

export interface LoadedPayrollPlan extends PayrollPlan {
  /** The chosen due date that was sent when this plan was loaded. */
  readonly askedWith: SecondInstallmentDate | null;
}

export interface PayrollState extends PayrollSelection {
  /** As typed, so possibly incomplete. */
  readonly month: string;
  readonly secondDate: SecondInstallmentDate | null;
  readonly plan: Loaded<LoadedPayrollPlan>;
  /** Number of running requests for the plan. */
  readonly reading: number;
  readonly notes: Loaded<ReadonlyMap<string, EmployeeNotes>>;
  /** The account that pays the salaries. Null if there is none. */
  readonly salaryAccount: Loaded<FundingSource | null>;
  /** Null if the batch isn't in the books. */
  readonly batch: Loaded<HistoricalSalaryBatch | null>;
  readonly exportView: PayrollExportView;
  readonly exportScope: PayrollExportScope;
  /** The approval that the user is asked to confirm. */
  readonly pending: PayrollApprovalStep['next'] | 'approve-lines' | null;
  readonly payslip: Payslip | null;
}

export function createInitialPayrollState(month: string): PayrollState {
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

/** The plan of the chosen month. Null while another month is still shown, which must not be changed or paid. */
export function getSelectedPayrollPlan({ plan, month }: Pick<PayrollState, 'plan' | 'month'>): PayrollPlan | null {
  return plan.value?.month === month ? plan.value : null;
}

/** Due date of the second installment: the user's latest choice, otherwise the date in the plan. */
export function getSecondInstallmentDate(state: Pick<PayrollState, 'plan' | 'month' | 'secondDate'>): string {
  const { secondDate, plan, month } = state;
  const ofPlan = plan.value?.month === month ? plan.value : null;
  if (secondDate && (!ofPlan?.secondInstallmentOn || ofPlan.askedWith !== secondDate)) return secondDate.day;
  return ofPlan?.secondInstallmentOn || defaultSecondInstallmentDate(`${month}-01`);
}

export function getNextPayrollApprovalStep(plan: PayrollPlan | null): PayrollApprovalStep | null {
  return plan?.periodId ? payrollApprovalStep(plan.periodStatus, plan.counts.calculated ?? undefined) : null;
}

export function buildPayrollExportSelection(state: PayrollState, plan: PayrollPlan) {
  return exportChoice(visibleRows(plan.rows, state), {
    ...state,
    selected: new Set(state.selected),
    month: formatPayrollMonth(plan.month),
  });
}

/** Ids in the order of the plan. */
export function selectedDraftLineIds({ rows }: PayrollPlan, selected: readonly string[]): readonly string[] {
  const chosen = new Set(selected);
  return rows
    .filter((row) => chosen.has(row.employeeId) && isPayrollDraftLine(row))
    .map(({ employeeId }) => employeeId);
}

/** The approval offered for draft lines that were calculated after the month was approved. Null if there are none. */
export function getPendingDraftLineApproval(plan: PayrollPlan) {
  const lines = plan.rows.filter(isPayrollDraftLine).length;
  const offer = payrollDraftLineApproval(plan.periodStatus, lines);
  return offer && { ...offer, lines };
}
