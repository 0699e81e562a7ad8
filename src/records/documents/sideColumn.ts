import { plateNamedIn } from '../trucks/plates';
import { wordsOf } from './expenseRow';
import { cellText, normalizeHeader } from './sheetCells';
import type { SheetGrid } from './workbookRows';

const OUT =
  /^(?:dr?|db|debits?|(?:cash |money |pesa )?out|paid|spent|withdraw(?:al|n)?|(?:i|zi)?(?:me|li|ku)?toka|matumizi)$/;
const IN = /^(?:cr?|credits?|(?:cash |money |pesa )?in|received|deposit(?:ed)?|(?:i|zi)?(?:me|li|ku)?ingia|mapato)$/;

/** "DR" or "CR" in a column of its own: which rows tell of money that came in. Costs name trucks, whatever their side is called. */
export function cameInBySide(grid: SheetGrid): (row: SheetGrid[number]) => boolean {
  const width = Math.max(0, ...grid.map((row) => row.length));
  for (let at = 0; at < width; at += 1) {
    const sides = grid.flatMap((row) => {
      const side = normalizeHeader(row[at] ?? '');
      return /[a-z]/.test(side) ? { side, hasTruck: plateNamedIn('', wordsOf(row)) !== '' } : [];
    });
    const [out, into] = [OUT, IN].map((is) => sides.filter(({ side }) => is.test(side)));
    if (!out?.length || !into?.length || out.length + into.length < sides.length) continue;
    const trucks = [out, into].map((rows) => rows.filter(({ hasTruck }) => hasTruck).length);
    const isTurned = (trucks[1] ?? 0) > (trucks[0] ?? 0);
    return (row) => (isTurned ? OUT : IN).test(normalizeHeader(cellText(row[at])));
  }
  return () => false;
}
