/*
 * Draws a round icon button that shows whether a module is pinned by its colour. The caller picks
 * the icon and the label, since the cards use a star and the rows a pin, and does the toggling in
 * onPress.
 */
import { StyleSheet } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { Icon, type IconName } from '@/ui/icons/Icon';

interface PinButtonProps {
  readonly label: string;
  readonly pinned: boolean;
  readonly icon: IconName;
  onPress(): void;
}

export function PinButton({ label, pinned, icon, onPress }: PinButtonProps) {
  const { palette } = usePremiumTheme();

  return (
    <ChromePressable aria-label={label} onPress={onPress} style={styles.button}>
      <Icon name={icon} size={18} color={pinned ? palette.warning : palette.muted} />
    </ChromePressable>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22 },
});
