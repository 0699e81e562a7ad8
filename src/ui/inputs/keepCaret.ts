import { getDeviceInfo } from '@/platform/deviceInfo';

interface Typed {
  readonly target: HTMLInputElement;
  readonly nativeEvent: { readonly inputType?: string };
}

interface PressedKey {
  readonly key: string;
  readonly ctrlKey: boolean;
  readonly metaKey: boolean;
  preventDefault(): void;
}

/**
 * For a field that adds commas while the user types. Browsers would move the caret to the end each time, and the next
 * digit would be in the wrong place.
 */
export function keepCaretProps(): object {
  return getDeviceInfo().os === 'web' ? { onChange: keepCaret, onKeyPress: refuseUndo } : {};
}

/** Browsers don't know the added commas. Undoing twice would turn 2,500 into 25,002,500. */
function refuseUndo(press: PressedKey): void {
  if ((press.ctrlKey || press.metaKey) && press.key.toLowerCase() === 'z') press.preventDefault();
}

function keepCaret({ target: field, nativeEvent }: Typed): void {
  const behind = field.value.slice(field.selectionEnd ?? field.value.length);
  // Wait until the form has put the formatted text into the field.
  queueMicrotask(() => {
    if (!behind || !field.value.endsWith(behind)) return;
    const at = field.value.length - behind.length;
    const isPastComma = field.value[at - 1] === ',' && nativeEvent.inputType !== 'deleteContentForward';
    // Put the caret before a comma, so that the next Backspace deletes a digit.
    const caret = isPastComma ? at - 1 : at;
    field.setSelectionRange(caret, caret);
  });
}
