import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { businessDay } from '@/core/time/businessTime';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { PayAttempt } from '@/records/payouts/payAttempt';
import { isDisposableQaRecord } from '@/records/testRecords';

import { dropDuplicateOrderObligations, itemsForMakePaymentTab, type MakePaymentTab } from '../queue/makePaymentTabs';
import { isCombinedPaySelectable, type PaymentQueueItem, paymentItemKey } from '../queue/queueItem';
import { matchesDailyPayFilter, type TypedAmountsByItem, typedOrFullAmount } from '../queue/queueTotals';
import type { SettlementFunding, SettlementRequest } from '../settlement/settlementRequest';
import { EMPTY_QUEUE_LISTS, type PaymentQueueLists } from './lists/queueLists';
import type { PaymentOperation } from './paymentWorkspaceInternals';
import type { RequestAccountDraft } from './request/requestAccountDraft';
import type { PayPreview } from './review/payPreview';
import type { PayResult } from './review/payResult';

/** What the workspace shows: the queue, a payment review or a single request. */
export type PaymentWorkspaceView = (
  | { readonly at: 'queue' | 'review' }
  /** "details" shows a request. "named" is the separate Selcom review of an owner's payout. */
  | { readonly at: 'details' | 'named'; readonly id: string }
) & {
  /** The server's note about the approval that opened this review. */
  readonly approvalNote?: string;
};

/** Whether the user can look up recipients with Selcom, and what the server last said about it. */
export interface RecipientVerificationStatus {
  readonly lookupPaused: boolean;
  /** Whether the server allows a look-up now. */
  readonly isPermitted: boolean;
  readonly supportQuestion: string;
  readonly storedQuoteCopy: string;
}

export interface DisplayedPaymentResult {
  readonly value: PayResult;
  /** True for a payment from before the workspace was opened. It is only shown with the queue. */
  readonly isRestored: boolean;
  /** The payment that this result belongs to, for the export. */
  readonly request: SettlementRequest | null;
}

export interface PaymentState {
  /** Token of the current session. Null if nobody is signed in. */
  readonly token: string | null;
  readonly tab: MakePaymentTab;
  /** Filter from the screen that opened the payments, such as "pay:ready". */
  readonly queueFilter: string;
  readonly includeQa: boolean;
  readonly lists: PaymentQueueLists;
  /** Results of payments and status checks since the lists were loaded, by item key. */
  readonly recentAttempts: ReadonlyMap<string, PayAttempt>;
  readonly queue: readonly PaymentQueueItem[];
  readonly loading: boolean;
  readonly loadFailed: boolean;
  readonly loadedTabs: ReadonlySet<MakePaymentTab>;
  readonly view: PaymentWorkspaceView;
  /** Keys of the selected items. */
  readonly selected: ReadonlySet<string>;
  readonly typed: TypedAmountsByItem;
  readonly funding: SettlementFunding | '';
  readonly sourceId: string;
  readonly sourceText: string;
  readonly accounts: readonly FundingSource[];
  /** Empty means today. */
  readonly paymentDate: string;
  readonly verification: RecipientVerificationStatus;
  /** Out of date if `question` differs from `paymentPreviewKey`. */
  readonly preview: { readonly question: string; readonly value: PayPreview } | null;
  /** The `question` of a preview that failed. This preview only runs again if the user asks for it. */
  readonly failedQuestion: string;
  readonly result: DisplayedPaymentResult | null;
  /** Unconfirmed payments from this and other screens. */
  readonly open: readonly UnconfirmedSubmission[];
  readonly message: string;
  /** The last message about something that worked. */
  readonly goodNews: string;
  /** Last known balance of the company's account at Selcom. */
  readonly selcomAvailable: number | null;
  readonly running: PaymentOperation | null;
  /** The supplier whose payment details are open. May be empty. */
  readonly markedSupplierId: string;
  /** The form for a request's new account. Null while the form is closed. */
  readonly destination: RequestAccountDraft | null;
  /** Why the user cancels a request or changes its account. */
  readonly reason: string;
}

export function firstPaymentState(): PaymentState {
  return {
    token: null,
    tab: 'requests',
    queueFilter: '',
    includeQa: false,
    lists: EMPTY_QUEUE_LISTS,
    recentAttempts: new Map(),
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

/** The items of the chosen tab. The one that a notification is about comes first. */
export function visiblePaymentItems(state: PaymentState, focusId = ''): readonly PaymentQueueItem[] {
  const { tab, queue, queueFilter } = state;
  const filters = tab === 'requests' || tab === 'orders';
  const items = itemsForMakePaymentTab(withoutHidden(state, queue), tab).filter(
    (item) => !filters || matchesDailyPayFilter(item, queueFilter),
  );
  const focused = items.filter(({ id }) => id === focusId);
  return focused.length > 0 ? [...focused, ...items.filter(({ id }) => id !== focusId)] : items;
}

/** The request for which the user enters a new account. Null if it isn't among `items`. */
export function findItemForNewAccount(
  { destination }: PaymentState,
  items: readonly PaymentQueueItem[],
): PaymentQueueItem | null {
  return items.find((item) => destination && paymentItemKey(item) === paymentItemKey(destination.target)) ?? null;
}

/** The selected items that can be paid now. */
export function selectedPayableItems(state: PaymentState): readonly PaymentQueueItem[] {
  return dropDuplicateOrderObligations(withoutHidden(state, state.queue)).filter(
    (item) => state.selected.has(paymentItemKey(item)) && isCombinedPaySelectable(item),
  );
}

function withoutHidden({ includeQa }: PaymentState, queue: readonly PaymentQueueItem[]) {
  return includeQa ? queue : queue.filter((item) => !isQaItem(item));
}

/** Selcom always pays the full balance. Other channels can pay a part of it. */
export function amountToPay({ funding, typed }: PaymentState, item: PaymentQueueItem): number {
  return funding === 'selcom_disbursement' ? item.outstanding : typedOrFullAmount(item, typed);
}

/** The suppliers of these items, because their own funds can pay the items. */
export function supplierFundingSources(items: readonly PaymentQueueItem[]): readonly FundingSource[] {
  const sources = items
    .filter(({ supplierId }) => supplierId)
    .map(({ supplierId: id, payee: name, supplierAvailable: available, currency }) => {
      return { id, name, kind: 'supplier', currency, available } as const;
    });
  return [...new Map(sources.map((source) => [source.id, source])).values()];
}

export function findSelectedPaymentSource(state: PaymentState): FundingSource | null {
  const { funding, accounts, sourceId } = state;
  if (funding === '' || funding === 'selcom_disbursement') return null;
  const sources = funding === 'cash_bank' ? accounts : supplierFundingSources(selectedPayableItems(state));
  return sources.find(({ id }) => id === sourceId) ?? null;
}

/** The payment as it is sent to the server. Null if there is nothing to pay. */
export function buildSettlementRequest(state: PaymentState): SettlementRequest | null {
  const items = selectedPayableItems(state);
  const { funding, sourceId, paymentDate } = state;
  if (items.length === 0 || funding === '') return null;
  return {
    funding,
    account_id: funding === 'cash_bank' && sourceId ? sourceId : undefined,
    account_number: findSelectedPaymentSource(state)?.accountLabel,
    payment_date: paymentDate || businessDay(),
    items: items.map((item) => ({ kind: item.kind, id: item.id, amount: amountToPay(state, item) })),
  };
}

/** Everything that a preview depends on, including the recipients' accounts. */
export function paymentPreviewKey(state: PaymentState): string {
  const accounts = selectedPayableItems(state).map((item) => [item.institutionCode, item.destinationFingerprint]);
  return JSON.stringify([buildSettlementRequest(state), state.sourceId, accounts]);
}
