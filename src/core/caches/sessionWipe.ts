import { getApiEnvironment, storageKeyBelongsToCurrentEnvironment } from '@/core/environment/apiEnvironment';
import { CACHED_USER_KEY } from '@/core/session/cachedUser';
import { keyValueStore } from '@/platform/keyValueStore';
import { longTextStore } from '@/platform/longTextStore';

import { clearModuleListMemory } from './listCaches';
import {
  DASHBOARD_LISTS_KEY,
  DASHBOARD_SNAPSHOT_KEY,
  OWNERS_SNAPSHOT_KEY,
  REPORT_ROWS_PREFIX,
  TRIPS_SNAPSHOT_KEY,
} from './snapshotKeys';

const LIST_PREFIX = 'qim_list_cache:';
const SNAPSHOTS = [DASHBOARD_SNAPSHOT_KEY, DASHBOARD_LISTS_KEY, OWNERS_SNAPSHOT_KEY, TRIPS_SNAPSHOT_KEY];
/** Stored data that is deleted when its session ends. Drafts and pending submissions stay. */
const NAMES: ReadonlySet<string> = new Set([
  ...SNAPSHOTS,
  CACHED_USER_KEY,
  'qim_modules_show_all',
  'qim_module_favorites',
  'qim_module_recent',
  'qim_trucks_active_tab_v1',
  'qim_trucks_open_tabs_v1',
  '@qim_assistant_voice_vocab_v1',
]);
/** `LIST_PREFIX` has no version number, so that the lists of earlier app versions are deleted too. */
const PREFIXES = [
  REPORT_ROWS_PREFIX,
  LIST_PREFIX,
  'assistant-list-cache:',
  'qim_assistant_answer:',
  'zozorede.',
  '@ceo_harbo_',
];

function holdsSessionData(key: string): boolean {
  const name = key.replace(/\.review$/, '');
  return NAMES.has(name) || PREFIXES.some((prefix) => name.startsWith(prefix));
}

/** Deletes what the screens have saved in the current environment. Never throws. */
export async function clearSessionDataCaches(): Promise<void> {
  clearModuleListMemory();
  const environment = getApiEnvironment();
  for (const store of [keyValueStore, longTextStore]) {
    try {
      const keys = await store.keys();
      // The user may have switched to the other environment while the device listed its keys.
      const isStillCurrent = getApiEnvironment() === environment;
      await store.removeMany(
        keys.filter((key) => storageKeyBelongsToCurrentEnvironment(key) === isStillCurrent && holdsSessionData(key)),
      );
    } catch {
      // The next sign-in tries again.
    }
  }
}

/**
 * Deletes the lists that earlier app versions saved in a phone's small store. Nothing loads them any more, and drafts
 * need the space. Never throws.
 */
export async function deleteObsoleteListCaches(): Promise<void> {
  // In a browser both are the same store, which holds the current lists.
  if (Object.is(keyValueStore, longTextStore)) return;
  const starts = [LIST_PREFIX, REPORT_ROWS_PREFIX, ...SNAPSHOTS];
  try {
    const keys = await keyValueStore.keys();
    const lists = keys.filter((key) => starts.some((start) => key.startsWith(start)));
    if (lists.length > 0) await keyValueStore.removeMany(lists);
  } catch {
    // The next start tries again.
  }
}
