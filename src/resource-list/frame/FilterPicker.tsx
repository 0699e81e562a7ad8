import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS, type TypeaheadProps } from '@/ui/typeahead/types';

interface FilterPickerProps extends Omit<TypeaheadProps, 'label'> {
  /** Clears the filter. False while no record is picked. */
  readonly clearButton?: { readonly label: string; onPress(): void } | false;
}

/** Filters the rows by a record that the user picks by name. */
export function FilterPicker({ clearButton, ...picker }: FilterPickerProps) {
  const { isWide } = useLayoutBreakpoint();
  return (
    <View style={[styles.filter, isWide && styles.beside]}>
      <TypeaheadSelect {...FORM_TYPEAHEAD_PROPS} label={null} takesNamed={false} {...picker} />
      {clearButton && <ActionButton {...clearButton} tone="plain" style={styles.clear} />}
    </View>
  );
}

const styles = StyleSheet.create({
  filter: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
  beside: { width: 270, paddingTop: PREMIUM_SPACE.xs, paddingBottom: PREMIUM_SPACE.xs },
  clear: { alignSelf: 'flex-start', minHeight: 44 },
});
