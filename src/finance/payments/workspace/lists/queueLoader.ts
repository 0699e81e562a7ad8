import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { isPayAttemptPending } from '@/records/payouts/payAttempt';

import type { MakePaymentTab } from '../../queue/makePaymentTabs';
import { paymentItemKey } from '../../queue/queueItem';
import { selectedPayableItems, visiblePaymentItems } from '../paymentState';
import type { PaymentWorkspaceInternals } from '../paymentWorkspaceInternals';
import { readPersistedPayResult, resultFromAttempt } from '../review/payResult';
import { loadTabLists, mergeLoadedLists, type TabLoadResult } from './queueLists';

/** Loads the queue. Late answers are ignored, and lists that fail to load stay as they were. */
export function createQueueLoader({ store, guard, set, list }: PaymentWorkspaceInternals) {
  const gate = createLatestRequestGuard();
  const get = store.getState;

  async function load(tab: MakePaymentTab = get().tab): Promise<void> {
    const { token, includeQa } = get();
    const pass = gate.enter();
    if (!token) return;
    set({ loading: true });
    const [reading] = await Promise.all([loadTabLists(token, tab, includeQa), loadUnconfirmedSubmissions()]);
    if (!pass.current) return;
    const { lists, loadedTabs } = get();
    list(mergeLoadedLists(lists, reading, tab), reading.named);
    const isQueueTab = tab === 'requests' || tab === 'orders';
    const hasFailed = reading.errors.length > 0;
    const hasAnswer = Object.keys(reading.lists).length > 0;
    set({
      loading: false,
      loadFailed: hasFailed && isQueueTab && visiblePaymentItems(get()).length === 0,
      loadedTabs: hasAnswer ? new Set([...loadedTabs, tab]) : loadedTabs,
      ...(hasFailed && { message: [...new Set(reading.errors)].join(' ') }),
    });
    leaveWhatIsGone();
    restoreResult(reading);
  }

  /** Returns to the queue if the open or selected items are no longer in it. */
  function leaveWhatIsGone(): void {
    const { view, result, message, queue } = get();
    if (view.at === 'queue' || (view.at === 'review' && result)) return;
    const isThere = 'id' in view ? queue.some(({ id }) => id === view.id) : selectedPayableItems(get()).length > 0;
    if (isThere || !guard.leavePreview()) return;
    set({ view: { at: 'queue' }, message: message || 'The payment you had open is no longer in the queue.' });
  }

  /** Shows the result of the last payment attempt again, for example after the page was reloaded. */
  function restoreResult({ named }: TabLoadResult): void {
    const { result, view, queue } = get();
    const item = queue.find((one) => one.lastAttempt && named.includes(paymentItemKey(one)));
    if (result || view.at !== 'queue' || !item) return;
    const value = isPayAttemptPending(item.lastAttempt) ? resultFromAttempt(item) : readPersistedPayResult([item.id]);
    const [first] = value?.rows ?? [];
    if (value && (first?.result === 'completed' || isPayAttemptPending(first))) {
      set({ result: { value, isRestored: true, request: null } });
    }
  }

  return { load, stop: gate.close };
}
