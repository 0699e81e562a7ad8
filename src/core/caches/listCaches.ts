import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { longTextStore } from '@/platform/longTextStore';

import { openSavedRecord, savedAtOf, savedRows, saveRecord } from './savedRecord';

/** The rows that a user last saw of one endpoint. */
export interface ModuleListCacheEntry {
  /** In milliseconds since 1970. */
  readonly savedAt: number;
  readonly items: readonly JsonRecord[];
  /** The server had more rows than these. */
  readonly partial?: true;
}

const HOUR_MS = 3_600_000;

/** The warm-up leaves a younger list alone. */
export const MODULE_LIST_CACHE_INSTANT_MAX_AGE_MS = 12 * HOUR_MS;
/** A list screen shows no older list. */
export const MODULE_LIST_CACHE_HARD_MAX_AGE_MS = 7 * 24 * HOUR_MS;

const memory = new Map<string, ModuleListCacheEntry>();

interface SavedList {
  /** The first of thousands of rows. */
  readonly start: ModuleListCacheEntry | null;
  whole(): Promise<ModuleListCacheEntry | null>;
}

/** The list that is about to open. Whoever asks for all its rows first takes it. */
let ahead: { readonly place: string; readonly list: Promise<SavedList> } | null = null;

/** `userKey` is `sessionUserKey(user)`, for saving, loading and forgetting alike. */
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

/** Reads what the device has of a list while the code that shows it is on its way. */
export function readModuleListAhead(endpoint: string, userKey: string): void {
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

/** The first of thousands of rows, for before all of them are loaded; null for a shorter list. */
export async function loadFirstRows(endpoint: string, userKey: string): Promise<ModuleListCacheEntry | null> {
  const place = scopedStorageKey(listKey(endpoint, userKey));
  if (ahead?.place !== place) readModuleListAhead(endpoint, userKey);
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
      // Rows that are on screen meanwhile stay the same ones.
      return { ...entry, items: [...start.items, ...entry.items.slice(start.items.length)] };
    },
  };
}

function listEntry(saved: JsonRecord | null): ModuleListCacheEntry | null {
  const items = savedRows(saved?.items);
  if (!saved || !items) return null;
  const entry = { savedAt: savedAtOf(saved), items };
  return saved.partial === true ? { ...entry, partial: true } : entry;
}

/** What this run of the app has saved: there at once, before the device has been asked. */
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
