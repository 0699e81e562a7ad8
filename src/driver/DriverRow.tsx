import { Pressable, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { useStyles } from '@/core/theme/useStyles';
import { Icon, type IconName } from '@/ui/icons/Icon';

import { buildDriverStyles } from './driverStyles';

interface DriverRowProps {
  readonly title: string;
  readonly line?: string;
  readonly icon?: IconName;
  onPress(): void;
}

/** A row that opens a page or a panel. */
export function DriverRow({ title, line, icon, onPress }: DriverRowProps) {
  const styles = useStyles(buildDriverStyles);
  const { palette } = usePremiumTheme();
  return (
    <Pressable
      role="button"
      aria-label={title}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      {icon && <Icon name={icon} size={26} color={accentTextColour(palette)} />}
      <View style={styles.words}>
        <Text style={styles.rowTitle}>{title}</Text>
        {line && <Text style={styles.muted}>{line}</Text>}
      </View>
      <Icon name="chevron-forward" size={20} color={palette.muted} />
    </Pressable>
  );
}
