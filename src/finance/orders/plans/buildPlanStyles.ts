import { StyleSheet } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';

export const buildPlanStyles = (palette: PremiumPalette) => ({
  ...buildPaymentStyles(palette),
  ...StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.lg },
    step: { gap: PREMIUM_SPACE.sm },
    card: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    waits: { borderColor: palette.warning },
    selected: selectedStyle(palette),
    /** Facts on the left and actions on the right, if there is room. */
    split: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    facts: { flexGrow: 1, flexShrink: 1, flexBasis: 300, gap: 2 },
    figures: { flexShrink: 1, flexBasis: 260, gap: 2 },
    badges: { flexShrink: 1, flexBasis: 250, flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.xs },
    badge: {
      alignSelf: 'flex-start',
      paddingHorizontal: 10,
      paddingVertical: 3,
      borderRadius: PREMIUM_RADIUS.pill,
      backgroundColor: palette.canvas,
    },
    badgeText: { fontSize: 12, fontWeight: '700', color: palette.muted },
    urgentText: { color: palette.danger },
    warningText: { color: palette.warning },
    urgent: { backgroundColor: palette.dangerSoft },
    good: { color: palette.success },
    bad: { color: palette.danger },
  }),
});
