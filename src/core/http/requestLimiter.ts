import { pause, waitUnlessAborted } from '@/core/actions/abortableWait';

import { pauseForServer } from './busyWaits';

/** Limits how many requests run at once and how fast they start, so that the server doesn't block the app. */
export interface RequestLimiter {
  /** Waits for a slot. Returns false, without a slot, if the signal is aborted. */
  acquireApiSlot(signal?: AbortSignal): Promise<boolean>;
  releaseApiSlot(): void;
  /** Makes new requests wait. If cool-downs overlap, the one that ends last counts. */
  triggerWafCooldown(ms?: number): void;
  getWafCooldownRemainingMs(): number;
  countUsedSlots(): number;
}

const SLOTS = 3;
const START_GAP_MS = 140;
const COOLDOWN_MS = 90_000;

export function createRequestLimiter(): RequestLimiter {
  const queue: (() => void)[] = [];
  let held = 0;
  let latestStart = Number.NEGATIVE_INFINITY;
  let cooldownEnd = 0;

  // Not the wall clock: if somebody set it back by an hour, every request would wait for an hour.
  const now = () => performance.now();
  const getWafCooldownRemainingMs = () => Math.max(0, Math.ceil(cooldownEnd - now()));

  function releaseApiSlot(): void {
    const next = queue.shift();
    // The first request in the queue gets the slot directly, so that no newer one can take it.
    if (next) next();
    else held = Math.max(0, held - 1);
  }

  async function standInLine(signal: AbortSignal | undefined): Promise<boolean> {
    let proceed = () => {};
    const turn = new Promise<void>((resolve) => {
      proceed = resolve;
    });
    queue.push(proceed);
    await waitUnlessAborted(turn, signal);
    const place = queue.indexOf(proceed);
    if (place >= 0) queue.splice(place, 1);
    return place < 0;
  }

  async function acquireApiSlot(signal?: AbortSignal): Promise<boolean> {
    await pauseForServer(getWafCooldownRemainingMs(), signal);
    if (signal?.aborted) return false;

    if (held < SLOTS) held += 1;
    else if (!(await standInLine(signal))) return false;

    const start = Math.max(now(), latestStart + START_GAP_MS);
    latestStart = start;
    await pause(start - now(), signal);
    if (!signal?.aborted) return true;
    releaseApiSlot();
    return false;
  }

  return {
    acquireApiSlot,
    releaseApiSlot,
    triggerWafCooldown(ms = COOLDOWN_MS) {
      cooldownEnd = Math.max(cooldownEnd, now() + ms);
    },
    getWafCooldownRemainingMs,
    countUsedSlots: () => held,
  };
}
