import { extractUnitPrice } from '@/records/documents/fuelWords';
import { cellAmount, cellText, HEADER_ROWS, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import type { SheetCell, SheetGrid } from '@/records/documents/sheets/workbookRows';
import { plateNamedIn } from '@/records/trucks/plates';

type Row = readonly SheetCell[];

const LITRES = /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?|l)\b/;
const TRUCK = /\b(?:truck|gari|lori|vehicle|horse|plate|reg)\b/;
const MONEY =
  /\b(?:price|bei|rate|amount|total|jumla|kiasi|value|thamani|tzs|tshs?|usd|shilingi|cost|gharama|charges?|fees?)\b/;
/** Of what was ordered, the truck got so much. */
const GIVEN =
  /\b(?:given|issued|actual|received|delivered|pumped|filled|taken|supplied|(?:zili|ali|wali)(?:to(?:le)?w|pew|pokele|chuku|jaz)\w*)\b/;
const LEAST_TRUCKS = 2;

const hasTruck = (row: Row) => row.some((cell) => plateNamedIn('', cellText(cell)) !== '');

/** A station's form has a truck and its litres in each row, and the price of all above them, if at all: each line gets its own. */
export function withOrdersPriced(rows: SheetGrid): SheetGrid {
  const at = rows.slice(0, HEADER_ROWS).findIndex((row) => {
    const heads = row.map(normalizeHeader);
    return heads.some((head) => LITRES.test(head)) && heads.some((head) => TRUCK.test(head) && !LITRES.test(head));
  });
  const heads = (rows[at] ?? []).map(normalizeHeader);
  const counted = heads.flatMap((head, column) => (LITRES.test(head) ? column : []));
  const litres = counted.findLast((column) => GIVEN.test(heads[column] ?? '')) ?? counted.at(-1);
  const trucks = rows.slice(at + 1).filter(hasTruck);
  if (at < 0 || litres === undefined || heads.some((head) => MONEY.test(head)) || trucks.length < LEAST_TRUCKS) {
    return rows;
  }
  const price = extractUnitPrice(rows.slice(0, at).flat().map(cellText).join(' ')) ?? 0;
  const others = heads.flatMap((_, column) => (counted.includes(column) ? [] : column));
  const width = heads.length;
  return rows.flatMap((row, place): SheetGrid => {
    if (place < at) return [row];
    const own = others.map((column) => row[column] ?? '');
    if (place === at) return [[...own, 'Lita', 'Bei', 'Jumla']];
    // Totals of litres, and who has signed, are no lines.
    if (!hasTruck(row) || row.length > width + 1) return [];
    const [cell, filled] = [row[litres] ?? '', cellAmount(row[litres])];
    // "-" says that it took nothing, and an empty cell nothing at all.
    return [[...own, cell, price || '', filled ? price * filled || '' : cell]];
  });
}
