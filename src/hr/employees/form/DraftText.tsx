import type { TextInputProps } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { EmployeeDraft } from '../record/employeeRecord';
import type { EmployeeForm } from './employeeForm';

interface DraftTextProps extends TextInputProps {
  readonly form: EmployeeForm;
  readonly field: Exclude<keyof EmployeeDraft, 'user_roles' | 'payout_method'>;
  readonly label: string;
}

/** A text field of the employee form, with its error. */
export function DraftText({ form, field, label, ...input }: DraftTextProps) {
  const styles = useStyles(buildCardPageStyles);
  const value = useStore(form.store, ({ draft }) => draft[field]);
  const error = useStore(form.store, ({ errors }) => errors[field]);
  return (
    <FormTextField
      {...input}
      label={label}
      value={value}
      error={error}
      onChangeText={(text) => form.type({ [field]: text })}
      containerStyle={styles.field}
    />
  );
}
