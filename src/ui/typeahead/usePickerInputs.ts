import { useEffect, useRef } from 'react';
import type { TextInput } from 'react-native';

import { dismissKeyboard } from '@/platform/keyboard';
import { useFormFieldKeyboard } from '@/ui/keyboard/useFormFieldKeyboard';

/** The field of a picker, and the one that stands in for it in a modal list. */
export function usePickerInputs(isInUse: boolean, modal: boolean) {
  const { inputRef, advance } = useFormFieldKeyboard();
  const modalInputRef = useRef<TextInput>(null);
  const modalShown = useRef(false);

  useEffect(() => {
    // With its last letter deleted, a modal list goes, and takes the input in focus with it.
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
