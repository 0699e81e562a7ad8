import { createStore, type StoreApi } from 'zustand/vanilla';

import { openSubmissions } from '@/core/http/submissionMemory';

import { itemKey, type PaymentQueueItem } from '../queue/queueItem';
import { buildPaymentQueue, type QueueLists } from './lists/queueLists';
import { firstPaymentState, type PaymentState } from './paymentState';
import type { PayResult } from './review/payResult';

/** Calls that move money, ask about it or change where it goes. Only one of them runs at a time. */
export type MoneyCall = 'preview' | 'verify' | 'send' | 'status' | 'lookup' | 'destination' | 'cancel';

export interface MoneyPass {
  /** False if the call was abandoned. Then its answer is ignored. */
  readonly current: boolean;
  /** Aborts an abandoned preview. Otherwise it could reach the server after the payment. */
  readonly signal: AbortSignal;
  /** Ends the call, so that the next one can start. */
  leave(): void;
}

export interface MoneyGuard {
  readonly running: MoneyCall | null;
  /** Starts a call. Returns null if another one is running. */
  enter(call: MoneyCall): MoneyPass | null;
  /** Abandons a running preview, which moves no money. Returns false if any other call is running. */
  leavePreview(): boolean;
}

function createMoneyGuard(onChange: (running: MoneyCall | null) => void): MoneyGuard {
  let open: { readonly call: MoneyCall; readonly asked: AbortController } | null = null;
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
  readonly guard: MoneyGuard;
  set(changes: Partial<PaymentState>): void;
  /** Takes over newly loaded lists. For the items in `named`, they replace earlier results in `heard`. */
  list(lists: QueueLists, named: readonly string[]): void;
  /** Remembers the result of a payment or a status check until the lists are reloaded. */
  hear(result: PayResult, items: readonly PaymentQueueItem[]): void;
  /** Updates the list of unconfirmed payments, including those from other screens. */
  takeOpen(): void;
}

export function createPaymentWorkspaceInternals(): PaymentWorkspaceInternals {
  const store = createStore(firstPaymentState);
  const change = (changes: Partial<Pick<PaymentState, 'lists' | 'heard' | 'open'>>) =>
    store.setState((state) => {
      const { lists, heard, open } = { ...state, ...changes };
      return { ...changes, queue: buildPaymentQueue(lists, heard, open) };
    });
  return {
    store,
    guard: createMoneyGuard((running) => store.setState({ running })),
    set: (changes) => store.setState(changes),
    list(lists, named) {
      const heard = [...store.getState().heard].filter(([key]) => !named.includes(key));
      change({ lists, heard: new Map(heard), open: openSubmissions() });
    },
    hear(result, items) {
      const heard = new Map(store.getState().heard);
      for (const item of items) {
        const attempt = result.rows.find(({ id }) => id === item.id);
        if (attempt) heard.set(itemKey(item), attempt);
      }
      change({ heard, open: openSubmissions() });
    },
    takeOpen: () => change({ open: openSubmissions() }),
  };
}

/** After a payment, the full balance of its items is offered again. */
export function withoutTypedAmounts(
  typed: PaymentState['typed'],
  paid: readonly PaymentQueueItem[],
): PaymentState['typed'] {
  const keys = new Set(paid.map(itemKey));
  return Object.fromEntries(Object.entries(typed).filter(([key]) => !keys.has(key)));
}
