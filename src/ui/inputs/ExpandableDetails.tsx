import { type PropsWithChildren, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Icon } from '@/ui/icons/Icon';

interface ExpandableDetailsProps extends PropsWithChildren {
  readonly label?: string;
  readonly openLabel?: string;
  /** Set this if something else can open the details, too. */
  readonly isOpen?: boolean;
  onToggle?(isOpen: boolean): void;
}

/** Closing removes the content. State that has to survive belongs in the caller. */
export function ExpandableDetails({
  label = 'Details',
  openLabel = label,
  isOpen,
  onToggle,
  children,
}: ExpandableDetailsProps) {
  const styles = useStyles(buildStyles);
  const [isOpenHere, setOpenHere] = useState(false);
  const open = isOpen ?? isOpenHere;
  return (
    <View style={[styles.fold, open && styles.open]}>
      <Pressable
        role="button"
        aria-label={open ? openLabel : label}
        aria-expanded={open}
        onPress={() => (onToggle ?? setOpenHere)(!open)}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <Text style={styles.label}>{open ? openLabel : label}</Text>
        <Icon name={open ? 'chevron-up' : 'chevron-down'} size={16} color={styles.label.color} />
      </Pressable>
      {open && children}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    fold: { maxWidth: '100%' },
    // If several are side by side, an open one takes the whole row.
    open: { width: '100%' },
    header: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.xs, minHeight: 44 },
    pressed: { opacity: 0.7 },
    label: { flexShrink: 1, fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: accentTextColour(palette) },
  });
