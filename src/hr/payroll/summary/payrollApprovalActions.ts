import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { countWithNoun } from '@/core/text/countWithNoun';
import { advancePayrollPeriod } from '@/records/payroll/advancePayrollPeriod';
import { payrollStatusLabel } from '@/records/payroll/payrollStatus';

import type { PayrollInternals } from './payrollInternals';
import { getNextPayrollApprovalStep, selectedDraftLineIds } from './payrollState';

const STEP_TAKEN = {
  reviewed: 'Payroll marked reviewed. Approve before payment.',
  approved: 'Payroll approved. This is not a payment.',
} as const;

/** Approves a payroll month, or single lines that were calculated later. */
export function createPayrollApprovalActions({ token, viewModel, worked }: PayrollInternals) {
  const { setState } = viewModel.store;
  return {
    async takeStep(): Promise<void> {
      await viewModel.runAction(
        'approval',
        async () => {
          const { plan, state, reload } = worked();
          const step = getNextPayrollApprovalStep(plan);
          if (!step || step.next !== state.pending) return undefined;
          const period = { periodId: plan.periodId, step, label: plan.periodLabel || plan.month };
          const end = await advancePayrollPeriod(token, period, reload);
          setState({ pending: null });
          if (end.status === 'unclear')
            throw new Error(formatUnconfirmedStep(end, payrollStatusLabel(end.currentState.periodStatus)));
          return STEP_TAKEN[step.next];
        },
        'Payroll status could not be updated.',
      );
    },
    async approveLines(): Promise<void> {
      await viewModel.runAction(
        'approval',
        async () => {
          const { plan, state, body, reload } = worked();
          const ids = selectedDraftLineIds(plan, state.selected);
          if (ids.length === 0) {
            throw new Error(
              'Select calculated or reviewed payroll lines first. Empty selection is not approved, and no payment was posted.',
            );
          }
          const end = await sendStepOnce(
            token,
            {
              record: `payroll-period:${plan.periodId}`,
              path: '/hr/payroll/plan/approve-lines',
              body: { ...body, employee_ids: ids },
              title: `The approval of ${countWithNoun(ids.length, 'payroll line')}`,
            },
            reload,
          );
          setState({ pending: null });
          if (end.status === 'unclear') {
            const left = selectedDraftLineIds(end.currentState, ids).length;
            throw new Error(
              formatUnconfirmedStep(end, `${left} of ${countWithNoun(ids.length, 'line')} are still drafts.`),
            );
          }
          const answer = isJsonRecord(end.answer) ? end.answer : {};
          const approved = amountOrNull(answer.approved) ?? ids.length;
          return fieldText(answer.message) || `Approved ${approved} payroll line(s). This is not a payment.`;
        },
        'Selected payroll lines could not be approved. No payment was posted.',
      );
    },
  };
}
