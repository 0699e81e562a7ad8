import { Pressable, StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { Icon } from '@/ui/icons/Icon';

interface HelpSignProps {
  /** For screen readers, such as "About this list". */
  readonly label: string;
  readonly isOpen: boolean;
  onToggle(): void;
}

/** A button that shows and hides an explanation. */
export function HelpSign({ label, isOpen, onToggle }: HelpSignProps) {
  const { palette } = usePremiumTheme();
  return (
    <Pressable role="button" aria-label={label} aria-expanded={isOpen} onPress={onToggle} style={styles.button}>
      <Icon name={isOpen ? 'information-circle' : 'information-circle-outline'} color={accentTextColour(palette)} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // As high as one line of text, although a finger can press a larger area.
  button: { width: 44, height: 44, marginVertical: -13, alignItems: 'center', justifyContent: 'center' },
});
