import { LOADING, type Loaded } from '@/core/actions/loaded';
import { WORKFLOW_API_UNAVAILABLE } from '@/core/http/errorSentences';
import type { DailyMoneyActionId } from '@/navigation/modules/dailyMoneyActions';
import type { Told } from '@/ui/pages/Notice';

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
  /** What the user has opened or closed, by the keys of the groups. */
  readonly expanded: ReadonlyMap<string, boolean>;
  /** The request that the keyboard goes on to after a decision. */
  readonly nextKey: string;
  readonly selection: Selection;
  readonly isReviewOpen: boolean;
  readonly bulkResult: BulkResult | null;
  /** The payment that "Approve & Pay" has opened. */
  readonly paying: { readonly note: string; readonly id: string } | null;
  /** What became of the last press, or why something couldn't be read. */
  readonly told: Told;
  /** The request whose button was pressed last: there it is told. */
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

/** What is listed now. */
export function listedItems({ inbox, payouts, ...filter }: ApprovalsState): readonly ApprovalItem[] {
  return inbox.value ? visibleItems(inbox.value, payouts.value ?? NO_PAYOUTS, filter) : [];
}

export function chosenItems(state: ApprovalsState): readonly ApprovalItem[] {
  return selectedItems(listedItems(state), state.selection);
}

/** The server has no such module yet: nothing can be decided. */
export function isUnavailable({ inbox }: ApprovalsState): boolean {
  return inbox.message === WORKFLOW_API_UNAVAILABLE;
}

/** The request below a decided one that awaits a decision too, among those that are on view; empty when there is none. */
export function nextToDecide(state: ApprovalsState, decidedKey: string): string {
  const groups = groupByRequester(listedItems(state)).filter((group) => isGroupOpen(state, group));
  const shown = groups.flatMap(({ items }) => items);
  const below = shown.slice(shown.findIndex(({ key }) => key === decidedKey) + 1);
  return below.find((item) => approvalStatusBucket(item) === 'awaiting_approval')?.key ?? '';
}
