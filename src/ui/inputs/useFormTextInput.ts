import { use, useEffect, useEffectEvent, useState } from 'react';
import type { TextInputProps } from 'react-native';

import { WindowShownContext } from '@/ui/dialogs/windowOrder';
import { useFormFieldKeyboard } from '@/ui/keyboard/useFormFieldKeyboard';

const STAYING_KEYS: readonly string[] = ['done', 'go', 'search'];

/** Keeps a form's text input above the keyboard. The return key leads to the next field. */
export function useFormTextInput({
  keyboardType,
  multiline = false,
  returnKeyType = multiline ? 'default' : 'next',
  blurOnSubmit = returnKeyType === 'done',
  editable = true,
  autoFocus = false,
  onFocus,
  onBlur,
  onSubmitEditing,
}: TextInputProps) {
  const { inputRef, reveal, advance, markBlurred } = useFormFieldKeyboard(keyboardType, editable);
  const [focused, setFocused] = useState(false);
  // In browsers, an open window below takes the focus back until this one is shown.
  const isWindowShown = use(WindowShownContext);
  const focusFirst = useEffectEvent(() => autoFocus && inputRef.current?.focus());
  useEffect(() => {
    if (isWindowShown) focusFirst();
  }, [isWindowShown]);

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
