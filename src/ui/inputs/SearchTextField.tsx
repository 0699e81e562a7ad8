import { useRef, useState } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewInstance,
  type ViewStyle,
} from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';
import { ensureFieldVisible } from '@/ui/keyboard/reveal';
import { useKeepAboveKeyboard } from '@/ui/typeahead/useKeepAboveKeyboard';

import { buildFieldStyles } from './fieldStyles';
import { keepFocusViewProps } from './keepFocus';

const RESERVE_BELOW = 72;

interface SearchTextFieldProps extends Omit<TextInputProps, 'style'> {
  readonly style?: StyleProp<ViewStyle>;
  readonly containerStyle?: StyleProp<ViewStyle>;
  readonly inputStyle?: StyleProp<TextStyle>;
  readonly allowClear?: boolean;
  /** Called before `onChangeText('')`. */
  onClear?(): void;
  /** For a search field at the top of the screen, which the keyboard can't cover. */
  readonly skipEnsureVisible?: boolean;
  /** Free space to keep below the field while it has the focus, in points. */
  readonly revealReserve?: number;
}

export function SearchTextField({
  value,
  onChangeText,
  style,
  containerStyle,
  inputStyle,
  allowClear = true,
  onClear,
  onFocus,
  onBlur,
  skipEnsureVisible = false,
  revealReserve = RESERVE_BELOW,
  ...input
}: SearchTextFieldProps) {
  const styles = useStyles(buildFieldStyles);
  const { palette } = usePremiumTheme();
  const row = useRef<ViewInstance>(null);
  const [focused, setFocused] = useState(false);
  useKeepAboveKeyboard(row, focused && !skipEnsureVisible ? revealReserve : null);
  return (
    <View
      ref={row}
      collapsable={false}
      style={[styles.box, layout.row, focused && styles.focused, style, containerStyle]}
    >
      <View style={layout.sign}>
        <Icon name="search" size={18} color={palette.muted} />
      </View>
      <TextInput
        role="searchbox"
        accessibilityLabel={input.placeholder}
        placeholderTextColor={palette.muted}
        {...input}
        value={value}
        onChangeText={onChangeText}
        onFocus={(event) => {
          setFocused(true);
          if (!skipEnsureVisible) ensureFieldVisible(row.current, revealReserve, 'focus');
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        style={[styles.text, layout.input, inputStyle]}
      />
      {allowClear && value ? (
        <Pressable
          role="button"
          aria-label="Clear search"
          hitSlop={12}
          onPress={() => {
            onClear?.();
            onChangeText?.('');
          }}
          {...keepFocusViewProps()}
          style={layout.clear}
        >
          <Text style={[layout.cross, { color: palette.muted }]}>×</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const layout = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  // A press on the icon goes to the input below it.
  sign: { marginLeft: PREMIUM_SPACE.md, marginRight: -PREMIUM_SPACE.xs, pointerEvents: 'none' },
  // The row around the input shows the focus.
  input: { flex: 1, minWidth: 0, outlineWidth: 0, outlineStyle: 'solid' },
  clear: { width: 44, minHeight: 44, marginRight: PREMIUM_SPACE.xs, alignItems: 'center', justifyContent: 'center' },
  cross: { fontSize: 22, lineHeight: 24, fontWeight: '600' },
});
