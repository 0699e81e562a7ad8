import type { ApprovalItem } from './approvalItem';

export const APPROVAL_CENTER_CATEGORIES = [
  { id: 'all', label: 'All requests' },
  { id: 'salary_payment', label: 'Salary payment requests' },
  { id: 'salary_advance', label: 'Salary advances' },
  { id: 'mileage_overstay', label: 'Mileage / overstay' },
  { id: 'diesel_fuel', label: 'Diesel requests' },
  { id: 'expense_approval', label: 'Truck / staff expenses' },
  { id: 'supplier_payment', label: 'Supplier payments' },
  { id: 'supplier_transfer', label: 'Supplier transfers' },
  { id: 'owner_payout', label: 'Owner personal / withdrawal' },
] as const;

export type ApprovalCategory = (typeof APPROVAL_CENTER_CATEGORIES)[number]['id'];

export const FINANCIAL_STEPS = ['Request', 'Review', 'Required approval', 'Pay', 'Verified receipt'] as const;

export const PERSONAL_RENT_FILTERS = [
  { id: '', label: 'All kinds' },
  { id: 'personal', label: 'Personal expenses' },
  { id: 'rent', label: 'Rent' },
  { id: 'maintenance', label: 'Maintenance' },
] as const;

export type KindFilter = (typeof PERSONAL_RENT_FILTERS)[number]['id'];

const SALARIES = ['salary_payment', 'salary_advance'];
const TOGETHER = new Set([
  'expense_approval',
  'supplier_payment',
  'supplier_transfer',
  'owner_payout',
  'mileage_overstay',
  'diesel_fuel',
]);
const KIND_SIGNS: Readonly<Record<KindFilter, RegExp>> = {
  '': /^/,
  personal: /personal/,
  rent: /\brent\b/,
  maintenance: /maintenance|service request|work order/,
};

export function matchesKindFilter({ kindText }: ApprovalItem, filter: KindFilter): boolean {
  return KIND_SIGNS[filter].test(kindText);
}

export function isSalary({ category }: ApprovalItem): boolean {
  return SALARIES.includes(category);
}

export function bulkApprovalSupported(category: string): boolean {
  return TOGETHER.has(category);
}

/** Why the selected requests can't be approved together, or null. */
export function mixedBulkApprovalIssue(categories: readonly string[]): string | null {
  const [category, ...others] = new Set(categories);
  if (others.length > 0) return 'Approve one request type at a time. Mixed selections stay off.';
  if (!category) return 'Select at least one request awaiting approval.';
  if (SALARIES.includes(category)) {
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
