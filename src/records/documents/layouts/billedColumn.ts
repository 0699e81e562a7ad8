/*
 * Empties two columns of a table that states the same cost twice, in the money paid and in the
 * money billed. The first row without digits that names a currency serves as headings, and the
 * rows below must bear out the exchange. If one condition fails, the grid comes back unchanged.
 */
import { type Cell, cellText, currencyIn, headingWords } from '@/records/documents/sheets/sheetCells';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import { printedFigure } from '@/records/statements/printedFigure';

const OF_ONE = /\b(?:price|bei|rate|kurs\w*|balance|salio|per|kwa)\b/;

const sizeOf = (cell: Cell) => printedFigure(cell)?.size ?? 0;

/** A column that holds nothing but "ZMW" and "CDF" */
const isCurrency = (cell: Cell) => currencyIn(cellText(cell)) !== null && headingWords(cell) === '';

interface Exchanged {
  readonly currency: number;
  /** What it was in that money. */
  readonly original: number;
}

/** "Original amount, Currency, Billed USD": a line's money of elsewhere, beside what it has become. */
function exchangedBelow(headings: SheetGrid[number], below: SheetGrid): Exchanged | null {
  const places = [...headings.keys()];
  const isFilled = (row: SheetGrid[number], at: number) => cellText(row[at]) !== '';
  const currency = places.find((at) => {
    const cells = below.flatMap((row) => (isFilled(row, at) ? row[at] : []));
    return cells.length > 0 && cells.every(isCurrency);
  });
  if (currency === undefined) return null;
  // Rows without a currency, such as a sum, have no say in the checks below.
  const paid = below.filter((row) => isFilled(row, currency));
  // With a second column of figures under a heading without currency, it is unclear which was
  // exchanged, and the result is null.
  const [original, another] = places.filter(
    (at) => currencyIn(cellText(headings[at])) === null && paid.some((row) => sizeOf(row[at]) > 0),
  );
  const billed = places.find((at) => {
    const heading = cellText(headings[at]);
    return (
      currencyIn(heading) !== null && !OF_ONE.test(headingWords(heading)) && paid.every((row) => sizeOf(row[at]) > 0)
    );
  });
  if (original === undefined || another !== undefined || billed === undefined) return null;
  const into = currencyIn(cellText(headings[billed]));
  // Both sizes must agree exactly where the line is already in the billed currency. Billed in USD,
  // "ZMW 2,700" beside 100 and "USD 100" beside 100 pass, but "ZMW 100" beside 100 fails.
  const isExchanged = (row: SheetGrid[number]) =>
    (currencyIn(cellText(row[currency])) === into) === (sizeOf(row[original]) === sizeOf(row[billed]));
  const isOther = paid.some((row) => currencyIn(cellText(row[currency])) !== into);
  return isOther && paid.every(isExchanged) ? { currency, original } : null;
}

/** What left the account is the cost: what it was elsewhere is the same money once more. */
export function withBilledOnly(rows: SheetGrid): SheetGrid {
  const hasFigure = (row: SheetGrid[number]) => row.some((cell) => /\d/.test(cellText(cell)));
  const at = rows.findIndex((row) => !hasFigure(row) && row.some((cell) => currencyIn(cellText(cell)) !== null));
  const found = at < 0 ? null : exchangedBelow(rows[at] ?? [], rows.slice(at + 1));
  if (!found) return rows;
  const { currency, original } = found;
  // The cells are emptied, not removed, so the other columns keep their places.
  return rows.map((row, place) =>
    place < at ? row : row.map((cell, column) => (column === currency || column === original ? '' : cell)),
  );
}
