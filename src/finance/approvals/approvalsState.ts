import { LOADING, type Loaded } from '@/core/actions/loaded';
import { WORKFLOW_API_UNAVAILABLE } from '@/core/http/errorSentences';
import type { DailyMoneyActionId } from '@/navigation/modules/dailyMoneyActions';
import type { ShownMessage } from '@/ui/pages/Notice';

import type { ApprovalCategory, ApprovalKindFilter } from './approvalCenter';
import {
  type ApprovalInbox,
  filterInboxItems,
  groupByRequester,
  type PayoutDetailsByRequest,
  type RequesterGroup,
} from './approvalInbox';
import type { ApprovalItem } from './approvalItem';
import { filterSelectedItems, type SelectedRequestIds } from './bulkSelection';
import { approvalStatusBucket } from './statusBuckets';

export interface BulkResult {
  readonly succeeded: number;
  readonly failed: number;
  readonly skipped: number;
  readonly lines: readonly string[];
}

export interface ApprovalsState {
  readonly inbox: Loaded<ApprovalInbox>;
  readonly payouts: Loaded<PayoutDetailsByRequest>;
  readonly view: Exclude<DailyMoneyActionId, 'payroll_payment'>;
  readonly queueFilter: string;
  readonly focusId: string;
  readonly category: ApprovalCategory;
  readonly search: string;
  readonly kindFilter: ApprovalKindFilter;
  readonly includeQa: boolean;
  /** Groups that the user has opened (true) or closed (false), by their keys. */
  readonly expanded: ReadonlyMap<string, boolean>;
  /** The request that gets the keyboard focus after a decision. */
  readonly nextKey: string;
  readonly selection: SelectedRequestIds;
  readonly isReviewOpen: boolean;
  readonly bulkResult: BulkResult | null;
  /** The payment that "Approve & Pay" has opened. */
  readonly paying: { readonly note: string; readonly id: string } | null;
  /** Result of the last press, or why loading failed. */
  readonly message: ShownMessage;
  /** Key of the request whose button was pressed last. `message` is shown on its card. */
  readonly messageRequestKey: string;
}

export const NO_PAYOUT_DETAILS: PayoutDetailsByRequest = new Map();
export const CLEARED_MESSAGE_STATE = { message: { text: '', isError: false }, messageRequestKey: '' } as const;

export const INITIAL_APPROVALS_STATE: ApprovalsState = {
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
  ...CLEARED_MESSAGE_STATE,
};

export function isRequesterGroupOpen({ expanded, focusId }: ApprovalsState, { key, items }: RequesterGroup): boolean {
  return expanded.get(key) ?? items.some(({ id }) => id === focusId);
}

export function visibleApprovalItems({ inbox, payouts, ...filter }: ApprovalsState): readonly ApprovalItem[] {
  return inbox.value ? filterInboxItems(inbox.value, payouts.value ?? NO_PAYOUT_DETAILS, filter) : [];
}

export function selectedApprovalItems(state: ApprovalsState): readonly ApprovalItem[] {
  return filterSelectedItems(visibleApprovalItems(state), state.selection);
}

/** True if the server doesn't have the approvals module yet. Then nothing can be decided. */
export function isApprovalsModuleUnavailable({ inbox }: ApprovalsState): boolean {
  return inbox.message === WORKFLOW_API_UNAVAILABLE;
}

/** Key of the next visible request below the decided one that awaits approval. Empty if there is none. */
export function findNextAwaitingRequestKey(state: ApprovalsState, decidedKey: string): string {
  const groups = groupByRequester(visibleApprovalItems(state)).filter((group) => isRequesterGroupOpen(state, group));
  const shown = groups.flatMap(({ items }) => items);
  const below = shown.slice(shown.findIndex(({ key }) => key === decidedKey) + 1);
  return below.find((item) => approvalStatusBucket(item) === 'awaiting_approval')?.key ?? '';
}
