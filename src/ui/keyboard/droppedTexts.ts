import { cancelErrorFocus } from './registerFieldError';

/** After a press has taken the focus from a field, the click follows within this time. */
const CLICK_MS = 500;
/** A press that is held down on a button ends within this time. */
const SLOW_PRESS_MS = 2000;

/** What a picker says after it has dropped typed text. */
interface DroppedTextMessage {
  /** False while a window or another panel covers the picker. */
  isInFront(): boolean;
  /** Called after the press that took the focus away, because the message moves the buttons. */
  show(): void;
  /** Called when a later press sends the form. */
  hide(): void;
}

const hidden = new Set<DroppedTextMessage>();
const shown = new Set<DroppedTextMessage>();
let timer: ReturnType<typeof setTimeout>;

/** Returns a function that cancels the message. */
export function scheduleDroppedTextMessage(message: DroppedTextMessage): () => void {
  hidden.add(message);
  showWithin(CLICK_MS);
  return () => {
    hidden.delete(message);
    shown.delete(message);
  };
}

/** Messages about dropped text wait for the end of a press on a button. */
export function delayDroppedTextMessages(): void {
  if (hidden.size > 0) showWithin(SLOW_PRESS_MS);
}

/**
 * Call this at the end of a press on a button. True if the form must not be sent yet, because the user didn't know that
 * typed text was dropped.
 */
export function shouldStopForDroppedText(isSending: boolean): boolean {
  // A press in a window has nothing to do with the form behind it.
  const news = [...hidden].filter((message) => message.isInFront());
  news.forEach(show);
  if (!isSending) return false;
  if (news.length > 0) return true;
  for (const message of [...shown]) if (message.isInFront()) message.hide();
  return false;
}

function show(message: DroppedTextMessage): void {
  hidden.delete(message);
  shown.add(message);
  message.show();
}

function showWithin(ms: number): void {
  clearTimeout(timer);
  timer = setTimeout(() => {
    // The user may be typing in the next field by now.
    if (hidden.size > 0) cancelErrorFocus();
    [...hidden].forEach(show);
  }, ms);
}
