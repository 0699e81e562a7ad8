import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { unclearStepWords } from '@/core/http/takeStep';
import type { PayrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { type PayrollApprovalStep, payrollApprovalStep, payrollStatusLabel } from '@/records/payroll/payrollStatus';
import { takePeriodStep } from '@/records/payroll/periodStep';

import { HR_REQUEST_FAILED } from './hrShell';
import { type PayrollMonthSummary, readPayrollMonthSummary } from './payrollMonthSummary';

interface PayrollMonthState {
  readonly summary: Loaded<PayrollMonthSummary>;
  /** The step that the user is asked about. */
  readonly pending: PayrollApprovalStep['next'] | null;
}

export interface PayrollMonthDesk extends Desk<PayrollMonthState> {
  readSummary(): Promise<Loaded<PayrollMonthSummary>>;
  /** Takes the pending step, if it is still the one that the period offers. */
  confirm(): Promise<void>;
}

const DONE = {
  reviewed: 'Payroll marked reviewed. Approve it before recording a payment.',
  approved: 'Payroll approved. A salary payment can now be recorded.',
} as const;

/** One payroll month. Another month has a desk of its own. */
export function createPayrollMonthDesk(
  token: string,
  { periodStart, periodEnd, label }: PayrollMonthPeriod,
  tellInLine: TellInLine,
): PayrollMonthDesk {
  const desk = createDesk<PayrollMonthState>({ summary: LOADING, pending: null }, tellInLine);
  const days = new URLSearchParams({ period_start: periodStart, period_end: periodEnd });
  const ask = async () => readPayrollMonthSummary(await fetchAuthedResource(`/hr/payroll/summary?${days}`, token));
  const readSummary = readInto(desk, 'summary', { of: ['/hr/payroll/summary'], ask });

  return {
    ...desk,
    readSummary,
    async confirm() {
      await desk.press(
        'approval',
        async () => {
          const { summary, pending } = desk.store.getState();
          const step = offeredStep(summary.value);
          if (!step || step.next !== pending) return undefined;
          const periodId = summary.value?.periodId ?? '';
          const end = await takePeriodStep(token, { periodId, step, label }, ask);
          desk.store.setState({ pending: null });
          if (end.status === 'unclear') {
            throw new Error(unclearStepWords(end, payrollStatusLabel(end.now.periodStatus)));
          }
          return DONE[step.next];
        },
        HR_REQUEST_FAILED,
      );
    },
  };
}

/** What the period can be taken to now; null before its summary is known. */
export function offeredStep(summary: PayrollMonthSummary | undefined): PayrollApprovalStep | null {
  return summary?.periodId ? payrollApprovalStep(summary.periodStatus, summary.lines) : null;
}
