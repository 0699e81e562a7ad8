/*
 * Puts blanks back between columns that run together in single-cell rows, one pattern after
 * another. It changes nothing until enough rows show the fault, since a lone match may be ordinary
 * text.
 */
import { cellText } from '../documents/sheetCells';
import { MONTH_STARTS } from '../documents/sheetDays';
import type { Row } from './tableHeadings';

/** "6,800.0041,351.00": cents have two digits. */
const BEHIND_CENTS = /(\d\.\d\d)(?=\d{1,3}(?:,\d{3})*\.\d\d)/g;
/** "15OCT202615OCT2026", "01OCT26TRF" */
const BEHIND_DAY = new RegExp(String.raw`(\d{1,2}(?:${MONTH_STARTS})(?:20\d\d(?=[a-z\d])|\d\d(?=[a-z])))`, 'gi');
const BEHIND_ACCOUNT = /(?<!\d)(\d{8,})(?=[A-Z])/g;
/** "SALIO ANZIA123,983,500.00" */
const BEHIND_WORDS = /([a-z]{3})(?=\d{1,3}(?:,\d{3})+\.\d\d)/gi;
const ENDS = [BEHIND_CENTS, BEHIND_DAY, BEHIND_ACCOUNT, BEHIND_WORDS];
const LEAST_LINES = 2;

/** A PDF may have lost the blanks between its columns: "15OCT202615OCT2026INW SWIFT 6,800.0041,351.00" */
export function withColumnsApart(rows: readonly Row[]): readonly Row[] {
  // `search` starts at the front each time, whereas `test` would carry on from the last match of
  // these global patterns and miss rows.
  const isGlued = (row: Row) =>
    row.length === 1 && [BEHIND_CENTS, BEHIND_DAY].some((end) => cellText(row[0]).search(end) >= 0);
  if (rows.filter(isGlued).length < LEAST_LINES) return rows;
  const apart = (text: string) => ENDS.reduce((rest, end) => rest.replace(end, '$1 '), text);
  return rows.map((row) => (row.length === 1 ? [apart(String(row[0] ?? ''))] : row));
}
