import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { longTextStore } from '@/platform/longTextStore';

import { openSavedRecord, readSavedAt, savedRows, saveRecord } from './savedRecord';

/** The rows of one endpoint, as the user last saw them. */
export interface ModuleListCacheEntry {
  /** In milliseconds since 1970. */
  readonly savedAt: number;
  readonly items: readonly JsonRecord[];
  /** The server had more rows than these. */
  readonly partial?: true;
}

const HOUR_MS = 3_600_000;

/** The warm-up doesn't reload cached lists that are younger than this. */
export const MODULE_LIST_CACHE_INSTANT_MAX_AGE_MS = 12 * HOUR_MS;
/** List screens don't show cached lists that are older than this. */
export const MODULE_LIST_CACHE_HARD_MAX_AGE_MS = 7 * 24 * HOUR_MS;

const memory = new Map<string, ModuleListCacheEntry>();

interface SavedList {
  /** The first rows of a very long list; null for a shorter list. */
  readonly start: ModuleListCacheEntry | null;
  whole(): Promise<ModuleListCacheEntry | null>;
}

/** A cached list that is loaded before its screen opens. The first caller who asks for all its rows takes it. */
let ahead: { readonly place: string; readonly list: Promise<SavedList> } | null = null;

/** `userKey` is always `sessionUserKey(user)`. */
function listKey(endpoint: string, userKey: string): string {
  const owner = userKey.trim();
  return `qim_list_cache:v4:${endpoint.replaceAll('/', '_')}${owner && `:${owner}`}`;
}

export async function saveModuleListCache(
  endpoint: string,
  items: readonly JsonRecord[],
  userKey: string,
  { partial = false, savedAt = Date.now() }: { readonly partial?: boolean; readonly savedAt?: number } = {},
): Promise<void> {
  const key = listKey(endpoint, userKey);
  const content = partial ? { items, partial } : { items };
  takeAhead(scopedStorageKey(key));
  memory.set(scopedStorageKey(key), { savedAt, ...content });
  await saveRecord(key, savedAt, content);
}

/** Starts to load a cached list while the code of its screen is still loading. */
export function preloadModuleList(endpoint: string, userKey: string): void {
  const key = listKey(endpoint, userKey);
  const place = scopedStorageKey(key);
  if (!memory.has(place)) ahead = { place, list: openSavedList(key) };
}

function takeAhead(place: string): Promise<SavedList> | undefined {
  if (ahead?.place !== place) return undefined;
  const { list } = ahead;
  ahead = null;
  return list;
}

/** The first rows of a very long cached list, to show them early. Null for a shorter list. */
export async function loadFirstCachedRows(endpoint: string, userKey: string): Promise<ModuleListCacheEntry | null> {
  const place = scopedStorageKey(listKey(endpoint, userKey));
  if (ahead?.place !== place) preloadModuleList(endpoint, userKey);
  return ahead?.place === place ? (await ahead.list).start : null;
}

export async function loadModuleListCache(endpoint: string, userKey: string): Promise<ModuleListCacheEntry | null> {
  const key = listKey(endpoint, userKey);
  return (await (takeAhead(scopedStorageKey(key)) ?? openSavedList(key))).whole();
}

async function openSavedList(key: string): Promise<SavedList> {
  const saved = await openSavedRecord(key);
  const start = listEntry(saved.start());
  if (!start) {
    const whole = saved.whole().then(({ record }) => listEntry(record));
    return { start, whole: () => whole };
  }
  return {
    start,
    async whole() {
      const { record, goesOn } = await saved.whole();
      const entry = listEntry(record);
      if (!entry || !goesOn) return entry;
      // Rows that are already on screen stay the same objects.
      return { ...entry, items: [...start.items, ...entry.items.slice(start.items.length)] };
    },
  };
}

function listEntry(saved: JsonRecord | null): ModuleListCacheEntry | null {
  const items = savedRows(saved?.items);
  if (!saved || !items) return null;
  const entry = { savedAt: readSavedAt(saved), items };
  return saved.partial === true ? { ...entry, partial: true } : entry;
}

/** The list as this run of the app has saved it, without waiting for the device's storage. */
export function peekModuleListMemory(endpoint: string, userKey: string): ModuleListCacheEntry | null {
  return memory.get(scopedStorageKey(listKey(endpoint, userKey))) ?? null;
}

export async function forgetModuleListCache(endpoint: string, userKey: string): Promise<void> {
  const key = scopedStorageKey(listKey(endpoint, userKey));
  takeAhead(key);
  memory.delete(key);
  await longTextStore.remove(key).catch(() => {});
}

export function clearModuleListMemory(): void {
  ahead = null;
  memory.clear();
}
