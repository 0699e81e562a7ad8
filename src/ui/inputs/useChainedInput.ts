import { useState } from 'react';
import type { TextInputProps } from 'react-native';

import { useFormFieldKeyboard } from '@/ui/keyboard/useFormFieldKeyboard';

const STAYING_KEYS: readonly string[] = ['done', 'go', 'search'];

/** Makes a text input one of its form's chain: it stays above the keyboard, and its return key leads to the next field. */
export function useChainedInput({
  keyboardType,
  returnKeyType = 'next',
  blurOnSubmit = returnKeyType === 'done',
  editable = true,
  onFocus,
  onBlur,
  onSubmitEditing,
}: TextInputProps) {
  const { inputRef, reveal, advance, markBlurred } = useFormFieldKeyboard(keyboardType, editable);
  const [focused, setFocused] = useState(false);

  const inputProps: TextInputProps = {
    keyboardType,
    returnKeyType,
    blurOnSubmit,
    editable,
    onFocus(event) {
      setFocused(true);
      reveal();
      onFocus?.(event);
    },
    onBlur(event) {
      setFocused(false);
      markBlurred();
      onBlur?.(event);
    },
    onSubmitEditing: onSubmitEditing ?? (STAYING_KEYS.includes(returnKeyType) ? undefined : () => advance()),
  };
  return { inputRef, inputProps, focused };
}
