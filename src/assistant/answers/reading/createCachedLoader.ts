import { subscribeApiEnvironment } from '@/core/environment/apiEnvironment';
import { sessionChangeListeners } from '@/core/http/sessionEpoch';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';

/**
 * Caches what `load` returns for `keptMs`. Questions that come while it is loading share the request. Failures aren't
 * cached, and a write to one of the `addresses` clears the cache.
 */
export function createCachedLoader<Result>(
  addresses: readonly string[],
  keptMs: number,
  load: (token: string, from: string) => Promise<Result>,
): (token: string, from?: string) => Promise<Result> {
  const entries = new Map<string, { readonly at: number; readonly result: Promise<Result> }>();
  const clear = () => entries.clear();
  watchOutdatedAnswers(() => addresses, clear);
  sessionChangeListeners.add(clear);
  subscribeApiEnvironment(clear);

  return (token, from = '') => {
    const now = Date.now();
    for (const [key, { at }] of entries) if (now - at >= keptMs) entries.delete(key);
    const key = `${from} ${token}`;
    const known = entries.get(key);
    if (known) return known.result;
    const own = { at: now, result: load(token, from) };
    entries.set(key, own);
    own.result.catch(() => {
      if (entries.get(key) === own) entries.delete(key);
    });
    return own.result;
  };
}
