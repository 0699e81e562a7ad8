import { reportCellText } from './reportModel';

/** The text of a cell; what a spreadsheet would run as a formula gets an apostrophe in front. */
export function spreadsheetText(value: unknown): string {
  const text = reportCellText(value);
  if (/^-?\d+(\.\d+)?$/.test(text.trim())) return text;
  return /^\s*[=+\-@]\s*\S|^[\t\r]/.test(text) ? `'${text}` : text;
}

export function csvCell(value: unknown): string {
  return `"${spreadsheetText(value).replaceAll('"', '""')}"`;
}
