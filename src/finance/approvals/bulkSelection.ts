import { formatCurrencyTotals } from '../payments/queue/queueTotals';
import { type ApprovalCategory, bulkApprovalSupported, mixedBulkApprovalIssue } from './approvalCenter';
import type { ApprovalItem } from './approvalItem';
import { sumRequestedAmounts } from './statusBuckets';

export type SelectedRequestIds = ReadonlySet<string>;

/** The requests that the user may approve together with others. */
export function filterSelectableItems(items: readonly ApprovalItem[]): readonly ApprovalItem[] {
  return items.filter(({ isEligible, category }) => isEligible && bulkApprovalSupported(category));
}

/** The selected requests that are still listed and that the user may still approve, without duplicates. */
export function filterSelectedItems(
  items: readonly ApprovalItem[],
  selection: SelectedRequestIds,
): readonly ApprovalItem[] {
  const selected = items.filter(({ id, isEligible }) => isEligible && selection.has(id));
  return [...new Map(selected.map((item) => [item.id, item])).values()];
}

/** Whether requests can be selected. Under "All requests", this needs a selection that can be approved together. */
export function isBulkApprovalAvailable(category: ApprovalCategory, selected: readonly ApprovalItem[]): boolean {
  if (category !== 'all') return bulkApprovalSupported(category);
  return mixedBulkApprovalIssue(selected.map((item) => item.category)) === null;
}

/** Selects all given requests, or deselects them if all are selected. */
export function toggleRequestSelection(
  selection: SelectedRequestIds,
  items: readonly ApprovalItem[],
): SelectedRequestIds {
  const next = new Set(selection);
  const isWhole = items.every(({ id }) => selection.has(id));
  for (const { id } of items) {
    if (isWhole) next.delete(id);
    else next.add(id);
  }
  return next;
}

/** Such as "3 awaiting approval · TZS 1,250,000 · USD 400". */
export function formatAwaitingApprovalSummary(items: readonly ApprovalItem[]): string {
  return `${items.length} awaiting approval · ${formatCurrencyTotals(sumRequestedAmounts(items))}`;
}
