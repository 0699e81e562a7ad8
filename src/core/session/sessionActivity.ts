import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { keyValueStore } from '@/platform/keyValueStore';

export const SESSION_INACTIVITY_LOGOUT_DAYS = 5;

const INACTIVITY_LIMIT_MS = SESSION_INACTIVITY_LOGOUT_DAYS * 24 * 60 * 60 * 1000;
const LAST_ACTIVE_KEY = 'qim_last_active_at_v1';

let lastThrottledTouch = 0;

export async function touchLastActive(): Promise<void> {
  // If the storage is full, delete the old time. Otherwise it would end the session of a user who is still working.
  await keyValueStore.set(scopedStorageKey(LAST_ACTIVE_KEY), String(Date.now())).catch(clearLastActive);
}

/** For frequent events, such as every answer of the server. Saves the time at most once per `minimumGapMs`. */
export async function touchLastActiveThrottled(minimumGapMs = 60_000): Promise<void> {
  const now = Date.now();
  if (now - lastThrottledTouch < minimumGapMs) return;
  lastThrottledTouch = now;
  await touchLastActive();
}

export async function clearLastActive(): Promise<void> {
  await keyValueStore.remove(scopedStorageKey(LAST_ACTIVE_KEY)).catch(() => {});
}

/** True only if the stored time proves it. Nobody is signed out because the time is missing or unreadable. */
export async function isSessionInactiveBeyondLimit(): Promise<boolean> {
  const stamp = Number(await keyValueStore.get(scopedStorageKey(LAST_ACTIVE_KEY)).catch(() => null));
  return Number.isFinite(stamp) && stamp > 0 && Date.now() - stamp > INACTIVITY_LIMIT_MS;
}
