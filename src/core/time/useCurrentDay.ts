import { useSyncExternalStore } from 'react';

import { watchForegroundState } from '@/platform/appState';

const MINUTE_MS = 60_000;

/** Calls `getDay` every minute, because the app may stay open overnight. */
export function useCurrentDay(getDay: () => string): string {
  return useSyncExternalStore(followClock, getDay);
}

function followClock(listener: () => void): () => void {
  const timer = setInterval(listener, MINUTE_MS);
  const stopFollowing = watchForegroundState(listener);
  return () => {
    clearInterval(timer);
    stopFollowing();
  };
}
