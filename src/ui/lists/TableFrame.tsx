import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import { PREMIUM_RADIUS, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

interface TableFrameProps extends PropsWithChildren {
  /** For screen readers. */
  readonly label: string;
  /** Minimum width of all columns together, in points. */
  readonly width: number;
}

/** The frame around the rows of a table. It scrolls sideways if the columns don't fit. */
export function TableFrame({ label, width, children }: TableFrameProps) {
  const styles = useStyles(buildStyles);
  // With large letters, phones would break amounts in two.
  const { fontScale } = useWindowDimensions();
  return (
    // With the focus on the table, the arrow keys can scroll it.
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      tabIndex={0}
      role="group"
      aria-label={`${label}, table`}
      style={styles.frame}
      contentContainerStyle={[styles.whole, { width: width * Math.max(1, fontScale) }]}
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
    // The columns decide the width, however long their texts are.
    table: { flex: 1 },
  });
