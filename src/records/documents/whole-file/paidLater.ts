/*
 * Looks down a sheet for words of payment that hold a day, and compares the amounts beside them
 * with the running sums of the costs above. The first line that fits settles it: its costs get the
 * day as `datedPart`, and its own row drops out if it was read as a sum. If none fits, the rows
 * come back unchanged.
 */
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { cellAmount, cellText } from '@/records/documents/sheets/sheetCells';
import { DAY_PIECE, dayReader } from '@/records/documents/sheets/sheetDays';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';

/**
 * "Hajalipwa" denies a payment, so Swahili words in "ha" don't count.
 */
const SAYS_PAID =
  /(?<!\p{L})(?:(?!ha)\p{L}*(?:rudishiw|lipw)\p{L}*|refund\p{L}*|reimburs\p{L}*|repaid|paid)(?!\p{L})/iu;

/**
 * "Amerudishiwa cash Dar 28/12  140,000": what comes to just the costs from the first one on is no other cost. It has paid them, on
 * that day.
 */
export function withDayPaidBelow(rows: readonly ExpenseFileRow[], sheet: SheetGrid): readonly ExpenseFileRow[] {
  const latest = rows.map(({ expenseDate }) => expenseDate).toSorted();
  const costs = rows.filter(({ doubt }) => doubt !== 'sum');
  for (const [at, cells] of sheet.entries()) {
    const words = cells.map(cellText).find((text) => SAYS_PAID.test(text) && DAY_PIECE.test(text));
    const [piece = ''] = words?.match(DAY_PIECE) ?? [];
    const day = piece && dayReader([piece], { near: latest.at(-1) })(piece);
    const amounts = cells.map((cell) => (cellText(cell) === words ? 0 : cellAmount(cell)));
    let sum = 0;
    // 10,000 + 25,000 = 35,000 ends at 1; without a match, -1 leaves `paid` empty.
    const end = costs.findIndex(({ total, rowIndex }) => {
      sum += total;
      return rowIndex < at && amounts.includes(sum);
    });
    const paid = costs.slice(0, end + 1);
    if (!day || paid.length < 2 || paid.some(({ expenseDate, currency }) => expenseDate > day || currency)) continue;
    return rows
      .filter(({ rowIndex, doubt }) => rowIndex !== at || doubt !== 'sum')
      .map((row) => (paid.includes(row) ? { ...row, datedPart: { part: row.total, day } } : row));
  }
  return rows;
}
