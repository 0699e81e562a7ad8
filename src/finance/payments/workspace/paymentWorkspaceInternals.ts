import { createStore, type StoreApi } from 'zustand/vanilla';

import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';

import { type PaymentQueueItem, paymentItemKey } from '../queue/queueItem';
import { buildPaymentQueue, type PaymentQueueLists } from './lists/queueLists';
import { firstPaymentState, type PaymentState } from './paymentState';
import type { PayResult } from './review/payResult';

/** Calls that move money, ask about it or change where it goes. Only one of them runs at a time. */
export type PaymentOperation = 'preview' | 'verify' | 'send' | 'status' | 'lookup' | 'destination' | 'cancel';

export interface PaymentOperationPass {
  /** False if the call was abandoned. Then its answer is ignored. */
  readonly current: boolean;
  /** Aborts an abandoned preview. Otherwise it could reach the server after the payment. */
  readonly signal: AbortSignal;
  /** Ends the call, so that the next one can start. */
  leave(): void;
}

export interface PaymentOperationGuard {
  readonly running: PaymentOperation | null;
  /** Starts a call. Returns null if another one is running. */
  enter(call: PaymentOperation): PaymentOperationPass | null;
  /** Abandons a running preview, which moves no money. Returns false if any other call is running. */
  leavePreview(): boolean;
}

function createMoneyGuard(onChange: (running: PaymentOperation | null) => void): PaymentOperationGuard {
  let open: { readonly call: PaymentOperation; readonly asked: AbortController } | null = null;
  const set = (next: typeof open) => {
    open = next;
    onChange(next?.call ?? null);
  };
  return {
    get running() {
      return open?.call ?? null;
    },
    enter(call) {
      if (open) return null;
      const mine = { call, asked: new AbortController() };
      set(mine);
      return {
        get current() {
          return open === mine;
        },
        signal: mine.asked.signal,
        leave: () => open === mine && set(null),
      };
    },
    leavePreview() {
      if (open?.call === 'preview') {
        open.asked.abort();
        set(null);
      }
      return open === null;
    },
  };
}

/** Shared by all actions of a payment workspace. */
export interface PaymentWorkspaceInternals {
  readonly store: StoreApi<PaymentState>;
  readonly guard: PaymentOperationGuard;
  set(changes: Partial<PaymentState>): void;
  /** Takes over newly loaded lists. For the items in `named`, they replace earlier results in `heard`. */
  list(lists: PaymentQueueLists, named: readonly string[]): void;
  /** Remembers the result of a payment or a status check until the lists are reloaded. */
  hear(result: PayResult, items: readonly PaymentQueueItem[]): void;
  /** Updates the list of unconfirmed payments, including those from other screens. */
  takeOpen(): void;
}

export function createPaymentWorkspaceInternals(): PaymentWorkspaceInternals {
  const store = createStore(firstPaymentState);
  const guard = createMoneyGuard((running) => store.setState({ running }));
  /** Leaves out the payment that is being sent now. Otherwise its items would disappear from the review. */
  const unconfirmed = () => (guard.running === 'send' ? store.getState().open : getUnconfirmedSubmissions());
  const change = (changes: Partial<Pick<PaymentState, 'lists' | 'recentAttempts' | 'open'>>) =>
    store.setState((state) => {
      const { lists, recentAttempts, open } = { ...state, ...changes };
      return { ...changes, queue: buildPaymentQueue(lists, recentAttempts, open) };
    });
  return {
    store,
    guard,
    set: (changes) => store.setState(changes),
    list(lists, named) {
      const heard = [...store.getState().recentAttempts].filter(([key]) => !named.includes(key));
      change({ lists, recentAttempts: new Map(heard), open: unconfirmed() });
    },
    hear(result, items) {
      const heard = new Map(store.getState().recentAttempts);
      for (const item of items) {
        const attempt = result.rows.find(({ id }) => id === item.id);
        if (attempt) heard.set(paymentItemKey(item), attempt);
      }
      change({ recentAttempts: heard, open: unconfirmed() });
    },
    takeOpen: () => change({ open: unconfirmed() }),
  };
}

/** After a payment, the full balance of its items is offered again. */
export function removePaidItemAmounts(
  typed: PaymentState['typed'],
  paid: readonly PaymentQueueItem[],
): PaymentState['typed'] {
  const keys = new Set(paid.map(paymentItemKey));
  return Object.fromEntries(Object.entries(typed).filter(([key]) => !keys.has(key)));
}
