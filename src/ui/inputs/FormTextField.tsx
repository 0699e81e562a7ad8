import { useId } from 'react';
import {
  type StyleProp,
  Text,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';

import { FieldError, refusedFor } from './FieldError';
import { buildFieldStyles } from './fieldStyles';
import { fieldWords } from './fieldWords';
import { useChainedInput } from './useChainedInput';

export interface FormTextFieldProps extends TextInputProps {
  /** Without one, a placeholder that reads like a caption becomes the caption. */
  readonly label?: string;
  readonly containerStyle?: StyleProp<ViewStyle>;
  readonly labelStyle?: StyleProp<TextStyle>;
  readonly inputStyle?: StyleProp<TextStyle>;
  /** What is wrong with the text; stands below the field and is read out with it. */
  readonly error?: string;
}

export function FormTextField({
  label,
  placeholder,
  containerStyle,
  labelStyle,
  inputStyle,
  style,
  error,
  ...input
}: FormTextFieldProps) {
  const styles = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const words = fieldWords(label, placeholder);
  const errorId = useId();
  const { inputRef, inputProps, focused } = useChainedInput(input);
  return (
    <View style={[styles.field, containerStyle]}>
      {words.caption ? <Text style={[styles.caption, labelStyle]}>{words.caption}</Text> : null}
      <TextInput
        placeholderTextColor={palette.muted}
        accessibilityLabel={words.spoken}
        {...input}
        {...inputProps}
        {...refusedFor(errorId, error)}
        ref={inputRef}
        placeholder={words.placeholder}
        style={[
          styles.box,
          styles.text,
          error && styles.refused,
          focused && styles.focused,
          input.editable === false && styles.disabled,
          style,
          inputStyle,
        ]}
      />
      <FieldError id={errorId} message={error} />
    </View>
  );
}
