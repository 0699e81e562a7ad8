import type { StyleProp, ViewStyle } from 'react-native';

import { FormTextField } from '@/ui/inputs/FormTextField';

interface PayrollMonthFieldProps {
  /** For screen readers, because a page can have several month fields. */
  readonly name: string;
  /** May be incomplete while the user types. */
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
