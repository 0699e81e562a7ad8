import { StyleSheet } from 'react-native';

import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

export const buildExportStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.lg, padding: PREMIUM_SPACE.md },
    step: { gap: PREMIUM_SPACE.sm },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.sm },
    /** For a row with a button beside a field that has a hint below it. */
    topAligned: { alignItems: 'flex-start' },
    field: { flexGrow: 1, flexBasis: 140, maxWidth: '100%' },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    label: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    strong: { fontWeight: '700', color: palette.ink },
    notice: {
      gap: 2,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.accentSoft,
    },
    good: { backgroundColor: palette.successSoft },
    goodText: { fontWeight: '700', color: palette.success },
    doubt: {
      borderWidth: 1,
      borderColor: premiumPaint(palette, 'color', PREMIUM_CHROME.warning),
      backgroundColor: palette.card,
    },
    doubtText: { fontWeight: '700', color: premiumPaint(palette, 'color', PREMIUM_CHROME.warning) },
  });
