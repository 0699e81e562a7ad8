import { type ReportRow, reportCellText } from './reportModel';

/** The text of a cell; what a spreadsheet would run as a formula gets an apostrophe in front. */
export function spreadsheetText(value: unknown): string {
  const text = reportCellText(value);
  if (/^-?\d+(\.\d+)?$/.test(text.trim())) return text;
  return /^\s*[=+\-@]\s*\S|^[\t\r]/.test(text) ? `'${text}` : text;
}

export function csvCell(value: unknown): string {
  return `"${spreadsheetText(value).replaceAll('"', '""')}"`;
}

/** Quoted only where a reader would otherwise split the cell. */
export function csvEscape(text: string): string {
  const doubled = text.replaceAll('"', '""');
  return /[",\n]/.test(doubled) ? `"${doubled}"` : doubled;
}

/** The lines of a report that people read as a text too: few quotes, and no formula. */
export function csvLines(rows: readonly ReportRow[]): string {
  return rows.map((row) => row.map((cell) => csvEscape(spreadsheetText(cell))).join(',')).join('\n');
}
