import { type PropsWithChildren, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

interface ExpandableDetailsProps extends PropsWithChildren {
  readonly label?: string;
  readonly openLabel?: string;
}

/** Its content is there only while it is open: what must outlive a closing belongs to the caller. */
export function ExpandableDetails({ label = 'Details', openLabel = label, children }: ExpandableDetailsProps) {
  const styles = useStyles(buildStyles);
  const [open, setOpen] = useState(false);
  return (
    <View>
      <Pressable
        role="button"
        aria-label={open ? openLabel : label}
        aria-expanded={open}
        onPress={() => setOpen(!open)}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <Text style={styles.label}>{open ? `▾ ${openLabel}` : `▸ ${label}`}</Text>
      </Pressable>
      {open && children}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    header: { minHeight: 44, justifyContent: 'center' },
    pressed: { opacity: 0.7 },
    label: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: accentText(palette) },
  });
