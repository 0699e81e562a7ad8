import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { CheckedRow } from './workbookDesk';

interface CheckedRowsProps {
  readonly rows: readonly CheckedRow[];
  /** What stands at a row without issues. */
  readonly ready: string;
}

/** A workbook as the server has read it. Rows with issues come first: they hold back the rest. */
export function CheckedRows({ rows, ready }: CheckedRowsProps) {
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  if (rows.length === 0) return null;
  const sorted = [...rows].sort((a, b) => Number(!a.issues) - Number(!b.issues));
  return (
    <View role="list" aria-label="Rows of the workbook">
      <ShownInParts
        items={sorted}
        renderItem={({ number, facts, note, issues }) => (
          <View key={number} role="listitem" style={styles.row}>
            <View style={styles.facts}>
              <Text style={page.text}>{`Row ${number}: ${facts}`}</Text>
              {note !== '' && !issues && <Text style={page.hint}>{note}</Text>}
            </View>
            <Text style={issues ? page.error : page.hint}>{issues || ready}</Text>
          </View>
        )}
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
