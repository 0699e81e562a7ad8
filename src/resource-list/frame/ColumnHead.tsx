import { StyleSheet, Text, View } from 'react-native';

import { isSameData } from '@/core/json/isSameData';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { OpenList } from '@/resource-list/contract/openList';
import { canOpenRowDetails } from '@/resource-list/engine/rowDetails';
import { useListState } from '@/resource-list/engine/useOpenList';

import { cardActionsWidth } from './CardActions';
import { figureCaption, figureColumnWidth } from './figureColumns';
import { readCardHeader } from './readCardHeader';

/** The captions of the rows' figures. All rows of a list have the same ones. */
export function ColumnHead() {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { columns, actions } = useListState(readColumns, isSameData);
  if (!isWide || columns.length === 0) return null;
  return (
    // Screen readers find the captions in the rows.
    <View aria-hidden style={styles.head}>
      <View style={styles.texts} />
      {columns.map(({ caption, width }) => (
        <Text key={caption} style={[styles.caption, { width }]}>
          {caption}
        </Text>
      ))}
      <View style={{ width: actions }} />
    </View>
  );
}

function readColumns(list: OpenList) {
  const [first] = list.rows('visible');
  if (!first) return { columns: [], actions: 0 };
  const { lines, detailsLabel } = readCardHeader(list, first);
  return {
    columns: lines.map((line) => ({ caption: figureCaption(line.label), width: figureColumnWidth(line) })),
    actions: canOpenRowDetails(list) ? cardActionsWidth(0, detailsLabel) - PREMIUM_SPACE.xs : PREMIUM_SPACE.xs,
  };
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    // The same spaces as in a row, so that the captions stand above their figures.
    head: {
      flexDirection: 'row',
      alignItems: 'flex-end',
      columnGap: PREMIUM_SPACE.sm,
      marginHorizontal: PREMIUM_SPACE.md,
      paddingLeft: PREMIUM_SPACE.md,
      paddingRight: 1,
      paddingVertical: PREMIUM_SPACE.xs,
      backgroundColor: palette.canvas,
    },
    texts: { flex: 1, minWidth: 140 },
    caption: {
      flexShrink: 1,
      fontSize: PREMIUM_TYPE.caption,
      lineHeight: 16,
      textAlign: 'right',
      color: palette.muted,
    },
  });
