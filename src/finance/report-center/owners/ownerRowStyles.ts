import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

/** Styles for the owners' rows and the totals above them, so that their columns align. */
export const buildOwnerRowStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: 'transparent',
    },
    card: { borderColor: palette.line, borderRadius: PREMIUM_RADIUS.control, backgroundColor: palette.card },
    excluded: { backgroundColor: palette.canvas },
    wide: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.xl },
    column: { flex: 1 },
    // As high as the two balances that will appear here, so that the cards below don't jump.
    waiting: { minHeight: 104 },
    waitingWide: { flex: 2 },
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: PREMIUM_SPACE.sm },
    person: { flexShrink: 1 },
    name: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    opener: { minHeight: 32, justifyContent: 'center' },
    link: { color: accentTextColour(palette) },
    strong: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    warning: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.warning },
    choice: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.xs, minHeight: 44 },
    pressed: { opacity: 0.7 },
  });
