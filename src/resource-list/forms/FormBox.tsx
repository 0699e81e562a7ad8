import { type ComponentProps, type PropsWithChildren, useRef } from 'react';
import { StyleSheet, Text, View, type ViewInstance } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useTransferFocus } from '@/platform/useRestoreFocus';
import { ActionButton } from '@/ui/buttons/ActionButton';

interface FormBoxProps extends PropsWithChildren {
  readonly title: string;
  readonly help?: string;
  /** Label of the button that closes the form. A form that is always open has none. */
  readonly leaveLabel?: string;
  onLeave?(): void;
}

/** The frame around every form in a list. On desktop its width is limited, so that it stays readable. */
export function FormBox({ title, help, leaveLabel, onLeave, children }: FormBoxProps) {
  const styles = useStyles(buildStyles);
  const box = useRef<ViewInstance>(null);
  // The button that opened the form is gone, so the focus moves to the form.
  useTransferFocus(box, true);
  return (
    <View ref={box} collapsable={false} style={styles.box}>
      <View style={styles.top}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        {leaveLabel && onLeave && <ActionButton label={leaveLabel} tone="quiet" onPress={onLeave} />}
      </View>
      {help && <FormHelp text={help} />}
      {children}
    </View>
  );
}

/** Explains a field, or what the form will do. */
export function FormHelp({ text }: { readonly text: string }) {
  return <Text style={useStyles(buildStyles).help}>{text}</Text>;
}

interface SendButtonProps extends Pick<ComponentProps<typeof ActionButton>, 'isPressedByEnter'> {
  readonly label: string;
  readonly isSending: boolean;
  onPress(): void;
}

export function SendButton({ label, isSending, onPress, isPressedByEnter }: SendButtonProps) {
  return (
    <ActionButton
      label={label}
      accessibilityLabel={isSending ? 'Saving...' : undefined}
      busy={isSending}
      isPressedByEnter={isPressedByEnter}
      onPress={onPress}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      width: '100%',
      maxWidth: 720,
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: PREMIUM_SPACE.sm },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.section, fontWeight: '700', color: palette.ink },
    help: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
  });
