import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { KeyboardTypeOptions, TextInputInstance } from 'react-native';

import { dismissKeyboard, hasPhysicalKeyboard } from '@/platform/keyboard';
import { useIsInFrontCheck } from '@/ui/dialogs/windowOrder';

import { focusFieldBelow, nextFormFieldId, registerFormField } from './fieldRegistry';
import { FORM_FIELD_RESERVE, NUMERIC_FIELD_RESERVE } from './geometry';
import { measureWindowFrame } from './measureWindowFrame';
import { keyboardOverlap, subscribeKeyboardOverlap } from './overlapStore';
import { cancelErrorFocus } from './registerFieldError';
import { ensureFieldVisible } from './reveal';
import { subscribeScrollViewSize } from './scrollHosts';

/** Nothing is drawn above the keyboard. On iPhones, React Native adds a return key to number pads. */
export interface FieldKeyboardBinding {
  readonly inputRef: RefObject<TextInputInstance | null>;
  /** Call this when the input gets the focus. `reserve` is the free space wanted below the input. */
  reveal(reserve?: number): void;
  markBlurred(): void;
  /**
   * The return key leads to the next field. After the last one, phones close the keyboard. On a computer, the form is
   * sent unless `maySend` is false.
   */
  advance(maySend?: boolean): Promise<void>;
}

const NUMERIC_KEYBOARDS: readonly (KeyboardTypeOptions | undefined)[] = [
  'number-pad',
  'decimal-pad',
  'numeric',
  'phone-pad',
];

/** Makes a text input part of its form. The return key skips fields that can't be edited. */
export function useFormFieldKeyboard(keyboardType?: KeyboardTypeOptions, editable = true): FieldKeyboardBinding {
  const inputRef = useRef<TextInputInstance>(null);
  const [id] = useState(nextFormFieldId);
  /** Null while the input doesn't have the focus. */
  const reserveInFocus = useRef<number>(null);

  const isInFront = useEffectEvent(useIsInFrontCheck());
  useEffect(() => {
    if (!editable) return;
    return registerFormField({
      id,
      focus: () => inputRef.current?.focus(),
      async measureY() {
        // On the page behind a window, fields can't get the focus.
        const frame = isInFront() ? await measureWindowFrame(inputRef.current) : null;
        return frame?.y ?? null;
      },
      element: () => inputRef.current,
    });
  }, [id, editable]);

  useEffect(() => {
    const keepVisible = () => {
      if (reserveInFocus.current !== null) ensureFieldVisible(inputRef.current, reserveInFocus.current);
    };
    const ignoreKeyboard = subscribeKeyboardOverlap(keepVisible);
    // On a desk, the user may have scrolled away from the field with the mouse wheel.
    const ignoreSize = subscribeScrollViewSize(() => keyboardOverlap() > 0 && keepVisible());
    return () => {
      ignoreKeyboard();
      ignoreSize();
    };
  }, []);

  return {
    inputRef,
    reveal(reserve = 0) {
      cancelErrorFocus();
      const usual = NUMERIC_KEYBOARDS.includes(keyboardType) ? NUMERIC_FIELD_RESERVE : FORM_FIELD_RESERVE;
      reserveInFocus.current = reserve > 0 ? reserve : usual;
      ensureFieldVisible(inputRef.current, reserveInFocus.current, 'focus');
    },
    markBlurred() {
      reserveInFocus.current = null;
    },
    async advance(maySend) {
      if (!(await focusFieldBelow(id, maySend)) && !hasPhysicalKeyboard()) dismissKeyboard();
    },
  };
}
