import { Pressable, Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';

import { createPremiumStyles } from './commandCenterStyles';

interface CountProps {
  readonly label: string;
  /** "—" if the number isn't known, for example because it is still loading. */
  readonly value: string | number;
  readonly selected: boolean;
  onPress(): void;
  /** Colour of the number, if it has a meaning. The selected tile then also gets a thick border. */
  readonly tone?: 'moving' | 'stopped' | 'offline' | 'overspeed' | 'night';
}

/** Figures side by side; on phones in two rows. */
export function Counts({ counts }: { readonly counts: readonly CountProps[] }) {
  const styles = useStyles(createPremiumStyles);
  const { isCompact } = useLayoutBreakpoint();
  const perRow = isCompact ? Math.ceil(counts.length / 2) : counts.length;
  return (
    <View style={styles.row}>
      {counts.map((count) => (
        <View key={count.label} style={{ flexGrow: 1, flexBasis: `${Math.floor(90 / perRow)}%` }}>
          <Count {...count} />
        </View>
      ))}
    </View>
  );
}

/** A figure as a button that opens its list. */
export function Count({ label, value, selected, onPress, tone }: CountProps) {
  const styles = useStyles(createPremiumStyles);
  return (
    <Pressable
      role="button"
      aria-label={`${label} ${value}`}
      {...selectedAriaProps(selected)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        selected && styles.selected,
        selected && tone && styles.thick,
        pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.value, tone && styles[tone], value === '—' && styles.unknown]}>{value}</Text>
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}
