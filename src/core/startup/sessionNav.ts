import { parseJsonRecord } from '@/core/json/jsonRecord';
import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';
import { type BrowserPage, getBrowserPage } from '@/platform/browserPage';
import { getTabSessionStore, type TabSessionStore } from '@/platform/tabSessionStore';

import {
  addressPath,
  hasModuleLink,
  isValidLinkId,
  parseRecordDeepLink,
  type RecordDeepLink,
  stripDeepLinkParams,
} from './recordLink';

/** Where the user was last. A browser tab returns there after a reload. */
export interface SessionNav {
  readonly tab: string;
  readonly moduleId?: ModuleId;
  readonly focusId?: string;
  readonly kind?: string;
  readonly workflow?: string;
}

/** A module to open from within the app. If there is an `id`, this record is opened in it. */
export type InAppOpen = Omit<RecordDeepLink, 'id'> & { readonly id?: string };

export type StartupPhase = 'cold' | 'refresh' | 'focus';

export type StartupDecision =
  | { readonly type: 'hold' | 'share' | 'home' }
  | { readonly type: 'deep_link'; readonly link: RecordDeepLink }
  | { readonly type: 'restore'; readonly session: SessionNav };

export interface StartupInput {
  readonly phase: StartupPhase;
  readonly shareWaiting: boolean;
  readonly href?: string;
  readonly session: SessionNav | null;
}

const NAV_KEY = 'harbo.sessionNav';
const CONSUMED_KEY = 'harbo.consumedDeepLink';
const OPEN_MODULES_KEY = 'harbo.openModules';
const HOME_TABS = ['Command', 'Dashboard', 'Trips', 'Tracking'] as const;

let nav: SessionNav | null = null;
let queuedOpen: InAppOpen | null = null;
const consumedIds = new Set<string>();

export function classifyStartup({ phase, shareWaiting, href = '', session }: StartupInput): StartupDecision {
  if (phase === 'focus') return { type: 'hold' };
  if (shareWaiting) return { type: 'share' };
  const link = parseRecordDeepLink(href);
  if (link) return { type: 'deep_link', link };
  return phase === 'refresh' && session?.tab ? { type: 'restore', session } : { type: 'home' };
}

export function startupPhase(): 'cold' | 'refresh' {
  return readSessionNav() ? 'refresh' : 'cold';
}

/** The tab on which the app opens, chosen from those that the user has. */
export function homeTabName(tabs: Iterable<string>): string {
  const present = new Set(tabs);
  return HOME_TABS.find((tab) => present.has(tab)) ?? 'Modules';
}

export function readSessionNav(): SessionNav | null {
  const tab = getTabSessionStore();
  if (!tab) return nav;
  const stored = parseJsonRecord(readFrom(tab, NAV_KEY));
  return typeof stored?.tab === 'string' ? normalised({ ...stored, tab: stored.tab }) : null;
}

export function writeSessionNav(next: SessionNav | null): void {
  nav = next && normalised(next);
  writeToTab(NAV_KEY, nav && JSON.stringify(nav));
}

/** The modules that are open in this browser tab, as saved text. Null on phones, where pages are never reloaded. */
export function loadOpenModulesJson(): string | null {
  const tab = getTabSessionStore();
  return tab && readFrom(tab, OPEN_MODULES_KEY);
}

export function saveOpenModulesJson(note: string | null): void {
  writeToTab(OPEN_MODULES_KEY, note);
}

function normalised(next: SessionNav): SessionNav {
  return { ...next, moduleId: readModuleId(next.moduleId) };
}

export function markDeepLinkConsumed(recordId: string): void {
  const id = recordId.trim();
  if (!id) return;
  consumedIds.add(id);
  writeToTab(CONSUMED_KEY, id);
}

export function wasDeepLinkConsumed(recordId: string): boolean {
  const id = recordId.trim();
  if (!id) return false;
  const tab = getTabSessionStore();
  return consumedIds.has(id) || (tab !== null && readFrom(tab, CONSUMED_KEY) === id);
}

/** Tells the module workspace to open a module or a record. Only the latest request counts. */
export function queueInAppOpen(
  moduleId: ModuleId,
  { id, kind, workflow }: { readonly id?: string; readonly kind?: string; readonly workflow?: string } = {},
): void {
  queuedOpen = {
    moduleId,
    id: id?.trim() || undefined,
    kind: kind?.trim() || undefined,
    workflow: workflow?.trim() || undefined,
  };
}

export function takeQueuedInAppOpen(): InAppOpen | null {
  const taken = queuedOpen;
  queuedOpen = null;
  return taken;
}

export function takeUnconsumedDeepLink(address: string): RecordDeepLink | null {
  const link = parseRecordDeepLink(address);
  if (!link || wasDeepLinkConsumed(link.id)) return null;
  markDeepLinkConsumed(link.id);
  return link;
}

/**
 * What the module workspace has to open now: a request from within the app, otherwise the link in the page's address.
 * An opened link is removed from the address, so that a reload returns to the user's last place.
 */
export function consumeWindowDeepLink(): InAppOpen | null {
  const queued = takeQueuedInAppOpen();
  const page = getBrowserPage();
  if (!page || (queued && !queued.id)) return queued;

  if (queued?.id && isValidLinkId(queued.id) && !wasDeepLinkConsumed(queued.id)) {
    markDeepLinkConsumed(queued.id);
    cleanAddress(page);
    return queued;
  }
  const address = page.address();
  const link = takeUnconsumedDeepLink(address);
  if (link || (hasModuleLink(address) && !parseRecordDeepLink(address))) cleanAddress(page);
  return link;
}

function cleanAddress(page: BrowserPage): void {
  const cleaned = stripDeepLinkParams(page.address());
  if (cleaned === addressPath(page.address())) return;
  try {
    page.replaceAddress(cleaned);
  } catch {
    // Browsers refuse addresses such as //x, because they look like another host. The record still opens.
  }
}

/** Called at each sign-in and sign-out, so that a new session begins on its own home tab. */
export function clearStartupNavigation(): void {
  writeSessionNav(null);
  saveOpenModulesJson(null);
  queuedOpen = null;
  consumedIds.clear();
  writeToTab(CONSUMED_KEY, null);
}

function readFrom(tab: TabSessionStore, key: string): string | null {
  try {
    return tab.get(key);
  } catch {
    return null;
  }
}

function writeToTab(key: string, text: string | null): void {
  try {
    const tab = getTabSessionStore();
    if (text === null) tab?.remove(key);
    else tab?.set(key, text);
  } catch {
    // Without storage, a reload opens the home tab.
  }
}
