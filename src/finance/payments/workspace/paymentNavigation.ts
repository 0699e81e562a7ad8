import { isPayAttemptPending } from '@/records/payouts/payAttempt';

import { defaultPayFromChannel } from '../queue/payChannels';
import { isCombinedPaySelectable, type PaymentQueueItem, paymentItemKey } from '../queue/queueItem';
import type { SettlementFunding } from '../settlement/settlementRequest';
import { hasReachedListLimit, QUEUE_LIST_LIMIT } from './lists/queueLists';
import { isQaItem, type PaymentState, selectedPayableItems } from './paymentState';
import type { PaymentWorkspaceInternals } from './paymentWorkspaceInternals';
import { buildPaymentReview } from './review/paymentReview';
import { resultFromAttempt } from './review/payResult';
import { paymentEmptySelectionCopy } from './review/reviewTexts';

const OWN_REVIEW = 'This request cannot use generic batch pay. Open Details, then Pay on the request-specific review.';
const ONE_CURRENCY = 'Shillings and dollars are paid from different accounts. Select payments in one currency.';
const BEHIND_THE_LIST = `The payment you want to open isn't among the first ${QUEUE_LIST_LIMIT}. Pay some of these first, then it will open here.`;
/** Resets everything that depends on the payment channel. */
const NO_SOURCE = { sourceId: '', sourceText: '', preview: null, failedQuestion: '' } as const;

/**
 * Decides what is open in the workspace: the queue, a single payment or a review. `advance` loads what a review needs.
 */
export function createPaymentNavigation({ store, guard, set }: PaymentWorkspaceInternals, advance: () => void) {
  const get = store.getState;
  let focusId = '';
  /** The server's note, if the user comes from "Approve & Pay". */
  let approvalNote: string | undefined;
  /** The preselected payment channel. Empty once the user has chosen one. */
  let proposed: PaymentState['funding'] = '';

  /** Tells the user if a newly approved payment is missing because the server only sends the first ones. */
  function sayWhereFocusIs(): void {
    const { queue: listed, lists, tab, message } = get();
    const isHidden = focusId !== '' && hasReachedListLimit(lists, tab) && !listed.some(({ id }) => id === focusId);
    if (isHidden && !message) set({ message: BEHIND_THE_LIST });
  }

  /**
   * Preselects the channel again after the queue has reloaded, for example because an account was just saved. If the
   * user has already chosen a channel, it stays.
   */
  function proposeAgain(): void {
    const { view, result, funding, sourceText } = get();
    const [first] = selectedPayableItems(get());
    if (view.at !== 'review' || result || !first || funding !== proposed || sourceText) return;
    const next = defaultPayFromChannel(first);
    if (next !== funding && go({ funding: next, ...NO_SOURCE })) proposed = next;
  }

  /** Changes the view. A running preview is abandoned. Any other call must finish first, so then this returns false. */
  function go(changes: Partial<PaymentState>): boolean {
    if (!guard.leavePreview()) return false;
    set(changes);
    advance();
    return true;
  }

  function openReview(items: readonly PaymentQueueItem[], also: Partial<PaymentState> = {}): boolean {
    const [first] = items;
    if (!first) return false;
    if (items.some(({ currency }) => currency !== first.currency)) return go({ message: ONE_CURRENCY });
    const funding = defaultPayFromChannel(first);
    proposed = also.funding ? '' : funding;
    return go({
      selected: new Set(items.map(paymentItemKey)),
      view: { at: 'review' },
      funding,
      ...NO_SOURCE,
      result: null,
      message: '',
      reason: '',
      ...also,
    });
  }

  /** Opens the view where this item can be paid, or says why it can't be. */
  function openPay(item: PaymentQueueItem): boolean {
    const { lastAttempt, namedSelcom, batchEligible, id, note } = item;
    if (namedSelcom) return go({ view: { at: 'named', id }, message: '' });
    const value = isPayAttemptPending(lastAttempt) ? resultFromAttempt(item) : null;
    if (value) return go({ view: { at: 'queue' }, result: { value, isRestored: false, request: null }, message: '' });
    if (!batchEligible) return go({ view: { at: 'details', id }, message: note || OWN_REVIEW });
    if (isCombinedPaySelectable(item)) return openReview([item]);
    return go({ message: paymentEmptySelectionCopy({ selectableCount: 0, items: [item] }) });
  }

  /**
   * Opens the item that a notification is about, once it is listed. Never replaces a result that the user is reading.
   */
  function openFocus(): void {
    const { result, includeQa, queue: listed } = get();
    const item = focusId && listed.find(({ id }) => id === focusId);
    if (!item || (isQaItem(item) && !includeQa) || (result && !result.isRestored)) return;
    if (!openPay(item)) return;
    focusId = '';
    const { view } = get();
    if (view.at === 'review' || view.at === 'named') set({ view: { ...view, approvalNote } });
  }

  return {
    go,
    openPay,
    /** Call this each time the queue has loaded. */
    followQueue(): void {
      openFocus();
      sayWhereFocusIs();
      proposeAgain();
    },
    focus(id: string, note?: string): void {
      focusId = id;
      approvalNote = note;
      openFocus();
    },

    paySelected: () => openReview(selectedPayableItems(get())),
    showDetails: (id: string) => go({ view: { at: 'details', id }, message: '' }),
    back: () => go({ view: { at: 'queue' }, message: '' }),
    payFrom(funding: SettlementFunding): void {
      const { gate } = buildPaymentReview(get());
      if (gate.allowChannelSwitch) {
        proposed = '';
        go({ funding, ...NO_SOURCE, message: '' });
      } else set({ message: gate.nextAction });
    },
    typeSource: (sourceText: string) => go({ sourceText, sourceId: '' }),
    chooseSource: (sourceId: string, sourceText: string) => go({ sourceId, sourceText, message: '' }),
    payOn: (paymentDate: string) => go({ paymentDate }),

    newPayment(): void {
      go({ view: { at: 'queue' }, selected: new Set(), result: null, preview: null, message: '' });
      openFocus();
    },
    /** Opens the review again for payments that weren't sent, with the same source of money. */
    reviewUnsent(): void {
      const { result, queue: listed, funding, sourceId, sourceText } = get();
      const unsent = result?.value.rows.filter((row) => row.result === 'not_sent').map(({ id }) => id) ?? [];
      const items = listed.filter((item) => unsent.includes(item.id) && isCombinedPaySelectable(item));
      const source = funding ? { funding, sourceId, sourceText } : {};
      const tab = items[0]?.kind === 'stock_order' ? 'orders' : 'requests';
      if (openReview(items, { tab, ...source })) return;
      go({ view: { at: 'queue' }, result: null, message: 'These payments are no longer in the queue.' });
    },
  };
}
