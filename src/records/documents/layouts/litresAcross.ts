import { extractUnitPrice } from '@/records/documents/fuelWords';
import {
  cellAmount,
  cellText,
  HEADER_ROWS,
  isAmountOrEmpty,
  normalizeHeader,
} from '@/records/documents/sheets/sheetCells';
import { dayReader } from '@/records/documents/sheets/sheetDays';
import type { SheetCell, SheetGrid } from '@/records/documents/sheets/workbookRows';
import { plateNamedIn } from '@/records/trucks/plates';

type Row = readonly SheetCell[];

const LEAST_DAYS = 2;
const IS_PRICE = /\b(?:price|bei|rate)\b/;
const IS_AMOUNT = /\b(?:amount|value|kiasi|thamani|tzs|tshs?|usd)\b/;

const words = (row: Row | undefined) => normalizeHeader(row?.find((cell) => cellText(cell)));

const truckOf = (row: Row) => row.map((cell) => plateNamedIn(cellText(cell))).find(Boolean) ?? '';

/** "18", "19": only beside what says that these are days. */
const HEADS_DAYS = /^(?:days?|dates?|siku|tarehe)\b/;
const DAY_OF_MONTH = /^(?:0?[1-9]|[12]\d|3[01])$/;
/** No truck takes more at once: such a figure is what it has cost. */
const MOST_LITRES = 5000;

/**
 * A truck in each row and a day in each column, with what a litre has cost on it or on all: each fill gets a line, with its litres and
 * their price. Below them, what all have cost is their total.
 */
function fillsIn(rows: SheetGrid): SheetGrid | null {
  const readDay = dayReader(rows.slice(0, HEADER_ROWS).flat());
  const isDay = (cell: SheetCell) => /\d\D|\D\d/.test(cellText(cell)) && readDay(cell) !== null;
  const daysIn = (row: Row) => {
    const areBare = HEADS_DAYS.test(normalizeHeader(row[0]));
    const headsDay = (cell: SheetCell) => isDay(cell) || (areBare && DAY_OF_MONTH.test(cellText(cell)));
    return truckOf(row) ? [] : row.flatMap((cell, at) => (headsDay(cell) ? at : []));
  };
  const at = rows.slice(0, HEADER_ROWS).findIndex((row) => daysIn(row).length >= LEAST_DAYS);
  const headings = rows[at] ?? [];
  const days = daysIn(headings);
  const below = rows.slice(at + 1);
  const prices = below.find((row) => IS_PRICE.test(words(row)) && days.some((day) => cellAmount(row[day]) > 0));
  const priceOfAll = extractUnitPrice(rows.slice(0, at).flat().map(cellText).join(' ')) ?? 0;
  const trucks = below.filter(truckOf);
  const areLitres = trucks.every((row) =>
    days.every((day) => isAmountOrEmpty(row[day]) && cellAmount(row[day]) <= MOST_LITRES),
  );
  if (at < 0 || !(prices || priceOfAll) || trucks.length === 0 || !areLitres) return null;
  const fills = trucks.flatMap(
    (row): SheetGrid =>
      days.flatMap((day): SheetGrid => {
        const [litres, price] = [cellAmount(row[day]), prices ? cellAmount(prices[day]) : priceOfAll];
        return litres > 0 ? [[truckOf(row), headings[day] ?? '', litres, price, litres * price]] : [];
      }),
  );
  const amounts = below.findLast((row) => row !== prices && !truckOf(row) && IS_AMOUNT.test(words(row))) ?? [];
  const ofTrucks = headings.findLastIndex((cell) => IS_AMOUNT.test(normalizeHeader(cell)));
  const sum = trucks.reduce((all, row) => all + cellAmount(row[ofTrucks]), 0);
  const total = Math.max(sum, ...amounts.map((cell) => cellAmount(cell)));
  return [
    ...rows.slice(0, at),
    ['Lori', 'Tarehe', 'Lita', 'Bei', 'Jumla'],
    ...fills,
    ...(total > 0 ? [['Jumla', '', '', '', total]] : []),
  ];
}

/** With the trucks beside each other, and their days below. */
function turned(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((row) => row.filter((cell) => truckOf([cell])).length > 1);
  const table = rows.slice(Math.max(at, 0));
  return at < 0
    ? []
    : [...rows.slice(0, at), ...(table[0] ?? []).map((_, column) => table.map((row) => row[column] ?? ''))];
}

export function readLitresDown(rows: SheetGrid): SheetGrid {
  return fillsIn(rows) ?? fillsIn(turned(rows)) ?? rows;
}
