/** How a payroll period moves on. "Paid" and "partially paid" come from recorded payments alone. */
export interface PayrollApprovalStep {
  readonly next: 'reviewed' | 'approved';
  readonly label: string;
  /** Asked before the step is taken. */
  readonly confirm: string;
}

const STEPS: ReadonlyMap<string, PayrollApprovalStep> = new Map([
  [
    'calculated',
    {
      next: 'reviewed',
      label: 'Mark reviewed',
      confirm: 'Mark this payroll reviewed? This does not approve it and does not record a payment.',
    },
  ],
  [
    'reviewed',
    {
      next: 'approved',
      label: 'Approve payroll',
      confirm:
        'Approve this payroll? A payment can then be recorded. This does not send a transfer. Paid and partially paid still come only from recorded payments.',
    },
  ],
]);

const STATUSES: ReadonlyMap<string, string> = new Map([
  ['', 'Not calculated'],
  ['calculated', 'Calculated. Mark it reviewed before it can be approved.'],
  ['reviewed', 'Reviewed. Approve payroll before a payment can be recorded.'],
  ['approved', 'Approved. Record a salary payment. Paid comes from that record.'],
  ['partially_paid', 'Partially paid from recorded payments.'],
  ['paid', 'Paid from recorded payments.'],
]);

/** The step that a period may take next. With no calculated lines there is none; `lines` is left out when unknown. */
export function payrollApprovalStep(periodStatus: string, lines?: number): PayrollApprovalStep | null {
  if (lines !== undefined && lines <= 0) return null;
  return STEPS.get(periodStatus.trim()) ?? null;
}

/** A line that was left over when its period was approved. The server's words for it go before those of the employee. */
export function isPayrollDraftLine({ lineStatus, stage }: { readonly lineStatus: string; readonly stage: string }) {
  return ['calculated', 'reviewed'].includes((lineStatus || stage).trim());
}

/** Draft lines can be approved by themselves once their period is; before that they follow it. */
export function payrollDraftLineApproval(periodStatus: string, draftLines?: number) {
  if (draftLines !== undefined && draftLines <= 0) return null;
  if (!['approved', 'partially_paid', 'paid'].includes(periodStatus.trim())) return null;
  return {
    label: 'Approve selected draft lines',
    confirm:
      'Approve the selected calculated payroll lines? The period is already approved. This does not record a salary payment and does not send a transfer.',
  };
}

const STAGES: ReadonlyMap<string, string> = new Map([
  ['employee_only', 'Employee record only — payroll is not ready'],
  ['salary_configured', 'Salary configured — not yet calculated'],
  ['calculated', 'Calculated (draft)'],
  ['reviewed', 'Reviewed'],
  ['approved', 'Approved — unpaid until a payment is recorded'],
  ['partially_paid', 'Partially paid'],
  ['paid', 'Paid'],
]);

/** How far one employee's month is. */
export function stageLabel(stage: string): string {
  return STAGES.get(stage) ?? stage;
}

export function payrollStatusLabel(periodStatus: string): string {
  return STATUSES.get(periodStatus.trim()) ?? periodStatus;
}
