import { createTurns } from '@/core/actions/turns';
import {
  forgetModuleListCache,
  loadFirstRows,
  loadModuleListCache,
  MODULE_LIST_CACHE_HARD_MAX_AGE_MS,
  type ModuleListCacheEntry,
  peekModuleListMemory,
  saveModuleListCache,
} from '@/core/caches/listCaches';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { afterInteractions } from '@/platform/appState';
import type { Row } from '@/resource-list/contract/row';

import { isUnfiltered, type ListTarget } from './listTarget';

/** What is kept first comes first: a change must not be lost under the list that it was made to. */
const inTurn = createTurns();

/** The rows that this run of the app has seen of a list: there at once. */
export function savedListInMemory(target: ListTarget): ModuleListCacheEntry | null {
  return firstSaved(target, (path) =>
    path === target.requestPath ? peekModuleListMemory(path, target.userKey) : null,
  );
}

/** The first rows of a long list that the device has kept, which takes longer to read. */
export async function firstRowsOnDevice({ requestPath, userKey }: ListTarget): Promise<ModuleListCacheEntry | null> {
  const entry = await loadFirstRows(requestPath, userKey);
  return entry && isUsable(entry, MODULE_LIST_CACHE_HARD_MAX_AGE_MS) ? entry : null;
}

/**
 * The rows that the device has kept. Other screens save the same list without what this one adds to the
 * request: such a copy is shown where there is none with it.
 */
export async function savedListOnDevice(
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

/** Keeps an answer of the server for the next visit; a filtered one is no list to come back to. */
export function keepList(target: ListTarget, rows: readonly Row[], isWhole: boolean): Promise<void> {
  const epoch = currentAuthSessionEpoch();
  return inTurn(async () => {
    if (!isUnfiltered(target.filters)) return;
    await afterInteractions();
    if (authSessionWasReplaced(epoch)) return;
    await saveModuleListCache(target.requestPath, rows, target.userKey, { partial: !isWhole });
  });
}

/** Changes single records of the kept lists. Their age stays: the other records are as old as before. */
export function changeKeptList(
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

/** The server refuses the list: the device must not show it either. */
export async function forgetList({ path, requestPath, userKey }: ListTarget): Promise<void> {
  await Promise.all([...new Set([path, requestPath])].map((each) => forgetModuleListCache(each, userKey)));
}
