import type { Currency } from '@/core/money/namedCurrency';
import { type Column, countsLitres, foreignColumns, ownWidth } from '@/records/documents/columns/columnHeadings';
import { kindColumns, otherCosts, receivedColumn } from '@/records/documents/columns/costColumns';
import { areSameMoney } from '@/records/documents/columns/figureColumns';
import { amountOf, isNear, withoutPlate, wordsOf } from '@/records/documents/columns/rowWords';
import { cameInBySide, cameInByTitle, hasComeIn } from '@/records/documents/columns/sideColumn';
import { extractUnitPrice } from '@/records/documents/fuelWords';
import { type Cell, cellText, currencyIn, headingWords, saysSum } from '@/records/documents/sheets/sheetCells';
import {
  type AboveDay,
  type DateOptions,
  dayOfYearHeaded,
  dayReader,
  latestDayIn,
} from '@/records/documents/sheets/sheetDays';
import type { SheetCell } from '@/records/documents/sheets/workbookRows';
import type { ProvenCosts } from '@/records/documents/sums/provenCosts';
import { lineCounters } from '@/records/documents/whole-file/twinCosts';
import { costKindIn } from '@/records/expenses/costKind';
import { plateNamedIn } from '@/records/trucks/plates';
import type { ExpenseTable } from './expenseTables';

export type Row = readonly SheetCell[];

export interface NumberedRow {
  readonly row: Row;
  readonly rowIndex: number;
}

/** "Tyres", above what was paid for them; "Rusumo Border Services" is whose sheet it is. */
export const isKind = (words: string) => costKindIn(words) !== null && words.split(' ').length < 3;

export const OF_AMOUNTS = /\b(?:amount|kiasi|price|bei)\b/;

interface ForeignColumn {
  readonly at: number;
  readonly currency: Currency;
}

/** What holds for all rows of a table. */
export interface TableFacts {
  readonly table: Omit<ExpenseTable, 'lines'>;
  readonly rows: readonly NumberedRow[];
  readonly days: DateOptions | undefined;
  readonly balance: ProvenCosts | null;
  /** Where the file counts its lines. */
  readonly counters: readonly number[];
  /** Of the columns that are its own. */
  readonly width: number;
  /** Columns for kinds of cost beside each other. */
  readonly kinds: readonly number[];
  readonly received: number | undefined;
  /** Where a line has no total, its cost may stand here. */
  readonly otherCosts: number | undefined;
  readonly foreign: readonly ForeignColumn[];
  /** What all lines with both amounts were exchanged at, by its column: one that lacks its shillings was, too. */
  readonly exchange: { readonly at: number; readonly rate: number } | undefined;
  /** Taken from an account, all costs have a minus, or at least those of trucks; a few are credits. */
  readonly areBelowZero: boolean;
  /** Of an amount in two currencies, the one counts in which the account runs. */
  readonly runsInForeign: boolean;
  /** A balance in dollars or litres proves no shillings. */
  readonly isBalanceOfOther: boolean;
  readonly haveOwnAmounts: boolean;
  /** How many there are at least, where only a price is stated. */
  readonly least: number;
  /** "TZS 3,100 per litre", above lines that may only tell how many */
  readonly pricing: string;
  /** "Job card 772, 19/10/2026, T 938 DBQ" stands above what was done, where no cost names its own truck. */
  readonly areTrucksTitled: boolean;
  /** "T 103 DQC 215,000" stands above what it is the sum of. */
  readonly areTrucksSummed: boolean;
  /** A column of sides says that this money was received. */
  cameIn(row: Row): boolean;
  dayIn(row: Row, above: AboveDay): string | null;
}

export const cellIn = ({ table }: Pick<TableFacts, 'table'>, row: Row, column: Column): Cell =>
  row[table.columns[column] ?? -1];

export const foreignIn = (foreign: readonly ForeignColumn[], row: Row) =>
  foreign.find(({ at }) => amountOf(row[at]) !== 0);

export const movedAt = (balance: ProvenCosts | null, rowIndex: number) => Math.abs(balance?.amountAt(rowIndex) ?? 0);

/** "T 103 DQC 215,000", without a day or a word: what its lines come to, below it where the first row is one. */
export function truckSummed({ table, dayIn }: Pick<TableFacts, 'table' | 'dayIn'>, row: Row, above: AboveDay): string {
  const [first = '', ...others] = row.map(cellText).filter(Boolean);
  const isAlone = table.columns.truck === undefined && others.length === 1 && dayIn(row, above) === null;
  // "Parking T 103 DQC 10,000" is a cost of its own.
  return isAlone && !/\p{L}{3}/u.test(withoutPlate(first)) ? plateNamedIn(first) : '';
}

/** The rate between two columns, where at least two rows agree on it and none doesn't. */
function exchangeIn(grid: readonly Row[], foreign: readonly ForeignColumn[], totalOf: (row: Row) => number) {
  for (const { at } of foreign) {
    const both = grid.filter((row) => amountOf(row[at]) !== 0 && totalOf(row) !== 0 && !row.some(saysSum));
    const [rate = 0, ...others] = both.map((row) => totalOf(row) / amountOf(row[at]));
    if (rate > 0 && rate !== 1 && others.length > 0 && others.every((other) => isNear(other, rate)))
      return { at, rate };
  }
  return undefined;
}

const isAlone = (row: Row) => row.filter((cell) => cellText(cell)).length === 1;

export function tableFacts(
  table: Omit<ExpenseTable, 'lines'>,
  rows: readonly NumberedRow[],
  balance: ProvenCosts | null,
  days: DateOptions | undefined,
  above: AboveDay,
): TableFacts {
  const { columns, headings, top, title } = table;
  const grid = rows.map(({ row }) => row);
  const totalOf = (row: Row) => amountOf(row[columns.total ?? -1]);
  const readDay = dayReader(
    grid.map((row) => row[columns.date ?? -1] ?? ''),
    { ...days, near: dayOfYearHeaded(headings[columns.date ?? -1]) ?? latestDayIn([...top.flat(), title]) },
  );
  const dayIn = (row: Row, aboveDay: AboveDay) => readDay(row[columns.date ?? -1], aboveDay);
  const kinds = kindColumns(columns, headings, grid);
  const foreign = foreignColumns(headings, columns).filter(({ at }) => !kinds.includes(at) && at !== columns.unitPrice);
  const amounts = grid.flatMap((row) => totalOf(row) || []);
  const ofTrucks = grid.flatMap((row) => (plateNamedIn('', wordsOf(row)) ? totalOf(row) || [] : []));
  const ofBoth = rows.flatMap(({ row, rowIndex }) => {
    const inOther = Math.abs(amountOf(row[foreignIn(foreign, row)?.at ?? -1]));
    const moved = movedAt(balance, rowIndex);
    return inOther > 0 && moved > 0 && totalOf(row) !== 0 ? [[inOther, moved] as const] : [];
  });
  const [ofSide, ofTitle] = [cameInBySide(grid), cameInByTitle(grid)];
  const titles = top.filter((row) => row.every((cell) => amountOf(cell) === 0)).flat();
  const isAllIn = hasComeIn([title, ...titles.map(cellText)], headings, grid);
  return {
    table,
    rows,
    days,
    balance,
    counters: lineCounters(headings, grid),
    width: ownWidth(headings),
    kinds,
    received: kinds.length > 0 ? undefined : receivedColumn(columns, headings, grid),
    otherCosts: kinds.length > 0 ? undefined : otherCosts(columns, headings, grid),
    foreign,
    exchange: exchangeIn(grid, foreign, totalOf),
    areBelowZero: [amounts, ofTrucks].some((all) => all.length > 1 && all.every((amount) => amount < 0)),
    runsInForeign: ofBoth.length > 0 && ofBoth.every(([inOther, moved]) => isNear(inOther, moved)),
    isBalanceOfOther: areSameMoney(
      rows.map(({ row, rowIndex }) => [movedAt(balance, rowIndex), Math.abs(totalOf(row))]),
    ),
    haveOwnAmounts: headings.some((cell, at) => at !== columns.total && OF_AMOUNTS.test(headingWords(cell))),
    // A price alone is a truck without fuel; elsewhere it is that of one thing.
    least: countsLitres(columns, headings) ? 0 : 1,
    pricing: [...top, ...grid.filter(isAlone)].map(wordsOf).find((words) => extractUnitPrice(words)) ?? '',
    areTrucksTitled: !grid.some((row) => totalOf(row) !== 0 && plateNamedIn(wordsOf(row))),
    areTrucksSummed: truckSummed({ table, dayIn }, grid[0] ?? [], above) !== '',
    cameIn: (row) => isAllIn || ofSide(row) || ofTitle(row),
    dayIn,
  };
}

export const currencyHeaded = ({ table: { columns, headings } }: Pick<TableFacts, 'table'>, column: Column) =>
  currencyIn(cellText(headings[columns[column] ?? -1]));
