import { isSameData } from '@/core/json/isSameData';
import type { Currency } from '@/core/money/namedCurrency';
import { type Column, type Columns, detectColumns } from '@/records/documents/columns/columnHeadings';
import { headersIn } from '@/records/documents/columns/expenseHeaders';
import { amountColumns, runningColumns } from '@/records/documents/columns/figureColumns';
import { isTitle, plateInTitle, sectionIn, wordsOf } from '@/records/documents/columns/rowWords';
import { withFrontHeaded, withWholeHeadings } from '@/records/documents/columns/twoRowHeadings';
import { type CostDoubt, type StatedTotal, saidOfPayer } from '@/records/documents/expenseFileRow';
import { withBilledOnly } from '@/records/documents/layouts/billedColumn';
import { withCardsAsRows } from '@/records/documents/layouts/cardsAsRows';
import { withCodesExplained } from '@/records/documents/layouts/codesExplained';
import { withoutCountedCash } from '@/records/documents/layouts/countedCash';
import { readDaysDown, withWeekdays } from '@/records/documents/layouts/daysAcross';
import { withOrdersPriced } from '@/records/documents/layouts/fuelOrders';
import { withJobsRead } from '@/records/documents/layouts/jobRows';
import { readLitresDown } from '@/records/documents/layouts/litresAcross';
import { readMonthsDown } from '@/records/documents/layouts/monthsAcross';
import { readOnBeside } from '@/records/documents/layouts/tablesBeside';
import { readTrucksDown } from '@/records/documents/layouts/trucksAcross';
import { dayOfPaper } from '@/records/documents/sheets/paperDay';
import { cellAmount, cellText, headingWords, saysSum } from '@/records/documents/sheets/sheetCells';
import type { DateOptions } from '@/records/documents/sheets/sheetDays';
import type { SheetGrid, WorkbookSheet } from '@/records/documents/sheets/workbookRows';
import { provenCosts } from '@/records/documents/sums/provenCosts';
import { readStatementRows } from '@/records/statements/readStatementRows';
import { withDaysApart } from '@/records/statements/tables/wholeDays';
import { plateNamedIn } from '@/records/trucks/plates';
import { withTrucksBelow, withWordsBelow } from './rowsGoingOn';
import type { Row } from './tableFacts';
import { linesOf } from './tableLines';

/** A row that costs something. */
export interface TableLine {
  readonly rowIndex: number;
  /** Where the file counts its lines. */
  readonly ownNumber?: number;
  /** Its own; where days are written once, those below have none. */
  readonly day: string | null;
  /** That of a title above it. */
  readonly titleDay: string | null;
  /** "TYRES", above the lines of that kind. */
  readonly section: string;
  readonly truck: string;
  /** Only the line above it has that. */
  readonly isTruckAbove?: true;
  /** Beside it, most lines have their own. */
  readonly mayLackTruck?: true;
  /** 0 for what isn't stated. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  readonly currency?: Currency;
  readonly doubt?: CostDoubt;
  readonly isTakenOff?: true;
  /** What lay there before it, and after it. */
  readonly balances?: readonly number[];
  /** What the running balance has fallen by beside it. */
  readonly fee: number;
  readonly totalBelow?: StatedTotal;
  /** Its words may say anything, whatever their columns. */
  readonly isBare?: boolean;
  readonly text: (column: Column) => string;
  /** What stands in each column, but for its own number. */
  readonly words: readonly string[];
}

export interface ExpenseTable {
  readonly sheetName: string;
  readonly columns: Columns;
  readonly headings: Row;
  /** What stands over the first table of its sheet. */
  readonly top: SheetGrid;
  /** Of that, what isn't the title of its first block alone. */
  readonly saidOfAll: SheetGrid;
  /** What the foot of its sheet says of who has paid. */
  readonly paidBy: string;
  /** What stands over this one. */
  readonly title: string;
  /** Its headings come again, each time below a title. */
  readonly areTitled: boolean;
  /** That of the whole paper. */
  readonly paperDay: string | null;
  readonly lines: readonly TableLine[];
}

const BALANCE = /\b(?:balance|salio)\b/;

/** "Amount 180,000, paid 100,000, balance 80,000": what is left of each line by itself runs on in none. */
function areLeftOfLines(headings: Row, below: SheetGrid, total = -1): boolean {
  const lines = below.filter((row) => cellAmount(row[total]) > 0 && !row.some(saysSum));
  const parts = amountColumns(headings, lines).filter((at) => at !== total);
  const isLeft = (paid: number, left: number) =>
    paid !== left &&
    [paid, left].every((at) => lines.some((row) => cellAmount(row[at]) > 0)) &&
    lines.every((row) => Math.abs(cellAmount(row[total]) - cellAmount(row[paid]) - cellAmount(row[left])) < 1);
  return lines.length > 1 && parts.some((paid) => parts.some((left) => isLeft(paid, left)));
}

/** "Station: TUNDUMA", or with its name in the next cell */
const labelAndName = (row: Row) =>
  /^([^:|]*\p{L})\s*[:|]\s*([^|]+)$/u.exec(row.map(cellText).filter(Boolean).join('|'));

/** "Station: TUNDUMA" right above the first of several blocks is said of no other: "Station: ISAKA" stands below. */
function withoutBlockTitle(top: SheetGrid, below: SheetGrid, titles: readonly string[]): SheetGrid {
  const at = top.findLastIndex((row) => row.some(cellText));
  const [, label, name] = labelAndName(top[at] ?? []) ?? [];
  const comesAgain = below.some((row) => {
    const [, other, another] = labelAndName(row) ?? [];
    return label !== undefined && other === label && another !== name;
  });
  return comesAgain || new Set(titles).size > 1 ? top.toSpliced(at, 1) : top;
}

/** All tables of a sheet, one below the other. */
export function expenseTablesIn(sheet: WorkbookSheet, days?: DateOptions): readonly ExpenseTable[] {
  const { name } = sheet;
  const explained = withFrontHeaded(
    withWholeHeadings(
      withCodesExplained(withCardsAsRows(withDaysApart(withBilledOnly(withoutCountedCash(sheet.rows))))),
    ),
  );
  const rows = readMonthsDown(
    readTrucksDown(readOnBeside(withOrdersPriced(readDaysDown(readLitresDown(withWeekdays(explained)))))),
  );
  const headers = headersIn(rows);
  const starts = headers.filter(({ columns }, index) => {
    const before = headers[index - 1];
    return !before || !isSameData(before.columns, columns);
  });
  // Above a list without headings stands its title, if anything.
  const [first] = starts;
  const isHeaded = first && Object.keys(detectColumns(rows[first.at] ?? [])).length > 0;
  const top = rows.slice(0, Math.max(0, (first?.at ?? 0) + (isHeaded ? 0 : 1)));
  const hasBalance = headers.some(({ at, columns }) => {
    const [headings = [], ...below] = rows.slice(at);
    // Litres alone run on a meter.
    if (columns.qty !== undefined && columns.total === undefined) return false;
    if (areLeftOfLines(headings, below, columns.total)) return false;
    return (
      headings.some((cell) => BALANCE.test(headingWords(cell))) ||
      runningColumns(amountColumns(headings, below), below).length > 0
    );
  });
  // "T 904 DSY", alone below what was filled: what an account says goes on there, and costs nothing more.
  const entries = rows.map((row) => (row.length === 1 && plateNamedIn('', wordsOf(row)) ? [] : row));
  const isOfTruck = (at: number) =>
    plateNamedIn(wordsOf(rows[at] ?? [])) !== '' || (rows[at + 1]?.length === 1 && entries[at + 1]?.length === 0);
  const balance = hasBalance ? provenCosts(readStatementRows(entries), isOfTruck) : null;
  const isRepeated = new Set(headers.map((header) => header.at));
  const paidBy = rows.flatMap((row) => saidOfPayer(wordsOf(row)) ?? []).join(' ');
  const isAlone = (row: Row = []) => row.filter((cell) => cellText(cell)).length === 1 && sectionIn(row) !== '';
  const filled = rows.flatMap((row, at) => (wordsOf(row) ? { row, at } : []));
  const isBelowTitle = (at: number) => isAlone(rows[at]) || isAlone(filled.findLast((each) => each.at < at)?.row);
  // Without headings of its own, a block begins below the sum of the one before it.
  const beginAnew = filled.some(({ row }, place) => isAlone(row) && filled[place - 1]?.row.some(saysSum));
  const areTitled = (headers.length > 1 || beginAnew) && headers.every(({ at }) => isBelowTitle(at));
  const titleOf = ({ at }: { readonly at: number }) => wordsOf(filled.findLast((each) => each.at < at)?.row ?? []);
  const saidOfAll = withoutBlockTitle(top, rows.slice(top.length), areTitled ? headers.map(titleOf) : []);
  return starts.map(({ at, columns }, index): ExpenseTable => {
    const end = starts[index + 1]?.at ?? rows.length;
    const above = index === 0 ? top : rows.slice(at - 2, at).filter((row) => isTitle(row) && !row.some(saysSum));
    const below = rows
      .slice(at + 1, end)
      .flatMap((row, offset) => (row.length > 0 ? { row, rowIndex: at + 1 + offset } : []));
    const paperDay = dayOfPaper(
      top,
      below.map(({ row }) => row),
      days,
    );
    const ofTable = below.filter(({ rowIndex }) => !isRepeated.has(rowIndex));
    const own = withWordsBelow(withJobsRead(ofTable, columns.total), columns);
    const table = {
      sheetName: name,
      columns,
      headings: rows[at] ?? [],
      top,
      saidOfAll,
      paidBy,
      title: wordsOf(above.flat()),
      areTitled,
      paperDay,
    };
    return {
      ...table,
      lines: linesOf(
        table,
        balance,
        plateInTitle(wordsOf([...top.flat(), ...table.headings])) ? own : withTrucksBelow(own, columns),
        days,
      ),
    };
  });
}
