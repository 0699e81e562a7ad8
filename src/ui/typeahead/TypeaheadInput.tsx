import { type RefObject, useState } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputInstance,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { keepFocusViewProps } from '@/ui/inputs/keepFocus';

import { escapeKeyProps } from './escapeKey';
import { comboboxAriaProps } from './pickerAriaProps';
import type { Typeahead } from './useTypeahead';

export interface TypeaheadInputProps extends TextInputProps {
  readonly picker: Typeahead;
  readonly inputRef: RefObject<TextInputInstance | null>;
  readonly clearable: boolean;
  readonly rowStyle?: StyleProp<ViewStyle>;
}

/** The row with a picker's text field and the button that clears it. */
export function TypeaheadInput({
  picker,
  inputRef,
  clearable,
  rowStyle,
  onFocus,
  onBlur,
  ...input
}: TypeaheadInputProps) {
  const field = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const [focused, setFocused] = useState(false);
  return (
    <View style={[field.box, styles.row, focused && field.focused, rowStyle]}>
      <TextInput
        {...input}
        {...comboboxAriaProps(picker.listId, picker.listOpen ? picker.found.rows.length : 0, picker.markedAt)}
        {...escapeKeyProps(picker.listOpen, picker.close)}
        ref={inputRef}
        onChangeText={picker.type}
        onKeyPress={picker.pressKey}
        onSubmitEditing={picker.submit}
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="off"
        placeholderTextColor={palette.muted}
        returnKeyType="next"
        blurOnSubmit={false}
        style={[field.text, styles.input]}
      />
      {clearable && (
        <Pressable
          {...keepFocusViewProps()}
          role="button"
          aria-label="Clear"
          hitSlop={12}
          // The Tab key skips this button, because deleting the text does the same.
          tabIndex={-1}
          onPress={picker.clear}
          style={styles.clear}
        >
          <Icon name="close" size={18} color={palette.muted} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  input: { flex: 1, minWidth: 0, outlineWidth: 0, outlineStyle: 'solid' },
  clear: { width: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
