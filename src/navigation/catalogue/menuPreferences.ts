import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { MODULE_FAVORITES_STORAGE_KEY, MODULE_RECENT_STORAGE_KEY } from '@/navigation/roles/moduleVisibility';
import { keyValueStore } from '@/platform/keyValueStore';
import { createListeners } from '@/platform/listeners';
import { log } from '@/platform/log';

import {
  applyMenuEdit,
  EMPTY_MENU_PREFERENCES,
  type MenuEdit,
  readMenuPreferences,
  type UserMenuPreferences,
  withDefaultPins,
} from './applyMenuEdit';

const PATH = '/me/preferences';
const READ_TIMEOUT_MS = 12_000;

/** One user's menu, for one session and environment. When any of these changes, a new one is loaded. */
interface Menu {
  readonly userId: string;
  readonly pinsKey: string;
  readonly recentKey: string;
  readonly session: number;
  defaultPins: readonly string[];
  shown: UserMenuPreferences;
  /** The lists as loaded from the device, without the changes in `waiting`. */
  stored: UserMenuPreferences;
  reading: Promise<void> | null;
  /** The request for the server's lists, while it is running. */
  asking: Promise<void> | null;
  waiting: readonly MenuEdit[];
  /** The lists on the server; null until it has answered. */
  saved: UserMenuPreferences | null;
  sending: boolean;
}

let current = newMenu('');
const listeners = createListeners();

function storageKey(base: string, userId: string): string {
  return scopedStorageKey(`${base}.${userId.trim() || 'signed-in'}`);
}

function newMenu(userId: string): Menu {
  return {
    userId,
    pinsKey: storageKey(MODULE_FAVORITES_STORAGE_KEY, userId),
    recentKey: storageKey(MODULE_RECENT_STORAGE_KEY, userId),
    session: currentAuthSessionEpoch(),
    defaultPins: [],
    shown: EMPTY_MENU_PREFERENCES,
    stored: EMPTY_MENU_PREFERENCES,
    reading: null,
    asking: null,
    waiting: [],
    saved: null,
    sending: false,
  };
}

function isCurrent(menu: Menu, userId = menu.userId): boolean {
  const sameKeys = menu.pinsKey === storageKey(MODULE_FAVORITES_STORAGE_KEY, userId);
  return menu === current && sameKeys && !authSessionWasReplaced(menu.session);
}

function menuOf(userId: string): Menu {
  if (!isCurrent(current, userId)) {
    current = newMenu(userId);
    listeners.tell();
  }
  return current;
}

function show(menu: Menu, lists: UserMenuPreferences): void {
  menu.shown = lists;
  if (menu === current) listeners.tell();
}

/** Empty while the menu of another user is in memory. */
export function getUserMenuPreferences(userId: string): UserMenuPreferences {
  return isCurrent(current, userId) ? current.shown : EMPTY_MENU_PREFERENCES;
}

export const subscribeUserMenuPreferences = listeners.add;

/**
 * Loads the menu from the device, then from the server. The default pins are saved as the user's own only if the server
 * has none. Never throws: if loading fails, the menu stays as it was.
 */
export async function loadUserMenuPreferences(
  token: string | null,
  userId: string,
  defaultPins: readonly string[] = [],
): Promise<void> {
  const menu = menuOf(userId);
  if (defaultPins.length > 0) menu.defaultPins = defaultPins;
  if (!(await readDevice(menu)) || !token) return;
  if (menu.saved && menu.saved !== menu.shown) return send(menu, token);
  // At the start, several parts of the screen load the menu at the same time.
  menu.asking ??= loadFromServer(menu, token).finally(() => {
    menu.asking = null;
  });
  await menu.asking;
}

async function loadFromServer(menu: Menu, token: string): Promise<void> {
  const asked = menu.shown;
  try {
    const answer = await fetchAuthedResource(PATH, token, { timeoutMs: READ_TIMEOUT_MS });
    // Ignore an answer that is older than the user's latest change.
    if (isCurrent(menu) && (!menu.saved || menu.shown === asked)) await take(menu, readMenuPreferences(answer), token);
  } catch (error) {
    log.warn("Couldn't load the menu from the server", error);
  }
}

async function take(menu: Menu, server: UserMenuPreferences, token: string): Promise<void> {
  const before = menu.saved ?? menu.stored;
  const known: UserMenuPreferences = {
    pinnedModuleIds: server.pinnedModuleIds.length > 0 ? server.pinnedModuleIds : before.pinnedModuleIds,
    recentModuleIds: server.recentModuleIds.length > 0 ? server.recentModuleIds : before.recentModuleIds,
  };
  const edited = edit(menu, withDefaultPins(known, menu.defaultPins));
  menu.saved = known;
  menu.waiting = [];
  show(menu, edited);
  await store(menu);
  await send(menu, token);
}

function edit(menu: Menu, lists: UserMenuPreferences): UserMenuPreferences {
  return menu.waiting.reduce((edited, next) => applyMenuEdit(edited, next, menu.defaultPins), lists);
}

/** Shows a change at once and saves it on the device. It is sent to the server once the server's lists are loaded. */
export async function saveUserMenuPreferences(token: string | null, userId: string, change: MenuEdit): Promise<void> {
  const menu = menuOf(userId);
  if (!menu.saved) menu.waiting = [...menu.waiting, change];
  show(menu, applyMenuEdit(menu.shown, change, menu.defaultPins));
  if (await readDevice(menu)) await store(menu);
  if (menu.saved && token) await send(menu, token);
}

/** Sends the latest lists. Repeats this if the user changes them while they are being sent. */
async function send(menu: Menu, token: string): Promise<void> {
  if (menu.sending) return;
  menu.sending = true;
  try {
    while (isCurrent(menu) && menu.saved !== menu.shown) {
      const lists = menu.shown;
      await mutateAuthedResource('PUT', PATH, token, lists);
      menu.saved = lists;
    }
  } catch (error) {
    log.warn("Couldn't save the menu on the server. The next change or load retries.", error);
  } finally {
    menu.sending = false;
  }
}

/** False if loading from the device failed. Then the lists there must not be overwritten. */
async function readDevice(menu: Menu): Promise<boolean> {
  menu.reading ??= readStoredLists(menu);
  try {
    await menu.reading;
    return true;
  } catch (error) {
    menu.reading = null;
    log.warn("Couldn't load the menu from the device", error);
    return false;
  }
}

async function readStoredLists(menu: Menu): Promise<void> {
  const [pinnedModuleIds, recentModuleIds] = await Promise.all([
    storedList(menu.pinsKey, MODULE_FAVORITES_STORAGE_KEY),
    storedList(menu.recentKey, MODULE_RECENT_STORAGE_KEY),
  ]);
  menu.stored = readMenuPreferences({ pinnedModuleIds, recentModuleIds });
  show(menu, edit(menu, menu.stored));
}

async function storedList(key: string, olderKey: string): Promise<unknown> {
  const text = (await keyValueStore.get(key)) || (await takeOlderList(key, olderKey));
  try {
    return JSON.parse(text || '[]');
  } catch {
    return [];
  }
}

/** Older versions saved one menu for the whole device. The first user who loads a menu gets it, and nobody else. */
async function takeOlderList(key: string, olderKey: string): Promise<string | null> {
  if (scopedStorageKey(olderKey) !== olderKey) return null;
  const text = await keyValueStore.get(olderKey);
  if (!text) return null;
  await keyValueStore.set(key, text);
  await keyValueStore.remove(olderKey);
  return text;
}

async function store({ pinsKey, recentKey, shown }: Menu): Promise<void> {
  try {
    await Promise.all([
      keyValueStore.set(pinsKey, JSON.stringify(shown.pinnedModuleIds)),
      keyValueStore.set(recentKey, JSON.stringify(shown.recentModuleIds)),
    ]);
  } catch (error) {
    log.warn("Couldn't save the menu on the device", error);
  }
}
