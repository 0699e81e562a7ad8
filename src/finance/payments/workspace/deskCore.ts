import { createStore, type StoreApi } from 'zustand/vanilla';

import { businessDay } from '@/core/time/businessTime';

import type { PayAttempt } from '../queue/payAttempt';
import { itemKey, type PaymentQueueItem } from '../queue/queueItem';
import { createMoneyGuard, type MoneyGuard } from './moneyGuard';
import { firstPaymentState, type PaymentState } from './paymentState';
import type { PayResult } from './payResult';
import { type QueueLists, queueOf } from './queueLists';

/** What every action of one make-payment workspace works on. */
export interface DeskCore {
  readonly store: StoreApi<PaymentState>;
  readonly guard: MoneyGuard;
  set(changes: Partial<PaymentState>): void;
  /** Takes new lists, without what was heard earlier of the items that they name. */
  list(lists: QueueLists, named: readonly string[]): void;
  /** Takes what a payment or a status check has said, until the lists are read again. */
  hear(result: PayResult, items: readonly PaymentQueueItem[]): void;
}

export function createDeskCore(): DeskCore {
  const store = createStore(() => firstPaymentState(businessDay()));
  const queueWith = (lists: QueueLists, heard: ReadonlyMap<string, PayAttempt>) =>
    store.setState({ lists, heard, queue: queueOf(lists, heard) });
  return {
    store,
    guard: createMoneyGuard((running) => store.setState({ running })),
    set: (changes) => store.setState(changes),
    list(lists, named) {
      const heard = [...store.getState().heard].filter(([key]) => !named.includes(key));
      queueWith(lists, new Map(heard));
    },
    hear(result, items) {
      const { lists, heard } = store.getState();
      const next = new Map(heard);
      for (const item of items) {
        const attempt = result.rows.find(({ id }) => id === item.id);
        if (attempt) next.set(itemKey(item), attempt);
      }
      queueWith(lists, next);
    },
  };
}

/** Paid items keep no typed amount: what is left of them is offered whole. */
export function withoutTyped(typed: PaymentState['typed'], paid: readonly PaymentQueueItem[]): PaymentState['typed'] {
  const keys = new Set(paid.map(itemKey));
  return Object.fromEntries(Object.entries(typed).filter(([key]) => !keys.has(key)));
}
