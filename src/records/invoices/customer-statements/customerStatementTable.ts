import type { Currency } from '@/core/money/namedCurrency';
import { amountColumns, runningColumns } from '@/records/documents/columns/figureColumns';
import { type Cell, cellAmount, cellText, currencyIn, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { dayOfYearHeaded, monthAbove } from '@/records/documents/sheets/sheetDays';
import type { SheetCell } from '@/records/documents/sheets/workbookRows';
import { provenCosts } from '@/records/documents/sums/provenCosts';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import type { IsOwnNumber } from '@/records/invoices/numbers/ownNumber';
import { readStatementRows } from '@/records/statements/readStatementRows';
import { BALANCE } from '@/records/statements/tableHeadings';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { creditNoteTest } from './creditNoteRows';
import { type Amounts, parseMoney } from './customerStatementAmounts';
import { type Column, IS_AGE, isMoney, MONEY, namesInvoices } from './customerStatementColumns';
import { findHeadings, type Headings } from './customerStatementHeadings';
import { daysOf, PAYMENTS } from './customerStatementLines';
import { isPayment, isTotalRow, truckAlone } from './customerStatementRows';
import { type LedgerSides, ledgerSides, sizeAt } from './customerStatementSides';
import { daysBelowMonths } from './daysBelowMonths';
import { printedPlaces } from './printedPlaces';

type Row = readonly Cell[];

/** A row below the headings, with what stands around it. */
export interface TableRow {
  readonly row: Row;
  /** Counting from 0, among all rows of the table. */
  readonly at: number;
  /** Among those below the headings that aren't empty. */
  readonly index: number;
  readonly words: string;
  /** "February 2026" stands alone above its invoices, or their truck. */
  readonly isAlone: boolean;
  readonly day?: string;
  readonly place?: number;
  readonly cell: (column: Column) => Cell;
  readonly currencyAbove: (column: Column) => Currency | null;
}

/** The amount with the other sign, and its currency. */
function turned(cell: Cell): Cell {
  if (typeof cell === 'number') return -cell;
  const text = cellText(cell).replace(/[-–−()]/g, '');
  return cellAmount(cell) > 0 ? `-${text}` : text;
}

/** Beside the number of an invoice stands what it comes to. */
export const isOfInvoice = (row: Row) =>
  !isPayment(row) && !isTotalRow(row) && !row.some((each) => PAYMENTS.test(cellText(each)));

/** The cell of a column, with the amount as its invoice has it. */
function cellReader(
  below: readonly Row[],
  columns: Headings['columns'],
  sides: LedgerSides | null,
  isBilled: (row: Row) => boolean,
) {
  // Beside payments, invoices in two currencies may have a column each.
  const isOfBoth = [columns.get('usd'), columns.get('tzs')].every((at) => at !== undefined && at !== sides?.payments);
  const invoicesAt = isOfBoth ? undefined : sides?.invoices;
  const moneyIn = (row: Row) => MONEY.flatMap((column) => cellAmount(row[columns.get(column) ?? -1]) || []);
  const billed = below.some(isBilled) ? below.filter(isBilled) : below.filter(isOfInvoice);
  const amounts = billed.flatMap((row) => moneyIn(row)[0] ?? []);
  // In the customer's own books, what it owes may have a minus.
  const areBelowZero =
    !sides &&
    (amounts.length > 1 || below.some(isBilled)) &&
    amounts.filter((amount) => amount < 0).length * 2 > amounts.length;
  return (row: Row, column: Column): Cell => {
    const isOfSide = invoicesAt !== undefined && isMoney(column);
    const place = isOfSide ? (column === 'amount' ? invoicesAt : undefined) : columns.get(column);
    const own = row[place ?? -1];
    return areBelowZero && isMoney(column) ? turned(own) : own;
  };
}

interface RowBelow {
  readonly row: readonly SheetCell[];
  readonly at: number;
  readonly day?: string;
}

/** The rows below the headings, each with its day. */
function datedRows(
  rows: readonly (readonly SheetCell[])[],
  { columns, firstRow }: Pick<Headings, 'columns' | 'firstRow'>,
): readonly RowBelow[] {
  const below = rows.flatMap((row, at) => (at >= firstRow && row.length > 0 ? { row, at } : []));
  const dayColumn = columns.get('date') ?? -1;
  const headingsAt = Math.max(0, firstRow - 1);
  const ofMonths = columns.has('date') ? null : daysBelowMonths(rows.slice(headingsAt));
  const days = daysOf(
    below.map(({ row, at }) => (ofMonths ? ofMonths[at - headingsAt] : row[dayColumn])),
    { month: monthAbove(rows.slice(0, firstRow).flat()), near: dayOfYearHeaded(rows[firstRow - 1]?.[dayColumn]) },
  );
  return below.map((each, index) => ({ ...each, day: days[index] }));
}

/** "0-30", "31-60": how old it is tells in which column its amount stands. */
function amountByAge(headings: Row): (row: Row, currency: Currency | null) => Amounts | null {
  const buckets = headings.flatMap((cell, at) => (IS_AGE.test(cellText(cell)) ? at : []));
  return (row, currency) => {
    const found = buckets.flatMap((at) => (cellAmount(row[at]) > 0 ? at : []));
    const amount = found.length === 1 ? parseMoney(row[found[0] ?? -1]) : undefined;
    if (!amount || !currency) return amount ? { amount, lacksCurrency: true } : null;
    if (currency === 'USD') return { amountUsd: amount };
    return currency === 'TZS' ? { amount } : { otherCurrency: currency };
  };
}

/** "Amount, paid, balance": on each row, that is what is left of its own invoice, and nothing runs on from row to row. */
function hasOwnRests(columns: readonly number[], grid: readonly Row[]): boolean {
  const rows = grid.filter((row) => columns.filter((at) => sizeAt(row, at) > 0).length > 1);
  const areRests = (whole: number, paid: number, rest: number) =>
    new Set([whole, paid, rest]).size === 3 &&
    rows.every((row) => Math.abs(sizeAt(row, whole) - sizeAt(row, paid) - sizeAt(row, rest)) < 1);
  return (
    rows.length > 1 && columns.some((whole) => columns.some((paid) => columns.some((at) => areRests(whole, paid, at))))
  );
}

/** The running balance of a ledger tells what each row moved. */
function balanceOf(rows: readonly Row[], firstRow: number, isInvoice: (row: Row) => boolean) {
  const grid = rows.slice(firstRow);
  const columns = amountColumns(rows[firstRow - 1] ?? [], grid);
  const hasBalance =
    rows.slice(0, firstRow).some((row) => row.some((each) => BALANCE.test(normalizeHeader(each)))) ||
    runningColumns(columns, grid).length > 0;
  return hasBalance && !hasOwnRests(columns, grid)
    ? provenCosts(readStatementRows(rows), (at) => isInvoice(rows[at] ?? []))
    : null;
}

const WITH_SLASH = /^[a-z]{1,6}\/\d{3,}$/i;

/** Our own numbers in a row, also one written "HC/0307". */
export function ownNumbersIn(row: Row, isOwnNumber: IsOwnNumber): readonly string[] {
  const texts = row.map(cellText);
  return [...texts.filter((text) => WITH_SLASH.test(text)), ...invoiceNumbersIn(texts.join(' '))].filter(isOwnNumber);
}

/** Our own invoice numbers, and where they stand in the table. */
function ownNumbersOf(
  headings: Row,
  grid: readonly Row[],
  isOwnNumber: IsOwnNumber,
  hasColumn: boolean,
  hasOwnNumbers: boolean,
) {
  // "Haulier bill" may head them, too, with "not received" among them.
  const hasNumberColumn = hasColumn || headings.some((_, at) => grid.some((row) => isOwnNumber(cellText(row[at]))));
  return { ownNumbersIn: (row: Row) => ownNumbersIn(row, isOwnNumber), isOwnList: hasOwnNumbers && hasNumberColumn };
}

/** "LOCAL TRIPS (TZS)" may stand below "Amount USD": from there on, that column has shillings. */
function columnBelow(title: Currency | null, column: Column, columns: Headings['columns']): Column {
  const [own, headed] = title === 'TZS' ? (['tzs', 'usd'] as const) : (['usd', 'tzs'] as const);
  const isOther = title !== null && columns.has(headed) && !columns.has(own);
  return isOther && column === own ? headed : isOther && column === headed ? own : column;
}

/** The rows below the headings, without those of other tables. */
function rowsBelow(
  below: readonly RowBelow[],
  { columns, currencyOf }: Pick<Headings, 'columns' | 'currencyOf'>,
  sides: LedgerSides | null,
  isBilled: (row: Row) => boolean,
): readonly TableRow[] {
  const places = printedPlaces(below.map(({ row }) => row));
  const cellOf = cellReader(
    below.map(({ row }) => row),
    columns,
    sides,
    isBilled,
  );
  let currencyOfTitle: Currency | null = null;
  let isOtherTable = false;
  return below.flatMap(({ row, at, day }, index) => {
    const words = row.map(cellText).join(' ');
    const isAlone =
      columns.size > 1 && (row.filter((each) => cellText(each)).length === 1 || truckAlone(row) !== undefined);
    // "TANZANIA SHILLINGS", above a block of its own
    if (isAlone) currencyOfTitle = currencyIn(words) ?? currencyOfTitle;
    // Below the invoices, payments may have a table of their own.
    if (isAlone || namesInvoices(row)) isOtherTable = isAlone && PAYMENTS.test(words);
    const above = currencyOfTitle;
    const currencyAbove = (column: Column) => above ?? currencyOf(column);
    const cell = (column: Column) => cellOf(row, columnBelow(above, column, columns));
    return isOtherTable ? [] : { row, at, index, words, isAlone, day, place: places[index], cell, currencyAbove };
  });
}

/** What a table as a whole tells of each of its rows. `hasOwnNumbers` where any table of its sheet names our invoices. */
export function readTable(
  rows: readonly (readonly SheetCell[])[],
  isOwnNumber: IsOwnNumber,
  sheetName: string,
  hasOwnNumbers: boolean,
) {
  const { columns, firstRow, mayBeTheirs, ...found } = findHeadings(rows, sheetName);
  const headings = rows[firstRow - 1] ?? [];
  const grid = rows.slice(firstRow);
  const numbers = ownNumbersOf(headings, grid, isOwnNumber, columns.has('invoice'), hasOwnNumbers);
  const ownNumberIn = (row: Row) => numbers.ownNumbersIn(row)[0];
  const below = datedRows(rows, { columns, firstRow });
  const billed = new Set<Row>(
    below.flatMap(({ row, day = '' }) =>
      numbers.ownNumbersIn(row).some((number) => isOwnNumber.isBilled?.(number, day)) ? [row] : [],
    ),
  );
  const isBilled = (row: Row) => billed.has(row);
  const sides = ledgerSides(headings, grid, isBilled);
  // "Billed USD" beside "Remitted USD"
  const ofSide = currencyIn(cellText(headings[sides?.invoices ?? -1]));
  const currencyOf = (column: Column) => (column === 'amount' ? ofSide : null) ?? found.currencyOf(column);
  /** "509 DUC", without its T, is a plate only in the column of the trucks. */
  const truckOf = (row: Row) =>
    formatSystemTruckPlate(plateNamedIn(cellText(row[columns.get('truck') ?? -1]), row.map(cellText).join(' ')));
  const hasTruck = (row: Row) => truckOf(row) !== '';
  return {
    columns,
    mayBeTheirs,
    ...numbers,
    hasOwnNumbers,
    ownNumberIn,
    sides,
    truckOf,
    hasTruck,
    /** The last row that may be an invoice. */
    lastLine: rows.findLastIndex((row, at) => at >= firstRow && (ownNumberIn(row) !== undefined || hasTruck(row))),
    balance: balanceOf(rows, firstRow, (row) =>
      billed.size > 0 ? isBilled(row) : isOfInvoice(row) && (hasTruck(row) || ownNumberIn(row) !== undefined),
    ),
    isCreditNote: creditNoteTest(headings, grid, (row) => ownNumberIn(row) !== undefined),
    amountByAge: amountByAge(headings),
    rows: rowsBelow(below, { columns, currencyOf }, sides, isBilled),
  };
}

export type StatementTable = ReturnType<typeof readTable>;
