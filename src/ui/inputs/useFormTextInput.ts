import { useState } from 'react';
import type { TextInputProps } from 'react-native';

import { useFormFieldKeyboard } from '@/ui/keyboard/useFormFieldKeyboard';

const STAYING_KEYS: readonly string[] = ['done', 'go', 'search'];

/** Keeps a form's text input above the keyboard. The return key leads to the next field. */
export function useFormTextInput({
  keyboardType,
  multiline = false,
  returnKeyType = multiline ? 'default' : 'next',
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
