import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { afterInteractions } from '@/platform/appState';

const START_DELAY_MS = 30_000;

/**
 * Fills the caches of the common lists, half a minute after a session has begun. Returns a function that cancels the
 * warm-up before it starts.
 */
export function scheduleCommonListWarmup(token: string, userKey: string): () => void {
  if (!token.trim()) return () => {};
  const epoch = currentAuthSessionEpoch();
  const isOver = () => authSessionWasReplaced(epoch);
  const timer = setTimeout(async () => {
    await afterInteractions();
    if (isOver()) return;
    try {
      // Imported only now, so that the sign-in page doesn't load this code.
      const { warmUpLists } = await import('./warmUpLists');
      await warmUpLists({ token: token.trim(), userKey, isOver });
    } catch {
      // Without a connection, the lists couldn't be loaded either.
    }
  }, START_DELAY_MS);
  return () => clearTimeout(timer);
}
