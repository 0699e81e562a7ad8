import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';

import type { ExpiryBadge } from './documentRules';

const BADGES: Readonly<Record<ExpiryBadge, { readonly color: string; readonly backgroundColor: string }>> = {
  'Needs review': { color: '#9a3412', backgroundColor: '#fff7ed' },
  'Starts later': { color: '#1d4ed8', backgroundColor: '#eff6ff' },
  Expired: { color: '#b91c1c', backgroundColor: '#fef2f2' },
  'No expiry date': { color: '#334155', backgroundColor: '#F3F6FA' },
  Expiring: { color: '#b45309', backgroundColor: '#fffbeb' },
  Active: { color: '#166534', backgroundColor: '#f0fdf4' },
};

export function badgeColours(palette: PremiumPalette, badge: ExpiryBadge) {
  const { color, backgroundColor } = BADGES[badge];
  return {
    color: premiumPaint(palette, 'color', color),
    backgroundColor: premiumPaint(palette, 'backgroundColor', backgroundColor),
  };
}

export const buildDocumentStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    head: { gap: PREMIUM_SPACE.sm, paddingTop: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
    /** Gives text and buttons the same side margins as the cards. */
    inset: { marginHorizontal: PREMIUM_SPACE.md },
    card: { ...recordCardStyle(palette), gap: 4, padding: PREMIUM_SPACE.md },
    line: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    links: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginHorizontal: -PREMIUM_SPACE.sm },
    actions: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.md },
    column: { flex: 1, gap: 2 },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.ink },
    muted: { fontSize: 14, lineHeight: 20, color: palette.muted },
    strong: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.ink },
    error: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: palette.danger },
    warning: {
      fontSize: 14,
      lineHeight: 20,
      fontWeight: '600',
      color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning),
    },
    badge: {
      alignSelf: 'flex-start',
      paddingHorizontal: 10,
      paddingVertical: 3,
      borderRadius: PREMIUM_RADIUS.pill,
      overflow: 'hidden',
      fontSize: PREMIUM_TYPE.caption,
      fontWeight: '700',
    },
    box: { gap: 2, padding: PREMIUM_SPACE.md, borderRadius: PREMIUM_RADIUS.control, backgroundColor: palette.canvas },
    highlighted: { borderWidth: 2, borderColor: premiumPaint(palette, 'borderColor', '#f59e0b') },
    fields: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
    /** On wide screens, two or three fields share a row. */
    field: { flexGrow: 1, flexBasis: 260, maxWidth: '100%' },
    wide: { flexBasis: '100%' },
    add: { alignSelf: 'flex-start', minHeight: 44, justifyContent: 'center', paddingHorizontal: PREMIUM_SPACE.sm },
    addLabel: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: accentTextColour(palette) },
    checkbox: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm, minHeight: 44 },
    tick: {
      width: 24,
      height: 24,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderColor: accentTextColour(palette),
      borderRadius: 6,
    },
    tickMark: { fontSize: 14, lineHeight: 18, fontWeight: '800', color: accentTextColour(palette) },
    thumbnail: { width: 72, height: 72, borderRadius: 8 },
    waiting: { padding: PREMIUM_SPACE.xl },
  });
