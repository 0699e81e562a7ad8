import { isRequestKind, REQUEST_KINDS, type RequestKind } from '@/records/requests/requestKinds';

import type { ApprovalItem } from './approvalItem';

export type ApprovalCategory = RequestKind | 'all';

export const APPROVAL_CENTER_CATEGORIES: readonly { readonly id: ApprovalCategory; readonly label: string }[] = [
  { id: 'all', label: 'All requests' },
  ...Object.keys(REQUEST_KINDS)
    .filter(isRequestKind)
    .map((id) => ({ id, label: REQUEST_KINDS[id].many })),
];

export const FINANCIAL_STEPS = ['Request', 'Review', 'Required approval', 'Pay', 'Verified receipt'] as const;

export const PERSONAL_RENT_FILTERS = [
  { id: '', label: 'All kinds' },
  { id: 'personal', label: 'Personal expenses' },
  { id: 'rent', label: 'Rent' },
  { id: 'maintenance', label: 'Maintenance' },
] as const;

export type ApprovalKindFilter = (typeof PERSONAL_RENT_FILTERS)[number]['id'];

/** Whether several requests of a kind can be approved at once. */
const TOGETHER: Readonly<Record<RequestKind, boolean>> = {
  salary_payment: false,
  salary_advance: false,
  mileage_overstay: true,
  diesel_fuel: true,
  expense_approval: true,
  supplier_payment: true,
  supplier_transfer: true,
  owner_payout: true,
};
const KIND_SIGNS: Readonly<Record<ApprovalKindFilter, RegExp>> = {
  '': /^/,
  personal: /personal/,
  rent: /\brent\b/,
  maintenance: /maintenance|service request|work order/,
};

export function matchesKindFilter({ kindText }: ApprovalItem, filter: ApprovalKindFilter): boolean {
  return KIND_SIGNS[filter].test(kindText);
}

export function isSalaryRequest({ category }: Pick<ApprovalItem, 'category'>): boolean {
  return category === 'salary_payment' || category === 'salary_advance';
}

export function bulkApprovalSupported(category: ApprovalItem['category']): boolean {
  return category !== null && TOGETHER[category];
}

/** Why the selected requests can't be approved together, or null. */
export function mixedBulkApprovalIssue(categories: readonly ApprovalItem['category'][]): string | null {
  const [category, ...others] = new Set(categories);
  if (others.length > 0) return 'Approve one request type at a time. Mixed selections stay off.';
  if (category === undefined) return 'Select at least one request awaiting approval.';
  if (isSalaryRequest({ category })) {
    return 'Salary requests cannot be approved together from this list. Approve each salary request on its own. Approval is not a payment.';
  }
  return bulkApprovalSupported(category) ? null : 'These requests cannot be approved together from this list.';
}

/** Values to prefill when the user corrects a rejected request. Null for other requests. The amount may be empty. */
export function requestCorrectionPrefill({ currentStatus, purpose, requested, currency }: ApprovalItem) {
  if (!currentStatus.toLowerCase().includes('reject')) return null;
  const amount = Math.round(requested);
  return { purpose, currency, amount: amount > 0 && Number.isFinite(amount) ? String(amount) : '' } as const;
}
