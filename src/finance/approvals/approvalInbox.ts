import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { countAllRequests, readRequestCounts } from '@/records/requests/requestCounts';

import { groupItemsByKey } from '../payments/queue/payeeGroups';
import { type ApprovalCategory, type ApprovalKindFilter, matchesKindFilter } from './approvalCenter';
import { type ApprovalItem, readApprovalItem } from './approvalItem';
import { approvalRowStatusLine } from './statusBuckets';

export interface ApprovalInbox {
  /** The requests by category, in the server's order. */
  readonly lists: ReadonlyMap<string, readonly ApprovalItem[]>;
  /** Number of waiting requests in each category, counted by the server. */
  readonly counts: ReadonlyMap<string, number>;
  /** Explains who may request, approve and pay. The texts may be empty. */
  readonly navigation: { readonly requester: string; readonly adminHr: string; readonly authorisedPayment: string };
  /** Explains for each category what an approval books. */
  readonly postingGuide: JsonRecord;
}

/** Details from the list of truck owners' payouts, by request id. They replace those of the inbox. */
export type PayoutDetailsByRequest = ReadonlyMap<string, Partial<ApprovalItem>>;

export function readApprovalInbox(reply: unknown): ApprovalInbox {
  const record = isJsonRecord(reply) ? reply : {};
  const categories = Object.entries(nestedRecord(record, 'categories') ?? {}).filter(([name]) => name !== 'all');
  const navigation = nestedRecord(record, 'navigation');
  return {
    lists: new Map(categories.map(([name, rows]) => [name, readList(rows, name)])),
    counts: readRequestCounts(record),
    navigation: {
      requester: fieldText(navigation?.requester),
      adminHr: fieldText(navigation?.adminHr),
      authorisedPayment: fieldText(navigation?.authorisedPayment),
    },
    postingGuide: nestedRecord(record, 'postingGuide') ?? {},
  };
}

function readList(rows: unknown, name: string): readonly ApprovalItem[] {
  const items = readRecords(rows).map((row) => readApprovalItem(row, name));
  return [...new Map(items.filter(({ id }) => id).map((item) => [item.id, item])).values()];
}

export function readPayoutDetailsByRequest(reply: unknown): PayoutDetailsByRequest {
  return new Map(
    readRecords(isJsonRecord(reply) ? reply.items : null).map((row) => [fieldText(row.id), readPayout(row)]),
  );
}

function readPayout(row: JsonRecord): Partial<ApprovalItem> {
  const [destination, verification, kind] = [row.payout_destination_label, row.verification_label, row.kind_label].map(
    fieldText,
  );
  return {
    ...(isJsonRecord(row.availability) && { availability: row.availability }),
    ...(typeof row.payout_details_required === 'boolean' && { lacksPayoutDetails: row.payout_details_required }),
    ...(verification && { verification }),
    ...(destination && { payoutDestination: destination }),
    ...(kind && { expenseType: kind }),
  };
}

/** For "all", the sum of all categories. */
export function countRequestsInCategory({ counts }: ApprovalInbox, category: ApprovalCategory): number {
  return category === 'all' ? countAllRequests(counts) : (counts.get(category) ?? 0);
}

export interface ApprovalInboxFilter {
  readonly category: ApprovalCategory;
  readonly search: string;
  readonly kindFilter: ApprovalKindFilter;
  readonly includeQa: boolean;
  /** Id of the request that a notification is about. This request comes first. */
  readonly focusId: string;
}

/**
 * The requests on screen. Counts, sums and selections only include these. A request in two categories appears twice.
 */
export function filterInboxItems(
  inbox: ApprovalInbox,
  payouts: PayoutDetailsByRequest,
  filter: ApprovalInboxFilter,
): readonly ApprovalItem[] {
  const { category, search, kindFilter, includeQa, focusId } = filter;
  const listed = category === 'all' ? [...inbox.lists.values()].flat() : (inbox.lists.get(category) ?? []);
  const sought = search.trim().toLowerCase();
  // Also searches the status on the card, because the server doesn't send a name for every status.
  const isSought = (item: ApprovalItem) =>
    item.searchText.includes(sought) || approvalRowStatusLine(item).toLowerCase().includes(sought);
  const items = listed
    .map((item) => withPayout(item, payouts.get(item.id)))
    .filter((item) => (includeQa || !item.isTestRecord) && isSought(item) && matchesKindFilter(item, kindFilter));
  const isFocused = ({ id }: ApprovalItem) => id === focusId;
  return focusId ? [...items.filter(isFocused), ...items.filter((item) => !isFocused(item))] : items;
}

/** Adds the details from the list of owners' payouts, so that users can also filter by the expense type named there. */
function withPayout(item: ApprovalItem, payout: Partial<ApprovalItem> | undefined): ApprovalItem {
  if (!payout) return item;
  const { expenseType = '' } = payout;
  return { ...item, ...payout, kindText: `${item.kindText} ${expenseType.toLowerCase()}` };
}

export interface RequesterGroup {
  readonly key: string;
  readonly name: string;
  readonly role: string;
  readonly items: readonly ApprovalItem[];
}

export function groupByRequester(items: readonly ApprovalItem[]): readonly RequesterGroup[] {
  const groups = groupItemsByKey(items, ({ requesterId, requesterName }) => requesterId || requesterName || 'unknown');
  return [...groups].map(([key, members]) => {
    const [first] = members;
    return { key, name: first?.requesterName || 'Unknown requester', role: first?.requesterRole ?? '', items: members };
  });
}
