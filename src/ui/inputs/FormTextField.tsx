import { type ReactNode, useId, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';

import { markWrongNumber, type NumberKind, numberErrorMessage, removeWrongNumberMark } from '@/core/money/amountTyping';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildInputLabels } from './buildInputLabels';
import { FieldError, invalidFieldProps } from './FieldError';
import { buildFieldStyles } from './fieldStyles';
import { keepCaretProps } from './keepCaret';
import { useFormTextInput } from './useFormTextInput';

export interface FormTextFieldProps extends TextInputProps {
  /** Without a label, the placeholder becomes the caption, unless it is an example. */
  readonly label?: string;
  readonly containerStyle?: StyleProp<ViewStyle>;
  readonly labelStyle?: StyleProp<TextStyle>;
  readonly inputStyle?: StyleProp<TextStyle>;
  /** What is wrong with the text. Shown below the field and read out with it. */
  readonly error?: string | null;
  /** For a number, which the caller formats while it is typed. The field shows an error if the text isn't a number. */
  readonly number?: NumberKind;
  /** Shown beside the input, such as a button. */
  readonly children?: ReactNode;
}

export function FormTextField({
  label,
  placeholder,
  containerStyle,
  labelStyle,
  inputStyle,
  style,
  error,
  number,
  children,
  value,
  onChangeText,
  ...input
}: FormTextFieldProps) {
  const styles = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const words = buildInputLabels(label, placeholder);
  const errorId = useId();
  const { inputRef, inputProps, focused } = useFormTextInput(
    number ? { keyboardType: 'decimal-pad', ...input } : input,
  );
  // While the user types, an incomplete number isn't an error yet.
  const refusal = number && (!focused || error) ? numberErrorMessage(value ?? '', number) : null;
  const complaint = refusal ?? error;
  // The form drops a comma at the end. The field keeps it while the user types, because it tells decimals from thousands.
  const [withComma, setWithComma] = useState('');
  if (withComma && !focused) setWithComma('');
  const shown = number ? removeWrongNumberMark(value ?? '') : value;
  const onNumber = (typed: string, kind: NumberKind) => {
    // After "2500,5" was refused, the comma also stays if only the 5 is deleted.
    const isTypedComma = typed === `${shown},` || shown !== value;
    setWithComma(isTypedComma ? typed : '');
    onChangeText?.(markWrongNumber(typed, kind, value ?? ''));
  };
  return (
    <View style={[styles.field, containerStyle]}>
      {words.caption ? <Text style={[styles.caption, labelStyle]}>{words.caption}</Text> : null}
      <View style={layout.row}>
        <TextInput
          placeholderTextColor={palette.muted}
          accessibilityLabel={words.spoken}
          {...(number && keepCaretProps())}
          {...input}
          {...inputProps}
          {...invalidFieldProps(errorId, complaint)}
          ref={inputRef}
          value={withComma === `${shown},` ? withComma : shown}
          onChangeText={number ? (text) => onNumber(text, number) : onChangeText}
          placeholder={words.placeholder}
          style={[
            styles.box,
            styles.text,
            layout.input,
            complaint && styles.refused,
            focused && styles.focused,
            input.editable === false && styles.disabled,
            style,
            inputStyle,
          ]}
        />
        {children}
      </View>
      <FieldError id={errorId} message={complaint} />
    </View>
  );
}

const layout = StyleSheet.create({
  row: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
  input: { flex: 1, minWidth: 0 },
});
