import type { Ref } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { isStoppedByDroppedText } from '@/ui/keyboard/droppedTexts';
import { formEndProps } from '@/ui/keyboard/formEnd';
import { notePress } from '@/ui/keyboard/refusals';
import { settleFields } from '@/ui/keyboard/settleFields';

import { ButtonPressable } from './ButtonPressable';

/** One primary button leads on; plain ones stand beside it, danger destroys, quiet is little more than a link. */
export type ButtonTone = 'primary' | 'plain' | 'danger' | 'quiet';

/** What such a button does concerns the fields above it. */
const ENDING_TONES: readonly ButtonTone[] = ['primary', 'danger'];

interface ActionButtonProps {
  readonly label: string;
  onPress(): void;
  readonly tone?: ButtonTone;
  readonly icon?: IconName;
  /** Shows a spinner in place of the label and takes no press; the size stays. */
  readonly busy?: boolean;
  readonly disabled?: boolean;
  /**
   * On a desk, Enter in the last field above presses it too. Only for what can be corrected afterwards: never where
   * something is paid, booked, decided or deleted.
   */
  readonly isPressedByEnter?: boolean;
  /** Where a screen reader should say something else than the label. */
  readonly accessibilityLabel?: string;
  readonly testID?: string;
  readonly style?: StyleProp<ViewStyle>;
  readonly ref?: Ref<View>;
}

export function ActionButton({
  label,
  onPress,
  tone = 'primary',
  icon,
  busy = false,
  disabled = false,
  isPressedByEnter = false,
  accessibilityLabel,
  testID,
  style,
  ref,
}: ActionButtonProps) {
  const styles = useStyles(buildStyles);
  const text = styles[`${tone}Text`];
  const isEnding = ENDING_TONES.includes(tone);
  return (
    <ButtonPressable
      {...formEndProps(isPressedByEnter ? 'presses' : isEnding ? 'stays' : null)}
      ref={ref}
      testID={testID}
      aria-label={accessibilityLabel ?? label}
      busy={busy}
      disabled={disabled}
      onPressIn={settleFields}
      onPress={() => {
        // On a page that still scrolls, a browser reports the press alone.
        notePress();
        if (!isStoppedByDroppedText(isEnding)) onPress();
      }}
      style={({ pressed }) => [
        styles.button,
        styles[tone],
        pressed && !busy && styles.pressed,
        disabled && !busy && styles.disabled,
        busy && styles.busy,
        style,
      ]}
    >
      <View style={[styles.content, busy && styles.hidden]}>
        {icon && <Icon name={icon} size={20} color={text.color} />}
        <Text style={[styles.label, text]}>{label}</Text>
      </View>
      {busy && (
        <View aria-hidden style={styles.spinner}>
          <ActivityIndicator size="small" color={text.color} />
        </View>
      )}
    </ButtonPressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: {
      // A long label takes more lines, not more than a narrow phone has.
      maxWidth: '100%',
      minHeight: 48,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.lg,
      paddingVertical: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
    },
    content: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: PREMIUM_SPACE.sm },
    label: { flexShrink: 1, fontSize: PREMIUM_TYPE.body, textAlign: 'center' },
    hidden: { opacity: 0 },
    spinner: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
    pressed: { opacity: 0.88 },
    disabled: { opacity: 0.5 },
    busy: { opacity: 0.75 },
    primary: { backgroundColor: palette.accent },
    primaryText: { color: '#FFFFFF', fontWeight: '800' },
    // Not tinted: that is how what is chosen looks.
    plain: { borderWidth: 1, borderColor: palette.lineStrong, backgroundColor: palette.card },
    plainText: { color: accentText(palette), fontWeight: '700' },
    danger: { borderWidth: 1, borderColor: `${palette.danger}66`, backgroundColor: palette.card },
    dangerText: { color: palette.danger, fontWeight: '700' },
    // Close to its word, which stands nearly in line with the texts above.
    quiet: { minHeight: 44, paddingHorizontal: PREMIUM_SPACE.sm, paddingVertical: PREMIUM_SPACE.sm },
    quietText: { color: accentText(palette), fontWeight: '700' },
  });
