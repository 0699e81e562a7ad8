import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';

export function recordCardStyle(palette: PremiumPalette) {
  return {
    marginHorizontal: PREMIUM_SPACE.md,
    marginBottom: PREMIUM_SPACE.sm,
    borderWidth: 1,
    borderColor: palette.line,
    borderRadius: PREMIUM_RADIUS.card,
    backgroundColor: palette.card,
  };
}
