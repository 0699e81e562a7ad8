import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { readSessionNav, type SessionNav, writeSessionNav } from '@/core/startup/sessionNav';
import { type BrowserPage, browserPage } from '@/platform/browserPage';
import { createListeners } from '@/platform/listeners';

import { applyCeoModuleSearch, moduleInAddress } from './moduleAddress';
import { OPEN_MODULE_EVENT } from './openModule';

/** A step of the browser's history: a main tab, and the module that it showed. */
export type VisitedPlace = Pick<SessionNav, 'tab' | 'moduleId'>;

/** Notes where the user is now: for a reload, and on the web as a step to which the back button returns. */
export function enterPlace(place: SessionNav): void {
  // The list of modules leaves the last one open for a reload.
  if (place.moduleId || readSessionNav()?.tab !== place.tab) writeSessionNav(place);
  const page = browserPage();
  if (!page) return;

  const { tab, moduleId, focusId, kind, workflow } = place;
  const address = page.address();
  const path = applyCeoModuleSearch(address, moduleId ?? null, { id: focusId, kind, workflow });
  const next = new URL(address).origin + path;
  if (isNewStep(page, place)) page.pushAddress(next, { tab, moduleId });
  else page.replaceAddress(next, { tab, moduleId });
  page.announce(OPEN_MODULE_EVENT);
}

function isNewStep(page: BrowserPage, { tab, moduleId }: VisitedPlace): boolean {
  const before = readPlace(page.note());
  if (!before || (before.tab === tab && before.moduleId === moduleId)) return false;
  // Opening a record of another module has made the step already.
  return !moduleId || moduleInAddress(page.address()) !== moduleId;
}

function readPlace(note: unknown): VisitedPlace | null {
  const tab = isJsonRecord(note) ? fieldText(note.tab) : '';
  return isJsonRecord(note) && tab ? { tab, moduleId: fieldText(note.moduleId) || undefined } : null;
}

const listeners = createListeners<[VisitedPlace]>();
let stopListening = () => {};

/**
 * Hears of each place to which the browser's buttons lead. All listeners are told in one go: what they change is
 * drawn together.
 */
export function subscribeRevisits(listener: (place: VisitedPlace) => void): () => void {
  if (listeners.size === 0) stopListening = browserPage()?.listen('popstate', tellListeners) ?? (() => {});
  const stop = listeners.add(listener);
  return () => {
    stop();
    if (listeners.size === 0) stopListening();
  };
}

function tellListeners(): void {
  const place = readPlace(browserPage()?.note());
  if (place) listeners.tell(place);
}
