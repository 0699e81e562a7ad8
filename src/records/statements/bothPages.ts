import { cellText, normalizeHeader, saysSum } from '../documents/sheetCells';
import { mayTellBalance } from './balanceLabel';
import type { Side } from './figureLine';
import { readStatementDays } from './lineDays';
import { printedFigure } from './printedFigure';
import { BALANCE, DATE, type Row, sideInWords } from './tableHeadings';

const HEAD_ROWS = 25;

/** One side of the book: what came in, or what went out. */
interface Page {
  readonly side: Side;
  readonly rows: readonly Row[];
}

const textOf = (row: Row) => row.map(cellText).filter(Boolean).join(' ');
const datesIn = (row: Row) => row.flatMap((cell, at) => (DATE.test(normalizeHeader(cell)) ? at : []));

/** "MAPATO | MATUMIZI", with the same columns below both. */
function pagesIn(rows: readonly Row[], headings: number): readonly Page[] {
  const [first = 0, second = 0] = datesIn(rows[headings] ?? []);
  return [
    [first, second],
    [second, undefined],
  ].map(([from, to]) => {
    const own = rows.map((row) => row.slice(from, to));
    const title = own.slice(Math.max(0, headings - 1), headings + 1).map(textOf);
    return { side: sideInWords(normalizeHeader(title.join(' '))), rows: own.slice(headings + 1) };
  });
}

interface Entry {
  readonly day: string;
  readonly words: string;
  readonly size: number;
  readonly side: Side;
}

function entriesOf({ side, rows }: Page): readonly Entry[] {
  return rows.flatMap((row) => {
    const at = row.findLastIndex((cell, place) => place > 0 && printedFigure(cell));
    const words = textOf(row.filter((_, place) => place > 0 && place !== at));
    const size = printedFigure(row[at])?.size ?? 0;
    const day = cellText(row[0]);
    // What has neither a day nor a word sums up the page.
    return size > 0 && (day || words) && !row.some(saysSum) ? { day, words, size, side } : [];
  });
}

/**
 * A cash book has what came in on one page and what went out on the other, each with days of its own. What it began with
 * stands on the first, what is left on the second. As a table with a balance, it proves itself as any statement does.
 */
export function rowsOfBothPages(rows: readonly Row[]): readonly Row[] | null {
  const headings = rows.slice(0, HEAD_ROWS).findIndex((row) => datesIn(row).length === 2);
  if (headings < 0 || rows[headings]?.some((cell) => BALANCE.test(normalizeHeader(cell)))) return null;
  const pages = pagesIn(rows, headings);
  if (pages.reduce((sum, { side }) => sum + side, 0) !== 0 || pages.some(({ side }) => side === 0)) return null;
  const entries = pages.flatMap(entriesOf);
  const isBalance = ({ words }: Entry) => mayTellBalance(words);
  const moved = entries.filter((entry) => !isBalance(entry));
  if (!moved.every(({ day, words }) => day && words)) return null;
  const days = readStatementDays(
    moved.map(({ day }) => day),
    null,
  );
  const inOrder = moved
    .map((entry, at) => ({ ...entry, on: days[at] ?? '' }))
    .toSorted((one, other) => one.on.localeCompare(other.on));
  const balances = (side: Side, day = '') =>
    entries.flatMap((entry) =>
      isBalance(entry) && entry.side === side ? [[entry.day || day, entry.words, '', '', entry.size]] : [],
    );
  return [
    ...rows.slice(0, Math.max(0, headings - 1)),
    ['Date', 'Details', 'Debit', 'Credit', 'Balance'],
    ...balances(1, inOrder[0]?.day),
    ...inOrder.map(({ day, words, size, side }) => [day, words, side === 1 ? '' : size, side === 1 ? size : '', '']),
    ...balances(-1, inOrder.at(-1)?.day),
  ];
}
