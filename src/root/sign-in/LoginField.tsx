import { type ReactNode, type Ref, useState } from 'react';
import {
  StyleSheet,
  Text,
  TextInput,
  type TextInputInstance,
  type TextInputProps,
  View,
  type ViewInstance,
} from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon, type IconName } from '@/ui/icons/Icon';

export interface LoginFieldProps extends Omit<TextInputProps, 'style'> {
  readonly label: string;
  readonly icon: IconName;
  readonly inputRef?: Ref<TextInputInstance>;
  readonly rowRef?: Ref<ViewInstance>;
  /** Appears at the end of the row, such as a button. */
  readonly children?: ReactNode;
}

export function LoginField({ label, icon, inputRef, rowRef, children, onFocus, onBlur, ...input }: LoginFieldProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const [focused, setFocused] = useState(false);
  return (
    <View style={styles.field}>
      <Text style={styles.label}>{label}</Text>
      <View ref={rowRef} collapsable={false} style={[styles.row, focused && styles.focusedRow]}>
        <Icon name={icon} color={focused ? accentTextColour(palette) : palette.muted} />
        <TextInput
          {...input}
          ref={inputRef}
          aria-label={label}
          autoCapitalize="none"
          autoCorrect={false}
          placeholderTextColor={palette.muted}
          onFocus={(event) => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          style={styles.input}
        />
        {children}
      </View>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    field: { gap: 6 },
    label: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.ink },
    row: {
      minHeight: 50,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      paddingLeft: PREMIUM_SPACE.md,
      paddingRight: PREMIUM_SPACE.xs,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    focusedRow: { borderColor: accentTextColour(palette), boxShadow: `0 0 0 1px ${accentTextColour(palette)}` },
    input: {
      flex: 1,
      minWidth: 0,
      alignSelf: 'stretch',
      paddingVertical: PREMIUM_SPACE.md,
      fontSize: 16,
      color: palette.ink,
      // The row's border shows the focus.
      outlineWidth: 0,
      outlineStyle: 'solid',
    },
  });
