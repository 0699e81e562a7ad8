import { createStore } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';

interface BusyWait {
  /** By `performance.now()`, which nobody can set. */
  readonly end: number;
}

/** Shorter ones are over before anybody has read of them. */
const WORTH_A_WORD_MS = 3_000;

/** Every request that waits because the server is too busy, for whoever tells the user. */
export const busyWaits = createStore<readonly BusyWait[]>(() => []);

/** Lets the server rest before it is asked again, and says so meanwhile. */
export async function pauseForServer(ms: number, signal?: AbortSignal): Promise<void> {
  if (ms < WORTH_A_WORD_MS) return pause(ms, signal);
  const wait: BusyWait = { end: performance.now() + ms };
  busyWaits.setState((waits) => [...waits, wait], true);
  await pause(ms, signal);
  busyWaits.setState((waits) => waits.filter((other) => other !== wait), true);
}
