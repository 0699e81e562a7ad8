import { createStore } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';

interface BusyWait {
  /** On the clock of `performance.now()`, which users can't change. */
  readonly end: number;
}

/** Shorter waits are over before anybody could read about them. */
const WORTH_A_WORD_MS = 3_000;

/** All requests that are waiting because the server is too busy, to tell the user about them. */
export const busyWaits = createStore<readonly BusyWait[]>(() => []);

/** Waits before the next request to a busy server, and tells the user about longer waits. */
export async function pauseForServer(ms: number, signal?: AbortSignal): Promise<void> {
  if (ms < WORTH_A_WORD_MS) return pause(ms, signal);
  const wait: BusyWait = { end: performance.now() + ms };
  busyWaits.setState((waits) => [...waits, wait], true);
  await pause(ms, signal);
  busyWaits.setState((waits) => waits.filter((other) => other !== wait), true);
}
