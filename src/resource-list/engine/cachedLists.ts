import { createTaskQueue } from '@/core/actions/taskQueue';
import {
  forgetModuleListCache,
  loadFirstCachedRows,
  loadModuleListCache,
  MODULE_LIST_CACHE_HARD_MAX_AGE_MS,
  type ModuleListCacheEntry,
  peekModuleListMemory,
  saveModuleListCache,
} from '@/core/caches/listCaches';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { waitUntilIdle } from '@/platform/appState';
import type { Row } from '@/resource-list/contract/row';

import { isUnfiltered, type ListTarget } from './listTarget';

/** Cache writes run one after another. Otherwise, caching a whole list could undo a later change to one record. */
const inTurn = createTaskQueue();

/** Rows in the memory cache, which are available at once. */
export function findCachedListInMemory(target: ListTarget): ModuleListCacheEntry | null {
  return firstSaved(target, (path) =>
    path === target.requestPath ? peekModuleListMemory(path, target.userKey) : null,
  );
}

/** The first rows of a long list on the device, because reading all of them takes longer. */
export async function loadFirstRowsFromCache({
  requestPath,
  userKey,
}: ListTarget): Promise<ModuleListCacheEntry | null> {
  const entry = await loadFirstCachedRows(requestPath, userKey);
  return entry && isUsable(entry, MODULE_LIST_CACHE_HARD_MAX_AGE_MS) ? entry : null;
}

/**
 * The cached rows. Other screens cache the same list without this one's extra query parameters. That copy is used if
 * there is no other.
 */
export async function loadCachedList(
  target: ListTarget,
  maxAgeMs = MODULE_LIST_CACHE_HARD_MAX_AGE_MS,
): Promise<ModuleListCacheEntry | null> {
  const entries = new Map<string, ModuleListCacheEntry | null>();
  for (const path of new Set([target.requestPath, target.path])) {
    const inMemory = peekModuleListMemory(path, target.userKey);
    entries.set(path, inMemory ?? (await loadModuleListCache(path, target.userKey)));
  }
  return firstSaved(target, (path) => entries.get(path) ?? null, maxAgeMs);
}

function firstSaved(
  target: ListTarget,
  entryOf: (path: string) => ModuleListCacheEntry | null,
  maxAgeMs = MODULE_LIST_CACHE_HARD_MAX_AGE_MS,
): ModuleListCacheEntry | null {
  return (
    [entryOf(target.requestPath), entryOf(target.path)].find((entry) => entry && isUsable(entry, maxAgeMs)) ?? null
  );
}

function isUsable({ items, savedAt }: ModuleListCacheEntry, maxAgeMs: number): boolean {
  const age = Date.now() - savedAt;
  return items.length > 0 && age >= 0 && age <= maxAgeMs;
}

/** Caches the server's answer for the next visit, unless it is filtered. */
export function saveCachedList(target: ListTarget, rows: readonly Row[], isWhole: boolean): Promise<void> {
  const epoch = currentAuthSessionEpoch();
  return inTurn(async () => {
    if (!isUnfiltered(target.filters)) return;
    await waitUntilIdle();
    if (authSessionWasReplaced(epoch)) return;
    await saveModuleListCache(target.requestPath, rows, target.userKey, { partial: !isWhole });
  });
}

/** Changes single records in the cached list. The list's age stays, because the other records are as old as before. */
export function updateCachedList(
  { path, requestPath, userKey }: ListTarget,
  change: (rows: readonly Row[]) => readonly Row[],
): Promise<void> {
  const epoch = currentAuthSessionEpoch();
  return inTurn(async () => {
    for (const each of new Set([path, requestPath])) {
      const kept = peekModuleListMemory(each, userKey) ?? (await loadModuleListCache(each, userKey));
      if (!kept || authSessionWasReplaced(epoch)) continue;
      await saveModuleListCache(each, change(kept.items), userKey, kept);
    }
  });
}

/** For a list that the server refuses to this user: the device must not show it either. */
export async function deleteCachedList({ path, requestPath, userKey }: ListTarget): Promise<void> {
  await Promise.all([...new Set([path, requestPath])].map((each) => forgetModuleListCache(each, userKey)));
}
