import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

export const buildPaymentStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      padding: PREMIUM_SPACE.lg,
      gap: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    compact: { padding: PREMIUM_SPACE.md, gap: PREMIUM_SPACE.sm },
    /** A box for text inside another box. */
    innerBox: {
      padding: PREMIUM_SPACE.md,
      gap: 6,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    /** For an `innerBox` that contains fields. */
    innerForm: { gap: PREMIUM_SPACE.md },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    section: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.ink },
    strong: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    warning: {
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 18,
      fontWeight: '700',
      color: palette.warning,
    },
    link: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: accentTextColour(palette) },
    success: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.success },
    rows: { gap: PREMIUM_SPACE.sm },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    /** A title with a button beside it. */
    head: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
    },
    /** The text in a `head`. A long one wraps, and the button stays beside it unless large letters leave no room. */
    headText: { flexGrow: 1, flexBasis: 110, maxWidth: '100%' },
    shrinks: { flexShrink: 1 },
  });
