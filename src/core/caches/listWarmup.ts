import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { waitUntilIdle } from '@/platform/appState';

const START_DELAY_MS = 30_000;

/** The lists that can be loaded ahead. */
export type CommonList =
  | '/trucks'
  | '/suppliers'
  | '/trucks/owners/all'
  | '/bank-accounts'
  | '/customers'
  | '/expense-types'
  | '/expenses'
  | '/balance-transfer'
  | '/reports/tracking?filter=open_routes';

/**
 * Fills the caches of these lists, half a minute after a session has begun. Returns a function that cancels the warm-up
 * before it starts.
 */
export function scheduleCommonListWarmup(token: string, userKey: string, lists: readonly CommonList[]): () => void {
  if (!token.trim()) return () => {};
  const epoch = currentAuthSessionEpoch();
  const isOver = () => authSessionWasReplaced(epoch);
  const timer = setTimeout(async () => {
    await waitUntilIdle();
    if (isOver()) return;
    try {
      // Imported only now, so that it doesn't delay the first screens.
      const { warmUpLists } = await import('./warmUpLists');
      await warmUpLists({ token: token.trim(), userKey, isOver }, lists);
    } catch {
      // Without a connection, the lists couldn't be loaded either.
    }
  }, START_DELAY_MS);
  return () => clearTimeout(timer);
}
