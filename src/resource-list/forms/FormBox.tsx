import { type ComponentProps, type PropsWithChildren, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useFocusInTurn } from '@/platform/focusReturn';
import { ActionButton } from '@/ui/buttons/ActionButton';

interface FormBoxProps extends PropsWithChildren {
  readonly title: string;
  readonly help?: string;
  /** The way out beside the title; a form that is always open has none. */
  readonly leaveLabel?: string;
  onLeave?(): void;
}

/** The frame of every form in a list, above the rows and inside them. On a desk it is no wider than is good to read. */
export function FormBox({ title, help, leaveLabel, onLeave, children }: FormBoxProps) {
  const styles = useStyles(buildStyles);
  const box = useRef<View>(null);
  // It takes the place of the button that opened it.
  useFocusInTurn(box, true);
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

/** What a field means, or what it will do. */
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
