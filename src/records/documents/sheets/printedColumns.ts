import { plateNamedIn } from '@/records/trucks/plates';
import { currencyIn, saysSum } from './sheetCells';
import { DAY_IN_LINE } from './sheetDays';
import type { SheetGrid } from './workbookRows';

interface PrintedCell {
  readonly text: string;
  readonly from: number;
  readonly to: number;
}

type Line = readonly PrintedCell[];

/** Fewer stand beside each other in a title, or below a letterhead. */
const LEAST_CELLS = 3;
const MOST_HEADS = 4;

/** Between the columns of a printed table stand several blanks, between words only one. */
export function printedCells(line: string): Line {
  return [...line.matchAll(/\S+(?: \S+)*/g)].map(({ 0: text, index }) => ({
    text,
    from: index,
    to: index + text.length,
  }));
}

type Span = Pick<PrintedCell, 'from' | 'to'>;

const shared = (one: Span, other: Span) => Math.min(one.to, other.to) - Math.max(one.from, other.from);

/** The column below or above which a cell stands. */
function columnUnder(cell: PrintedCell, columns: readonly Span[]): number {
  const [nearest = 0] = [...columns.keys()].sort(
    (a, b) => shared(columns[b] ?? cell, cell) - shared(columns[a] ?? cell, cell),
  );
  return nearest;
}

/** What stands above or below each other in any line is one column. */
function columnsOf(lines: readonly Line[]): readonly Span[] {
  const columns: { from: number; to: number }[] = [];
  for (const { from, to } of lines.flat().toSorted((a, b) => a.from - b.from)) {
    const last = columns.at(-1);
    if (last && from < last.to) last.to = Math.max(last.to, to);
    else columns.push({ from, to });
  }
  return columns;
}

/** The column in which each cell of a table stands. */
interface Places {
  readonly count: number;
  readonly of: (cell: PrintedCell) => number;
}

/** Null where two cells of a line would share a column. */
function whereApart(table: readonly Line[], places: Places): Places | null {
  const areApart = (cells: Line) => new Set(cells.map(places.of)).size === cells.length;
  return table.length > 1 && places.count >= LEAST_CELLS && table.every(areApart) ? places : null;
}

function placesOfTable(table: readonly Line[]): Places | null {
  const columns = columnsOf(table);
  return whereApart(table, { count: columns.length, of: (cell) => columnUnder(cell, columns) });
}

/**
 * Where each currency has a column, only its place tells which one an amount is in. Long words may reach below the next
 * heading: they begin below their own one, and figures end there.
 */
function placesOfCurrencies(table: readonly Line[]): Places | null {
  const [headings = []] = table;
  const currencies = new Set(headings.flatMap(({ text }) => currencyIn(text) ?? []));
  if (currencies.size < 2) return null;
  const columnAt = (place: number) =>
    Math.max(
      0,
      headings.findLastIndex(({ from }) => from <= place),
    );
  const of = ({ text, from, to }: PrintedCell) => columnAt(isFigure(text) ? to - 1 : from);
  return whereApart(table, { count: headings.length, of });
}

type Row = readonly string[];

const isMoney = (text = '') => /\d[.,]\d{3}\b|\d\.\d{2}$/.test(text);

/** A row may run over two lines, with its amount on the second: that one begins further in, and has no number of its own. */
function withoutBreaks(grid: readonly Row[]): readonly Row[] {
  const rows: Row[] = [];
  for (const row of grid) {
    const above = rows.at(-1) ?? [];
    const isBegun = above.filter(Boolean).length > 1 && above.some((cell) => /\d/.test(cell)) && !above.some(isMoney);
    const isIndented = row.findIndex(Boolean) > above.findIndex(Boolean);
    const isRest = row.every((cell, at) => !cell || !above[at] || !/\d/.test(cell + above[at])) && !row.some(saysSum);
    if (isBegun && isIndented && isRest && row.some(isMoney)) {
      const width = Math.max(row.length, above.length);
      const joined = Array.from({ length: width }, (_, at) => [above[at], row[at]].filter(Boolean).join(' '));
      rows.splice(-1, 1, joined);
    } else rows.push(row);
  }
  return rows;
}

/** "WHT 2%", among headings, is none. */
const hasFigures = (cells: Line) => cells.some(({ text }) => /\d/.test(text.replace(/\d[\d.,]* ?%/g, '')));
const isFigure = (text = '') => /^(?:[\d,.]+|[–—-])$/.test(text);

const MOST_SET_IN = 4;

/**
 * "Clutch adjustment: labour", and right below it "60,000 clutch fork 100,000": the words of a cell that went on. Whose the
 * truck of such a line is, `entries/standsApart.ts` finds.
 */
const isRestOf = (words: PrintedCell, above: Line) =>
  above.length >= LEAST_CELLS &&
  hasFigures(above) &&
  /\p{L}/u.test(words.text) &&
  above.slice(1).some(({ from, text }) => {
    // "posho T 379 DMG", set in a little below the name of its driver, belongs to nothing else.
    const isSetIn = words.from > from && words.from <= from + MOST_SET_IN;
    return !isFigure(text) && (isSetIn || (from === words.from && plateNamedIn('', words.text) === ''));
  });

/**
 * Where the words have lost their places, each line still has as many cells as the headings. One with fewer, such as a
 * total, has its figures below those of the others.
 */
function gridByCount(printed: readonly Line[]): SheetGrid | null {
  const texts = printed.map((cells) => cells.map(({ text }) => text));
  const heads = printed.findIndex((cells, at) => {
    const below = printed[at + 1] ?? [];
    return cells.length >= LEAST_CELLS && !hasFigures(cells) && below.length === cells.length && hasFigures(below);
  });
  const headings = texts[heads] ?? [];
  const whole = texts.slice(heads + 1).filter((row) => row.length === headings.length);
  const isWhole = (row: Row) => row.length < LEAST_CELLS || row.length === headings.length || row.some(saysSum);
  if (heads < 0 || whole.length < 2 || !texts.slice(heads + 1).every(isWhole)) return null;
  const figures = headings.flatMap((_, at) => (at > 0 && whole.every((row) => isFigure(row[at])) ? at : []));
  return texts.map((row, at) => {
    const own = row.filter(isFigure);
    if (at <= heads || row.length < 2 || row.length === headings.length || own.length > figures.length) return row;
    const places = figures.slice(figures.length - own.length);
    const words = row.filter((text) => !isFigure(text)).join(' ');
    return headings.map((_, column) => (column === 0 ? words : (own[places.indexOf(column)] ?? '')));
  });
}

/** "No Date   Truck", and below it "1  12-Oct-2026 T 671 DXT": narrow columns have only one blank between them. */
const COUNTER_HEADING = /^\s*(?:no|na|s\/?n|#)\.? (?=\p{L}+ {2})/iu;
const DAY_BEFORE_TRUCK = new RegExp(String.raw`(?:${DAY_IN_LINE.source}) (?=T ?\d{3} ?[A-Z]{3} {2})`, 'i');
const withNarrowApart = (line: string) => line.replace(COUNTER_HEADING, '$& ').replace(DAY_BEFORE_TRUCK, '$& ');

const TRUCK = /^T ?\d{3} ?[A-Z]{3}$/;

/** "to be billed T 315 DXS", above and below which trucks begin in the same place: a long text leaves one blank before them. */
function withTrucksApart(printed: readonly Line[]): readonly Line[] {
  const places = new Set(printed.flatMap((cells) => cells.flatMap(({ text, from }) => (TRUCK.test(text) ? from : []))));
  return printed.map((cells) =>
    cells.flatMap(({ text, from, to }) => {
      const at =
        [...places].find((place) => place > from && place < to && TRUCK.test(text.slice(place - from))) ?? from;
      const words = { text: text.slice(0, at - from).trimEnd(), from, to: at - 1 };
      return at > from ? [words, { text: text.slice(at - from), from: at, to }] : [{ text, from, to }];
    }),
  );
}

/** "Jumla kutoka 520,000     Jumla ada 5,500": each cell says itself what its figure is, and stands in no column. */
const isLabelled = (cells: Line) =>
  cells.length > 1 && cells.every(({ text }) => /^\p{L}[^\d]*\s[\d.,]+$/u.test(text) && !TRUCK.test(text));

/** The table that the lines of a text show by the places of their words; null where they show none. */
export function gridOfText(lines: readonly string[]): SheetGrid | null {
  const printed = withTrucksApart(lines.map((line) => printedCells(withNarrowApart(line.replaceAll('\t', '   ')))));
  const wide = printed.filter((cells) => cells.length >= LEAST_CELLS && !isLabelled(cells));
  // Letterhead and signatures may be as wide as the table between them, whose headings have no figures.
  const end = wide.findLastIndex(hasFigures) + 1;
  const heads = wide.slice(0, MOST_HEADS).findIndex((cells) => !hasFigures(cells));
  const first = wide.findIndex((cells, at) => at > heads && hasFigures(cells));
  const table = heads < 0 ? [] : wide.slice(heads, end);
  // "Client : HARBO        Devise : USD", above the headings, has no figures either.
  const places = placesOfTable(wide) ?? placesOfTable(table) ?? placesOfTable(wide.slice(Math.max(0, first - 1), end));
  if (places) return gridByPlaces(printed, places);
  const headed = placesOfCurrencies(table);
  return gridByCount(printed) ?? (headed && gridByPlaces(printed, headed)) ?? gridAboveNotes(printed, table);
}

const MOST_NOTES = 3;

/** "Paiements du 28/12:  TZS 2,700,000  et  USD 3,700", below a table: a sentence with wide blanks stands in no column. */
function gridAboveNotes(printed: readonly Line[], table: readonly Line[]): SheetGrid | null {
  for (let notes = 1; notes <= MOST_NOTES; notes += 1) {
    if (table.at(-notes)?.some(({ text }) => isFigure(text))) return null;
    const own = table.slice(0, -notes);
    const places = placesOfTable(own);
    const end = printed.lastIndexOf(own.at(-1) ?? []) + 1;
    const below = printed.slice(end).map((cells) => [cells.map(({ text }) => text).join(' ')]);
    if (places) return [...gridByPlaces(printed.slice(0, end), places), ...below];
  }
  return null;
}

/** "VAT 18% 133,200", typed below a table without its columns */
const FOOT = /^(\D*(?:\d+ ?%\W*)?)\s(\d{1,3}(?:,\d{3})+(?:\.\d\d)?)$/;

/** A title has no column; the amount of a sum or a tax belongs to the last one. */
function rowAlone(text: string, { count }: Places): Row {
  const [, words = '', amount = ''] = FOOT.exec(text) ?? [];
  const isFoot = saysSum(words) || /^\W*(?:vat|kodi)\b/i.test(words);
  return isFoot ? [words.trim(), ...Array.from({ length: count - 2 }, () => ''), amount] : [text];
}

function gridByPlaces(printed: readonly Line[], places: Places): SheetGrid {
  const rows: string[][] = [];
  let begun: Line = [];
  for (const cells of printed) {
    const [only, another] = cells;
    if (isLabelled(cells)) {
      rows.push([cells.map(({ text }) => text).join(' ')]);
      continue;
    }
    const above = rows.at(-1);
    if (above && only && !another && isRestOf(only, begun)) {
      const at = places.of(only);
      above[at] = `${above[at]} ${only.text}`;
      continue;
    }
    begun = cells;
    // An amount that went on to a line of its own has its column.
    if (!another && !/^[\d,.]+$/.test(only?.text ?? '')) {
      rows.push(only ? [...rowAlone(only.text, places)] : []);
      continue;
    }
    const row = Array.from({ length: places.count }, () => '');
    for (const cell of cells) {
      const at = places.of(cell);
      row[at] = [row[at], cell.text].filter(Boolean).join(' ');
    }
    rows.push(row.slice(0, row.findLastIndex(Boolean) + 1));
  }
  return withoutBreaks(rows);
}
