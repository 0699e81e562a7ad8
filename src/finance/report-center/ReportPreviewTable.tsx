import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { capitalize, codeToWords } from '@/core/text/codeToWords';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { previewCellValue } from '@/records/owners/reportPayload';
import { previewColumns } from '@/records/previewColumns';
import { printedFieldCell } from '@/reports/writers/recordSheet';
import { reportCellText } from '@/reports/writers/reportModel';

const SHOWN_ROWS = 50;
/** Widths in points, for letters of the usual size. */
const NARROWEST = 72;
const WIDEST = 240;
const LETTER = 7.5;

/** Shows the first rows of a report. Exports contain all of them. */
export function ReportPreviewTable({ rows }: { readonly rows: readonly JsonRecord[] }) {
  const styles = useStyles(buildStyles);
  const { fontScale } = useWindowDimensions();
  const shown = rows.slice(0, SHOWN_ROWS);
  const columns = previewColumns(rows).map((key) => {
    const heading = capitalize(codeToWords(key));
    const texts = shown.map((row) => reportCellText(printedFieldCell(key, row[key], previewCellValue(key, row))));
    // Headings can wrap onto two lines of different length.
    const longest = Math.max(heading.length / 2 + 3, ...texts.map(({ length }) => length));
    const width =
      Math.min(WIDEST, Math.max(NARROWEST, longest * LETTER + 2 * PREMIUM_SPACE.sm)) * Math.max(1, fontScale);
    const isNumber = shown.some((row) => typeof row[key] === 'number');
    return { key, heading, texts, look: [styles.cell, { width }, isNumber && styles.number] };
  });
  return (
    <>
      <ScrollView horizontal keyboardShouldPersistTaps="handled" style={styles.frame}>
        <View role="table" aria-label="Preview">
          <View role="row" style={[styles.row, styles.head]}>
            {columns.map(({ key, heading, look }) => (
              <Text key={key} role="columnheader" numberOfLines={2} style={[look, styles.heading]}>
                {heading}
              </Text>
            ))}
          </View>
          {shown.map((_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: rows of a report have no id and never move
            <View key={index} role="row" style={styles.row}>
              {columns.map(({ key, texts, look }) => (
                <Text key={key} role="cell" numberOfLines={4} style={look}>
                  {texts[index]}
                </Text>
              ))}
            </View>
          ))}
        </View>
      </ScrollView>
      {rows.length > SHOWN_ROWS && (
        <Text
          style={styles.note}
        >{`Showing the first ${SHOWN_ROWS} rows. Excel and PDF files contain all of them.`}</Text>
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    frame: {
      flexGrow: 0,
      alignSelf: 'flex-start',
      maxWidth: '100%',
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    row: { flexDirection: 'row', borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palette.line },
    head: { borderTopWidth: 0 },
    cell: {
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 6,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 18,
      color: palette.ink,
    },
    number: { textAlign: 'right', fontVariant: ['tabular-nums'] },
    note: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
    heading: { fontWeight: '700', color: palette.muted },
  });
