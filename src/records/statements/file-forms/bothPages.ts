import { cellText, normalizeHeader, saysSum } from '@/records/documents/sheets/sheetCells';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import { printedFigure } from '@/records/statements/printedFigure';
import { inheritDays } from '@/records/statements/statementLine';
import { BALANCE, DATE, type Row, sideInWords } from '@/records/statements/tableHeadings';
import { readStatementDays } from '@/records/statements/tables/lineDays';

const HEAD_ROWS = 25;

const textOf = (row: Row) => row.map(cellText).filter(Boolean).join(' ');
const datesIn = (row: Row) => row.flatMap((cell, at) => (DATE.test(normalizeHeader(cell)) ? at : []));

interface Entry {
  readonly day: string;
  readonly hasOwnDay: boolean;
  readonly words: string;
  readonly size: number;
}

/** One side of the book: what came in, or what went out. */
interface Page {
  readonly title: string;
  readonly entries: readonly Entry[];
}

function entriesOf(rows: readonly Row[]): readonly Entry[] {
  const days = inheritDays(rows.map(([day]) => cellText(day)));
  return rows.flatMap((row, index) => {
    const at = row.findLastIndex((cell, place) => place > 0 && printedFigure(cell));
    const words = textOf(row.filter((_, place) => place > 0 && place !== at));
    const size = printedFigure(row[at])?.size ?? 0;
    const hasOwnDay = cellText(row[0]) !== '';
    // What has neither a day nor a word sums up the page.
    const isEntry = size > 0 && (hasOwnDay || words) && !row.some(saysSum);
    return isEntry ? { day: days[index] ?? '', hasOwnDay, words, size } : [];
  });
}

/** "MAPATO | MATUMIZI", with the same columns below both. */
function pagesIn(rows: readonly Row[], headings: number): readonly [Page, Page] {
  const [first = 0, second = 0] = datesIn(rows[headings] ?? []);
  const pageFrom = (from: number, to?: number): Page => {
    const own = rows.map((row) => row.slice(from, to));
    const title = own.slice(Math.max(0, headings - 1), headings + 1).map(textOf);
    return { title: normalizeHeader(title.join(' ')), entries: entriesOf(own.slice(headings + 1)) };
  };
  return [pageFrom(first, second), pageFrom(second)];
}

/** "MAPATO | MALIPO": beside what came in, the payments are the company's own. */
const sideOfPage = ({ title }: Page) => sideInWords(title) || (/\b(?:malipo|paid)\b/.test(title) ? -1 : 0);

const NAMES_BALANCE = /\b(?:bal(?:ance)?|salio|(?:ili)?baki|[bc]\W?[fd]|(?:brought|carried) (?:forward|fwd|down))\b/i;
const sumOf = ({ entries }: Page) => entries.reduce((sum, { size }) => sum + size, 0);

interface Book {
  readonly into: Page;
  readonly out: Page;
  readonly opening?: Entry;
  readonly closing?: Entry;
}

/** What the book began with stands first among what came in, what is left last on the other page: then both come to the same. */
function bookOf(into: Page, out: Page): Book {
  const [first, last] = [into.entries[0], out.entries.at(-1)];
  const areEven = Math.abs(sumOf(into) - sumOf(out)) < 0.011;
  const isLeft = last && (areEven ? NAMES_BALANCE.test(last.words) || !last.hasOwnDay : isBalanceLabel(last.words));
  return {
    into,
    out,
    ...(first && NAMES_BALANCE.test(first.words) && { opening: first }),
    ...(isLeft && { closing: last }),
  };
}

/** Of a bank's account the debits went out; of a cash book they are what came in. */
const OF_EITHER = /\b(?:debits?|credits?|dr|cr)\b/g;

/**
 * A cash book has what came in on one page and what went out on the other, each with days of its own. As a table with a
 * balance, it proves itself as any statement does.
 */
export function rowsOfBothPages(rows: readonly Row[]): readonly Row[] | null {
  const headings = rows.slice(0, HEAD_ROWS).findIndex((row) => datesIn(row).length === 2);
  if (headings < 0 || rows[headings]?.some((cell) => BALANCE.test(normalizeHeader(cell)))) return null;
  const [left, right] = pagesIn(rows, headings);
  const side = sideOfPage(left);
  if (side === 0 || sideOfPage(right) !== -side) return null;
  const said = side === 1 ? bookOf(left, right) : bookOf(right, left);
  const turned = bookOf(said.out, said.into);
  const isNamed = sideOfPage({ ...left, title: left.title.replace(OF_EITHER, ' ') }) !== 0;
  const book = !isNamed && !said.opening && !said.closing && turned.opening ? turned : said;
  const isTold = isNamed || book.opening || book.closing;
  const { opening, closing } = book;
  const moved = [book.into, book.out].flatMap((page) =>
    page.entries.flatMap((entry) =>
      entry === opening || entry === closing ? [] : { ...entry, isIn: page === book.into },
    ),
  );
  if (!moved.every(({ day, words }) => day && words)) return null;
  const days = readStatementDays(
    moved.map(({ day }) => day),
    null,
  );
  const inOrder = moved
    .map((entry, at) => ({ ...entry, on: days[at] ?? '' }))
    .toSorted((one, other) => one.on.localeCompare(other.on));
  const balance = (entry: Entry | undefined, day = '') =>
    entry ? [[entry.day || day, 'Balance', '', '', entry.size]] : [];
  return [
    ...rows.slice(0, Math.max(0, headings - 1)),
    ['Date', 'Details', ...(isTold ? ['Debit', 'Credit', 'Balance'] : ['Amount'])],
    ...balance(opening, inOrder[0]?.day),
    ...inOrder.map(({ day, words, size, isIn }) => [day, words, ...(isTold && isIn ? ['', size] : [size, ''])]),
    ...balance(closing, inOrder.at(-1)?.day),
  ];
}
