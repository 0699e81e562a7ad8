import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';

export const createPremiumStyles = (palette: PremiumPalette) => {
  const ink = (colour: string) => premiumPaint(palette, 'color', colour);
  const ground = (colour: string) => premiumPaint(palette, 'backgroundColor', colour);
  const notice = {
    padding: PREMIUM_SPACE.md,
    borderRadius: PREMIUM_RADIUS.control,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '700',
  } as const;
  return StyleSheet.create({
    block: { gap: PREMIUM_SPACE.md },
    card: {
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    links: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
    link: { alignSelf: 'flex-start', marginLeft: -8 },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    heading: { fontSize: PREMIUM_TYPE.body, fontWeight: '800', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.ink },
    strong: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    linkText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentTextColour(palette) },
    /** For the message that a check hasn't finished. */
    unavailable: { ...notice, color: ink('#9a3412'), backgroundColor: ground('#ffedd5') },
    clear: { ...notice, color: ink('#166534'), backgroundColor: ground('#dcfce7') },
    alarm: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: ink('#9f1239') },
    moving: { color: ink('#166534') },
    stopped: { color: ink('#92400e') },
    offline: { color: ink('#475569') },
    overspeed: { color: ink('#b91c1c') },
    night: { color: palette.scheme === 'dark' ? '#C4B5FD' : '#6D28D9' },
    grid: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'stretch', gap: PREMIUM_SPACE.sm },
    cell: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 320,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    emptyCell: { flexGrow: 1, flexShrink: 1, flexBasis: 320, height: 0, marginTop: -PREMIUM_SPACE.sm },
    /** Two columns on wide screens, one on phones. */
    halves: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.lg },
    half: { flexGrow: 1, flexShrink: 1, flexBasis: 400, gap: PREMIUM_SPACE.md },
    tile: {
      minHeight: 64,
      alignItems: 'center',
      justifyContent: 'center',
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    selected: selectedStyle(palette),
    thick: { borderWidth: 3 },
    value: { fontSize: 22, lineHeight: 28, fontWeight: '800', color: palette.ink },
    unknown: { color: palette.muted },
    label: { fontSize: PREMIUM_TYPE.caption, fontWeight: '600', textAlign: 'center', color: palette.muted },
    pressed: { opacity: 0.7 },
    field: { flexGrow: 1, flexBasis: 150 },
  });
};
