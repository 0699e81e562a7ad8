import { useId, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';

import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { dismissKeyboard } from '@/platform/keyboard';
import { Icon } from '@/ui/icons/Icon';

import { AmountCalculatorModal } from './AmountCalculatorModal';
import type { AmountFormat } from './amountExpression';
import { FieldError, refusedFor } from './FieldError';
import type { FormTextFieldProps } from './FormTextField';
import { buildFieldStyles } from './fieldStyles';
import { fieldWords } from './fieldWords';
import { keepCaretProps } from './keepCaret';
import { useChainedInput } from './useChainedInput';

interface AmountFieldProps extends Omit<FormTextFieldProps, 'value' | 'onChangeText' | 'error'> {
  readonly value: string;
  /** Gets what was typed, for the caller to put into its live form, and the calculator's result. */
  onChangeText(text: string): void;
  readonly amountFormat?: AmountFormat;
  readonly maxDecimals?: number;
  readonly calculatorTitle?: string;
  /** The form's own complaint. Without one, the field says when its amount can't be read. */
  readonly error?: string | null;
}

export function AmountFieldWithCalculator({
  label,
  placeholder,
  containerStyle,
  labelStyle,
  inputStyle,
  style,
  value,
  onChangeText,
  amountFormat = 'whole',
  maxDecimals = 2,
  calculatorTitle = 'Calculator',
  error,
  keyboardType = 'decimal-pad',
  ...input
}: AmountFieldProps) {
  const styles = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const words = fieldWords(label, placeholder);
  const { inputRef, inputProps, focused } = useChainedInput({ ...input, keyboardType });
  const disabled = input.editable === false;
  const [calculating, setCalculating] = useState(false);
  const unreadable = !focused && Number.isNaN(parseAmountInput(value));
  const errorId = useId();
  const complaint = error ?? (unreadable ? UNREADABLE_AMOUNT : null);

  return (
    <View style={[styles.field, containerStyle]}>
      {words.caption ? <Text style={[styles.caption, labelStyle]}>{words.caption}</Text> : null}
      <View style={layout.row}>
        <TextInput
          placeholderTextColor={palette.muted}
          accessibilityLabel={words.spoken}
          {...keepCaretProps()}
          {...input}
          {...inputProps}
          {...refusedFor(errorId, complaint)}
          ref={inputRef}
          value={value}
          onChangeText={onChangeText}
          placeholder={words.placeholder}
          style={[
            styles.box,
            styles.text,
            layout.input,
            complaint && styles.refused,
            focused && styles.focused,
            disabled && styles.disabled,
            style,
            inputStyle,
          ]}
        />
        <Pressable
          role="button"
          aria-label="Open calculator"
          aria-disabled={disabled}
          disabled={disabled}
          onPress={() => {
            dismissKeyboard();
            setCalculating(true);
          }}
          style={({ pressed }) => [styles.box, layout.button, disabled && styles.disabled, pressed && layout.pressed]}
        >
          <Icon name="calculator-outline" size={22} color={accentText(palette)} />
        </Pressable>
      </View>
      <FieldError id={errorId} message={complaint} />
      <AmountCalculatorModal
        visible={calculating}
        title={calculatorTitle}
        initialExpression={value.replace(/[,\s]|\.$/g, '')}
        amountFormat={amountFormat}
        maxDecimals={maxDecimals}
        onClose={() => setCalculating(false)}
        onUseAmount={onChangeText}
      />
    </View>
  );
}

const layout = StyleSheet.create({
  row: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
  input: { flex: 1, minWidth: 0 },
  button: { width: 44, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.7 },
});
