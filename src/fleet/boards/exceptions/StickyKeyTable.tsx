import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { frozenColumnStyle } from './frozenColumn';

export interface StickyKeyTableColumn {
  readonly key: string;
  readonly label: string;
  readonly flex?: number;
  /** Aligns the numbers of this column to the right. */
  readonly isFigure?: boolean;
}

export interface StickyKeyTableRow {
  readonly id: string;
  /** Texts by the `key` of their column. */
  readonly cells: Readonly<Record<string, string>>;
  readonly onPress?: () => void;
}

interface StickyKeyTableProps {
  /** In browsers, the first column stays at the left edge while the table scrolls sideways. */
  readonly columns: readonly StickyKeyTableColumn[];
  readonly rows: readonly StickyKeyTableRow[];
  readonly emptyLabel: string;
}

/** Rows added by each press on "Show more". */
const STEP = 200;

export function StickyKeyTable({ columns, rows, emptyLabel }: StickyKeyTableProps) {
  const styles = useStyles(buildStyles);
  const [most, setMost] = useState(STEP);
  if (columns.length === 0) return null;
  const line = (text: (column: StickyKeyTableColumn) => string, isHead: boolean) =>
    columns.map((column, index) => (
      <View
        key={column.key}
        style={
          index === 0
            ? [styles.cell, styles.key, isHead && styles.headRow, frozenColumnStyle]
            : [styles.cell, { flexGrow: column.flex ?? 1 }]
        }
      >
        <Text
          style={[isHead ? styles.head : index === 0 ? styles.strong : styles.text, column.isFigure && styles.figure]}
        >
          {keepFactsTogether(text(column))}
        </Text>
      </View>
    ));
  return (
    <View style={styles.table}>
      {/* Focusable, so that the arrow keys can scroll the table. */}
      <ScrollView
        horizontal
        keyboardShouldPersistTaps="handled"
        role="group"
        tabIndex={0}
        aria-label="Review table"
        contentContainerStyle={styles.content}
      >
        <View style={styles.body}>
          <View style={[styles.row, styles.headRow]}>{line(({ label }) => label, true)}</View>
          {rows.length === 0 && <Text style={[styles.text, styles.empty]}>{emptyLabel}</Text>}
          {rows.slice(0, most).map(({ id, cells, onPress }) => {
            const content = line(({ key }) => cells[key] ?? '', false);
            return onPress ? (
              <Pressable key={id} role="button" onPress={onPress} style={styles.row}>
                {content}
              </Pressable>
            ) : (
              <View key={id} style={styles.row}>
                {content}
              </View>
            );
          })}
        </View>
      </ScrollView>
      {rows.length > most && (
        <ActionButton
          label={`Show more (${rows.length - most} left)`}
          tone="quiet"
          onPress={() => setMost(most + STEP)}
        />
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    table: {
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      overflow: 'hidden',
      backgroundColor: palette.card,
    },
    content: { minWidth: '100%' },
    body: { flexGrow: 1 },
    row: { flexDirection: 'row', borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palette.line },
    headRow: { borderTopWidth: 0, backgroundColor: palette.canvas },
    // Narrow enough for three columns on a small phone.
    cell: { width: 112, padding: PREMIUM_SPACE.sm, justifyContent: 'center', minHeight: 40 },
    key: { flexGrow: 1, backgroundColor: palette.card },
    head: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.muted },
    strong: { fontSize: 14, fontWeight: '700', color: palette.ink },
    text: { fontSize: 14, color: palette.ink },
    figure: { textAlign: 'right', fontVariant: ['tabular-nums'] },
    empty: { padding: PREMIUM_SPACE.md, color: palette.muted },
  });
