import type { Ref } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewInstance, type ViewStyle } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ignoreSecondTap } from '@/ui/dialogs/ignoreSecondTap';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { Spinner } from '@/ui/icons/Spinner';
import { completeTypedFields } from '@/ui/keyboard/completeTypedFields';
import { shouldStopForDroppedText } from '@/ui/keyboard/droppedTexts';
import { formButtonProps } from '@/ui/keyboard/formButton';
import { rememberPress } from '@/ui/keyboard/registerFieldError';

import { ButtonPressable } from './ButtonPressable';

/**
 * `primary` is the main action, `plain` an alternative, `danger` deletes or rejects, and `quiet` looks almost like a
 * link.
 */
export type ButtonTone = 'primary' | 'plain' | 'danger' | 'quiet';

/** These buttons do something with the fields above them, such as saving. */
const SENDING_TONES: readonly ButtonTone[] = ['primary', 'danger'];

interface ActionButtonProps {
  readonly label: string;
  onPress(): void;
  readonly tone?: ButtonTone;
  readonly icon?: IconName;
  /** Shows a spinner instead of the label and ignores presses. The button keeps its size. */
  readonly busy?: boolean;
  readonly disabled?: boolean;
  /**
   * With a computer's keyboard, Enter in the last field above presses this button. Never use it to pay, book, decide or
   * delete something.
   */
  readonly isPressedByEnter?: boolean;
  /** The button sends the fields above it. By default, true for the tones `primary` and `danger`. */
  readonly sendsForm?: boolean;
  /** The name for screen readers, if it differs from the label. */
  readonly accessibilityLabel?: string;
  readonly testID?: string;
  readonly style?: StyleProp<ViewStyle>;
  readonly ref?: Ref<ViewInstance>;
}

export function ActionButton({
  label,
  onPress,
  tone = 'primary',
  icon,
  busy = false,
  disabled = false,
  isPressedByEnter = false,
  sendsForm = SENDING_TONES.includes(tone),
  accessibilityLabel,
  testID,
  style,
  ref,
}: ActionButtonProps) {
  const styles = useStyles(buildStyles);
  const text = styles[`${tone}Text`];
  return (
    <ButtonPressable
      {...formButtonProps(isPressedByEnter ? 'presses' : sendsForm ? 'stays' : null)}
      ref={ref}
      testID={testID}
      aria-label={accessibilityLabel ?? label}
      busy={busy}
      disabled={disabled}
      onPressIn={completeTypedFields}
      onPress={() => {
        // Browsers skip `onPressIn` while a page is still scrolling.
        rememberPress();
        if (!shouldStopForDroppedText(sendsForm)) return onPress();
        // The message below the picker moves the buttons: a second tap would press another one.
        ignoreSecondTap();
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
        <View style={styles.spinner}>
          <Spinner color={text.color} aria-hidden />
        </View>
      )}
    </ButtonPressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    button: {
      // A long label wraps instead of making the button too wide.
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
    // No tint, because a tint marks selected buttons.
    plain: { borderWidth: 1, borderColor: palette.lineStrong, backgroundColor: palette.card },
    plainText: { color: accentTextColour(palette), fontWeight: '700' },
    danger: { borderWidth: 1, borderColor: `${palette.danger}66`, backgroundColor: palette.card },
    dangerText: { color: palette.danger, fontWeight: '700' },
    // Little padding, so that the label nearly lines up with the texts above.
    quiet: { minHeight: 44, paddingHorizontal: PREMIUM_SPACE.sm, paddingVertical: PREMIUM_SPACE.sm },
    quietText: { color: accentTextColour(palette), fontWeight: '700' },
  });
