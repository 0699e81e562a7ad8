import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { PREMIUM_RADIUS, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

interface TableFrameProps extends PropsWithChildren {
  /** For whoever hears it. */
  readonly label: string;
  /** Of all columns, in points at least. */
  readonly width: number;
}

/** Around the rows of a table. Where its columns need more room than there is, they scroll sideways. */
export function TableFrame({ label, width, children }: TableFrameProps) {
  const styles = useStyles(buildStyles);
  return (
    // The keyboard scrolls what can be focused.
    <ScrollView
      horizontal
      tabIndex={0}
      role="group"
      aria-label={`${label}, table`}
      style={styles.frame}
      contentContainerStyle={[styles.whole, { width }]}
    >
      <View role="table" aria-label={label} style={styles.table}>
        {children}
      </View>
    </ScrollView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    frame: {
      flexGrow: 0,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    whole: { flexGrow: 1 },
    // As wide as its columns say, however long their texts are.
    table: { flex: 1 },
  });
