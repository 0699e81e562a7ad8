import { type Cell, cellText } from '@/records/documents/sheets/sheetCells';

/** Counters stand before what they count. */
const FIRST_COLUMNS = 2;
/** Also "1. HC-0307" */
const COUNTER = /^#?(\d{1,4})(?:[.)]?$|[.)]\s)/;
/** Fewer cells are a title or a total. */
const LEAST_CELLS = 3;

/** Where a list counts its lines ("No", "Line", "#"), the number of each: people call them by these. */
export function printedPlaces(rows: readonly (readonly Cell[])[]): readonly (number | undefined)[] {
  for (let column = 0; column < FIRST_COLUMNS; column++) {
    const numbers = rows.map((row) => {
      const isLine = row.filter((cell) => cellText(cell)).length >= LEAST_CELLS;
      const counter = isLine ? COUNTER.exec(cellText(row[column]))?.[1] : undefined;
      return counter === undefined ? undefined : Number(counter);
    });
    // Above them may stand "20 October 2026".
    const first = numbers.indexOf(1);
    const places = numbers.map((number, at) => (at < first ? undefined : number));
    const counted = places.flatMap((number) => number ?? []);
    if (counted.length > 1 && counted.every((number, at) => number === at + 1)) return places;
  }
  return [];
}
