import { isWriting, writesOver } from '@/core/http/writesOver';
import { foregroundState, onForegroundChange } from '@/platform/appState';
import { createListeners } from '@/platform/listeners';
import { onOtherTabs, tellOtherTabs } from '@/platform/otherTabs';

import { makesOld } from './whatWritesChange';

/** The end of the last write is waited for so long: of several in a row, only the last one makes anybody read. */
const SETTLE_MS = 400;
/** Colleagues write too, and nobody tells of it: what was read longer ago is read again when it comes back on view. */
const JUST_READ_MS = 10_000;
const WRITTEN = 'written ';

/** The writes of this tab and of the others. */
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
  settling = setTimeout(() => (isWriting() ? settleLater() : settled.tell()), SETTLE_MS);
}

writesOver.add((address) => {
  hear(address);
  tellOtherTabs(WRITTEN + address);
});
onOtherTabs((news) => {
  if (typeof news === 'string' && news.startsWith(WRITTEN)) hear(news.slice(WRITTEN.length));
});

/** Tells at once, after each write, which of these addresses the server may answer otherwise since. */
export function onReadsOld(addresses: () => readonly string[], tell: (old: readonly string[]) => void): () => void {
  return writes.add((write) => {
    const old = addresses().filter((read) => makesOld(write, read));
    if (old.length > 0) tell(old);
  });
}

/** For a user who asks for the newest of all that is on view. False when nothing there is followed. */
export function readAllOnView(): boolean {
  let isHeard = false;
  asked.tell(() => {
    isHeard = true;
  });
  return isHeard;
}

export interface FollowedReads {
  /** Gives back how to end it. */
  start(): () => void;
  /** They are being read from now on: the answer holds all that was written before. */
  begin(): void;
  /** Whether the user sees what was read. */
  show(isOnView: boolean): void;
}

/**
 * Has these addresses read again when their answers have grown old: after the last of several writes while they are on
 * view, else when they come back.
 */
export function createFollowedReads(addresses: () => readonly string[], readAgain: () => void): FollowedReads {
  let isOld = false;
  let isOnView = true;
  let readAt = Date.now();

  function begin(): void {
    // A write that ends from now on makes the answer old before it is here.
    isOld = false;
    readAt = Date.now();
  }

  function readWhatIsOld(): void {
    if (!isOld || !isOnView || foregroundState() === 'background') return;
    begin();
    readAgain();
  }

  function comeBack(): void {
    isOld ||= Date.now() - readAt > JUST_READ_MS;
    readWhatIsOld();
  }

  return {
    start() {
      const stops = [
        onReadsOld(addresses, () => {
          isOld = true;
        }),
        settled.add(readWhatIsOld),
        asked.add((hear) => {
          if (!isOnView) return;
          hear();
          isOld = true;
          readWhatIsOld();
        }),
        onForegroundChange((state) => state === 'active' && comeBack()),
      ];
      return () => {
        for (const stop of stops) stop();
      };
    },
    begin,
    show(isShown) {
      const wasOnView = isOnView;
      isOnView = isShown;
      if (isShown && !wasOnView) comeBack();
    },
  };
}
