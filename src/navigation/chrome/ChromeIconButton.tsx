import { StyleSheet } from 'react-native';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS } from '@/core/theme/palette';
import { Icon, type IconName } from '@/ui/icons/Icon';

import { ChromePressable } from './ChromePressable';
import { chromeInk } from './chromeColours';

interface ChromeIconButtonProps {
  readonly icon: IconName;
  readonly label: string;
  onPress(): void;
  /** For a button that opens and closes something: whether it is open. */
  readonly expanded?: boolean;
  readonly disabled?: boolean;
}

export function ChromeIconButton({ icon, label, onPress, expanded, disabled }: ChromeIconButtonProps) {
  const { palette } = usePremiumTheme();
  return (
    <ChromePressable
      aria-label={label}
      aria-expanded={expanded}
      disabled={disabled}
      onPress={onPress}
      style={styles.button}
    >
      <Icon name={icon} size={22} color={chromeInk(palette)} />
    </ChromePressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PREMIUM_RADIUS.control,
  },
});
