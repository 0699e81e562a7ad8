import type { OpenSubmission } from '@/core/http/openSubmission';
import { businessDay } from '@/core/time/businessTime';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { PayAttempt } from '@/records/payouts/payAttempt';
import { isDisposableQaRecord } from '@/records/testRecords';

import { dropDuplicateOrderObligations, itemsForMakePaymentTab, type MakePaymentTab } from '../queue/makePaymentTabs';
import { isCombinedPaySelectable, itemKey, type PaymentQueueItem } from '../queue/queueItem';
import { matchesDailyPayFilter, payNowAmount, type TypedAmounts } from '../queue/queueTotals';
import type { SettlementFunding, SettlementRequest } from '../settlement/settlementRequest';
import type { MoneyCall } from './deskCore';
import { NO_LISTS, type QueueLists } from './lists/queueLists';
import type { DestinationEntry } from './request/destinationEntry';
import type { PayPreview } from './review/payPreview';
import type { PayResult } from './review/payResult';

/** What stands in the workspace: the queue, or one thing in its place. */
export type PaymentView = (
  | { readonly at: 'queue' | 'review' }
  /** The details of a request, or the review that only one request has. */
  | { readonly at: 'details' | 'named'; readonly id: string }
) & {
  /** What was said with the approval that has led to this review; it goes with it. */
  readonly approvalNote?: string;
};

/** Whether Selcom may be asked for recipients, and what it said last. */
export interface Verification {
  readonly lookupPaused: boolean;
  /** The server allows one look-up now. */
  readonly isPermitted: boolean;
  readonly supportQuestion: string;
  readonly storedQuoteCopy: string;
}

export interface ShownResult {
  readonly value: PayResult;
  /** From before the workspace was opened: it shows beside the queue only. */
  readonly isRestored: boolean;
  /** The payment that it is the result of, for its schedule. */
  readonly request: SettlementRequest | null;
}

export interface PaymentState {
  /** Of the session that pays; null while nobody is signed in. */
  readonly token: string | null;
  readonly tab: MakePaymentTab;
  /** The text with which another screen has opened the payments. */
  readonly queueFilter: string;
  readonly includeQa: boolean;
  readonly lists: QueueLists;
  /** What payments and status checks have said since the lists were read, by the item's key. */
  readonly heard: ReadonlyMap<string, PayAttempt>;
  readonly queue: readonly PaymentQueueItem[];
  readonly loading: boolean;
  readonly loadFailed: boolean;
  readonly loadedTabs: ReadonlySet<MakePaymentTab>;
  readonly view: PaymentView;
  /** Keys of items. */
  readonly selected: ReadonlySet<string>;
  readonly typed: TypedAmounts;
  readonly funding: SettlementFunding | '';
  readonly sourceId: string;
  readonly sourceText: string;
  readonly accounts: readonly FundingSource[];
  /** Empty for today. */
  readonly paymentDate: string;
  readonly verification: Verification;
  /** With the question that it answers: for any other one it counts as none. */
  readonly preview: { readonly question: string; readonly value: PayPreview } | null;
  /** The question that couldn't be answered; it is asked again only when the user wants it. */
  readonly failedQuestion: string;
  readonly result: ShownResult | null;
  /** What was sent without a clear answer, from here or elsewhere. */
  readonly open: readonly OpenSubmission[];
  readonly message: string;
  /** The last message that told of a success. */
  readonly goodNews: string;
  /** What the account at Selcom was last known to hold. */
  readonly selcomAvailable: number | null;
  readonly running: MoneyCall | null;
  /** Whose payment details are open; may be empty. */
  readonly markedSupplierId: string;
  /** The new account of one request, while it is entered. */
  readonly destination: DestinationEntry | null;
  /** Why the request in the review is cancelled or paid elsewhere. */
  readonly reason: string;
}

export function firstPaymentState(): PaymentState {
  return {
    token: null,
    tab: 'requests',
    queueFilter: '',
    includeQa: false,
    lists: NO_LISTS,
    heard: new Map(),
    queue: [],
    loading: false,
    loadFailed: false,
    loadedTabs: new Set(),
    view: { at: 'queue' },
    selected: new Set(),
    typed: {},
    funding: '',
    sourceId: '',
    sourceText: '',
    accounts: [],
    paymentDate: '',
    verification: {
      lookupPaused: false,
      isPermitted: true,
      supportQuestion: '',
      storedQuoteCopy: '',
    },
    preview: null,
    failedQuestion: '',
    result: null,
    open: [],
    message: '',
    goodNews: '',
    selcomAvailable: null,
    running: null,
    markedSupplierId: '',
    destination: null,
    reason: '',
  };
}

export function isQaItem({ payee, reference, purpose, id }: PaymentQueueItem): boolean {
  return isDisposableQaRecord(`${payee} ${reference} ${purpose} ${id}`);
}

/** What a tab lists. The item that a notice is about comes first. */
export function visibleItems(state: PaymentState, focusId = ''): readonly PaymentQueueItem[] {
  const { tab, queue, queueFilter } = state;
  const filters = tab === 'requests' || tab === 'orders';
  const items = itemsForMakePaymentTab(withoutHidden(state, queue), tab).filter(
    (item) => !filters || matchesDailyPayFilter(item, queueFilter),
  );
  const focused = items.filter(({ id }) => id === focusId);
  return focused.length > 0 ? [...focused, ...items.filter(({ id }) => id !== focusId)] : items;
}

/** Whose new account is being entered. The form for a request that isn't among the items waits for it. */
export function destinationPayee(
  { destination }: PaymentState,
  items: readonly PaymentQueueItem[],
): PaymentQueueItem | null {
  return items.find((item) => destination && itemKey(item) === itemKey(destination.target)) ?? null;
}

/** What is to be paid: only what is selected and may be. */
export function payableItems(state: PaymentState): readonly PaymentQueueItem[] {
  return dropDuplicateOrderObligations(withoutHidden(state, state.queue)).filter(
    (item) => state.selected.has(itemKey(item)) && isCombinedPaySelectable(item),
  );
}

function withoutHidden({ includeQa }: PaymentState, queue: readonly PaymentQueueItem[]) {
  return includeQa ? queue : queue.filter((item) => !isQaItem(item));
}

/** Selcom pays requests whole; from the books, a part can be paid. */
export function amountToPay({ funding, typed }: PaymentState, item: PaymentQueueItem): number {
  return funding === 'selcom_disbursement' ? item.outstanding : payNowAmount(item, typed);
}

/** The suppliers among some items, whose funds could pay them. */
export function supplierSources(items: readonly PaymentQueueItem[]): readonly FundingSource[] {
  const sources = items
    .filter(({ supplierId }) => supplierId)
    .map(({ supplierId: id, payee: name, supplierAvailable: available, currency }) => {
      return { id, name, kind: 'supplier', currency, available } as const;
    });
  return [...new Map(sources.map((source) => [source.id, source])).values()];
}

export function chosenSource(state: PaymentState): FundingSource | null {
  const { funding, accounts, sourceId } = state;
  if (funding === '' || funding === 'selcom_disbursement') return null;
  const sources = funding === 'cash_bank' ? accounts : supplierSources(payableItems(state));
  return sources.find(({ id }) => id === sourceId) ?? null;
}

/** What is asked of the server, or null while nothing is to be paid. */
export function settlementRequest(state: PaymentState): SettlementRequest | null {
  const items = payableItems(state);
  const { funding, sourceId, paymentDate } = state;
  if (items.length === 0 || funding === '') return null;
  return {
    funding,
    account_id: funding === 'cash_bank' && sourceId ? sourceId : undefined,
    account_number: chosenSource(state)?.accountLabel,
    payment_date: paymentDate || businessDay(),
    items: items.map((item) => ({ kind: item.kind, id: item.id, amount: amountToPay(state, item) })),
  };
}

/** Everything that an answer to a preview depends on, also the accounts that the money goes to. */
export function previewQuestion(state: PaymentState): string {
  const accounts = payableItems(state).map((item) => [item.institutionCode, item.destinationFingerprint]);
  return JSON.stringify([settlementRequest(state), state.sourceId, accounts]);
}
