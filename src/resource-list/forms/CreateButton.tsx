import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { ActionButton } from '@/ui/buttons/ActionButton';

interface CreateButtonProps extends PropsWithChildren {
  readonly label: string;
  readonly accessibilityLabel?: string;
  /** Less prominent, while something else is the next step, such as paying the selected rows. */
  readonly isQuiet?: boolean;
  onPress(): void;
}

/**
 * The main action of a list, always in the same place: at the right end of the toolbar. On phones it takes all
 * the room there. `children` are secondary buttons next to it.
 */
export function CreateButton({ label, accessibilityLabel, isQuiet = false, onPress, children }: CreateButtonProps) {
  const { isWide } = useLayoutBreakpoint();
  return (
    <View style={[styles.place, isWide && styles.atTheEnd]}>
      {children}
      <ActionButton
        label={label}
        accessibilityLabel={accessibilityLabel}
        tone={isQuiet ? 'plain' : 'primary'}
        onPress={onPress}
        style={isWide ? styles.slim : styles.wide}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    flexGrow: 1,
    flexDirection: 'row-reverse',
    flexWrap: 'wrap',
    gap: PREMIUM_SPACE.sm,
    paddingHorizontal: PREMIUM_SPACE.md,
    paddingBottom: PREMIUM_SPACE.xs,
  },
  atTheEnd: { flexGrow: 0, flexDirection: 'row', alignItems: 'center', marginLeft: 'auto', paddingBottom: 0 },
  slim: { minHeight: 38, paddingVertical: PREMIUM_SPACE.sm },
  wide: { flexGrow: 1, minHeight: 44 },
});
