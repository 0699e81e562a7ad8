import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useListState } from '@/resource-list/engine/useOpenList';
import { isSending } from '@/resource-list/forms/sendForm';
import { ActionButton } from '@/ui/buttons/ActionButton';

interface BottomBarProps {
  readonly label: string;
  /** Shown while a write is running. */
  readonly busyLabel?: string;
  readonly spoken: string;
  readonly tone?: 'primary' | 'danger';
  onPress(): void;
}

/** A bar at the bottom of the screen, with the action for all selected rows. */
export function BottomBar({ label, busyLabel = 'Please wait…', spoken, tone, onPress }: BottomBarProps) {
  const styles = useStyles(buildStyles);
  const { bottom } = useSafeAreaInsets();
  const isBusy = useListState(isSending);
  return (
    <View style={[styles.bar, { paddingBottom: Math.max(bottom, PREMIUM_SPACE.sm) }]}>
      <ActionButton
        label={isBusy ? busyLabel : label}
        accessibilityLabel={spoken}
        tone={tone}
        disabled={isBusy}
        style={styles.button}
        onPress={onPress}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    bar: {
      paddingTop: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
      backgroundColor: palette.card,
    },
    button: { alignSelf: 'center', width: '100%', maxWidth: 480 },
  });
