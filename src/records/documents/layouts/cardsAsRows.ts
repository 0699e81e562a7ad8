/*
 * Turns records written as blocks of names and values into one table with a row for each. The grid
 * is searched from the top, column by column in each row, and each block found becomes a map of
 * its facts. A single block, or blocks that don't share the first one's opening name, leave the
 * grid as it was.
 */
import { cellText, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import type { SheetCell, SheetGrid } from '@/records/documents/sheets/workbookRows';

/** "Invoice HC-0334, Date 05/10/2026, Truck T 504 DWS", one below the other. */
interface Card {
  readonly at: number;
  readonly end: number;
  readonly facts: ReadonlyMap<string, SheetCell>;
}

const LEAST_FACTS = 3;
const IS_DAY = /\b(?:date|tarehe|dated)\b/;

/** A name beside each value. */
function cardAt(rows: SheetGrid, at: number, column: number): Card | null {
  const facts = new Map<string, SheetCell>();
  let end = at;
  for (let row = rows[end]; row; row = rows[end]) {
    const [name, value] = [cellText(row[column]), row[column + 1]];
    // A name that comes again begins the next card, so cards without a blank row between them are
    // still told apart.
    if (!name || /\d/.test(name) || !cellText(value) || facts.has(name)) break;
    facts.set(name, value ?? '');
    end += 1;
  }
  const isCard = facts.size >= LEAST_FACTS && [...facts.keys()].some((name) => IS_DAY.test(normalizeHeader(name)));
  return isCard ? { at, end, facts } : null;
}

/** Where each record has a card of its own, also several beside each other, they become the rows of one table. */
export function withCardsAsRows(rows: SheetGrid): SheetGrid {
  const width = Math.max(0, ...rows.map((row) => row.length));
  // Where the last card of each column ended. Without it, the lower three lines of a card of four
  // could count as a card again.
  const ends = new Map<number, number>();
  const cards = rows.flatMap((_, at) =>
    Array.from({ length: width }, (__, column) => column).flatMap((column) => {
      const card = at >= (ends.get(column) ?? 0) ? cardAt(rows, at, column) : null;
      if (card) ends.set(column, card.end);
      return card ?? [];
    }),
  );
  const [first, another] = cards;
  const [name] = first?.facts.keys() ?? [];
  if (!first || !another || cards.some(({ facts }) => !name || !facts.has(name))) return rows;
  const names = [...new Set(cards.flatMap(({ facts }) => [...facts.keys()]))];
  // A fact that a card lacks becomes an empty cell, which keeps the values below their names.
  const table = cards.map(({ facts }) => names.map((each) => facts.get(each) ?? ''));
  return [...rows.slice(0, first.at), names, ...table, ...rows.slice(Math.max(...cards.map(({ end }) => end)))];
}
