import { type ReportRow, reportCellText } from './reportModel';

/** The text of a cell. Gets an apostrophe in front if a spreadsheet would run it as a formula. */
export function spreadsheetText(value: unknown): string {
  const text = reportCellText(value);
  if (/^-?\d+(\.\d+)?$/.test(text.trim())) return text;
  return /^\s*[=+\-@]\s*\S|^[\t\r]/.test(text) ? `'${text}` : text;
}

export function csvCell(value: unknown): string {
  return `"${spreadsheetText(value).replaceAll('"', '""')}"`;
}

/** Adds quotes only if the text has commas, quotes or line breaks. */
export function csvEscape(text: string): string {
  const doubled = text.replaceAll('"', '""');
  return /[",\n\r]/.test(doubled) ? `"${doubled}"` : doubled;
}

/** CSV with few quotes, because people also read it as plain text. No cell can run as a formula. */
export function formatReadableCsv(rows: readonly ReportRow[]): string {
  return rows.map((row) => row.map((cell) => csvEscape(spreadsheetText(cell))).join(',')).join('\n');
}
