import { deviceInfo } from '@/platform/deviceInfo';

interface Typed {
  readonly target: HTMLInputElement;
  readonly nativeEvent: { readonly inputType?: string };
}

/**
 * For a field whose commas move while it is typed. In browsers the caret would go to the end with every such
 * move, and the next digit would make another amount.
 */
export function keepCaretProps(): object {
  return deviceInfo().os === 'web' ? { onChange: keepCaret } : {};
}

function keepCaret({ target: field, nativeEvent }: Typed): void {
  const behind = field.value.slice(field.selectionEnd ?? field.value.length);
  // By then the form has put its own text into the field.
  queueMicrotask(() => {
    if (!behind || !field.value.endsWith(behind)) return;
    const at = field.value.length - behind.length;
    const isPastComma = field.value[at - 1] === ',' && nativeEvent.inputType !== 'deleteContentForward';
    // In front of the comma, the next Backspace reaches a digit.
    const caret = isPastComma ? at - 1 : at;
    field.setSelectionRange(caret, caret);
  });
}
