import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

/** Large enough to press with a thumb in a truck's cab. */
export const DRIVER_BUTTON_HEIGHT = 56;

export const buildDriverStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    /** One column on wide screens too, to be read from top to bottom. */
    column: {
      width: '100%',
      maxWidth: 720,
      alignSelf: 'center',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.lg,
      paddingBottom: PREMIUM_SPACE.xl * 2,
    },
    title: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    plate: { fontSize: 26, fontWeight: '800', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.ink },
    muted: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, color: palette.muted },
    error: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, fontWeight: '700', color: palette.danger },
    warning: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, fontWeight: '700', color: palette.warning },
    card: {
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.lg,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    /** One of several entries in a card, with a line above it. */
    entry: {
      gap: PREMIUM_SPACE.sm,
      paddingTop: PREMIUM_SPACE.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.lineStrong,
    },
    strong: { fontSize: PREMIUM_TYPE.body, lineHeight: 22, fontWeight: '700', color: palette.ink },
    heading: { fontSize: 18, fontWeight: '800', color: palette.ink },
    big: { minHeight: DRIVER_BUTTON_HEIGHT },
    /** A row that opens something, such as a menu item. */
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.md,
      minHeight: DRIVER_BUTTON_HEIGHT + PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.lineStrong,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    words: { flexShrink: 1, flexGrow: 1 },
    rowTitle: { fontSize: 17, fontWeight: '700', color: accentTextColour(palette) },
    pressed: { opacity: 0.7 },
  });
