import { StyleSheet } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';

/** What is laid out in the workspace only; words and boxes look as in all payments. */
export const buildWorkspaceStyles = (palette: PremiumPalette) =>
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
    chosenTab: { borderColor: accentText(palette), backgroundColor: palette.accentSoft },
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
    selectedItem: { borderLeftWidth: 4, borderLeftColor: accentText(palette), paddingLeft: PREMIUM_SPACE.sm },
    facts: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0 },
    phoneFacts: { minWidth: 0 },
    controls: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    checkbox: { minWidth: 92, minHeight: 44, justifyContent: 'center' },
    checkboxText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentText(palette) },
    amountField: { width: 210 },
    figure: { flexDirection: 'row', gap: PREMIUM_SPACE.md },
    figureName: { width: 92, fontSize: 14, lineHeight: 21, color: palette.muted },
    figureValue: { flex: 1, fontSize: 14, lineHeight: 21, fontWeight: '600', color: palette.ink },
  });
