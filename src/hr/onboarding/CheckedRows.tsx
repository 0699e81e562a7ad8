/*
 * Lists the checked rows of a workbook, sorted by how much attention they need, and shows beside
 * each its issue, its possible duplicate or the ready text. It keeps no state: removing a row is
 * left to the parent through onTakeOut, and without that callback duplicates are shown with no
 * button.
 */
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { CheckedWorkbookRow } from './workbookViewModel';

interface CheckedRowsProps {
  readonly rows: readonly CheckedWorkbookRow[];
  /** The text beside a row without issues. */
  readonly ready: string;
  /** Removes a row from the workbook. Offered if the person may already be an employee. */
  readonly onTakeOut?: (row: CheckedWorkbookRow) => void;
}

/**
 * The checked rows of a workbook. Rows with issues come first because they block the others, then possible duplicates.
 */
export function CheckedRows({ rows, ready, onTakeOut }: CheckedRowsProps) {
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  // Stays below the useStyles calls, because React needs the same hooks in the same order on each
  // render, with or without rows.
  if (rows.length === 0) return null;
  // An issue outranks a twin, so a row with both goes to the first group. If row 2 is clean, row 3
  // has a twin and row 4 has an issue, the order is 4, 3, 2.
  const placeOf = ({ issues, twin }: CheckedWorkbookRow) => (issues ? 0 : twin ? 1 : 2);
  // Sorts a copy, since sort() would reorder the caller's array. The sort is stable, so rows
  // within a group keep the order they came in.
  const sorted = [...rows].sort((a, b) => placeOf(a) - placeOf(b));
  return (
    <View role="list" aria-label="Rows of the workbook">
      <ShownInParts
        items={sorted}
        renderItem={(row) => {
          // The issue text takes the place of the note, the ready text and the duplicate notice,
          // so a row with both an issue and a twin offers no Remove button until the issue is
          // gone.
          const { number, facts, note, issues, twin } = row;
          return (
            <View key={number} role="listitem" style={styles.row}>
              <View style={styles.facts}>
                <Text style={page.text}>{`Row ${number}: ${facts}`}</Text>
                {note !== '' && !issues && <Text style={page.hint}>{note}</Text>}
              </View>
              {issues || !twin ? (
                <Text style={issues ? page.error : page.hint}>{issues || ready}</Text>
              ) : (
                <View style={page.row}>
                  <Text style={page.message}>{`Same name as ${twin.holder}`}</Text>
                  {onTakeOut && (
                    <ActionButton
                      tone="quiet"
                      label="Remove"
                      accessibilityLabel={`Remove row ${number}, ${twin.name}`}
                      onPress={() => onTakeOut(row)}
                    />
                  )}
                </View>
              )}
            </View>
          );
        }}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'space-between',
      columnGap: PREMIUM_SPACE.lg,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    facts: { flexShrink: 1 },
  });
