import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import { ShownInParts } from './ShownInParts';
import { TableFrame } from './TableFrame';

export interface TableColumn<Row> {
  readonly label: string;
  /** Minimum width in points. On a wide page, the columns share the remaining space. */
  readonly width: number;
  readonly isAmount?: boolean;
  textOf(row: Row): string;
}

interface DataTableProps<Row> {
  /** For screen readers. */
  readonly label: string;
  readonly columns: readonly TableColumn<Row>[];
  readonly rows: readonly Row[];
  keyOf(row: Row, index: number): string;
  /** A button or the like for each row, in front of the columns. */
  actionOf?(row: Row): ReactNode;
}

const ACTION_WIDTH = 96;

/** A table of records. It scrolls sideways if the columns don't fit. */
export function DataTable<Row>({ label, columns, rows, keyOf, actionOf }: DataTableProps<Row>) {
  const styles = useStyles(buildStyles);
  const width = columns.reduce((sum, column) => sum + column.width, actionOf ? ACTION_WIDTH : 0);
  const cellStyle = ({ width: own, isAmount }: TableColumn<Row>) => [
    styles.cell,
    { flexGrow: own, flexBasis: own },
    isAmount && styles.amount,
  ];
  return (
    <ShownInParts
      items={rows}
      frame={(shown) => (
        <TableFrame label={label} width={width}>
          <View role="row" style={styles.row}>
            {actionOf && <View role="columnheader" aria-label="Action" style={styles.action} />}
            {columns.map((column) => (
              <Text key={column.label} role="columnheader" style={[cellStyle(column), styles.heading]}>
                {column.label}
              </Text>
            ))}
          </View>
          {shown}
        </TableFrame>
      )}
      renderItem={(row, index) => (
        <View key={keyOf(row, index)} role="row" style={[styles.row, styles.line]}>
          {actionOf && (
            <View role="cell" style={styles.action}>
              {actionOf(row)}
            </View>
          )}
          {columns.map((column) => (
            <Text key={column.label} role="cell" selectable style={cellStyle(column)}>
              {column.textOf(row) || '—'}
            </Text>
          ))}
        </View>
      )}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center' },
    line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palette.line },
    cell: {
      flexShrink: 0,
      minWidth: 0,
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 6,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 18,
      color: palette.ink,
    },
    action: { width: ACTION_WIDTH, paddingLeft: PREMIUM_SPACE.sm, alignItems: 'flex-start', justifyContent: 'center' },
    amount: { textAlign: 'right', fontVariant: ['tabular-nums'] },
    heading: { fontWeight: '700', color: palette.muted },
  });
