/*
 * Folds a row that only continues another one into the row above it: words of a description that
 * wrapped, or a truck written under its cost. Neither function changes the rows it is given. A
 * joined row keeps the rowIndex of its upper part, so the numbers in the result can have gaps.
 */
import type { Columns } from '@/records/documents/columns/columnHeadings';
import { amountOf, wordsOf } from '@/records/documents/columns/rowWords';
import { isSideTitle } from '@/records/documents/columns/sideColumn';
import { heldApart, placesOfCosts } from '@/records/documents/entries/standsApart';
import { isBroken } from '@/records/documents/photo-text/wrappedName';
import { cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import { plateNamedIn } from '@/records/trucks/plates';
import { isKind, type NumberedRow } from './tableFacts';

/** "Air hose, and below it: fitted at Ilula": what wrapped onto the next row is no title of those that follow. */
export function withWordsBelow(
  rows: readonly NumberedRow[],
  { description, total = -1 }: Columns,
): readonly NumberedRow[] {
  if (description === undefined) return rows;
  const width = Math.max(0, ...rows.map(({ row }) => cellText(row[description]).length));
  const joined: NumberedRow[] = [];
  for (const each of rows) {
    // `above` is the last row as joined so far, so a text that wraps over three rows grows
    // together piece by piece.
    const [above, words] = [joined.at(-1), cellText(each.row[description])];
    const begun = cellText(above?.row[description]);
    const isTitle = saysSum(words) || isSideTitle(words);
    // These words must be all the row has, without a digit: an amount or a plate beside them makes
    // it a row of its own.
    const isAlone = words !== '' && words === wordsOf(each.row) && !/\d/.test(words) && !isTitle;
    const goesOn = isAlone && begun !== '' && !isKind(words) && isBroken(begun, words, width);
    if (above && goesOn && amountOf(above.row[total]) !== 0)
      joined[joined.length - 1] = { ...above, row: above.row.with(description, `${begun} ${words}`) };
    else joined.push(each);
  }
  return joined;
}

/** The words of a cost go on in the row of its truck. */
export function withTrucksBelow(
  rows: readonly NumberedRow[],
  { truck, description = 0, date = -1, total = -1 }: Columns,
): readonly NumberedRow[] {
  const costs = new Set(
    placesOfCosts(rows.map(({ row }) => ({ amount: amountOf(row[total]), saysSum: row.some(saysSum) }))),
  );
  const trucks = rows.map(({ row }, at) => (plateNamedIn('', wordsOf(row)) ? at : undefined));
  // With a truck column, or a plate in even one cost row, the trucks are not written below their
  // costs, and nothing is moved.
  if (truck !== undefined || trucks.some((at) => at !== undefined && costs.has(at))) return rows;
  // A row with a day of its own is another one; what stands alone has lost its column.
  const hasDay = ({ row }: NumberedRow) => row.length > 1 && cellText(row[date]) !== '';
  if (rows.some((each, at) => trucks[at] !== undefined && hasDay(each))) return rows;
  const truckOf = heldApart([...costs], trucks);
  // Only a truck further down counts: a cost at place 3 with its truck at 4 is joined, one with
  // its truck at 2 stays as it is.
  const below = new Map([...costs].map((at) => [at, truckOf(at) ?? at] as const).filter(([at, place]) => place > at));
  const joined = new Set(below.values());
  return rows.flatMap((each, at) => {
    const next = rows[below.get(at) ?? -1]?.row ?? [];
    // A single cell has lost its column and goes to the description: where that is 2, ["T 103
    // DQC"] becomes ["", "", "T 103 DQC"].
    const goesOn = next.length === 1 ? Array.from({ length: description }, () => '').concat(cellText(next[0])) : next;
    const row = each.row.map((cell, column) =>
      cellText(goesOn[column]) ? `${cellText(cell)} ${cellText(goesOn[column])}`.trim() : cell,
    );
    // The row of the truck is dropped, as its words now stand in the cost; kept, they would be
    // read twice.
    return joined.has(at) ? [] : { ...each, row };
  });
}
