import { apiPath } from '@/core/http/apiPath';
import { type StepResult, sendStepOnce } from '@/core/http/sendStepOnce';

import type { PayrollApprovalStep } from './payrollStatus';

interface PeriodStep {
  readonly periodId: string;
  readonly step: PayrollApprovalStep;
  readonly label: string;
}

/** Moves a payroll period on. Until we know whether that was saved, nothing else can be done with the period. */
export function advancePayrollPeriod<Now>(
  token: string,
  { periodId, step, label }: PeriodStep,
  reload: () => Promise<Now>,
): Promise<StepResult<Now>> {
  return sendStepOnce(
    token,
    {
      record: `payroll-period:${periodId}`,
      path: apiPath`/hr/payroll/periods/${periodId}/status`,
      body: { status: step.next },
      title: `"${step.label}" for ${label}`,
    },
    reload,
  );
}
