import { Children, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormTextField, type FormTextFieldProps } from '@/ui/inputs/FormTextField';

import type { RecordForms, TextFieldName } from './recordForms';

interface FormTextProps<Draft extends object> extends Omit<FormTextFieldProps, 'value' | 'onChangeText'> {
  readonly forms: RecordForms<Draft>;
  readonly rowId: string;
  readonly field: TextFieldName<Draft>;
  /** Changes the text as the user types, for example to capitals. */
  asTyped?(text: string): string;
}

export function FormText<Draft extends object>({
  forms,
  rowId,
  field,
  asTyped = (text) => text,
  ...input
}: FormTextProps<Draft>) {
  const list = useOpenList();
  const text = useListState((open) => String(forms.getForm(open, rowId).state.draft[field] ?? ''));
  const error = useListState((open) => forms.getForm(open, rowId).state.errors[field]);
  return (
    <FormTextField
      {...input}
      value={text}
      error={error}
      onChangeText={(typed) => forms.getForm(list, rowId).updateText(field, asTyped(typed))}
    />
  );
}

/** Puts related fields next to each other if there is room. */
export function FieldRow({ children }: PropsWithChildren) {
  return (
    <View style={styles.line}>
      {Children.map(children, (field) => field && <View style={styles.field}>{field}</View>)}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md, rowGap: PREMIUM_SPACE.sm },
  field: { flexGrow: 1, flexBasis: 200 },
});
