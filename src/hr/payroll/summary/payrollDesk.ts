import type { Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import type { WantedSalaries } from '@/hr/shell/hrShell';
import type { PlanInstallmentLabel } from '@/records/payroll/installmentNames';
import { isWholeMonth } from '@/records/payroll/payrollMonth';
import type { PayrollPlanRow } from '@/records/payroll/planRow';

import { createPayrollApproval } from './payrollApproval';
import { createPayrollCalculation } from './payrollCalculation';
import { createPayrollRoom } from './payrollRoom';
import { choose, type PayrollSelection, payWanted } from './payrollSelection';
import { currentPlan, type PayrollState } from './payrollState';
import { createPayslips } from './payslips';

export interface PayrollDesk extends Desk<PayrollState> {
  /** Works on the selection, by the rules of `payrollSelection.ts`. */
  change(next: (state: PayrollSelection) => Partial<PayrollSelection>): void;
  /** Any text of the month's field. */
  chooseMonth(month: string): void;
  /** Opens the payment of what somebody came to pay, as soon as the month's plan is there. */
  openPayment(wanted: WantedSalaries): void;
  refresh(): void;
  prepare(isForAll: boolean): Promise<void>;
  takeStep(): Promise<void>;
  approveLines(): Promise<void>;
  openSlip(row: PayrollPlanRow, label: PlanInstallmentLabel): Promise<void>;
  exportSlips(format: 'pdf' | 'xlsx'): Promise<void>;
  saveCorrection(): Promise<void>;
}

export function createPayrollDesk(token: string, month: string, tellInLine: TellInLine): PayrollDesk {
  const room = createPayrollRoom(token, month, tellInLine);
  const { desk, readPlan } = room;
  const { getState, setState } = desk.store;
  const payslips = createPayslips(room);

  let wanted: WantedSalaries | null = null;
  desk.store.subscribe(openWanted);

  function openWanted(): void {
    const plan = currentPlan(getState());
    if (!wanted || !plan) return;
    const opened = wanted;
    wanted = null;
    setState((state) => payWanted(state, opened, plan.rows));
  }

  return {
    ...desk,
    ...createPayrollCalculation(room),
    ...createPayrollApproval(room),
    ...payslips,
    change: (next) => setState((state) => next(state)),
    chooseMonth(next) {
      const state = getState();
      if (next === state.month) return;
      payslips.forgetSlip();
      wanted = null;
      setState({
        month: next,
        pending: null,
        ...(isWholeMonth(next) && {
          ...choose(state, ''),
          secondDate: null,
          selected: [],
          said: 'Selection cleared because the payroll month changed.',
        }),
      });
      // The server knows no half-typed month.
      if (isWholeMonth(next)) void readPlan();
    },
    openPayment(next) {
      wanted = next;
      openWanted();
    },
    refresh: () => void desk.load(),
  };
}
