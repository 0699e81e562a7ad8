import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

/** Styles that the cards of trips, routes, expenses and invoices share. */
export function createPremiumStyles(palette: PremiumPalette) {
  const paint = (property: string, colour: string) => premiumPaint(palette, property, colour);
  const pill = (background: string, border: string) => ({
    backgroundColor: paint('backgroundColor', background),
    borderColor: paint('borderColor', border),
  });
  return StyleSheet.create({
    innerCard: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    section: { marginTop: PREMIUM_SPACE.xs, fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
    title: { fontSize: PREMIUM_TYPE.body, lineHeight: 21, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.ink },
    muted: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    strong: { fontWeight: '700' },
    figure: { fontVariant: ['tabular-nums'] },
    link: { fontSize: PREMIUM_TYPE.caption, fontWeight: '700', color: accentTextColour(palette) },
    stage: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '700', color: accentTextColour(palette) },
    warning: { fontWeight: '700', color: palette.warning },
    good: { fontWeight: '700', color: paint('color', '#166534') },
    failure: { borderColor: palette.danger, backgroundColor: palette.dangerSoft },
    failureText: { color: palette.danger },
    pill: {
      alignSelf: 'flex-start',
      paddingHorizontal: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderRadius: PREMIUM_RADIUS.pill,
    },
    pillText: { fontSize: 11, lineHeight: 18, fontWeight: '800', textTransform: 'uppercase', color: palette.ink },
    goingPill: pill('#ecfdf5', '#166534'),
    returnPill: pill('#E5F6F8', '#0E7490'),
    otherPill: pill('#F3F6FA', '#94a3b8'),
    /** Facts are side by side on wide screens, and below each other on phones. */
    facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg, maxWidth: '100%' },
    /** Shows cards in as many columns as fit on the screen. */
    grid: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    cell: { flexGrow: 1, flexBasis: 300, maxWidth: '100%', minWidth: 0 },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
  });
}
