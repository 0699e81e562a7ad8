import { StyleSheet } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

/** Styles shared by the sections of the module catalogue. */
export const buildCatalogueStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    /** For content that has its own margins. */
    fullWidth: { margin: -PREMIUM_SPACE.lg },
    section: { gap: PREMIUM_SPACE.sm },
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: PREMIUM_SPACE.sm },
    title: { fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      maxWidth: '100%',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
  });
