import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import type { AccountLine } from './ownerHome';

/** The owner's money; the last line is what may be asked for. */
export function AccountFigures({ lines }: { readonly lines: readonly AccountLine[] }) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.lines}>
      {lines.map(({ label, text }, index) => (
        <Text key={label} style={[styles.line, index === lines.length - 1 && styles.last]}>
          <Text style={styles.label}>{`${label} → `}</Text>
          <Text selectable style={styles.figure}>
            {text}
          </Text>
        </Text>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    lines: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: PREMIUM_SPACE.xl },
    line: { fontSize: PREMIUM_TYPE.body, lineHeight: 26, color: palette.ink },
    last: { fontSize: PREMIUM_TYPE.section + 2, fontWeight: '800' },
    label: { color: palette.muted, fontWeight: '400', fontSize: PREMIUM_TYPE.body },
    figure: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  });
