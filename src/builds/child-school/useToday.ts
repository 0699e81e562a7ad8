import { useSyncExternalStore } from 'react';

import { onForegroundChange } from '@/platform/appState';

const MINUTE_MS = 60_000;

export function todayText(): string {
  return new Date().toLocaleDateString();
}

/** Today's date, also when the app stays open overnight. */
export function useToday(): string {
  return useSyncExternalStore(followClock, todayText);
}

function followClock(listener: () => void): () => void {
  const timer = setInterval(listener, MINUTE_MS);
  const stopFollowing = onForegroundChange(listener);
  return () => {
    clearInterval(timer);
    stopFollowing();
  };
}
