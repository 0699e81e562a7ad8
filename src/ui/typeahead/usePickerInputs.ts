import { useEffect, useRef } from 'react';
import type { TextInputInstance } from 'react-native';

import { dismissKeyboard } from '@/platform/keyboard';
import { useFormFieldKeyboard } from '@/ui/keyboard/useFormFieldKeyboard';

/** The text field of a picker, and the one that a modal list shows instead. */
export function usePickerInputs(isInUse: boolean, modal: boolean) {
  const { inputRef, advance } = useFormFieldKeyboard();
  const modalInputRef = useRef<TextInputInstance>(null);
  const modalShown = useRef(false);

  useEffect(() => {
    // Deleting the last letter closes the modal list and its focused input. The field on the page then gets the focus.
    if (isInUse && !modal && modalShown.current) inputRef.current?.focus();
    modalShown.current = modal;
  }, [isInUse, modal, inputRef]);

  return {
    inputRef,
    modalInputRef,
    advance,
    hasFocus: () => Boolean(inputRef.current?.isFocused() || modalInputRef.current?.isFocused()),
    blur() {
      dismissKeyboard();
      inputRef.current?.blur();
      modalInputRef.current?.blur();
    },
  };
}
