import { apiPath } from '@/core/http/apiPath';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

import { isSalaryRequest } from './approvalCenter';
import type { ApprovalItem } from './approvalItem';
import { approvalStatusBucket } from './statusBuckets';

/** A button on a request, and what it sends. Approving moves no money. */
export interface ApprovalDecision {
  readonly label: string;
  /** Result for the user, such as "approved". */
  readonly done: string;
  readonly path: string;
  /** Created on each press, because it may contain today's date. */
  body(): JsonRecord;
  /** Tried next if the server doesn't find the request under `path`. */
  readonly otherPath?: string;
  readonly failure: string;
  /** True for approving and settling. Their buttons stand out. */
  readonly isMain?: boolean;
  readonly changesAmount?: boolean;
  /** After this decision, the payment of the request opens. */
  readonly opensPayment?: boolean;
  /** True if this decision moves money. */
  readonly settles?: true;
}

const NOT_SAVED = 'The decision was not saved.';
const REJECTED = { reason: 'Rejected' };

export function getAvailableDecisions(item: ApprovalItem): readonly ApprovalDecision[] {
  const { id, category, kind, isEligible, currentStatus } = item;
  switch (category) {
    case 'salary_payment':
    case 'salary_advance': {
      if (!isEligible) return [];
      const [path, otherPath] = [apiPath`/hr/pay-requests/${id}/decide`, apiPath`/hr/advances/${id}/decide`];
      return [
        { ...approve('Approve', path, { decision: 'approved' }), otherPath },
        { ...reject(path, { decision: 'rejected' }), otherPath },
      ];
    }
    case 'mileage_overstay': {
      if (!isEligible) return [];
      const path =
        kind === 'overstay'
          ? apiPath`/mileage/overstay/requests/${id}/decide`
          : apiPath`/mileage/requests/${id}/decide`;
      return [approve('Approve', path, { decision: 'approved' }), reject(path, { decision: 'rejected', ...REJECTED })];
    }
    case 'expense_approval':
      return [
        approve('Approve expense', apiPath`/staff-expenses/${id}/approve`),
        reject(apiPath`/staff-expenses/${id}/reject`),
      ];
    case 'supplier_transfer':
      return [
        approve('Approve transfer', apiPath`/staff-expenses/transfers/${id}/approve`),
        reject(apiPath`/staff-expenses/transfers/${id}/reject`),
      ];
    case 'supplier_payment':
      if (currentStatus === 'waiting_approval') {
        return [...handToPayment(item), reject(apiPath`/staff-expenses/payment-requests/${id}/reject`)];
      }
      return canSettleApprovalItem(item) ? [settleFromSupplier(id)] : [];
    case 'owner_payout':
      return currentStatus === 'waiting_approval' ? [...handToPayment(item), ...ownerDecisions(item)] : [];
    // Diesel is decided in a panel of its own, in `DecisionControls.tsx`.
    case 'diesel_fuel':
    case null:
      return [];
  }
}

/** Whether the request is approved, and no payment for it is finished or under way. */
export function canSettleApprovalItem({ currentStatus, paymentState }: ApprovalItem): boolean {
  return currentStatus === 'authorised' && paymentState !== 'processing' && paymentState !== 'paid';
}

function approve(label: string, path: string, body: JsonRecord = {}): ApprovalDecision {
  return { label, done: 'approved', path, body: () => body, failure: NOT_SAVED, isMain: true };
}

function reject(path: string, body: JsonRecord = REJECTED): ApprovalDecision {
  return { label: 'Reject', done: 'rejected', path, body: () => body, failure: NOT_SAVED };
}

function handToPayment({ category, id }: ApprovalItem): readonly ApprovalDecision[] {
  const body = { category, id };
  return [
    {
      ...approve('Approve only', '/requests-approvals/approve-only', body),
      failure: 'Approve only failed. Nothing was paid.',
    },
    {
      ...approve('Approve & Pay', '/requests-approvals/approve-and-pay-preview', body),
      failure: 'Approve & Pay preview failed. If approval succeeded the request stays unpaid.',
      opensPayment: true,
    },
  ];
}

function settleFromSupplier(id: string): ApprovalDecision {
  return {
    label: 'Settle from supplier available funds',
    done: 'settled',
    path: apiPath`/staff-expenses/payment-requests/${id}/settle`,
    body: () => ({ payment_date: businessDay(), funding: 'supplier_available_funds' }),
    failure: NOT_SAVED,
    isMain: true,
    settles: true,
  };
}

function ownerDecisions({ id, requested }: ApprovalItem): readonly ApprovalDecision[] {
  const path = apiPath`/truck-owner/payout-requests/${id}/decide`;
  const change = (label: string, decision: string, amount: number, reason: string): ApprovalDecision => ({
    ...reject(path, { decision, amount, reason }),
    label,
    done: 'amount changed',
    changesAmount: true,
  });
  const decisions = [reject(path, { decision: 'reject', ...REJECTED })];
  // Without a readable amount, we can't offer to change it.
  if (!Number.isFinite(requested)) return decisions;
  return [
    ...decisions,
    change('Reduce 50%', 'reduce', Math.max(1, Math.round(requested / 2)), 'Partial approval'),
    change('Increase +100', 'increase', Math.round(requested) + 100, 'Proposed increase'),
  ];
}

const SALARY_HINT = 'This salary advance is reviewed in Salary advances. Approval is not a payment.';

/** Shown below the buttons of a request, or instead of them. */
export function decisionHint(item: ApprovalItem): string {
  const { category, isEligible, ineligibleReason } = item;
  if (!isSalaryRequest(item) && category !== 'mileage_overstay') return '';
  if (isEligible) return 'Approval is not a payment.';
  return isSalaryRequest(item)
    ? ineligibleReason || (approvalStatusBucket(item) === 'awaiting_approval' ? SALARY_HINT : '')
    : '';
}

/** Warns that an owner's payout is in the books although no money was sent. */
export function payoutNotSentWarning({ category, currentStatus, isDelivered, blockedReason }: ApprovalItem): string {
  if (category !== 'owner_payout' || currentStatus !== 'settled' || isDelivered !== false) return '';
  return blockedReason || 'Ledger recorded. Money was not sent. Do not resend.';
}
