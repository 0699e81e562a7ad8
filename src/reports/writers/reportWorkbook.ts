/*
 * Writes report sheets to the bytes of an XLSX workbook, or to the same bytes as Base64. For each
 * sheet, the cells and column widths are worked out first, then the row heights that follow from
 * those widths, and last the styles, which depend on both. The generators yield after each row, so
 * `runInSlices` can divide the work. The workbook writer and the set of taken names are shared by
 * all sheets of a workbook.
 */
import { runInSlices } from '@/core/actions/runInSlices';

import { bytesToBase64 } from './base64';
import { measureTextWidth } from './measureTextWidth';
import { isReportAmount, type ReportSheet } from './reportModel';
import { buildSheetContent, type SheetContent } from './reportSheetCells';
import { cleanSheetName, reserveSheetName } from './sheetNames';
import type { CellStyle } from './workbookStyles';
import { createWorkbookWriter } from './workbookWriter';

/** Line height in points. */
const LINE_HEIGHT = 15;
/**
 * Limits the height of very long texts: 28 lines would need 420 points and get 409.
 */
const HIGHEST_ROW = 409;
const SPACE = measureTextWidth(' ');
const WIDEST_LETTER = measureTextWidth('M');

export function buildReportWorkbookBytes(sheets: readonly ReportSheet[]): Promise<Uint8Array<ArrayBuffer>> {
  return runInSlices(writeReportWorkbook(sheets));
}

export async function buildReportXlsxBase64(sheets: readonly ReportSheet[]): Promise<string> {
  return bytesToBase64(await buildReportWorkbookBytes(sheets));
}

function* writeReportWorkbook(sheets: readonly ReportSheet[]): Generator<void, Uint8Array<ArrayBuffer>> {
  const workbook = createWorkbookWriter();
  const takenNames = new Set<string>();
  const filled = sheets.filter((sheet) => sheet.rows.length > 0);
  // Without any rows, the workbook still gets one sheet that says so.
  if (filled.length === 0) yield* workbook.add({ name: 'Empty', rows: [['No data']], columnWidths: [10] });
  for (const sheet of filled) {
    const content = yield* buildSheetContent(sheet);
    const { rows, columnWidths, headings } = content;
    const rowHeights = yield* heightsOfLongRows(content);
    // A `freezeRows` of 0 is kept and freezes nothing. Only when it is undefined does the heading
    // decide: a heading at index 3 freezes 4 rows.
    yield* workbook.add({
      name: reserveSheetName(sheet.name, takenNames),
      rows,
      columnWidths,
      rowHeights,
      ...cellStyles(sheet, content, rowHeights),
      frozenRows: sheet.freezeRows ?? (headings.main === null ? 0 : headings.main + 1),
      repeatedRow: headings.main,
      hasFilter: sheet.autoFilter && rows.length > 1 && columnWidths.length > 0,
      links: sheet.hyperlinks?.map(({ r, c, targetSheet, tooltip }) => {
        const sheetName = cleanSheetName(targetSheet);
        return { row: r, column: c, sheetName, tooltip: tooltip || sheetName };
      }),
    });
  }
  return yield* workbook.finish();
}

/** Heights of rows with several lines of text. Some programs cut the text off if the row has no height of its own. */
function* heightsOfLongRows({ rows, columnWidths, flowing }: SheetContent): Generator<void, Map<number, number>> {
  const heights = new Map<number, number>();
  for (const [row, cells] of rows.entries()) {
    let lines = 1;
    cells.forEach((cell, column) => {
      // Numbers stay on one line, and flowing texts run on over the empty cells beside them.
      if (typeof cell === 'number' || flowing.get(row) === column) return;
      lines = Math.max(lines, countLines(cell, (columnWidths[column] ?? 0) - 1));
    });
    if (lines > 1) heights.set(row, Math.min(HIGHEST_ROW, lines * LINE_HEIGHT));
    yield;
  }
  return heights;
}

/**
 * Estimates the lines by filling them word by word. With a width of 10, words that measure 5 and 7
 * need two lines.
 */
function countLines(text: string, width: number): number {
  // Spares measuring the words of texts that fit even if each letter were as wide as an M.
  if (text.length * WIDEST_LETTER <= width && !text.includes('\n')) return 1;
  let lines = 0;
  for (const paragraph of text.split('\n')) {
    lines += 1;
    let end = 0;
    for (const word of paragraph.split(' ')) {
      const length = measureTextWidth(word);
      // The first word of a line never starts a new one, or a long word would leave an empty line
      // above it.
      if (end > 0 && end + length > width) {
        lines += 1;
        end = 0;
      }
      // A word that is longer than a line is broken.
      lines += Math.floor(length / (width + 1));
      end += length + SPACE;
    }
  }
  return lines;
}

function cellStyles(
  { rows }: ReportSheet,
  { isInDollars, headings, boldRows, flowing }: SheetContent,
  rowHeights: ReadonlyMap<number, number>,
) {
  return {
    numberStyle(column: number, row: number): CellStyle {
      if (isInDollars(row, column)) return boldRows.has(row) ? 'boldDollars' : 'dollars';
      return boldRows.has(row) ? 'boldAmount' : 'amount';
    },
    textStyle(row: number, column: number): CellStyle {
      if (headings.rows.has(row)) return 'header';
      // Looks at the report's own cell, because in the content an amount kept as text is already a
      // plain string. This comes before the check for long rows, so such an amount keeps its style
      // there too.
      if (isReportAmount(rows[row]?.[column])) return boldRows.has(row) ? 'boldAmountText' : 'amountText';
      if (rowHeights.has(row) && flowing.get(row) !== column) return boldRows.has(row) ? 'boldLines' : 'lines';
      return boldRows.has(row) ? 'bold' : 'plain';
    },
  };
}
