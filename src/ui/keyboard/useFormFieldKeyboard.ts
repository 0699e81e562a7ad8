import { type RefObject, useEffect, useRef, useState } from 'react';
import type { KeyboardTypeOptions, TextInput } from 'react-native';

import { dismissKeyboard, hasOwnKeyboard } from '@/platform/keyboard';

import { focusFieldBelow, nextFormFieldId, registerFormField } from './fieldRegistry';
import { FORM_FIELD_RESERVE, NUMERIC_FIELD_RESERVE } from './geometry';
import { subscribeKeyboardOverlap } from './overlapStore';
import { forgetPress } from './refusals';
import { ensureFieldVisible } from './reveal';
import { windowFrame } from './windowFrame';

/** There is no bar to draw above the keyboard: over number pads, iOS gets one with the return key from the toolkit. */
export interface FieldKeyboardBinding {
  readonly inputRef: RefObject<TextInput | null>;
  /** For the moment when the input takes the focus; the reserve is the free space wanted below it. */
  reveal(reserve?: number): void;
  markBlurred(): void;
  /**
   * For the return key: on to the field below. After the last one the keyboard goes away; on a desk the form is sent,
   * unless the key has done something else already, and the focus stays.
   */
  advance(maySend?: boolean): Promise<void>;
}

const NUMERIC_KEYBOARDS: readonly (KeyboardTypeOptions | undefined)[] = [
  'number-pad',
  'decimal-pad',
  'numeric',
  'phone-pad',
];

/** Makes a text input a field of the form kit. A field that can't be edited is passed over by the return key. */
export function useFormFieldKeyboard(keyboardType?: KeyboardTypeOptions, editable = true): FieldKeyboardBinding {
  const inputRef = useRef<TextInput>(null);
  const [id] = useState(nextFormFieldId);
  /** The space wanted below the input while it has the focus. */
  const reserveInFocus = useRef<number>(null);

  useEffect(() => {
    if (!editable) return;
    return registerFormField({
      id,
      focus: () => inputRef.current?.focus(),
      measureY: async () => (await windowFrame(inputRef.current))?.y ?? null,
      element: () => inputRef.current,
    });
  }, [id, editable]);

  useEffect(
    () =>
      subscribeKeyboardOverlap(() => {
        if (reserveInFocus.current !== null) ensureFieldVisible(inputRef.current, reserveInFocus.current);
      }),
    [],
  );

  return {
    inputRef,
    reveal(reserve = 0) {
      forgetPress();
      const usual = NUMERIC_KEYBOARDS.includes(keyboardType) ? NUMERIC_FIELD_RESERVE : FORM_FIELD_RESERVE;
      reserveInFocus.current = reserve > 0 ? reserve : usual;
      ensureFieldVisible(inputRef.current, reserveInFocus.current, 'focus');
    },
    markBlurred() {
      reserveInFocus.current = null;
    },
    async advance(maySend) {
      if (!(await focusFieldBelow(id, maySend)) && !hasOwnKeyboard()) dismissKeyboard();
    },
  };
}
