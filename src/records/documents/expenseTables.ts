import { isSameData } from '@/core/json/isSameData';

import { plateNamedIn } from '../trucks/plates';
import { type Column, type Columns, countsLitres, detectColumns } from './expenseColumns';
import { type Cell, cellAmount, cellQuantity, cellText, currencyIn, normalizeHeader, saysSum } from './sheetCells';
import { type DateOptions, dayReader } from './sheetDays';
import type { SheetCell, SheetGrid, WorkbookSheet } from './workbookRows';

type Row = readonly SheetCell[];

/** A row that costs something. */
export interface TableLine {
  readonly rowIndex: number;
  /** Its own; where days are written once, those below have none. */
  readonly day: string | null;
  readonly truck: string;
  /** 0 for what isn't stated. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  readonly isInDollars: boolean;
  readonly text: (column: Column) => string;
}

export interface ExpenseTable {
  readonly sheetName: string;
  readonly columns: Columns;
  readonly headings: Row;
  /** What stands over the first table of its sheet. */
  readonly top: SheetGrid;
  /** What stands over this one. */
  readonly title: string;
  readonly lines: readonly TableLine[];
}

/** "Amounts in USD" stands over a table; "USD 2,500" over it may be a rate or an account. */
const IN_CURRENCY = /\b(?:in|kwa|currency|sarafu|amounts?)\W+(?:usd|us dollars?|dollars?|dola)\b|\((?:usd|us\$|\$)\)/i;
const HEADER_ROWS = 25;
const COUNTS: readonly Column[] = ['date', 'total', 'dollars', 'type', 'qty'];

interface Header {
  readonly at: number;
  readonly columns: Columns;
}

function widthOf(columns: Columns): number {
  return Object.values(columns).filter((at) => at !== undefined).length;
}

function isHeader(columns: Columns): boolean {
  return COUNTS.some((column) => columns[column] !== undefined);
}

/** Headings hold no figures. Those of the next page are the same again; others begin another table. */
function headersIn(rows: SheetGrid): readonly Header[] {
  const found = rows.flatMap((row, at): Header | readonly Header[] => {
    if (row.some((cell) => /\d{2}/.test(cellText(cell)))) return [];
    const columns = detectColumns(row);
    return isHeader(columns) && widthOf(columns) > 1 ? { at, columns } : [];
  });
  // Above the table, "Date" may stand beside the day of the paper.
  const first = found.find(({ at, columns }) => at < HEADER_ROWS && widthOf(columns) > 2) ?? found[0];
  if (first) return found.filter(({ at }) => at >= first.at);
  const only = rows.slice(0, HEADER_ROWS).findIndex((row) => isHeader(detectColumns(row)));
  return only < 0 ? [] : [{ at: only, columns: detectColumns(rows[only] ?? []) }];
}

function wordsOf(cells: Row): string {
  return cells.map(cellText).filter(Boolean).join(' ');
}

function isTitle(row: Row): boolean {
  return row.filter((cell) => cellText(cell)).length <= 2;
}

/** "250,000 CR" on a supplier's paper is money that came back. */
function amountOf(cell: Cell): number {
  const amount = cellAmount(cell);
  return /\d\s*cr\b/i.test(cellText(cell)) ? -Math.abs(amount) : amount;
}

/** All tables of a sheet, one below the other. */
export function expenseTablesIn({ name, rows }: WorkbookSheet, days?: DateOptions): readonly ExpenseTable[] {
  const headers = headersIn(rows);
  const starts = headers.filter(({ columns }, index) => {
    const before = headers[index - 1];
    return !before || !isSameData(before.columns, columns);
  });
  const top = rows.slice(0, starts[0]?.at);
  const isRepeated = new Set(headers.map((header) => header.at));
  return starts.map(({ at, columns }, index): ExpenseTable => {
    const end = starts[index + 1]?.at ?? rows.length;
    const above = index === 0 ? top : rows.slice(at - 2, at).filter(isTitle);
    const below = rows
      .slice(at + 1, end)
      .flatMap((row, offset) => (row.length > 0 ? { row, rowIndex: at + 1 + offset } : []));
    const table = { sheetName: name, columns, headings: rows[at] ?? [], top, title: wordsOf(above.flat()) };
    return {
      ...table,
      lines: linesOf(
        table,
        below.filter(({ rowIndex }) => !isRepeated.has(rowIndex)),
        days,
      ),
    };
  });
}

function linesOf(
  { sheetName, columns, headings, title }: Omit<ExpenseTable, 'lines'>,
  rows: readonly { readonly row: Row; readonly rowIndex: number }[],
  days: DateOptions | undefined,
): readonly TableLine[] {
  const cellOf = (row: Row, column: Column): Cell => row[columns[column] ?? -1];
  const readDay = dayReader(
    rows.map(({ row }) => cellOf(row, 'date') ?? ''),
    days,
  );
  const currencyOfHeading = currencyIn(cellText(headings[columns.total ?? columns.unitPrice ?? -1]));
  const currencyOfTable = currencyOfHeading ?? currencyIn(IN_CURRENCY.exec(title)?.[0] ?? '');
  // Where no column names the truck, a title does: that of the sheet, or one between the lines.
  let truckOfTitle = columns.truck === undefined ? plateNamedIn(title, sheetName) : '';
  // A price alone is a truck without fuel; elsewhere it is that of one thing.
  const least = countsLitres(columns, headings) ? 0 : 1;
  const sums = new RunningSums();
  return rows.flatMap(({ row, rowIndex }): TableLine | readonly TableLine[] => {
    const cell = (column: Column) => cellOf(row, column);
    const shillings = amountOf(cell('total'));
    const [qty, unitPrice] = [cellQuantity(cell('qty')), amountOf(cell('unitPrice'))];
    const dollars = shillings ? 0 : amountOf(cell('dollars'));
    const total = shillings || dollars || (qty || least) * unitPrice;
    if (total === 0) {
      truckOfTitle = (columns.truck === undefined && isTitle(row) && plateNamedIn(wordsOf(row))) || truckOfTitle;
      return [];
    }
    const day = readDay(cell('date'));
    const truck = cellText(cell('truck')) || truckOfTitle;
    const facts = { rowIndex, day, truck, qty, unitPrice, total };
    if (sums.isSum(facts, row, columns)) return [];
    const stated = ['total', 'unitPrice', 'currency'].map((column) => cellText(cell(column as Column))).join(' ');
    const isInDollars = dollars !== 0 || (currencyIn(stated) ?? currencyOfTable) === 'usd';
    return { ...facts, isInDollars, text: (column) => cellText(cell(column)) };
  });
}

type Facts = Omit<TableLine, 'isInDollars' | 'text'>;

/** Tells the rows that sum up the ones above them from those that cost something. */
class RunningSums {
  private all = { total: 0, count: 0 };
  private sinceLastSum = { total: 0, count: 0 };
  private above: Facts | null = null;

  isSum(facts: Facts, row: Row, columns: Columns): boolean {
    if (this.sumsUp(facts, row, columns)) {
      this.sinceLastSum = { total: 0, count: 0 };
      return true;
    }
    const added = ({ total, count }: typeof this.all) => ({ total: total + facts.total, count: count + 1 });
    this.all = added(this.all);
    this.sinceLastSum = added(this.sinceLastSum);
    this.above = facts;
    return false;
  }

  private isSumOfAbove(amount: number, least = 1): boolean {
    return [this.sinceLastSum, this.all].some(({ total, count }) => count >= least && Math.abs(total - amount) < 1);
  }

  private sumsUp({ day, truck, unitPrice, total }: Facts, row: Row, { supplier }: Columns): boolean {
    const hasPlate = plateNamedIn(truck) !== '';
    const isNamed = row.some((cell, at) => at !== supplier && (saysSum(cell) || /\btotal\W*$/i.test(cellText(cell))));
    // A day that was merged over the lines of a truck reaches down to their sum.
    const isMerged = day === this.above?.day && truck === this.above?.truck && unitPrice === 0;
    if (day !== null && !isMerged) return false;
    // "Total" is a filling station, too.
    if (isNamed) return (day === null && !hasPlate) || this.isSumOfAbove(total);
    return day === null && !hasPlate && unitPrice === 0 && this.isSumOfAbove(total, 2);
  }
}

/** "Total" may be the station whose sheet it is. */
const SUMMARY = /\b(?:summary|muhtasari|recap|pivot|consolidated|jumla)\b/i;

/** What the lines of a summary are sums of: a truck's, a kind's, or what a truck had of that kind. */
function keysOf({ truck, text }: TableLine): readonly string[] {
  const kind = normalizeHeader(text('type') || text('description') || text('supplier'));
  const plate = plateNamedIn(truck);
  return plate && kind ? [`${plate} ${kind}`, plate, kind] : [plate || kind];
}

/** Is each line the sum of several others? One for one, undated lines may repeat dated ones. */
function sumsUp(table: ExpenseTable, others: readonly ExpenseTable[]): boolean {
  const sums = new Map<string, { total: number; count: number }>();
  for (const line of others.flatMap(({ lines }) => lines)) {
    for (const key of keysOf(line)) {
      const { total, count } = sums.get(key) ?? { total: 0, count: 0 };
      sums.set(key, { total: total + line.total, count: count + 1 });
    }
  }
  const found = table.lines.map((line) => ({ line, sum: sums.get(keysOf(line)[0] ?? '') }));
  const isEach = found.every(({ line, sum }) => sum && Math.abs(sum.total - line.total) <= sum.count);
  const ofSeveral = found.filter(({ sum }) => (sum?.count ?? 0) > 1).length;
  // With a day of its own, a single line may be as much by chance.
  return isEach && (hasDays(table) ? ofSeveral > 1 : ofSeveral > 0 || others.some(hasDays));
}

function hasDays({ lines }: ExpenseTable): boolean {
  return lines.some(({ day }) => day !== null);
}

/** Does the table only sum up others of its workbook? Booked beside them, everything would be booked twice. */
export function isSummary(table: ExpenseTable, tables: readonly ExpenseTable[]): boolean {
  const isNamed = ({ sheetName, title }: ExpenseTable) => SUMMARY.test(`${sheetName} ${title}`);
  const others = tables.filter((other) => other !== table && other.lines.length > 0);
  if (isNamed(table) && !hasDays(table) && !others.every(isNamed)) return true;
  return [...others.map((other) => [other]), others, others.filter(hasDays)].some(
    (each) => each.length > 0 && sumsUp(table, each),
  );
}
