import { isReportAmount, type ReportCell, type ReportRow, reportCellText } from './reportModel';

/** Matches whole labels, because a supplier may be called "Total Haulage". */
const TOTAL = /^(?:total(?: paid| expense lines| \(all .*\)| \([A-Z]{3}\))?|category total|grand total(?: \(TZS\))?)$/i;
const AMOUNT = /^(?:(?:TZS|USD) |\$)?[-−]?\d{1,3}(?:,\d{3})*(?:\.\d+)?$/;
const LONGEST_FIGURE = 18;
const SPACE = 0x20;

/** Whether a row shows the totals of the rows above. The label is the first filled cell, which may be in any column. */
export function isTotalRow(row: ReportRow): boolean {
  const label = row.find((cell) => reportCellText(cell).trim() !== '');
  return typeof label === 'string' && TOTAL.test(label.trim());
}

/** True for the header "Field", "Value". Each row below it is a fact with its name. */
export function isFactTableHeader(header: ReportRow): boolean {
  const [first, second] = header.map((cell) => reportCellText(cell).trim().toLowerCase());
  return first === 'field' && second === 'value';
}

/** Removes columns that are empty in all rows. Tables with the header "Field", "Value" stay unchanged. */
export function removeEmptyColumns(rows: readonly ReportRow[]): readonly ReportRow[] {
  const [header = [], ...records] = rows;
  if (isFactTableHeader(header)) return rows;
  const isFilled = header.map((_, column) => records.some((row) => !isBlankCell(row[column])));
  return isFilled.includes(true) ? rows.map((row) => row.filter((_, column) => isFilled[column] !== false)) : rows;
}

/** Reports show "—" for a missing value. */
export function isBlankCell(cell: ReportCell): boolean {
  const text = reportCellText(cell).trim();
  return text === '' || text === '—';
}

export function isAmountCell(cell: ReportCell): boolean {
  return typeof cell === 'number' || isReportAmount(cell) || (typeof cell === 'string' && AMOUNT.test(cell));
}

/** True for amounts, dates, plates and other short texts with digits, which are hard to read when broken into lines. */
export function isUnbreakableCell(cell: ReportCell): boolean {
  const text = reportCellText(cell).trim();
  return isAmountCell(cell) || (text.length <= LONGEST_FIGURE && /\d/.test(text));
}

/** Each column must be wide enough for its longest word. */
export function findLongestWord(text: string): string {
  let longest = '';
  let start = 0;
  for (let end = 0; end <= text.length; end += 1) {
    if (end < text.length && text.charCodeAt(end) > SPACE) continue;
    if (end - start > longest.length) longest = text.slice(start, end);
    start = end + 1;
  }
  return longest;
}
