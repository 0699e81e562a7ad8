import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

export interface FactLine {
  readonly label: string;
  readonly text: string;
}

interface FactLinesProps {
  readonly heading?: string;
  readonly lines: readonly FactLine[];
}

/** Labels on the left, their values on the right. */
export function FactLines({ heading, lines }: FactLinesProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.lines}>
      {heading && (
        <Text role="heading" style={styles.strong}>
          {heading}
        </Text>
      )}
      {lines.map(({ label, text }) => (
        <View key={label} style={styles.line}>
          <Text style={styles.label}>{label}</Text>
          <Text selectable style={[styles.strong, styles.figure]}>
            {text}
          </Text>
        </View>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    lines: { width: '100%', maxWidth: 560, gap: PREMIUM_SPACE.sm },
    line: { flexDirection: 'row', justifyContent: 'space-between', gap: PREMIUM_SPACE.md },
    label: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: palette.ink },
    strong: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.ink },
    // An amount never wraps, but a longer text may.
    figure: { flexShrink: 0, maxWidth: '65%', textAlign: 'right', fontVariant: ['tabular-nums'] },
  });
