import { apiPath } from '@/core/http/apiPath';
import { type StepEnd, takeStep } from '@/core/http/takeStep';

import type { PayrollApprovalStep } from './payrollStatus';

interface PeriodStep {
  readonly periodId: string;
  readonly step: PayrollApprovalStep;
  /** The month in words. */
  readonly label: string;
}

/** Takes a payroll period one step on. Nothing else is done with it before it is clear what became of that. */
export function takePeriodStep<Now>(
  token: string,
  { periodId, step, label }: PeriodStep,
  readAgain: () => Promise<Now>,
): Promise<StepEnd<Now>> {
  return takeStep(
    token,
    {
      record: `payroll-period:${periodId}`,
      path: apiPath`/hr/payroll/periods/${periodId}/status`,
      body: { status: step.next },
      title: `"${step.label}" for ${label}`,
    },
    readAgain,
  );
}
