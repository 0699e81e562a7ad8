import { createContext, useContext } from 'react';
import { useStore } from 'zustand';

import { subscribeSubmissions } from '@/core/http/submissionMemory';

import { type MakePaymentTab, parseMakePaymentTab } from '../queue/makePaymentTabs';
import { createQueueLoader } from './lists/queueLoader';
import { createPaymentNavigation } from './paymentNavigation';
import type { PaymentState } from './paymentState';
import { createPaymentWorkspaceInternals } from './paymentWorkspaceInternals';
import { createQueueSelection } from './queueSelection';
import { createPaymentRequestActions } from './request/paymentRequestActions';
import { createPaymentReviewActions } from './review/paymentReviewActions';
import { createRecipientVerification } from './review/recipientVerification';

export type PaymentViewModel = ReturnType<typeof createPaymentViewModel>;

export function createPaymentViewModel() {
  const internals = createPaymentWorkspaceInternals();
  const { store, guard, set } = internals;
  const queue = createQueueLoader(internals);
  const calls = createPaymentReviewActions(internals, load);
  const verification = createRecipientVerification(internals, calls);
  const changes = createPaymentRequestActions(internals, { load, advance: calls.advance });
  const { go, followQueue, ...opened } = createPaymentNavigation(internals, calls.advance);

  async function load(): Promise<void> {
    await queue.load();
    followQueue();
    calls.advance();
  }

  return {
    store,
    /** Makes sure that nothing else runs during a payment. */
    guard,
    load,
    ...calls,
    ...changes,
    ...opened,
    ...createQueueSelection(internals),
    runRetryVerification: verification.runRetryVerification,

    /** Call this for each new session. */
    async start(token: string | null): Promise<void> {
      set({ token });
      if (token) await Promise.all([load(), verification.readStatus(token)]);
      else queue.stop();
    },
    /** Keeps track of payments that other screens and tabs send. Returns the function that stops this. */
    followOthers: () => subscribeSubmissions(internals.takeOpen),
    /** Opens the tab for a filter from another screen, such as "pay:orders". */
    async follow(queueFilter: string): Promise<void> {
      const tab = parseMakePaymentTab(queueFilter);
      if (tab === store.getState().tab) set({ queueFilter });
      else if (go({ queueFilter, tab, selected: new Set(), view: { at: 'queue' } })) await load();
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
    /** Shows a message or an error above the workspace. */
    say: (message: string) => set({ message }),
    knowSelcomBalance: (selcomAvailable: number | null) => set({ selcomAvailable }),
    /** Opens the payment details of a supplier. An empty id closes them. */
    markSupplier: (markedSupplierId: string) => set({ markedSupplierId }),
  };
}

export const PaymentViewModelContext = createContext<PaymentViewModel | null>(null);

export function usePaymentViewModel(): { readonly viewModel: PaymentViewModel; readonly state: PaymentState } {
  const viewModel = useContext(PaymentViewModelContext);
  if (!viewModel) throw new Error('usePaymentViewModel must be used within SettlementBatchPanel');
  return { viewModel, state: useStore(viewModel.store) };
}
