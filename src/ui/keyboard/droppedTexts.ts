import { currentDialog } from '@/platform/dialogs';
import { createListeners } from '@/platform/listeners';

import { forgetPress } from './refusals';

/** The click comes this soon after a press has moved the focus. A dialog that opens meanwhile takes no press earlier. */
const CLICK_MS = 500;
/** For a slow press on a button. */
const SLOW_PRESS_MS = 2000;

const hidden = createListeners();
const shown = createListeners();
let timer: ReturnType<typeof setTimeout>;

/**
 * For a picker that has dropped typed text. If a press on a button took the focus away, `show` waits for its end,
 * because the message moves the button. `hide` is called when a later press sends the form all the same.
 * Returns a function that cancels both.
 */
export function followDroppedText(show: () => void, hide: () => void): () => void {
  let stop = hidden.add(() => {
    stop();
    stop = shown.add(hide);
    show();
  });
  showWithin(CLICK_MS);
  return () => stop();
}

/** A finger is on a button: messages wait for the end of the press. */
export function waitForPressEnd(): void {
  if (hidden.size > 0) showWithin(SLOW_PRESS_MS);
}

/**
 * For the end of a press on a button. True if the press must not send the form, because its user didn't know yet that
 * typed text was dropped.
 */
export function isStoppedByDroppedText(isSending: boolean): boolean {
  // The answer to a dialog isn't about the form behind it.
  if (currentDialog()) return false;
  const isNews = hidden.size > 0;
  if (isNews) hidden.tell();
  else if (isSending) shown.tell();
  return isNews && isSending;
}

function showWithin(ms: number): void {
  clearTimeout(timer);
  timer = setTimeout(() => {
    // The user may be in the next field by now, and stays there.
    if (hidden.size > 0) forgetPress();
    hidden.tell();
  }, ms);
}
