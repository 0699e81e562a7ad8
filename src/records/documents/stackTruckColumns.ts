import { readCellPlate } from '../trucks/plates';
import { findTotalsOfNames } from './expenseSums';
import { cellAmount, cellText, HEADER_ROWS, isAmountOrEmpty, isTotalLabel, normalizeHeader } from './sheetCells';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

const LEAST_TRUCKS = 2;

/** A row with a date for each truck. It has no costs. */
const isDayRow = (row: Row) => row.some((cell) => /^(?:date|tarehe|siku)\W*$/i.test(cellText(cell)));

function truckColumns(headings: Row, below: SheetGrid): readonly number[] {
  const trucks = headings.flatMap((cell, at) => (readCellPlate(cellText(cell)) ? [at] : []));
  const hold = (at: number) =>
    below.some((row) => cellAmount(row[at]) !== 0) &&
    below.every((row) => isDayRow(row) || (isAmountOrEmpty(row[at]) && !readCellPlate(cellText(row[at]))));
  return trucks.length >= LEAST_TRUCKS && trucks.every(hold) ? trucks : [];
}

/** Some tables have a column for each truck. Each amount gets a line of its own. */
export function stackTruckColumns(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((row, index) => truckColumns(row, rows.slice(index + 1)).length > 0);
  const headings = rows[at];
  if (!headings) return rows;
  const all = rows.slice(at + 1);
  const trucks = truckColumns(headings, all);
  const days = all.find(isDayRow);
  const below = all.filter((row) => row !== days);
  const dayOf = (cell: SheetCell) => (days ? [cell] : []);
  const sums = headings.flatMap((cell, column) => (isTotalLabel(cell) ? [column] : []));
  const kept = headings.flatMap((_, column) => (trucks.includes(column) || sums.includes(column) ? [] : [column]));
  const [first = -1] = kept;
  const ownCells = (row: Row) => kept.map((column) => row[column] ?? '');
  const totalsOfNames = trucks.map((column) =>
    findTotalsOfNames(
      below.map((row) => {
        const cells = ownCells(row);
        return { total: cellAmount(row[column]), qty: 0, dateSource: 'none', hasPriceOrNumber: false, cells };
      }),
    ),
  );
  const isTotalOfName = (at: number) =>
    totalsOfNames.every((totals) => totals.get(at)?.meaning === 'sum' || (totals.get(at)?.lines.count ?? 0) > 1);
  // If there is a column with prices, the figures below the trucks are litres.
  const areLitres = kept.some((column) => /\b(?:price|bei)\b/.test(normalizeHeader(headings[column])));
  return [
    ...rows.slice(0, at),
    [
      ...kept.map((column) => cellText(headings[column]) || (column === first ? 'Aina' : '')),
      'Lori',
      ...dayOf('Tarehe'),
      areLitres ? 'Lita' : 'Jumla',
    ],
    ...below.flatMap((row, at): SheetGrid => {
      if (ownCells(row).some(isTotalLabel) || isTotalOfName(at)) {
        const all = trucks.reduce((sum, column) => sum + cellAmount(row[column]), 0);
        return [[...ownCells(row), '', ...dayOf(''), all]];
      }
      const paid = trucks.filter((column) => cellAmount(row[column]) !== 0);
      return paid.map((column) => [
        ...[...ownCells(row), readCellPlate(cellText(headings[column]))],
        ...[...dayOf(days?.[column] ?? ''), row[column] ?? ''],
      ]);
    }),
  ];
}
