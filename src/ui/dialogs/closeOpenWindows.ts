import { pause } from '@/core/actions/abortableWait';
import { currentDialog } from '@/platform/dialogs';

/** The close functions of open windows. The latest comes last. */
const windows: (() => void)[] = [];

/** After a press on "Keep editing", a window is still open after this time. */
const CLOSING_MS = 1000;

/** Returns a function for when the window is gone. */
export function registerClosableWindow(close: () => void): () => void {
  windows.push(close);
  return () => void windows.splice(windows.indexOf(close), 1);
}

/**
 * Call this before a screen opens that the user hasn't opened in the app, for example from a notification. On phones,
 * open windows would cover it. Windows with a half-typed form ask first. Returns false if the user keeps one open.
 */
export async function closeOpenWindows(): Promise<boolean> {
  for (const close of windows.toReversed()) {
    close();
    if (!(await isGone(close))) return false;
  }
  return true;
}

async function isGone(close: () => void): Promise<boolean> {
  for (let end = Date.now() + CLOSING_MS; windows.includes(close); await pause(50)) {
    if (currentDialog()) end = Date.now() + CLOSING_MS;
    else if (Date.now() > end) return false;
  }
  return true;
}
