import { useSyncExternalStore } from 'react';

import { onForegroundChange } from '@/platform/appState';

const MINUTE_MS = 60_000;

/** Calls `read` every minute, because the app may stay open overnight. */
export function useDay(read: () => string): string {
  return useSyncExternalStore(followClock, read);
}

function followClock(listener: () => void): () => void {
  const timer = setInterval(listener, MINUTE_MS);
  const stopFollowing = onForegroundChange(listener);
  return () => {
    clearInterval(timer);
    stopFollowing();
  };
}
