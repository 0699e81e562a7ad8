import { type Ref, useImperativeHandle } from 'react';
import { TextInput, type TextInputInstance, type TextInputProps } from 'react-native';

import { useFormFieldKeyboard } from './useFormFieldKeyboard';

export interface KeyboardTextInputProps extends Omit<TextInputProps, 'value' | 'defaultValue'> {
  readonly value: string | number | null | undefined;
  /** Free space to keep below the field while it has the focus, in points. */
  readonly revealReserve?: number;
  readonly ref?: Ref<TextInputInstance>;
}

/** With these return keys, the focus doesn't move to the next field. */
const ENDING_KEYS: readonly string[] = ['done', 'go', 'search', 'default'];

export function KeyboardTextInput({
  ref,
  value,
  revealReserve,
  onChangeText,
  onFocus,
  onBlur,
  onSubmitEditing,
  multiline = false,
  returnKeyType = multiline ? 'default' : 'next',
  blurOnSubmit = !multiline && returnKeyType === 'done',
  ...input
}: KeyboardTextInputProps) {
  const field = useFormFieldKeyboard(input.keyboardType, input.editable !== false && !input.readOnly);
  useImperativeHandle<TextInputInstance | null, TextInputInstance | null>(ref, () => field.inputRef.current);
  const advances = !multiline && !ENDING_KEYS.includes(returnKeyType);
  return (
    <TextInput
      {...input}
      ref={field.inputRef}
      value={shownText(value)}
      onChangeText={(text) => onChangeText?.(shownText(text))}
      multiline={multiline}
      returnKeyType={returnKeyType}
      blurOnSubmit={blurOnSubmit}
      onFocus={(event) => {
        field.reveal(revealReserve);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        field.markBlurred();
        onBlur?.(event);
      }}
      onSubmitEditing={onSubmitEditing ?? (advances ? () => field.advance() : undefined)}
    />
  );
}

/** Missing values can reach forms as the texts "undefined" and "null". */
function shownText(value: string | number | null | undefined): string {
  const text = String(value ?? '');
  return text === 'undefined' || text === 'null' ? '' : text;
}
