import { cellText } from '../documents/sheetCells';
import { MONTH_STARTS } from '../documents/sheetDays';
import type { Row } from './tableHeadings';

/** "6,800.0041,351.00": cents have two digits. */
const BEHIND_CENTS = /(\d\.\d\d)(?=\d{1,3}(?:,\d{3})*\.\d\d)/g;
const BEHIND_DAY = new RegExp(String.raw`(\d{1,2}(?:${MONTH_STARTS})20\d\d)(?=\S)`, 'gi');
const BEHIND_ACCOUNT = /(?<!\d)(\d{8,})(?=[A-Z])/g;
const LEAST_LINES = 2;

/** A PDF may have lost the blanks between its columns: "15OCT202615OCT2026INW SWIFT 6,800.0041,351.00" */
export function withColumnsApart(rows: readonly Row[]): readonly Row[] {
  const glued = rows.filter((row) => row.length === 1 && cellText(row[0]).search(BEHIND_CENTS) >= 0);
  if (glued.length < LEAST_LINES) return rows;
  return rows.map((row) =>
    row.length === 1
      ? [
          [BEHIND_CENTS, BEHIND_DAY, BEHIND_ACCOUNT].reduce(
            (text, end) => text.replace(end, '$1 '),
            String(row[0] ?? ''),
          ),
        ]
      : row,
  );
}
