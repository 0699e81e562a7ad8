import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { MODULE_FAVORITES_STORAGE_KEY, MODULE_RECENT_STORAGE_KEY } from '@/navigation/roles/moduleVisibility';
import { keyValueStore } from '@/platform/keyValueStore';
import { createListeners } from '@/platform/listeners';
import { log } from '@/platform/log';

import {
  EMPTY_MENU,
  editMenu,
  type MenuEdit,
  readMenuLists,
  type UserMenuPreferences,
  withDefaultPins,
} from './menuLists';

const PATH = '/me/preferences';
const READ_TIMEOUT_MS = 12_000;

/** The menu of one user in one session and environment. Another user's starts anew from the device. */
interface Menu {
  readonly userId: string;
  readonly pinsKey: string;
  readonly recentKey: string;
  readonly session: number;
  defaultPins: readonly string[];
  shown: UserMenuPreferences;
  /** What the device held, without the changes that wait for the server's first answer. */
  stored: UserMenuPreferences;
  reading: Promise<void> | null;
  waiting: readonly MenuEdit[];
  /** What the server holds; null until it has answered. */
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
    shown: EMPTY_MENU,
    stored: EMPTY_MENU,
    reading: null,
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

/** The menu as it is known now: empty while another user's is in memory. */
export function getUserMenuPreferences(userId: string): UserMenuPreferences {
  return isCurrent(current, userId) ? current.shown : EMPTY_MENU;
}

export const subscribeUserMenuPreferences = listeners.add;

/**
 * Brings the menu from the device and then from the server. The default pins become the user's own
 * only when the server has answered that there are none. Never fails: what is known stays.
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

  const asked = menu.shown;
  try {
    const answer = await fetchAuthedResource(PATH, token, { timeoutMs: READ_TIMEOUT_MS });
    // An answer that is older than a change knows nothing of it.
    if (isCurrent(menu) && (!menu.saved || menu.shown === asked)) await take(menu, readMenuLists(answer), token);
  } catch (error) {
    log.warn('The menu could not be read from the server', error);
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
  return menu.waiting.reduce((edited, next) => editMenu(edited, next, menu.defaultPins), lists);
}

/** Shows a change at once, keeps it on the device and sends it as soon as the server's own lists are known. */
export async function saveUserMenuPreferences(token: string | null, userId: string, change: MenuEdit): Promise<void> {
  const menu = menuOf(userId);
  if (!menu.saved) menu.waiting = [...menu.waiting, change];
  show(menu, editMenu(menu.shown, change, menu.defaultPins));
  if (await readDevice(menu)) await store(menu);
  if (menu.saved && token) await send(menu, token);
}

/** The server gets the newest lists; changes made while some are under way follow them. */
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
    log.warn('The menu could not be saved on the server: the next change or load sends it again', error);
  } finally {
    menu.sending = false;
  }
}

/** False when the device could not be read: its lists must then not be written over. */
async function readDevice(menu: Menu): Promise<boolean> {
  menu.reading ??= readStoredLists(menu);
  try {
    await menu.reading;
    return true;
  } catch (error) {
    menu.reading = null;
    log.warn('The menu could not be read from the device', error);
    return false;
  }
}

async function readStoredLists(menu: Menu): Promise<void> {
  const [pinnedModuleIds, recentModuleIds] = await Promise.all([
    storedList(menu.pinsKey, MODULE_FAVORITES_STORAGE_KEY),
    storedList(menu.recentKey, MODULE_RECENT_STORAGE_KEY),
  ]);
  menu.stored = readMenuLists({ pinnedModuleIds, recentModuleIds });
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

/** Lists from the time before users had their own go to the first user who looks for them, and to nobody else. */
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
    log.warn('The menu could not be kept on the device', error);
  }
}
