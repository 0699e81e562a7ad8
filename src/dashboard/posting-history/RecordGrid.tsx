import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ShownInParts } from '@/ui/lists/ShownInParts';

interface RecordGridProps<Item> {
  readonly items: readonly Item[];
  renderItem(item: Item, index: number): ReactNode;
}

/** Records below each other; on wide screens also side by side. */
export function RecordGrid<Item>(props: RecordGridProps<Item>) {
  const styles = useStyles(buildStyles);
  return <ShownInParts {...props} frame={(records) => <View style={styles.grid}>{records}</View>} />;
}

interface RecordBlockProps {
  readonly title: string;
  /** One line for each text. Empty ones are left out. */
  readonly lines: readonly (string | false)[];
}

export function RecordBlock({ title, lines }: RecordBlockProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.block}>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.lines}>{lines.filter(Boolean).join('\n')}</Text>
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    grid: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    block: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 260,
      gap: 2,
      padding: PREMIUM_SPACE.md,
      borderRadius: 10,
      backgroundColor: palette.canvas,
    },
    title: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.ink },
    lines: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.ink },
  });
