import { currentDialog } from '@/platform/dialogs';
import { createListeners } from '@/platform/listeners';

import { forgetPress } from './refusals';

/** After a press has taken the focus from a field, the click follows within this time. */
const CLICK_MS = 500;
/** A press that is held down on a button ends within this time. */
const SLOW_PRESS_MS = 2000;

const hidden = createListeners();
const shown = createListeners();
let timer: ReturnType<typeof setTimeout>;

/**
 * For a picker that has dropped typed text and wants to say so. `show` is called after the press that took the focus
 * away, because the message moves the buttons. `hide` is called when a later press sends the form. Returns a function
 * that cancels both.
 */
export function scheduleDroppedTextMessage(show: () => void, hide: () => void): () => void {
  let stop = hidden.add(() => {
    stop();
    stop = shown.add(hide);
    show();
  });
  showWithin(CLICK_MS);
  return () => stop();
}

/** Messages about dropped text wait for the end of a press on a button. */
export function waitForPressEnd(): void {
  if (hidden.size > 0) showWithin(SLOW_PRESS_MS);
}

/**
 * Call this at the end of a press on a button. True if the form must not be sent yet, because the user didn't know that
 * typed text was dropped.
 */
export function isStoppedByDroppedText(isSending: boolean): boolean {
  // A press in a dialog has nothing to do with the form behind it.
  if (currentDialog()) return false;
  const isNews = hidden.size > 0;
  if (isNews) hidden.tell();
  else if (isSending) shown.tell();
  return isNews && isSending;
}

function showWithin(ms: number): void {
  clearTimeout(timer);
  timer = setTimeout(() => {
    // The user may be typing in the next field by now.
    if (hidden.size > 0) forgetPress();
    hidden.tell();
  }, ms);
}
