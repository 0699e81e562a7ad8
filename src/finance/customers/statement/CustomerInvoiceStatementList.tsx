import { useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildCustomerInvoiceStatementRows } from '@/reports/customers/customerStatement';
import { isReportAmount, type ReportRow, reportCellText } from '@/reports/writers/reportModel';
import type { Row } from '@/resource-list/contract/row';
import { ActionButton } from '@/ui/buttons/ActionButton';

/** Number of invoices that each press of "Show more" adds. */
const STEP = 100;
const CHARACTER = 7;

/** A customer's invoices on screen, with the same columns and order as in the exported file. */
export function CustomerInvoiceStatementList({ invoices }: { readonly invoices: readonly Row[] }) {
  const styles = useStyles(buildStyles);
  const { height } = useWindowDimensions();
  const [most, setMost] = useState(STEP);
  const [header = [], ...rows] = buildCustomerInvoiceStatementRows(invoices);
  if (invoices.length === 0) return <Text style={styles.none}>No invoices returned for this customer.</Text>;
  const shown = rows.slice(0, most);
  const columnStyles = header.map((_title, column) => [
    { width: widthOf([header, ...shown], column) },
    shown.some((row) => isReportAmount(row[column])) && styles.amount,
  ]);
  const cells = (row: ReportRow, style: object, selectable: boolean) =>
    columnStyles.map((columnStyle, column) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the columns never change their places.
      <Text key={column} selectable={selectable} style={[style, columnStyle]}>
        {reportCellText(row[column])}
      </Text>
    ));
  return (
    <>
      <ScrollView
        horizontal
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        aria-label="Invoice statement"
        style={styles.frame}
      >
        <View>
          <View style={[styles.row, styles.head]}>{cells(header, styles.title, false)}</View>
          <ScrollView
            nestedScrollEnabled
            keyboardShouldPersistTaps="handled"
            style={{ maxHeight: Math.min(560, Math.max(320, Math.round(height * 0.45))) }}
          >
            {shown.map((row, index) => (
              <View key={reportCellText(row[0])} style={[styles.row, index % 2 === 1 && styles.shaded]}>
                {cells(row, styles.cell, true)}
              </View>
            ))}
          </ScrollView>
        </View>
      </ScrollView>
      {rows.length > most && (
        <ActionButton
          label={`Show more (${rows.length - most} left)`}
          tone="quiet"
          onPress={() => setMost(most + STEP)}
        />
      )}
    </>
  );
}

/** Column width for the longest text, within limits. Longer texts wrap. */
function widthOf(rows: readonly ReportRow[], column: number): number {
  const longest = Math.max(...rows.map((row) => reportCellText(row[column]).length));
  return column === 0 ? 48 : Math.min(260, Math.max(120, longest * CHARACTER + PREMIUM_SPACE.lg));
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    none: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.muted },
    frame: { flexGrow: 0, borderWidth: 1, borderColor: palette.line, borderRadius: PREMIUM_RADIUS.control },
    row: { flexDirection: 'row' },
    head: { backgroundColor: palette.accentSoft },
    shaded: { backgroundColor: palette.canvas },
    title: { padding: PREMIUM_SPACE.sm, fontSize: PREMIUM_TYPE.caption, fontWeight: '700', color: palette.ink },
    cell: { padding: PREMIUM_SPACE.sm, fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.ink },
    amount: { textAlign: 'right', fontVariant: ['tabular-nums'] },
  });
