/*
 * Loads one month's payroll summary and carries out the month's next approval once the user has
 * confirmed it. The summary and the approval awaiting confirmation sit in one store, which the
 * returned object exposes along with the loader and the confirm action. Confirming works out the
 * next step again from the stored summary and goes ahead if it matches the pending one.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { formatUnconfirmedStep } from '@/core/http/sendStepOnce';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { advancePayrollPeriod } from '@/records/payroll/advancePayrollPeriod';
import type { PayrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { type PayrollApprovalStep, payrollApprovalStep, payrollStatusLabel } from '@/records/payroll/payrollStatus';

import { HR_REQUEST_FAILED } from './hrShell';
import { type PayrollMonthSummary, readPayrollMonthSummary } from './payrollMonthSummary';

interface PayrollMonthState {
  readonly summary: Loaded<PayrollMonthSummary>;
  /** The approval that the user is asked to confirm. */
  readonly pending: PayrollApprovalStep['next'] | null;
}

export interface PayrollMonthViewModel extends ViewModel<PayrollMonthState> {
  readSummary(): Promise<Loaded<PayrollMonthSummary>>;
  /** Carries out the confirmed approval, if it is still possible. */
  confirm(): Promise<void>;
}

const DONE = {
  reviewed: 'Payroll marked reviewed. Approve it before recording a payment.',
  approved: 'Payroll approved. A salary payment can now be recorded.',
} as const;

/** Each month needs its own view model. */
export function createPayrollMonthViewModel(
  token: string,
  { periodStart, periodEnd, label }: PayrollMonthPeriod,
  showInlineMessage: ShowInlineMessage,
): PayrollMonthViewModel {
  const viewModel = createViewModel<PayrollMonthState>({ summary: LOADING, pending: null }, showInlineMessage);
  const days = new URLSearchParams({ period_start: periodStart, period_end: periodEnd });
  // Reads the summary afresh. Loading the field and advancing the period share this function, so
  // both ask for the same month.
  const ask = async () => readPayrollMonthSummary(await fetchAuthedResource(`/hr/payroll/summary?${days}`, token));
  const readSummary = autoLoadField(viewModel, 'summary', { dependsOn: ['/hr/payroll/summary'], load: ask });

  return {
    ...viewModel,
    readSummary,
    async confirm() {
      await viewModel.runAction(
        'approval',
        async () => {
          const { summary, pending } = viewModel.store.getState();
          const step = findNextPayrollApproval(summary.value);
          // The summary may have changed since the user was asked. If 'approved' is pending but
          // the next step is now 'reviewed', nothing is sent and pending stays as it is.
          if (!step || step.next !== pending) return undefined;
          // The fallback is for the type: without a periodId there is no step, and the line above
          // has returned.
          const periodId = summary.value?.periodId ?? '';
          const end = await advancePayrollPeriod(token, { periodId, step, label }, ask);
          // Comes before the unclear check, so the question is closed even if the outcome is
          // uncertain. If advancePayrollPeriod throws, pending stays set.
          viewModel.store.setState({ pending: null });
          if (end.status === 'unclear') {
            throw new Error(formatUnconfirmedStep(end, payrollStatusLabel(end.currentState.periodStatus)));
          }
          return DONE[step.next];
        },
        HR_REQUEST_FAILED,
      );
    },
  };
}

/** The next approval for this month. Null if there is none, or if the summary hasn't loaded. */
export function findNextPayrollApproval(summary: PayrollMonthSummary | undefined): PayrollApprovalStep | null {
  // A loaded summary without a periodId also gives null, as there is no period to advance.
  return summary?.periodId ? payrollApprovalStep(summary.periodStatus, summary.lines) : null;
}
