/*
 * Joins the state of the payroll page with the actions that calculate, approve, pay out slips and
 * correct amounts. The action groups share one `internals` object and so work on the same store. A
 * payment requested from another screen waits in `wanted` until the chosen month's plan is in the
 * state. Choosing a month drops whatever belonged to the previous one before the new plan is read.
 */
import type { ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import type { SalariesToPay } from '@/hr/shell/hrShell';
import type { PlanInstallmentLabel } from '@/records/payroll/installmentNames';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import type { PayrollPlanRow } from '@/records/payroll/planRow';

import { createPayrollApprovalActions } from './payrollApprovalActions';
import { createPayrollCalculationActions } from './payrollCalculationActions';
import { createPayrollInternals } from './payrollInternals';
import { makeCurrentEmployee, openRequestedSalaryPayments, type PayrollSelection } from './payrollSelection';
import { getSelectedPayrollPlan, type PayrollState } from './payrollState';
import { createPayslipActions } from './payslipActions';

export interface PayrollViewModel extends ViewModel<PayrollState> {
  /** Changes the selection or the filters. `payrollSelection.ts` has the functions for this. */
  change(next: (state: PayrollSelection) => Partial<PayrollSelection>): void;
  /** Takes the text of the month field, even if it is incomplete. */
  chooseMonth(month: string): void;
  /** Opens the payment for employees chosen on another screen, as soon as the month's plan has loaded. */
  openPayment(wanted: SalariesToPay): void;
  refresh(): void;
  prepare(isForAll: boolean): Promise<void>;
  takeStep(): Promise<void>;
  approveLines(): Promise<void>;
  openSlip(row: PayrollPlanRow, label: PlanInstallmentLabel): Promise<void>;
  exportSlips(format: 'pdf' | 'xlsx'): Promise<void>;
  saveCorrection(): Promise<void>;
}

export function createPayrollViewModel(
  token: string,
  month: string,
  showInlineMessage: ShowInlineMessage,
): PayrollViewModel {
  const internals = createPayrollInternals(token, month, showInlineMessage);
  const { viewModel, readPlan } = internals;
  const { getState, setState } = viewModel.store;
  const payslips = createPayslipActions(internals);

  let wanted: SalariesToPay | null = null;
  // Runs after each change of the store, which is how a waiting request notices that the plan has
  // arrived.
  viewModel.store.subscribe(openWanted);

  function openWanted(): void {
    const plan = getSelectedPayrollPlan(getState());
    if (!wanted || !plan) return;
    const opened = wanted;
    // Must come before `setState`, which calls this subscriber again at once. With `wanted` still
    // set, it would open the payment over and over.
    wanted = null;
    setState((state) => openRequestedSalaryPayments(state, opened, plan.rows));
  }

  return {
    ...viewModel,
    ...createPayrollCalculationActions(internals),
    ...createPayrollApprovalActions(internals),
    ...payslips,
    change: (next) => setState((state) => next(state)),
    chooseMonth(next) {
      const state = getState();
      if (next === state.month) return;
      payslips.forgetSlip();
      // A payment requested for the previous month must not open in the next one.
      wanted = null;
      // While the month is incomplete, only the month and the pending approval change. Once it is
      // complete, the selection, the typed correction and the chosen due date go too. This happens
      // before `readPlan`, which takes no month as an argument.
      setState({
        month: next,
        pending: null,
        ...(isCompleteMonth(next) && {
          ...makeCurrentEmployee(state, ''),
          secondDate: null,
          selected: [],
          said: 'Selection cleared because the payroll month changed.',
        }),
      });
      // An incomplete month can't be loaded.
      if (isCompleteMonth(next)) void readPlan();
    },
    openPayment(next) {
      // Opens at once if the plan is there. Otherwise the request waits, and a later one replaces
      // it.
      wanted = next;
      openWanted();
    },
    refresh: () => void viewModel.load(),
  };
}
