import { isWriteInProgress, writeEndListeners } from '@/core/http/trackWrite';
import { getForegroundState, watchForegroundState } from '@/platform/appState';
import { watchNetworkReconnect } from '@/platform/connection';
import { createListeners } from '@/platform/listeners';
import { notifyOtherTabs, watchOtherTabs } from '@/platform/otherTabs';

import { mayChangeAnswer } from './whatWritesChange';

/** How long to wait for another write before reloading, so that several writes in a row cause only one reload. */
const SETTLE_MS = 400;
/** The app isn't told what colleagues write, so data older than this is reloaded when it comes back on view. */
const JUST_READ_MS = 10_000;
const WRITTEN = 'written ';

/** The addresses of writes in this tab and in others. */
const writes = createListeners<[address: string]>();
const settled = createListeners();
const asked = createListeners<[hear: () => void]>();
let settling: ReturnType<typeof setTimeout> | undefined;

function hear(address: string): void {
  writes.tell(address);
  settleLater();
}

function settleLater(): void {
  clearTimeout(settling);
  settling = setTimeout(() => (isWriteInProgress() ? settleLater() : settled.tell()), SETTLE_MS);
}

writeEndListeners.add((address) => {
  hear(address);
  notifyOtherTabs(WRITTEN + address);
});
watchOtherTabs((news) => {
  if (typeof news === 'string' && news.startsWith(WRITTEN)) hear(news.slice(WRITTEN.length));
});

/**
 * After each write, calls `tell` at once with those of the given addresses whose answers may have
 * changed.
 */
export function watchOutdatedAnswers(
  addresses: () => readonly string[],
  onOutdated: (old: readonly string[]) => void,
): () => void {
  return writes.add((write) => {
    const old = addresses().filter((read) => mayChangeAnswer(write, read));
    if (old.length > 0) onOutdated(old);
  });
}

/** Reloads everything on view when the user asks for it. False if there is nothing to reload. */
export function reloadVisibleScreens(): boolean {
  let isHeard = false;
  asked.tell(() => {
    isHeard = true;
  });
  return isHeard;
}

export interface AutoReload {
  /** Returns the function that stops the reloads. */
  start(): () => void;
  /** Call this when loading begins, because the answer will contain all writes before this moment. */
  markLoadStarted(): void;
  /** Call this when the user begins or stops to see the data. */
  setVisible(isOnView: boolean): void;
  /** Reloads now, or when the data comes back on view. */
  reloadOnView(): void;
}

/**
 * Calls `reload` when these answers are outdated, or when the device is online again: at once while they are on view,
 * otherwise when they come back on view. After several writes in a row, it waits for the last one.
 */
export function createAutoReload(addresses: () => readonly string[], reload: () => void): AutoReload {
  let isOld = false;
  let isOnView = true;
  let readAt = Date.now();

  function begin(): void {
    // If a write ends from now on, the answer will be outdated when it arrives.
    isOld = false;
    readAt = Date.now();
  }

  function readWhatIsOld(): void {
    if (!isOld || !isOnView || getForegroundState() === 'background') return;
    begin();
    reload();
  }

  function comeBack(): void {
    isOld ||= Date.now() - readAt > JUST_READ_MS;
    readWhatIsOld();
  }

  function reloadOnView(): void {
    isOld = true;
    readWhatIsOld();
  }

  return {
    start() {
      const stops = [
        watchOutdatedAnswers(addresses, () => {
          isOld = true;
        }),
        settled.add(readWhatIsOld),
        asked.add((hear) => {
          if (!isOnView) return;
          hear();
          reloadOnView();
        }),
        // Without a connection, the last load may have failed.
        watchNetworkReconnect(reloadOnView),
        watchForegroundState((state) => state === 'active' && comeBack()),
      ];
      return () => {
        for (const stop of stops) stop();
      };
    },
    markLoadStarted: begin,
    reloadOnView,
    setVisible(isShown) {
      const wasOnView = isOnView;
      isOnView = isShown;
      if (isShown && !wasOnView) comeBack();
    },
  };
}
