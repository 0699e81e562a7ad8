import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { onReadsOld } from '@/core/server-calls/followReads';

/** What a tab reads when it is first opened. It stays until a write makes it old; then the next opening reads anew. */
export interface KeptRead<Value> {
  readonly store: StoreApi<Loaded<Value>>;
  /** Reads it unless it is there or on its way. */
  need(): void;
  retry(): void;
  /** Gives back how to end it. */
  follow(): () => void;
}

export function createKeptRead<Value>(
  addresses: readonly string[],
  ask: (signal: AbortSignal) => Promise<Value>,
  failure: string,
): KeptRead<Value> {
  const store = createStore<Loaded<Value>>(() => LOADING);
  const gate = createLatestGate();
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

  /** It may be a hundred requests, and others wait behind them. */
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
      const stop = onReadsOld(() => addresses, forget);
      return () => {
        stopReading();
        stop();
      };
    },
  };
}
