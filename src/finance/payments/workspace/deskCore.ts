import { createStore, type StoreApi } from 'zustand/vanilla';

import { openSubmissions } from '@/core/http/submissionMemory';

import { itemKey, type PaymentQueueItem } from '../queue/queueItem';
import { type QueueLists, queueOf } from './lists/queueLists';
import { firstPaymentState, type PaymentState } from './paymentState';
import type { PayResult } from './review/payResult';

/** What touches money, asks about it or changes where it goes. Only one of them runs at a time. */
export type MoneyCall = 'preview' | 'verify' | 'send' | 'status' | 'lookup' | 'destination' | 'cancel';

export interface MoneyPass {
  /** False once the call was left: its answer changes nothing. */
  readonly current: boolean;
  /** Ends with a preview that is left: on its way still, it would reach the server after the payment. */
  readonly signal: AbortSignal;
  /** Opens the guard, unless another call has closed it since. */
  leave(): void;
}

export interface MoneyGuard {
  readonly running: MoneyCall | null;
  /** Closes the guard, or gives null while another call runs. */
  enter(call: MoneyCall): MoneyPass | null;
  /** Lets go of a preview, which moves no money. False while anything else runs: that is waited for. */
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

/** What every action of one make-payment workspace works on. */
export interface DeskCore {
  readonly store: StoreApi<PaymentState>;
  readonly guard: MoneyGuard;
  set(changes: Partial<PaymentState>): void;
  /** Takes new lists, without what was heard earlier of the items that they name. */
  list(lists: QueueLists, named: readonly string[]): void;
  /** Takes what a payment or a status check has said, until the lists are read again. */
  hear(result: PayResult, items: readonly PaymentQueueItem[]): void;
  /** Takes what has no clear answer at the moment, also when it was sent from elsewhere. */
  takeOpen(): void;
}

export function createDeskCore(): DeskCore {
  const store = createStore(firstPaymentState);
  const change = (changes: Partial<Pick<PaymentState, 'lists' | 'heard' | 'open'>>) =>
    store.setState((state) => {
      const { lists, heard, open } = { ...state, ...changes };
      return { ...changes, queue: queueOf(lists, heard, open) };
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

/** Paid items keep no typed amount: what is left of them is offered whole. */
export function withoutTyped(typed: PaymentState['typed'], paid: readonly PaymentQueueItem[]): PaymentState['typed'] {
  const keys = new Set(paid.map(itemKey));
  return Object.fromEntries(Object.entries(typed).filter(([key]) => !keys.has(key)));
}
