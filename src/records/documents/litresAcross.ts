/*
 * Turns a fuel sheet with trucks down and days across into plain lines of truck, day, litres,
 * price and sum. The row of days is looked for first, since the columns to read, the rows of
 * trucks and the row of prices all depend on it. A sheet that doesn't fit this shape comes back as
 * it was.
 */
import { plateNamedIn } from '../trucks/plates';
import { extractUnitPrice } from './fuelWords';
import { cellAmount, cellText, HEADER_ROWS, isAmountOrEmpty, normalizeHeader } from './sheetCells';
import { dayReader } from './sheetDays';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

const LEAST_DAYS = 2;
const IS_PRICE = /\b(?:price|bei|rate)\b/;
const IS_AMOUNT = /\b(?:amount|value|kiasi|thamani|tzs|tshs?|usd)\b/;

const words = (row: Row | undefined) => normalizeHeader(row?.find((cell) => cellText(cell)));

const truckOf = (row: Row) => row.map((cell) => plateNamedIn(cellText(cell))).find(Boolean) ?? '';

/**
 * A truck in each row and a day in each column, with what a litre has cost on it or on all: each fill gets a line, with its litres and
 * their price. Below them, what all have cost is their total.
 */
export function readLitresDown(rows: SheetGrid): SheetGrid {
  const readDay = dayReader(rows.slice(0, HEADER_ROWS).flat());
  // A cell of digits alone, such as 250, is no day, whatever `readDay` makes of it.
  const isDay = (cell: SheetCell) => /\d\D|\D\d/.test(cellText(cell)) && readDay(cell) !== null;
  const daysIn = (row: Row) => (truckOf(row) ? [] : row.flatMap((cell, at) => (isDay(cell) ? at : [])));
  // If no row has enough days, this is -1. The lines up to the check below then work on rows that
  // mean nothing, and that check returns the sheet unchanged.
  const at = rows.slice(0, HEADER_ROWS).findIndex((row) => daysIn(row).length >= LEAST_DAYS);
  const headings = rows[at] ?? [];
  const days = daysIn(headings);
  const below = rows.slice(at + 1);
  const prices = below.find((row) => IS_PRICE.test(words(row)) && days.some((day) => cellAmount(row[day]) > 0));
  const priceOfAll = extractUnitPrice(rows.slice(0, at).flat().map(cellText).join(' ')) ?? 0;
  const trucks = below.filter(truckOf);
  // One cell of other text in a day's column is enough to leave the whole sheet alone.
  const areLitres = trucks.every((row) => days.every((day) => isAmountOrEmpty(row[day])));
  if (at < 0 || !(prices || priceOfAll) || trucks.length === 0 || !areLitres) return rows;
  const fills = trucks.flatMap(
    (row): SheetGrid =>
      days.flatMap((day): SheetGrid => {
        // A row of prices goes before the price above the table. 300 litres at 3,000 give a line
        // of 900,000.
        const [litres, price] = [cellAmount(row[day]), prices ? cellAmount(prices[day]) : priceOfAll];
        return litres > 0 ? [[truckOf(row), headings[day] ?? '', litres, price, litres * price]] : [];
      }),
  );
  // The last such row counts, so a sum further up gives way to one at the foot. The row of prices
  // is left out, as its heading may name a currency too.
  const amounts = below.findLast((row) => row !== prices && !truckOf(row) && IS_AMOUNT.test(words(row))) ?? [];
  // The largest cell is taken, since the sum of a row exceeds its parts. The 0 stands in for a
  // missing row.
  const total = Math.max(0, ...amounts.map((cell) => cellAmount(cell)));
  return [
    ...rows.slice(0, at),
    ['Lori', 'Tarehe', 'Lita', 'Bei', 'Jumla'],
    ...fills,
    ...(total > 0 ? [['Jumla', '', '', '', total]] : []),
  ];
}
