import { isReportAmount, type ReportCell, type ReportRow, reportCellText } from './reportModel';

/** Said of a whole list: a supplier may be called "Total Haulage". */
const TOTAL = /^(?:total(?: paid| expense lines| \(all .*\)| \([A-Z]{3}\))?|category total|grand total(?: \(TZS\))?)$/i;
const AMOUNT = /^(?:(?:TZS|USD) |\$)?[-−]?\d{1,3}(?:,\d{3})*(?:\.\d+)?$/;
const LONGEST_FIGURE = 18;
const SPACE = 0x20;

/** Whether a row states what the rows above it come to. Its label may stand beside its amount. */
export function isTotalRow(row: ReportRow): boolean {
  const label = row.find((cell) => reportCellText(cell).trim() !== '');
  return typeof label === 'string' && TOTAL.test(label.trim());
}

/** Whether a table with this header lists facts, each beside its name. */
export function namesPairs(header: ReportRow): boolean {
  const [first, second] = header.map((cell) => reportCellText(cell).trim().toLowerCase());
  return first === 'field' && second === 'value';
}

/** The columns that say something in at least one row. What a table lists beside its names stays. */
export function filledColumns(rows: readonly ReportRow[]): readonly ReportRow[] {
  const [header = [], ...records] = rows;
  if (namesPairs(header)) return rows;
  const isFilled = header.map((_, column) => records.some((row) => !isBlank(row[column])));
  return isFilled.includes(true) ? rows.map((row) => row.filter((_, column) => isFilled[column] !== false)) : rows;
}

/** Reports write "—" for a value that is missing. */
export function isBlank(cell: ReportCell): boolean {
  const text = reportCellText(cell).trim();
  return text === '' || text === '—';
}

export function isAmountCell(cell: ReportCell): boolean {
  return typeof cell === 'number' || isReportAmount(cell) || (typeof cell === 'string' && AMOUNT.test(cell));
}

/** Amounts, dates, plates and the like, which read badly when they are broken into lines. */
export function isFigure(cell: ReportCell): boolean {
  const text = reportCellText(cell).trim();
  return isAmountCell(cell) || (text.length <= LONGEST_FIGURE && /\d/.test(text));
}

/** Columns need room for it, however many lines a text takes. */
export function longestWord(text: string): string {
  let longest = '';
  let start = 0;
  for (let end = 0; end <= text.length; end += 1) {
    if (end < text.length && text.charCodeAt(end) > SPACE) continue;
    if (end - start > longest.length) longest = text.slice(start, end);
    start = end + 1;
  }
  return longest;
}
