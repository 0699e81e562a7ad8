import { StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';

/** Text styles and boxes come from `buildPaymentStyles`. */
export const buildApprovalStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { padding: PREMIUM_SPACE.md, gap: PREMIUM_SPACE.md },
    /** For a part that has margins of its own. */
    wholeWidth: { margin: -PREMIUM_SPACE.md },
    tools: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    search: { flexGrow: 1, flexBasis: 280, maxWidth: 560 },
    group: {
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
      overflow: 'hidden',
    },
    head: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.lg,
      rowGap: PREMIUM_SPACE.xs,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
    },
    name: { flexGrow: 1, flexBasis: 220, minHeight: 44, justifyContent: 'center' },
    buckets: { maxWidth: '100%', flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.md },
    // The same width for every person, so that the sums line up in columns.
    bucket: { width: 170, textAlign: 'right', fontVariant: ['tabular-nums'] },
    why: { paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
    item: {
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.md,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
    focused: { borderWidth: 2, borderTopWidth: 2, borderColor: accentTextColour(palette) },
    selected: selectedStyle(palette),
    /** On wide screens: details on the left, amounts in the middle, buttons on the right. */
    columns: { flexDirection: 'row', alignItems: 'flex-start', gap: PREMIUM_SPACE.lg },
    stack: { gap: PREMIUM_SPACE.sm },
    named: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    facts: { flex: 1, minWidth: 0, gap: 2 },
    amounts: { flexDirection: 'row', gap: PREMIUM_SPACE.md },
    amount: { minWidth: 104 },
    twoByTwo: { flexWrap: 'wrap', maxWidth: 272 },
    half: { flexGrow: 1, flexBasis: '40%' },
    figure: { fontSize: 14, fontWeight: '600', textAlign: 'right', fontVariant: ['tabular-nums'], color: palette.ink },
    caption: { fontSize: PREMIUM_TYPE.caption, textAlign: 'right', color: palette.muted },
    pale: { color: palette.muted, fontWeight: '400' },
    actions: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    wideActions: { width: 330, justifyContent: 'flex-end' },
    tick: { minWidth: 28, minHeight: 44, justifyContent: 'center' },
    tickText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: accentTextColour(palette) },
    chosen: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'flex-end',
      gap: PREMIUM_SPACE.md,
      padding: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
      boxShadow: '0 4px 16px rgba(7, 14, 26, 0.16)',
    },
    exports: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm, paddingTop: PREMIUM_SPACE.sm },
  });
