import { LOADING, type Loaded } from '@/core/actions/loaded';
import { WORKFLOW_API_UNAVAILABLE } from '@/core/http/errorSentences';
import type { DailyMoneyActionId } from '@/navigation/modules/dailyMoneyActions';
import type { ShownMessage } from '@/ui/pages/Notice';

import type { ApprovalCategory, KindFilter } from './approvalCenter';
import type { ApprovalItem } from './approvalItem';
import { type Selection, selectedItems } from './bulkSelection';
import { groupByRequester, type Inbox, type OwnerPayouts, type RequesterGroup, visibleItems } from './inbox';
import { approvalStatusBucket } from './statusBuckets';

export interface BulkResult {
  readonly succeeded: number;
  readonly failed: number;
  readonly skipped: number;
  readonly lines: readonly string[];
}

export interface ApprovalsState {
  readonly inbox: Loaded<Inbox>;
  readonly payouts: Loaded<OwnerPayouts>;
  readonly view: Exclude<DailyMoneyActionId, 'payroll_payment'>;
  readonly queueFilter: string;
  readonly focusId: string;
  readonly category: ApprovalCategory;
  readonly search: string;
  readonly kindFilter: KindFilter;
  readonly includeQa: boolean;
  /** Groups that the user has opened (true) or closed (false), by their keys. */
  readonly expanded: ReadonlyMap<string, boolean>;
  /** The request that gets the keyboard focus after a decision. */
  readonly nextKey: string;
  readonly selection: Selection;
  readonly isReviewOpen: boolean;
  readonly bulkResult: BulkResult | null;
  /** The payment that "Approve & Pay" has opened. */
  readonly paying: { readonly note: string; readonly id: string } | null;
  /** Result of the last press, or why loading failed. */
  readonly told: ShownMessage;
  /** Key of the request whose button was pressed last. `told` is shown on its card. */
  readonly toldAt: string;
}

export const NO_PAYOUTS: OwnerPayouts = new Map();
export const NOTHING_TOLD = { told: { text: '', isError: false }, toldAt: '' } as const;

export const FIRST_STATE: ApprovalsState = {
  inbox: LOADING,
  payouts: LOADING,
  view: 'request_payment',
  queueFilter: '',
  focusId: '',
  category: 'all',
  search: '',
  kindFilter: '',
  includeQa: false,
  expanded: new Map(),
  nextKey: '',
  selection: new Set(),
  isReviewOpen: false,
  bulkResult: null,
  paying: null,
  ...NOTHING_TOLD,
};

export function isGroupOpen({ expanded, focusId }: ApprovalsState, { key, items }: RequesterGroup): boolean {
  return expanded.get(key) ?? items.some(({ id }) => id === focusId);
}

export function listedItems({ inbox, payouts, ...filter }: ApprovalsState): readonly ApprovalItem[] {
  return inbox.value ? visibleItems(inbox.value, payouts.value ?? NO_PAYOUTS, filter) : [];
}

export function chosenItems(state: ApprovalsState): readonly ApprovalItem[] {
  return selectedItems(listedItems(state), state.selection);
}

/** True if the server doesn't have the approvals module yet. Then nothing can be decided. */
export function isUnavailable({ inbox }: ApprovalsState): boolean {
  return inbox.message === WORKFLOW_API_UNAVAILABLE;
}

/** Key of the next visible request below the decided one that awaits approval. Empty if there is none. */
export function nextToDecide(state: ApprovalsState, decidedKey: string): string {
  const groups = groupByRequester(listedItems(state)).filter((group) => isGroupOpen(state, group));
  const shown = groups.flatMap(({ items }) => items);
  const below = shown.slice(shown.findIndex(({ key }) => key === decidedKey) + 1);
  return below.find((item) => approvalStatusBucket(item) === 'awaiting_approval')?.key ?? '';
}
