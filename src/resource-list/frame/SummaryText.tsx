import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';

import { wholeFacts } from './wholeFacts';

/** The lines between the filters and the rows. */
export function SummaryLines({ children }: PropsWithChildren) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return <View style={[styles.lines, isWide && styles.beside]}>{children}</View>;
}

/** A count or a sum. */
export function SummaryText({ text }: { readonly text: string }) {
  return <Text style={useStyles(buildStyles).figure}>{wholeFacts(text)}</Text>;
}

/** What the figures stand for. */
export function SummaryNote({ text }: { readonly text: string }) {
  return <Text style={useStyles(buildStyles).note}>{text}</Text>;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    lines: { gap: 2, paddingVertical: PREMIUM_SPACE.sm },
    beside: { flexGrow: 1, flexShrink: 1, flexBasis: 360, paddingVertical: 2 },
    figure: { paddingHorizontal: PREMIUM_SPACE.md, fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.ink },
    note: { paddingHorizontal: PREMIUM_SPACE.md, fontSize: PREMIUM_TYPE.caption, lineHeight: 16, color: palette.muted },
  });
