import { cellAddress, columnLetters, quoteSheetName } from './cellAddress';
import type { WorksheetPicture } from './workbookPicture';
import { CELL_STYLES, type CellStyle } from './workbookStyles';
import { escapeXml, SPREADSHEET_NAMESPACES, XML_DECLARATION } from './workbookXml';
import type { ZipEntryWriter } from './zipEntryWriter';

/** A sheet, ready to be written. An empty text creates no cell. */
export interface Worksheet {
  /** Must be valid and unique in the workbook. `sheetNames.ts` makes such names. */
  readonly name: string;
  readonly rows: readonly (readonly (string | number)[])[];
  /** Width of each column, in characters. */
  readonly columnWidths: readonly number[];
  /** Height of rows that differ from the default, in points. */
  readonly rowHeights?: ReadonlyMap<number, number>;
  /** By default, numbers are shown with thousands separators. */
  readonly numberStyle?: (column: number, row: number) => CellStyle;
  /** By default, the first row has the style of a header. */
  readonly textStyle?: (row: number, column: number) => CellStyle;
  readonly frozenRows?: number;
  /** The header row that is repeated on each printed page. By default the first row, and null for none. */
  readonly repeatedRow?: number | null;
  readonly hasFilter?: boolean;
  readonly links?: readonly WorksheetLink[];
  readonly picture?: WorksheetPicture;
}

/** A link to the first cell of another sheet. `row` and `column` start at 0. */
export interface WorksheetLink {
  readonly row: number;
  readonly column: number;
  readonly sheetName: string;
  readonly tooltip: string;
}

/**
 * The texts of all sheets with their numbers. Cells only contain the number, because some phones' viewers don't show
 * texts stored in cells.
 */
export type SharedTexts = Map<string, number>;

/** The attribute that gives a cell its style. The plain style needs none. */
const LOOKS = Object.values(CELL_STYLES).map((style) => (style === 0 ? '' : ` s="${style}"`));

/** Spreadsheet programs report a damaged file if a tooltip is longer. */
const TOOLTIP_LENGTH = 255;

/**
 * In characters. A wider sheet is printed on several pages side by side, because the text would be too small on one.
 */
const WIDEST_ON_A_PAGE = 300;

/** Spreadsheet programs only accept the elements of a sheet in this order. */
export function* writeWorksheet(part: ZipEntryWriter, sheet: Worksheet, texts: SharedTexts): Generator<void, void> {
  part.write(`${XML_DECLARATION}<worksheet ${SPREADSHEET_NAMESPACES}>`);
  part.write('<sheetPr><pageSetUpPr fitToPage="1"/></sheetPr>');
  if (sheet.frozenRows) part.write(frozenPaneXml(sheet.frozenRows));
  if (sheet.columnWidths.length > 0) part.write(columnsXml(sheet.columnWidths));
  part.write('<sheetData>');
  yield* writeRows(part, sheet, texts);
  part.write('</sheetData>');
  if (sheet.hasFilter) part.write(`<autoFilter ref="${worksheetCellRange(sheet)}"/>`);
  if (sheet.links?.length) part.write(linksXml(sheet.links));
  part.write(printedPageXml(sheet));
  if (sheet.picture) part.write('<drawing r:id="rId1"/>');
  part.write('</worksheet>');
}

/**
 * Prints on A4 landscape, fitted to the page width. The footer has the sheet's name and a page number such as "2 of
 * 30".
 */
function printedPageXml({ columnWidths }: Worksheet): string {
  const pages = Math.ceil(columnWidths.reduce((sum, width) => sum + width, 0) / WIDEST_ON_A_PAGE);
  return [
    '<pageMargins left="0.4" right="0.4" top="0.4" bottom="0.6" header="0.3" footer="0.3"/>',
    `<pageSetup paperSize="9" orientation="landscape" fitToWidth="${pages}" fitToHeight="0"/>`,
    '<headerFooter><oddFooter>&amp;L&amp;A&amp;R&amp;P of &amp;N</oddFooter></headerFooter>',
  ].join('');
}

export function worksheetCellRange({ rows, columnWidths }: Worksheet): string {
  return `A1:${cellAddress(rows.length - 1, columnWidths.length - 1)}`;
}

function frozenPaneXml(rows: number): string {
  const pane = `<pane ySplit="${rows}" topLeftCell="A${rows + 1}" activePane="bottomLeft" state="frozen"/>`;
  return `<sheetViews><sheetView workbookViewId="0">${pane}<selection pane="bottomLeft"/></sheetView></sheetViews>`;
}

function columnsXml(widths: readonly number[]): string {
  const columns = widths.map(
    (width, index) => `<col min="${index + 1}" max="${index + 1}" width="${width}" customWidth="1"/>`,
  );
  return `<cols>${columns.join('')}</cols>`;
}

function* writeRows(part: ZipEntryWriter, sheet: Worksheet, texts: SharedTexts): Generator<void, void> {
  const letters = sheet.columnWidths.map((_, column) => columnLetters(column));
  for (const [row, cells] of sheet.rows.entries()) {
    const height = sheet.rowHeights?.get(row);
    let xml = `<row r="${row + 1}"${height ? ` ht="${height}" customHeight="1"` : ''}>`;
    cells.forEach((cell, column) => {
      if (cell === '') return;
      const isNumber = typeof cell === 'number';
      const value = isNumber ? cell : sharedNumber(texts, cell);
      const style = isNumber ? numberStyle(sheet, column, row) : textStyle(sheet, row, column);
      const look = LOOKS[CELL_STYLES[style]] ?? '';
      xml += `<c r="${letters[column]}${row + 1}"${look}${isNumber ? '' : ' t="s"'}><v>${value}</v></c>`;
    });
    part.write(`${xml}</row>`);
    yield;
  }
}

function numberStyle(sheet: Worksheet, column: number, row: number): CellStyle {
  return sheet.numberStyle?.(column, row) ?? 'amount';
}

function textStyle(sheet: Worksheet, row: number, column: number): CellStyle {
  return sheet.textStyle?.(row, column) ?? (row === 0 ? 'header' : 'plain');
}

function sharedNumber(texts: SharedTexts, text: string): number {
  const known = texts.get(text);
  if (known !== undefined) return known;
  texts.set(text, texts.size);
  return texts.size - 1;
}

function linksXml(links: readonly WorksheetLink[]): string {
  const byCell = new Map(links.map((link) => [cellAddress(link.row, link.column), link]));
  const lines = [...byCell].map(([address, { sheetName, tooltip }]) => {
    const location = escapeXml(`${quoteSheetName(sheetName)}!A1`);
    return `<hyperlink ref="${address}" location="${location}" tooltip="${escapeXml(tooltip.slice(0, TOOLTIP_LENGTH))}"/>`;
  });
  return `<hyperlinks>${lines.join('')}</hyperlinks>`;
}
