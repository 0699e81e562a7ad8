import { cellAddress, columnLetters, quotedSheetName } from './cellAddress';
import type { DeflatedPart } from './deflatedPart';
import type { WorksheetPicture } from './workbookPicture';
import { CELL_STYLES, type CellStyle } from './workbookStyles';
import { escapeXml, SPREADSHEET_NAMESPACES, XML_DECLARATION } from './workbookXml';

/** A sheet as it is written. An empty text leaves no cell. */
export interface Worksheet {
  /** Clean and unique in its workbook, see `sheetNames.ts`. */
  readonly name: string;
  readonly rows: readonly (readonly (string | number)[])[];
  /** One for each column, in characters. */
  readonly columnWidths: readonly number[];
  /** Of the first rows, in points. */
  readonly rowHeights?: readonly number[];
  /** Without it, numbers show grouped thousands. */
  readonly numberStyle?: (column: number) => CellStyle;
  readonly textStyle?: (row: number, column: number) => CellStyle;
  readonly frozenRows?: number;
  readonly hasFilter?: boolean;
  readonly links?: readonly WorksheetLink[];
  readonly picture?: WorksheetPicture;
}

/** A link to the first cell of another sheet; row and column count from 0. */
export interface WorksheetLink {
  readonly row: number;
  readonly column: number;
  readonly sheetName: string;
  readonly tooltip: string;
}

/**
 * The texts of all sheets with their numbers; a cell holds the number. Texts written into the
 * cells themselves are allowed too, but some phones' viewers show nothing for them.
 */
export type SharedTexts = Map<string, number>;

/** Spreadsheet programs call a file with a longer one damaged. */
const TOOLTIP_LENGTH = 255;

/** Programs insist on this order of a sheet's elements. */
export function* writeWorksheet(part: DeflatedPart, sheet: Worksheet, texts: SharedTexts): Generator<void, void> {
  part.write(`${XML_DECLARATION}<worksheet ${SPREADSHEET_NAMESPACES}>`);
  if (sheet.frozenRows) part.write(frozenPaneXml(sheet.frozenRows));
  if (sheet.columnWidths.length > 0) part.write(columnsXml(sheet.columnWidths));
  part.write('<sheetData>');
  yield* writeRows(part, sheet, texts);
  part.write('</sheetData>');
  if (sheet.hasFilter) part.write(`<autoFilter ref="${filterRange(sheet)}"/>`);
  if (sheet.links?.length) part.write(linksXml(sheet.links));
  if (sheet.picture) part.write('<drawing r:id="rId1"/>');
  part.write('</worksheet>');
}

export function filterRange({ rows, columnWidths }: Worksheet): string {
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

function* writeRows(part: DeflatedPart, sheet: Worksheet, texts: SharedTexts): Generator<void, void> {
  const letters = sheet.columnWidths.map((_, column) => columnLetters(column));
  for (const [row, cells] of sheet.rows.entries()) {
    const height = sheet.rowHeights?.[row];
    let xml = `<row r="${row + 1}"${height ? ` ht="${height}" customHeight="1"` : ''}>`;
    cells.forEach((cell, column) => {
      if (cell === '') return;
      const ofNumber = () => sheet.numberStyle?.(column) ?? 'amount';
      const style = CELL_STYLES[typeof cell === 'number' ? ofNumber() : (sheet.textStyle?.(row, column) ?? 'plain')];
      const look = style === 0 ? '' : ` s="${style}"`;
      const value = typeof cell === 'number' ? `><v>${cell}` : ` t="s"><v>${sharedNumber(texts, cell)}`;
      xml += `<c r="${letters[column]}${row + 1}"${look}${value}</v></c>`;
    });
    part.write(`${xml}</row>`);
    yield;
  }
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
    const location = escapeXml(`${quotedSheetName(sheetName)}!A1`);
    return `<hyperlink ref="${address}" location="${location}" tooltip="${escapeXml(tooltip.slice(0, TOOLTIP_LENGTH))}"/>`;
  });
  return `<hyperlinks>${lines.join('')}</hyperlinks>`;
}
