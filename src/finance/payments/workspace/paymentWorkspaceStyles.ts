import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';

/** Text styles and boxes come from `buildPaymentStyles`. */
export const buildPaymentWorkspaceStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { padding: PREMIUM_SPACE.md, gap: PREMIUM_SPACE.md },
    columns: { flexDirection: 'row', alignItems: 'flex-start', gap: PREMIUM_SPACE.lg },
    column: { gap: PREMIUM_SPACE.md },
    main: { flex: 1, minWidth: 0, gap: PREMIUM_SPACE.md },
    side: { width: 330 },
    balance: {
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      overflow: 'hidden',
    },
    tabs: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    tab: {
      minHeight: 52,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: 6,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    chosenTab: selectedStyle(palette),
    tabLabel: { fontSize: 14, fontWeight: '700', color: palette.ink },
    group: {
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
      overflow: 'hidden',
    },
    groupHead: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      columnGap: PREMIUM_SPACE.lg,
      rowGap: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      backgroundColor: palette.canvas,
    },
    item: {
      gap: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
    wideItem: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.lg },
    selectedItem: selectedStyle(palette),
    // The same width in all rows, so that the amounts line up, whatever space the buttons need.
    wideFacts: { width: '52%' },
    sum: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: PREMIUM_SPACE.md },
    // With large letters, the amount moves below the facts instead of squeezing them.
    facts: { flexGrow: 1, flexBasis: 140, maxWidth: '100%' },
    amount: { marginLeft: 'auto', textAlign: 'right', fontVariant: ['tabular-nums'] },
    controls: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    wideControls: { flex: 1, justifyContent: 'flex-end' },
    checkbox: { minWidth: 92, minHeight: 44, justifyContent: 'center' },
    checkboxText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentTextColour(palette) },
    payBar: {
      alignItems: 'flex-end',
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
      boxShadow: '0 4px 16px rgba(7, 14, 26, 0.16)',
    },
    amountField: { width: 210 },
    figure: { flexDirection: 'row', gap: PREMIUM_SPACE.md },
    figureName: { width: 92, fontSize: 14, lineHeight: 21, color: palette.muted },
    figureValue: { flex: 1, fontSize: 14, lineHeight: 21, fontWeight: '600', color: palette.ink },
  });
