import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

export const buildFieldStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    field: { gap: 6 },
    caption: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.ink },
    box: {
      minHeight: 48,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    focused: {
      borderColor: accentTextColour(palette),
      boxShadow: `0 0 0 1px ${accentTextColour(palette)}`,
      outlineWidth: 0,
      outlineStyle: 'solid',
    },
    refused: { borderColor: palette.danger },
    text: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.md,
      // Phone browsers zoom in on fields with a smaller font.
      fontSize: 16,
      color: palette.ink,
    },
    disabled: { opacity: 0.6 },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    error: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, fontWeight: '600', color: palette.danger },
  });
