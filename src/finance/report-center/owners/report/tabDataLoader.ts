import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';

/** Data of a tab, loaded when the tab first opens, and again after a write that may have changed it. */
export interface TabDataLoader<Value> {
  readonly store: StoreApi<Loaded<Value>>;
  /** Loads the data, unless it is loaded or loading already. */
  need(): void;
  retry(): void;
  /** Watches for writes that may change the data. Returns the function that stops this. */
  follow(): () => void;
}

export function createTabDataLoader<Value>(
  addresses: readonly string[],
  ask: (signal: AbortSignal) => Promise<Value>,
  failure: string,
): TabDataLoader<Value> {
  const store = createStore<Loaded<Value>>(() => LOADING);
  const gate = createLatestRequestGuard();
  let isAsked = false;
  let request = new AbortController();

  async function read(): Promise<void> {
    isAsked = true;
    request = new AbortController();
    const pass = gate.enter();
    try {
      const value = await ask(request.signal);
      if (pass.current) store.setState(ready(value), true);
    } catch (error) {
      if (pass.current) store.setState(failed(store.getState(), parseApiError(error, failure)), true);
    }
  }

  /** Cancels loading, which can take a hundred requests and would delay everything else. */
  function stopReading(): void {
    gate.close();
    request.abort();
  }

  function forget(): void {
    isAsked = false;
    stopReading();
    store.setState(LOADING, true);
  }

  return {
    store,
    need() {
      if (!isAsked) void read();
    },
    retry() {
      forget();
      void read();
    },
    follow() {
      const stop = watchOutdatedAnswers(() => addresses, forget);
      return () => {
        stopReading();
        stop();
      };
    },
  };
}
