import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { numberErrorMessage } from '@/core/money/amountTyping';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';
import { dismissKeyboard } from '@/platform/keyboard';
import { Icon } from '@/ui/icons/Icon';

import { AmountCalculatorModal } from './AmountCalculatorModal';
import type { AmountFormat } from './amountExpression';
import { FormTextField, type FormTextFieldProps } from './FormTextField';
import { buildFieldStyles } from './fieldStyles';

interface AmountFieldProps extends Omit<FormTextFieldProps, 'value' | 'onChangeText' | 'number' | 'children'> {
  readonly value: string;
  /** Gets the typed text, which the caller formats with commas, or the calculator's result. */
  onChangeText(text: string): void;
  readonly amountFormat?: AmountFormat;
  readonly maxDecimals?: number;
  readonly calculatorTitle?: string;
}

export function AmountFieldWithCalculator({
  value,
  onChangeText,
  amountFormat = 'whole',
  maxDecimals = 2,
  calculatorTitle = 'Calculator',
  ...field
}: AmountFieldProps) {
  const styles = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const disabled = field.editable === false;
  const [calculating, setCalculating] = useState(false);
  return (
    <FormTextField
      {...field}
      value={value}
      onChangeText={onChangeText}
      number={amountFormat === 'whole' ? 'whole' : maxDecimals > 2 ? 'quantity' : 'amount'}
    >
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
        <Icon name="calculator-outline" size={22} color={accentTextColour(palette)} />
      </Pressable>
      <AmountCalculatorModal
        visible={calculating}
        title={calculatorTitle}
        initialExpression={numberErrorMessage(value) ? '' : value.replace(/[,\s]|\.$/g, '')}
        amountFormat={amountFormat}
        maxDecimals={maxDecimals}
        onClose={() => setCalculating(false)}
        onUseAmount={onChangeText}
      />
    </FormTextField>
  );
}

const layout = StyleSheet.create({
  button: { width: 44, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.7 },
});
