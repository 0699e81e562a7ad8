import { StyleSheet } from 'react-native';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { createPremiumStyles } from '@/fleet/trips/screen/tripsStyles';

export const buildTruckWorkspaceStyles = (palette: PremiumPalette) => ({
  ...createPremiumStyles(palette),
  ...StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    cards: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'flex-start',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.md,
    },
    wholeLine: { flexBasis: '100%', gap: PREMIUM_SPACE.xs },
    /** Columns stand side by side on wide screens, and below each other on phones. */
    column: { flexGrow: 1, flexShrink: 1, flexBasis: 380, gap: PREMIUM_SPACE.md },
    card: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    heading: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    row: { paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm },
    field: { flexGrow: 1, flexShrink: 1, flexBasis: 200 },
    bad: { fontWeight: '700', color: palette.danger },
    large: { fontSize: PREMIUM_TYPE.section, lineHeight: 24 },
    missing: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderRadius: PREMIUM_RADIUS.control,
      borderColor: premiumPaint(palette, 'borderColor', '#fdba74'),
      backgroundColor: premiumPaint(palette, 'backgroundColor', '#fff7ed'),
    },
    chosen: selectedStyle(palette),
    dimmed: { opacity: 0.6 },
  }),
});
