import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { buildPendingPayAttempt, isPayAttemptPending, type PayAttempt } from '@/records/payouts/payAttempt';

import type { MakePaymentTab } from '../../queue/makePaymentTabs';
import {
  awaitingToQueueItem,
  mergePaymentQueue,
  obligationRecordName,
  type PaymentQueueItem,
  paymentItemKey,
  readPaymentQueueItem,
} from '../../queue/queueItem';

/** Whether a payment channel is available, and why not. */
export interface PaymentChannelStatus {
  readonly id: string;
  readonly enabled: boolean;
  readonly reason: string;
}

/** The lists from the server. If one can't be reloaded, the old one stays. */
export interface PaymentQueueLists {
  readonly requests: readonly PaymentQueueItem[];
  readonly orders: readonly PaymentQueueItem[];
  /** Approved requests, as the server sent them. */
  readonly awaiting: readonly JsonRecord[];
  readonly channels: readonly PaymentChannelStatus[];
  readonly paidNotices: readonly JsonRecord[];
  readonly proofs: readonly JsonRecord[];
  readonly transfers: readonly JsonRecord[];
}

export const EMPTY_QUEUE_LISTS: PaymentQueueLists = {
  requests: [],
  orders: [],
  awaiting: [],
  channels: [],
  paidNotices: [],
  proofs: [],
  transfers: [],
};

/** The server sends at most this many items in one list. */
export const QUEUE_LIST_LIMIT = 40;

/** Whether the tab may be incomplete because of `QUEUE_LIST_LIMIT`. */
export function hasReachedListLimit({ requests, orders, awaiting }: PaymentQueueLists, tab: MakePaymentTab): boolean {
  const listed = { requests: [requests, awaiting], orders: [orders], history: [awaiting], transfers: [] }[tab];
  return listed.some(({ length }) => length >= QUEUE_LIST_LIMIT);
}

export interface TabLoadResult {
  /** The loaded lists. Those that failed to load are missing. */
  readonly lists: Partial<PaymentQueueLists>;
  /** Keys of all items in the loaded lists. */
  readonly named: readonly string[];
  readonly errors: readonly string[];
}

/** Loads everything for one tab. Never throws: `errors` has a message for each list that failed to load. */
export async function loadTabLists(token: string, tab: MakePaymentTab, includeQa: boolean): Promise<TabLoadResult> {
  const reads = READS[tab].map((read) => read(token, tab, includeQa));
  const readings = await Promise.all(reads);
  return {
    lists: Object.assign({}, ...readings.map(({ lists }) => lists)),
    named: readings.flatMap(({ named }) => named),
    errors: readings.flatMap(({ errors }) => errors),
  };
}

type Read = (token: string, tab: MakePaymentTab, includeQa: boolean) => Promise<TabLoadResult>;

const readEligible: Read = (token, tab) => {
  const kind = tab === 'orders' ? 'stock_order' : 'payment_request';
  const path = `/payments/selcom/settlement/eligible?kind=${kind}&limit=${QUEUE_LIST_LIMIT}`;
  return reading(token, path, 'Payment queue could not be loaded.', (reply) => {
    const { channels, items } = isJsonRecord(reply) ? reply : {};
    const eligible = readRecords(items).map(readPaymentQueueItem);
    return {
      channels: readRecords(channels).map(({ id, enabled, reason }) => {
        return { id: fieldText(id), enabled: enabled !== false, reason: fieldText(reason) };
      }),
      ...(tab === 'orders' ? { orders: eligible } : { requests: eligible }),
    };
  });
};

const readAwaiting: Read = (token, tab, includeQa) => {
  const query = `limit=${QUEUE_LIST_LIMIT}${includeQa ? '&include_qa=1' : ''}${tab === 'requests' ? '&type=owner_payout' : ''}`;
  const fallback = 'Approved requests waiting for payment could not be loaded.';
  return reading(token, `/requests-approvals/awaiting-payment?${query}`, fallback, (reply) => {
    const { items, paid_notices } = isJsonRecord(reply) ? reply : {};
    return { awaiting: readRecords(items), paidNotices: readRecords(paid_notices) };
  });
};

const readProofs: Read = (token) =>
  reading(token, '/payments/selcom/proofs', "Couldn't load the payment confirmations.", (reply) => ({
    proofs: readRecords(isJsonRecord(reply) ? reply.proofs : reply),
  }));

const readTransfers: Read = (token) =>
  reading(token, '/payments/selcom/funding', "Couldn't load the transfers.", (reply) => ({
    transfers: readRecords(isJsonRecord(reply) ? reply.items : reply),
  }));

const READS: Readonly<Record<MakePaymentTab, readonly Read[]>> = {
  requests: [readEligible, readAwaiting],
  orders: [readEligible],
  transfers: [readTransfers],
  history: [readAwaiting, readProofs],
};

async function reading(
  token: string,
  path: string,
  fallback: string,
  read: (reply: unknown) => Partial<PaymentQueueLists>,
): Promise<TabLoadResult> {
  try {
    const lists = read(await fetchAuthedResource(path, token));
    const items = [...(lists.requests ?? []), ...(lists.orders ?? [])];
    const awaited = lists.awaiting?.map(({ id }) => fieldText(id)) ?? [];
    const named = [...items.map(paymentItemKey), ...awaited.flatMap(requestKeys)];
    return { lists, named, errors: [] };
  } catch (failure) {
    return { lists: {}, named: [], errors: [parseApiError(failure, fallback)] };
  }
}

/** Both keys that a request can have, because we don't know its kind. */
function requestKeys(id: string): readonly string[] {
  return [paymentItemKey({ kind: 'payment_request', id }), paymentItemKey({ kind: 'owner_payout', id })];
}

/**
 * Adds newly loaded lists to the old ones. The requests tab doesn't load all approved requests, so those with a payment
 * under way stay.
 */
export function mergeLoadedLists(
  before: PaymentQueueLists,
  { lists }: TabLoadResult,
  tab: MakePaymentTab,
): PaymentQueueLists {
  if (!lists.awaiting || tab !== 'requests') return { ...before, ...lists };
  const known = new Set(lists.awaiting.map(({ id }) => fieldText(id)));
  const onTheirWay = before.awaiting.filter((row) => {
    return !known.has(fieldText(row.id)) && isPayAttemptPending(awaitingToQueueItem(row)?.lastAttempt);
  });
  return { ...before, ...lists, awaiting: [...onTheirWay, ...lists.awaiting] };
}

const SEND_AGAIN = "An earlier payment isn't confirmed yet. Settle that one first.";

/**
 * Everything that waits for payment. Results of later payments and status checks replace those in the lists. Items of
 * an unconfirmed payment can't be paid in another way.
 */
export function buildPaymentQueue(
  { requests, orders, awaiting }: PaymentQueueLists,
  recentAttempts: ReadonlyMap<string, PayAttempt>,
  open: readonly UnconfirmedSubmission[],
): readonly PaymentQueueItem[] {
  // Only the settlement list says which owner payouts need a separate review. We offer no payouts until it has loaded.
  const isListed = requests !== EMPTY_QUEUE_LISTS.requests;
  const approved = isListed ? awaiting : awaiting.filter((row) => awaitingToQueueItem(row)?.kind !== 'owner_payout');
  return mergePaymentQueue([...requests, ...orders], approved)
    .map((item) => {
      const lastAttempt = recentAttempts.get(paymentItemKey(item)) ?? item.lastAttempt;
      const sent = open.find(({ records }) => records.includes(obligationRecordName(item)));
      if (!sent || isPayAttemptPending(lastAttempt)) return { ...item, lastAttempt };
      if (sent.resend === 'never') return { ...item, lastAttempt: buildPendingPayAttempt(item) };
      return { ...item, lastAttempt, batchEligible: false, note: SEND_AGAIN, ineligibleReason: SEND_AGAIN };
    })
    .filter(({ lastAttempt }) => lastAttempt?.result !== 'completed');
}
