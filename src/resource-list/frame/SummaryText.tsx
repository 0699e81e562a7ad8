import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import { keepFactsTogether } from './keepFactsTogether';

/** The lines directly above the rows: side by side on desktop, below each other on phones. */
export function SummaryLines({ children }: PropsWithChildren) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return <View style={[styles.lines, isWide && styles.beside]}>{children}</View>;
}

/** A count or a sum. */
export function SummaryText({ text }: { readonly text: string }) {
  return <Text style={useStyles(buildStyles).figure}>{keepFactsTogether(text)}</Text>;
}

/** A small explanation of the figures. */
export function SummaryNote({ text }: { readonly text: string }) {
  return <Text style={useStyles(buildStyles).note}>{text}</Text>;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    lines: { gap: 2, paddingBottom: PREMIUM_SPACE.sm },
    beside: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', paddingVertical: 6 },
    figure: {
      paddingHorizontal: PREMIUM_SPACE.md,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 20,
      fontWeight: '600',
      color: palette.ink,
      fontVariant: ['tabular-nums'],
    },
    note: { paddingHorizontal: PREMIUM_SPACE.md, fontSize: PREMIUM_TYPE.caption, lineHeight: 16, color: palette.muted },
  });
