import { createContext, useContext } from 'react';
import { useStore } from 'zustand';

import { followSubmissions } from '@/core/http/submissionMemory';
import { isInFlight } from '@/records/payouts/payAttempt';

import { type MakePaymentTab, parseMakePaymentTab } from '../queue/makePaymentTabs';
import { defaultPayFromChannel } from '../queue/payChannels';
import { selectEligibleForPerson } from '../queue/payeeGroups';
import { isCombinedPaySelectable, itemKey, type PaymentQueueItem } from '../queue/queueItem';
import type { SettlementFunding } from '../settlement/settlementRequest';
import { createDeskCore } from './deskCore';
import { isCutShort, LIST_LIMIT } from './lists/queueLists';
import { createQueueLoader } from './lists/queueLoader';
import { isQaItem, type PaymentState, payableItems, visibleItems } from './paymentState';
import { createRequestChanges } from './request/requestChanges';
import { createMoneyCalls } from './review/moneyCalls';
import { paymentReview } from './review/paymentReview';
import { resultFromAttempt } from './review/payResult';
import { createRecipientVerification } from './review/recipientVerification';
import { paymentEmptySelectionCopy } from './review/reviewTexts';

/** One open make-payment workspace: what it shows, and everything that its user can do in it. */
export type PaymentDesk = ReturnType<typeof createPaymentDesk>;

const OWN_REVIEW = 'This request cannot use generic batch pay. Open Details, then Pay on the request-specific review.';
const ONE_CURRENCY = 'Shillings and dollars leave from different accounts. Select payments of one currency.';
const BEHIND_THE_LIST = `The payment that you came for is not among the first ${LIST_LIMIT}. It opens here once enough of these are paid.`;
/** What belongs to one way of paying only. */
const NO_SOURCE = { sourceId: '', sourceText: '', preview: null, failedQuestion: '' } as const;

export function createPaymentDesk() {
  const core = createDeskCore();
  const { store, guard, set } = core;
  const get = store.getState;
  const queue = createQueueLoader(core);
  const calls = createMoneyCalls(core, load);
  const verification = createRecipientVerification(core, calls);
  const changes = createRequestChanges(core, { load, advance: calls.advance });
  let focusId = '';
  /** With the approval that has led here. */
  let approvalNote: string | undefined;
  /** How the open review proposes to pay; empty once its user has chosen. */
  let proposed: PaymentState['funding'] = '';

  async function load(): Promise<void> {
    await queue.load();
    openFocus();
    sayWhereFocusIs();
    proposeAgain();
    calls.advance();
  }

  /** The server lists only the first ones: what was just approved may stand behind them. */
  function sayWhereFocusIs(): void {
    const { queue: listed, lists, tab, message } = get();
    const isHidden = focusId !== '' && isCutShort(lists, tab) && !listed.some(({ id }) => id === focusId);
    if (isHidden && !message) set({ message: BEHIND_THE_LIST });
  }

  /**
   * A review may have opened before the queue knew of an account that was just saved: until its user has chosen, it
   * pays the way that the request is paid by now.
   */
  function proposeAgain(): void {
    const { view, result, funding, sourceText } = get();
    const [first] = payableItems(get());
    if (view.at !== 'review' || result || !first || funding !== proposed || sourceText) return;
    const next = defaultPayFromChannel(first);
    if (next !== funding && go({ funding: next, ...NO_SOURCE })) proposed = next;
  }

  /** Goes on elsewhere. Only a preview may be left behind; everything else that runs is waited for. */
  function go(changes: Partial<PaymentState>): boolean {
    if (!guard.leavePreview()) return false;
    set(changes);
    calls.advance();
    return true;
  }

  function openReview(items: readonly PaymentQueueItem[], also: Partial<PaymentState> = {}): boolean {
    const [first] = items;
    if (!first) return false;
    if (items.some(({ currency }) => currency !== first.currency)) return go({ message: ONE_CURRENCY });
    const funding = defaultPayFromChannel(first);
    proposed = also.funding ? '' : funding;
    return go({
      selected: new Set(items.map(itemKey)),
      view: { at: 'review' },
      funding,
      ...NO_SOURCE,
      result: null,
      message: '',
      reason: '',
      ...also,
    });
  }

  /** Every item has one place where it is dealt with. */
  function openPay(item: PaymentQueueItem): boolean {
    const { lastAttempt, namedSelcom, batchEligible, id, note } = item;
    if (namedSelcom) return go({ view: { at: 'named', id }, message: '' });
    const value = isInFlight(lastAttempt) ? resultFromAttempt(item) : null;
    if (value) return go({ view: { at: 'queue' }, result: { value, isRestored: false, request: null }, message: '' });
    if (!batchEligible) return go({ view: { at: 'details', id }, message: note || OWN_REVIEW });
    if (isCombinedPaySelectable(item)) return openReview([item]);
    return go({ message: paymentEmptySelectionCopy({ selectableCount: 0, items: [item] }) });
  }

  /** Opens what a notice is about, once, when it is listed and no outcome is being read. */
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
    store,
    /** For all that touches money in this workspace: nothing runs beside a payment. */
    guard,
    load,
    openPay,
    ...calls,
    ...changes,
    runRetryVerification: verification.runRetryVerification,

    /** For each session that the workspace is shown in. */
    async start(token: string | null): Promise<void> {
      set({ token });
      if (token) await Promise.all([load(), verification.readStatus(token)]);
      else queue.stop();
    },
    /** What is sent or answered in another place or tab counts here at once. Gives the function that ends it. */
    followOthers: () => followSubmissions(core.takeOpen),
    /** Follows the text with which another screen has opened the payments. */
    async follow(queueFilter: string): Promise<void> {
      const tab = parseMakePaymentTab(queueFilter);
      if (tab === get().tab) set({ queueFilter });
      else if (go({ queueFilter, tab, selected: new Set(), view: { at: 'queue' } })) await load();
    },
    focus(id: string, note?: string): void {
      focusId = id;
      approvalNote = note;
      openFocus();
    },

    async chooseTab(tab: MakePaymentTab): Promise<void> {
      set({ tab, selected: new Set(), message: '' });
      await load();
    },
    async showQa(includeQa: boolean): Promise<void> {
      set({ includeQa, selected: new Set(), message: '' });
      await load();
    },
    async refresh(): Promise<void> {
      set({ message: '' });
      await load();
    },
    toggle(item: PaymentQueueItem): void {
      const selected = new Set(get().selected);
      if (!selected.delete(itemKey(item))) selected.add(itemKey(item));
      set({ selected });
    },
    /** Selects everything that can be paid, or nothing when that is selected already. */
    toggleAll(): void {
      const keys = visibleItems(get()).filter(isCombinedPaySelectable).map(itemKey);
      const { selected } = get();
      set({ selected: new Set(keys.every((key) => selected.has(key)) ? [] : keys) });
    },
    selectPerson(groupKey: string, members: readonly PaymentQueueItem[]): void {
      const selected = new Set(get().selected);
      for (const member of members) selected.delete(itemKey(member));
      for (const item of selectEligibleForPerson(visibleItems(get()), groupKey)) selected.add(itemKey(item));
      set({ selected });
    },
    typeAmount(item: PaymentQueueItem, text: string): void {
      set({ typed: { ...get().typed, [itemKey(item)]: text } });
    },
    paySelected: () => openReview(payableItems(get())),
    showDetails: (id: string) => go({ view: { at: 'details', id }, message: '' }),
    back: () => go({ view: { at: 'queue' }, message: '' }),
    /** For the one line of notices and errors above the workspace. */
    say: (message: string) => set({ message }),
    knowSelcomBalance: (selcomAvailable: number | null) => set({ selcomAvailable }),
    /** Opens the payment details of a supplier; an empty id closes them. */
    markSupplier: (markedSupplierId: string) => set({ markedSupplierId }),

    payFrom(funding: SettlementFunding): void {
      const { gate } = paymentReview(get());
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
    /** Back to the review with what wasn't sent, paid from where it was to be paid from. */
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

export const PaymentDeskContext = createContext<PaymentDesk | null>(null);

/** For every part of the workspace. */
export function usePaymentDesk(): { readonly desk: PaymentDesk; readonly state: PaymentState } {
  const desk = useContext(PaymentDeskContext);
  if (!desk) throw new Error('usePaymentDesk must be used within SettlementBatchPanel');
  return { desk, state: useStore(desk.store) };
}
