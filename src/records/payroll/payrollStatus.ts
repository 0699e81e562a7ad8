/** A step by which users move a payroll period on. "Paid" and "partially paid" only follow from recorded payments. */
export interface PayrollApprovalStep {
  readonly next: 'reviewed' | 'approved';
  readonly label: string;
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

/** The next step of a payroll period. Null without calculated lines. Leave out `lines` if unknown. */
export function payrollApprovalStep(periodStatus: string, lines?: number): PayrollApprovalStep | null {
  if (lines !== undefined && lines <= 0) return null;
  return STEPS.get(periodStatus.trim()) ?? null;
}

/** True for a payroll line that isn't approved yet. The line's own status counts before the employee's. */
export function isPayrollDraftLine({ lineStatus, stage }: { readonly lineStatus: string; readonly stage: string }) {
  return ['calculated', 'reviewed'].includes((lineStatus || stage).trim());
}

/** Draft lines can be approved alone once their period is approved. Before that, they are approved with it. */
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

export function stageLabel(stage: string): string {
  return STAGES.get(stage) ?? stage;
}

export function payrollStatusLabel(periodStatus: string): string {
  return STATUSES.get(periodStatus.trim()) ?? periodStatus;
}
