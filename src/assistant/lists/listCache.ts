import { createTaskQueue } from '@/core/actions/taskQueue';
import { scopedStorageKey, subscribeApiEnvironment } from '@/core/environment/apiEnvironment';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { sessionChangeListeners } from '@/core/http/sessionEpoch';
import { type JsonRecord, parseJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { longTextStore } from '@/platform/longTextStore';

export type Rows = readonly JsonRecord[];

const FRESH_MS = 2 * 60_000;
const KEPT_MS = 24 * 60 * 60_000;
const PREFIX = 'assistant-list-cache:v1:';
/** Cached lists by their address on the server. A write that changes the data at an address clears its list. */
const LISTS: Readonly<Record<string, string>> = {
  '/customers': 'customers',
  '/suppliers': 'suppliers',
  '/bank-accounts': 'bank-accounts',
  '/reports/truck-owners': 'truck-owners',
  '/trucks/owners/all': 'possible-owners',
  '/registration-names': 'registration-names',
};

const memory = new Map<string, { readonly at: number; readonly rows: Rows }>();
/** Lists that are loading now. If a list is cleared meanwhile, its result isn't cached. */
const loading = new Set<{ readonly key: string; isDropped: boolean }>();
const inTurn = createTaskQueue();

/** Two tokens may begin with the same characters, so the cache is also cleared whenever the session changes. */
function cacheKey(token: string, list: string): string {
  return `${list}:${token.slice(0, 24)}`;
}

export function loadList(token: string, path: string): () => Promise<Rows> {
  return async () => normalizeApiListResponse(await fetchAuthedResource(path, token));
}

/** Loads a list and caches it for a few minutes. The copy on the device is used only if the server can't be reached. */
export async function fetchAssistantListCached(
  token: string,
  list: string,
  load: () => Promise<Rows>,
  maxAgeMs = FRESH_MS,
): Promise<Rows> {
  const key = cacheKey(token, list);
  const at = Date.now();
  const known = memory.get(key);
  if (known && at - known.at < maxAgeMs) return known.rows;

  const own = { key, isDropped: false };
  loading.add(own);
  try {
    const rows = await load();
    if (!own.isDropped) {
      memory.set(key, { at, rows });
      void inTurn(async () => {
        const text = JSON.stringify({ at: Date.now(), rows });
        if (!own.isDropped) await longTextStore.set(scopedStorageKey(PREFIX + key), text);
      }).catch(() => {});
    }
    return rows;
  } catch (error) {
    const rows = own.isDropped ? [] : await readOfflineCache(key, at);
    if (rows.length === 0 || own.isDropped) throw error;
    memory.set(key, { at, rows });
    return rows;
  } finally {
    loading.delete(own);
  }
}

/** Finds cached lists that begin with `start` and were empty on the server. Returns the rest of their names. */
export function findEmptyCachedLists(token: string, start: string, now = Date.now()): readonly string[] {
  const end = cacheKey(token, '');
  return [...memory].flatMap(([key, { at, rows }]) =>
    rows.length === 0 && now - at < FRESH_MS && key.startsWith(start) && key.endsWith(end)
      ? key.slice(start.length, -end.length)
      : [],
  );
}

async function readOfflineCache(key: string, now: number): Promise<Rows> {
  const stored = parseJsonRecord(await longTextStore.get(scopedStorageKey(PREFIX + key)).catch(() => null));
  return now - Number(stored?.at) <= KEPT_MS ? readRecords(stored?.rows) : [];
}

/** Clears all lists, the lists of one token, or only the given ones and the searches in them. */
export function invalidateAssistantListCache(token?: string, lists: readonly string[] = []): void {
  const end = token === undefined ? '' : `:${token.slice(0, 24)}`;
  const isDropped = (key: string) =>
    key.endsWith(end) && (lists.length === 0 || lists.some((list) => key.startsWith(`${list}:`)));
  for (const key of [...memory.keys()].filter(isDropped)) memory.delete(key);
  for (const load of loading) load.isDropped ||= isDropped(load.key);
  void inTurn(async () => {
    const keys = (await longTextStore.keys()).filter((key) => key.startsWith(PREFIX));
    await longTextStore.removeMany(keys.filter((key) => isDropped(key.slice(PREFIX.length).replace(/\.review$/, ''))));
  }).catch(() => {});
}

sessionChangeListeners.add(() => invalidateAssistantListCache());
subscribeApiEnvironment(() => invalidateAssistantListCache());
watchOutdatedAnswers(
  () => Object.keys(LISTS),
  (old) =>
    invalidateAssistantListCache(
      undefined,
      old.flatMap((address) => LISTS[address] ?? []),
    ),
);
