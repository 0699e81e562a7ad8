import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import type { PayoutAvailabilityLine } from './ownerHome';

/** The last line is the amount that the owner can request. On phones, the amounts are a column on the right. */
export function AccountFigures({ lines }: { readonly lines: readonly PayoutAvailabilityLine[] }) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <View style={isWide && styles.row}>
      {lines.map(({ label, text }, index) => (
        <View key={label} style={styles.line}>
          <Text style={styles.label}>{`${label} → `}</Text>
          <Text
            selectable
            style={[styles.figure, index === lines.length - 1 && styles.last, text === '—' && styles.unknown]}
          >
            {text}
          </Text>
        </View>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: PREMIUM_SPACE.xl },
    line: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
    label: { flexShrink: 1, fontSize: PREMIUM_TYPE.body, lineHeight: 26, color: palette.muted },
    figure: {
      fontSize: PREMIUM_TYPE.body,
      lineHeight: 26,
      fontWeight: '700',
      color: palette.ink,
      fontVariant: ['tabular-nums'],
    },
    unknown: { color: palette.muted },
    last: { fontSize: PREMIUM_TYPE.section + 2, fontWeight: '800' },
  });
