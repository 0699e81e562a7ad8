import { createLatestGate } from '@/core/actions/latestGate';

import type { MakePaymentTab } from '../queue/makePaymentTabs';
import { isInFlight } from '../queue/payAttempt';
import { itemKey, type PaymentQueueItem } from '../queue/queueItem';
import { type DeskCore, withoutTyped } from './deskCore';
import { findSettled } from './openSettlement';
import { payableItems, visibleItems } from './paymentState';
import { readPayResult, readPersistedPayResult, resultFromAttempt, sameForAll, withReferences } from './payResult';
import { LIST_LIMIT, readTab, type TabReading, withReading } from './queueLists';

/** Reads the queue. The newest reading counts; a failed one leaves what is shown. */
export function createQueueLoader({ store, guard, set, list }: DeskCore) {
  const gate = createLatestGate();
  const get = store.getState;

  async function load(tab: MakePaymentTab = get().tab): Promise<void> {
    const { token, includeQa } = get();
    const pass = gate.enter();
    if (!token) return;
    set({ loading: true });
    const reading = await readTab(token, tab, includeQa);
    if (!pass.current) return;
    const { queue: before, lists, loadedTabs } = get();
    list(withReading(lists, reading, tab), reading.named);
    const isQueueTab = tab === 'requests' || tab === 'orders';
    const hasFailed = reading.errors.length > 0;
    const hasAnswer = Object.keys(reading.lists).length > 0;
    set({
      loading: false,
      loadFailed: hasFailed && isQueueTab && visibleItems(get()).length === 0,
      loadedTabs: hasAnswer ? new Set([...loadedTabs, tab]) : loadedTabs,
      ...(hasFailed && { message: [...new Set(reading.errors)].join(' ') }),
    });
    if (!hasFailed && isQueueTab) findOutcomes(before, reading, tab);
    leaveWhatIsGone();
    restoreResult(reading);
  }

  /** A settlement without an answer is in the books or not: the queue that was read since says which. */
  function findOutcomes(before: readonly PaymentQueueItem[], { lists }: TabReading, tab: MakePaymentTab): void {
    const { unclear, queue, typed } = get();
    const isOfTab = ({ kind }: PaymentQueueItem) => (kind === 'stock_order') === (tab === 'orders');
    const sent = unclear.filter(isOfTab);
    if (sent.length === 0) return;
    const isFull = [lists.requests, lists.orders, lists.awaiting].some((list) => (list?.length ?? 0) >= LIST_LIMIT);
    const { recorded, unpaid, unlisted } = findSettled(sent, before, queue, isFull);
    set({ unclear: unclear.filter((item) => !isOfTab(item)), typed: withoutTyped(typed, recorded) });
    if (recorded.length + unlisted.length === 0) {
      set({ message: 'No clear answer came, and nothing was recorded. Confirm again: it is recorded only once.' });
      return;
    }
    const rows = [
      ...sameForAll(recorded, 'paid', 'Recorded'),
      ...sameForAll(unlisted, 'pending', 'No answer came. Look in Payment history.'),
      ...sameForAll(unpaid, 'not_sent', 'Nothing was recorded.'),
    ];
    const value = withReferences(readPayResult({ results: rows }), sent);
    set({ message: '', result: { value, isRestored: false, request: null } });
  }

  /** What was selected or open may have left the queue meanwhile. */
  function leaveWhatIsGone(): void {
    const { view, result, message, queue } = get();
    if (view.at === 'queue' || (view.at === 'review' && result)) return;
    const isThere = 'id' in view ? queue.some(({ id }) => id === view.id) : payableItems(get()).length > 0;
    if (isThere || !guard.leavePreview()) return;
    set({ view: { at: 'queue' }, message: message || 'What you had open is no longer waiting for payment.' });
  }

  /** The first attempt that is listed is shown again, as after a reload of the page. */
  function restoreResult({ named }: TabReading): void {
    const { result, view, queue } = get();
    const item = queue.find((one) => one.lastAttempt && named.includes(itemKey(one)));
    if (result || view.at !== 'queue' || !item) return;
    const value = isInFlight(item.lastAttempt) ? resultFromAttempt(item) : readPersistedPayResult([item.id]);
    const [first] = value?.rows ?? [];
    if (value && (first?.result === 'completed' || isInFlight(first))) {
      set({ result: { value, isRestored: true, request: null } });
    }
  }

  return { load, stop: gate.close };
}
