import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readModuleId } from '@/core/navigation/moduleIds';
import { readSessionNav, type SessionNav, writeSessionNav } from '@/core/startup/sessionNav';
import { type BrowserPage, getBrowserPage } from '@/platform/browserPage';
import { createListeners } from '@/platform/listeners';

import { applyCeoModuleSearch, readModuleIdFromUrl } from './moduleUrl';
import { OPEN_MODULE_EVENT } from './openModule';

/** A step in the browser's history: a main tab, and the module that was open in it. */
export type VisitedScreen = Pick<SessionNav, 'tab' | 'moduleId'>;

/** Saves where the user is, so that a reload returns there. On the web, also for the browser's back button. */
export function saveCurrentScreen(place: SessionNav): void {
  // While the user sees the catalogue, the last module stays saved for a reload.
  if (place.moduleId || readSessionNav()?.tab !== place.tab) writeSessionNav(place);
  const page = getBrowserPage();
  if (!page) return;

  const { tab, moduleId, focusId, kind, workflow } = place;
  const address = page.address();
  const path = applyCeoModuleSearch(address, moduleId ?? null, { id: focusId, kind, workflow });
  const next = new URL(address).origin + path;
  if (isNewStep(page, place)) page.pushAddress(next, { tab, moduleId });
  else page.replaceAddress(next, { tab, moduleId });
  page.announce(OPEN_MODULE_EVENT);
}

function isNewStep(page: BrowserPage, { tab, moduleId }: VisitedScreen): boolean {
  const before = readPlace(page.note());
  if (!before || (before.tab === tab && before.moduleId === moduleId)) return false;
  // Opening a record of another module has already added the step.
  return !moduleId || readModuleIdFromUrl(page.address()) !== moduleId;
}

function readPlace(note: unknown): VisitedScreen | null {
  const tab = isJsonRecord(note) ? fieldText(note.tab) : '';
  return isJsonRecord(note) && tab ? { tab, moduleId: readModuleId(note.moduleId) } : null;
}

const listeners = createListeners<[VisitedScreen]>();
let stopListening = () => {};

/**
 * Reports each place that the browser's back and forward buttons lead to. All listeners run together, so that React
 * renders only once.
 */
export function watchBrowserBackAndForward(listener: (place: VisitedScreen) => void): () => void {
  if (listeners.size === 0) stopListening = getBrowserPage()?.listen('popstate', tellListeners) ?? (() => {});
  const stop = listeners.add(listener);
  return () => {
    stop();
    if (listeners.size === 0) stopListening();
  };
}

function tellListeners(): void {
  const place = readPlace(getBrowserPage()?.note());
  if (place) listeners.tell(place);
}
