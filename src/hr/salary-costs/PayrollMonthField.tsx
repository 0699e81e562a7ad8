import type { StyleProp, ViewStyle } from 'react-native';

import { FormTextField } from '@/ui/inputs/FormTextField';

interface PayrollMonthFieldProps {
  /** For whoever hears it: there are several of them on a page. */
  readonly name: string;
  /** May be half typed. */
  readonly value: string;
  onChange(text: string): void;
  readonly style?: StyleProp<ViewStyle>;
}

export function PayrollMonthField({ name, value, onChange, style = WIDTH }: PayrollMonthFieldProps) {
  return (
    <FormTextField
      label="Payroll month"
      accessibilityLabel={name}
      placeholder="YYYY-MM"
      autoCapitalize="none"
      maxLength={7}
      value={value}
      onChangeText={onChange}
      containerStyle={style}
    />
  );
}

const WIDTH = { width: 150 };
