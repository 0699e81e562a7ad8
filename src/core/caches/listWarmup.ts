import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { afterInteractions } from '@/platform/appState';

const START_DELAY_MS = 30_000;

/**
 * Fills the caches of the common lists some time after a session has begun. Returns the function
 * that calls it off until then.
 */
export function scheduleCommonListWarmup(token: string, userKey: string): () => void {
  if (!token.trim()) return () => {};
  const epoch = currentAuthSessionEpoch();
  const isOver = () => authSessionWasReplaced(epoch);
  const timer = setTimeout(async () => {
    await afterInteractions();
    if (isOver()) return;
    try {
      // The browser loads it only now: nobody waits for it at the sign-in.
      const { warmUpLists } = await import('./warmUpLists');
      await warmUpLists({ token: token.trim(), userKey, isOver });
    } catch {
      // Without a connection there is nothing to load either.
    }
  }, START_DELAY_MS);
  return () => clearTimeout(timer);
}
