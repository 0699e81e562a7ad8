import { focusFirstInvalidField } from './invalidFields';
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
/** Messages that have stopped a press. The next press sends the form. */
const readMessages = new WeakSet<DroppedTextMessage>();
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
 * Call this at the end of a press on a button. True if the form must not be sent yet, because typed text was dropped. The
 * user may have typed on without reading the message, and the form still has the earlier choice.
 */
export function shouldStopForDroppedText(isSending: boolean): boolean {
  // A press in a window has nothing to do with the form behind it.
  for (const message of [...hidden]) if (message.isInFront()) show(message);
  if (!isSending) return false;
  const messages = [...shown].filter((message) => message.isInFront());
  const isNew = messages.some((message) => !readMessages.has(message));
  for (const message of messages) {
    if (isNew) readMessages.add(message);
    else message.hide();
  }
  if (isNew) focusFirstInvalidField();
  return isNew;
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
