import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { FORM_MAX_WIDTH, TEXT_MAX_WIDTH } from '@/core/theme/layout';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';

export const buildCardPageStyles = (palette: PremiumPalette) => {
  const warning = premiumPaint(palette, 'color', PREMIUM_CHROME.warning);
  return StyleSheet.create({
    screen: { flex: 1, backgroundColor: palette.canvas },
    banner: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
      backgroundColor: palette.canvas,
    },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    content: { gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.md, paddingBottom: 140 },
    section: { gap: PREMIUM_SPACE.md },
    heading: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    text: { fontSize: 14, lineHeight: 20, color: palette.ink },
    strong: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.ink },
    hint: { maxWidth: TEXT_MAX_WIDTH, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    message: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: warning },
    error: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.danger },
    card: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    /** `waiting` marks a card that is waiting for the user, `taken` one with a warning. */
    waiting: { borderColor: accentTextColour(palette) },
    taken: { borderColor: warning },
    chosen: selectedStyle(palette),
    highlighted: { borderWidth: 2, borderColor: accentTextColour(palette) },
    form: { width: '100%', maxWidth: FORM_MAX_WIDTH },
    /** The button that sends a card's form. It isn't wider than on a phone. */
    send: { width: '100%', maxWidth: 440 },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    /** For `quiet` buttons. The negative margin lines up their labels with the texts above. */
    links: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginHorizontal: -PREMIUM_SPACE.sm },
    folds: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.xl },
    /** Cancels the margin that a row of chips has. */
    chips: { marginHorizontal: -PREMIUM_SPACE.md },
    fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.md },
    field: { flexGrow: 1, flexBasis: 240 },
    small: { flexGrow: 1, flexBasis: 130 },
    /** The two halves of a page. On phones, one is below the other. */
    halves: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.lg },
    half: { flexGrow: 1, flexBasis: 380, flexShrink: 1, gap: PREMIUM_SPACE.md },
  });
};
