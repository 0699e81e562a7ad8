import { isWrittenDay } from '@/records/documents/columns/figureColumns';
import { isCancelledInFile } from '@/records/documents/columns/lineStatus';
import { heldApart } from '@/records/documents/entries/standsApart';
import { withCardsAsRows } from '@/records/documents/layouts/cardsAsRows';
import { type Cell, cellAmount, cellText, currencyIn } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import type { SheetCell } from '@/records/documents/sheets/workbookRows';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import type { IsOwnNumber } from '@/records/invoices/numbers/ownNumber';
import { printedFigure } from '@/records/statements/printedFigure';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { type Amounts, amountsOfRow, isBare } from './customerStatementAmounts';
import { BESIDE_NUMBER, isMoney, MONEY } from './customerStatementColumns';
import { findHeadings } from './customerStatementHeadings';
import {
  CREDIT_NOTE,
  type CreditNote,
  type CustomerStatementLine,
  NO_INVOICE_NUMBER,
  type PaidOnAccount,
  partOf,
  provenAlone,
  type StatementPart,
  TOTAL,
  type UnnumberedTrip,
  uniqueTrips,
} from './customerStatementLines';
import { isClaim, isOnlyMoney, isPayment, isTotalRow, saysNumber, truckAlone } from './customerStatementRows';
import { sizeAt, sumsUp } from './customerStatementSides';
import { isOfInvoice, ownNumbersIn, readTable, type StatementTable, type TableRow } from './customerStatementTable';
import { putUpright } from './listOnItsSide';
import { withMarksAsSigns } from './marksAsSigns';
import { type LedgerPayment, paymentsAlone, paymentsOf, withLedgerPayments, withPaid } from './paidOnStatement';
import { tablesOfSheet } from './tablesOfSheet';

type Lines = readonly CustomerStatementLine[];

const ACCOUNT = /\d{8}/;
/** "14,250.00", under whichever heading, is money. */
const GROUPED = /^\d{1,3}(?:,\d{3})+(?:\.\d\d?)?$/;
/** "HC/0375/26" is our HC-0375. */
function withoutYear(cell: SheetCell, isOwnNumber: IsOwnNumber): SheetCell {
  const [, number = ''] = (typeof cell === 'string' && /^\s*([a-z]{1,6}\W?\d{3,})\/(?:20)?\d\d\s*$/i.exec(cell)) || [];
  return isOwnNumber(number) ? number : cell;
}

/** The rows of one sheet of a workbook. */
export function parseCustomerInvoiceStatementSheet(
  sheet: readonly (readonly SheetCell[])[],
  isOwnNumber: IsOwnNumber = () => false,
  sheetName = '',
): readonly CustomerStatementLine[] {
  const rows = withMarksAsSigns(putUpright(withCardsAsRows(sheet))).map((row) =>
    row.map((cell) => withoutYear(cell, isOwnNumber)),
  );
  const tables = tablesOfSheet(rows, findHeadings(rows, sheetName).firstRow - 1);
  const hasOwnNumbers = rows.some((row) => ownNumbersIn(row, isOwnNumber).length > 0);
  const read = tables.map(({ from, isOfPayments }, at) => {
    const own = linesOfTable(rows.slice(from, tables[at + 1]?.from), isOwnNumber, sheetName, hasOwnNumbers);
    const placed = <Line extends { readonly rowIndex?: number }>(line: Line) => ({
      ...line,
      rowIndex: (line.rowIndex ?? 0) + from,
    });
    const beside = { ...own.beside, unnumbered: own.beside.unnumbered.map(placed) };
    return { isOfPayments, lines: own.lines.map(placed), beside };
  });
  const [only, another] = read;
  if (only && !another) return withBeside(only.lines, only.beside);
  const ofInvoices = read.filter(({ isOfPayments }) => !isOfPayments);
  const proven = ofInvoices.flatMap(({ lines, beside }) => provenAlone(withBeside(lines, beside)));
  // A table may have nothing but trips for which its customer lacks the invoices.
  const invoices = ofInvoices
    .filter(({ lines }) => lines.length === 0)
    .reduce<Lines>((lines, { beside }) => withBeside(lines, beside), proven);
  const payments = read.flatMap(({ isOfPayments, lines }) => (isOfPayments ? lines.flatMap(paymentsOf) : []));
  return [...withLedgerPayments(invoices, payments), ...paymentsAlone(invoices, payments)];
}

/** Whatever stands on a list beside its invoices. */
interface BesideLines {
  readonly payments: LedgerPayment[];
  readonly onAccount: PaidOnAccount[];
  readonly unnumbered: UnnumberedTrip[];
  readonly credits: CreditNote[];
  readonly cancelled: StatementPart[];
}

/** Which invoice a row names, and on which side of the account it stands. */
function readRow({ row, at, words, isAlone, cell }: TableRow, table: StatementTable, isOwnNumber: IsOwnNumber) {
  const stated = cellText(cell('invoice'));
  const isNumber =
    saysNumber(stated) && ![stated, words].some((text) => TOTAL.test(text)) && !GROUPED.test(stated) && !isAlone;
  // Where our own numbers have a column, a waybill or an account beside it is none of them.
  const beside = table.isOwnList ? undefined : invoiceNumbersIn(words)[0];
  const named = isNumber ? stated.replace(/^#/, '').replace(BESIDE_NUMBER, '').trim() : beside;
  const amounts = MONEY.map((column) => cellAmount(withoutNumbers(cell(column))));
  const isCredit = amounts.some((amount) => amount < 0) && !amounts.some((amount) => amount > 0);
  const onPaidSide = table.sides ? sizeAt(row, table.sides.payments) : 0;
  const moved = table.balance?.amountAt(at) ?? 0;
  // It lowers what is owed.
  const isSettled = table.sides ? onPaidSide > 0 : moved < 0;
  const isTakenOff =
    isSettled || isCredit ? CREDIT_NOTE.test(words) || (isCredit && isClaim(words)) : table.isCreditNote(row);
  return {
    stated,
    named,
    // A customer's own numbers, and those of receipts, stand beside ours.
    invoiceNumber: named && isOwnNumber(named) ? named : (table.ownNumberIn(row) ?? named),
    isCredit,
    isSettled,
    isTakenOff,
    onPaidSide,
    paid:
      onPaidSide ||
      Math.abs(moved) ||
      Math.max(0, ...amounts.map(Math.abs)) ||
      Math.max(0, ...row.map((each) => printedFigure(each)?.size ?? 0)),
  };
}

type RowRead = ReturnType<typeof readRow>;

const isInvoice = ({ row }: TableRow, { invoiceNumber, isCredit, isSettled, isTakenOff }: RowRead) =>
  invoiceNumber !== undefined &&
  invoiceNumber !== '' &&
  !(isCredit || isSettled || isTakenOff || isPayment(row)) &&
  !NO_INVOICE_NUMBER.test(invoiceNumber) &&
  // "Run date 28/12/2026", "TT 29/12/2026" above what it has paid
  !isWrittenDay(invoiceNumber) &&
  invoiceNumber.match(DAY_IN_LINE) === null;

/** "To be paid in January: HC-0350" has no amount, in whichever column it begins. */
const withoutNumbers = (cell: Cell) =>
  invoiceNumbersIn(cellText(cell)).length > 0 && /\p{L}{3}/u.test(cellText(cell)) ? '' : cell;

/** The only figure behind a sentence that names an invoice, under whatever heading both stand. */
function amountBehindWords(row: readonly Cell[]): Amounts | undefined {
  const words = row.map(cellText).find((text) => /\p{L}{3}/u.test(text) && invoiceNumbersIn(text).length > 0);
  const [size, another] = row.flatMap((cell) => printedFigure(cell)?.size || []);
  const currency = words === undefined ? null : currencyIn(words);
  if (!size || another || !currency) return undefined;
  return currency === 'USD' ? { amountUsd: size } : currency === 'TZS' ? { amount: size } : { otherCurrency: currency };
}

/** What a row was written for, also where only a column of its age has that. */
function amountsIn({ row, cell, currencyAbove }: TableRow, { amountByAge }: StatementTable): Amounts {
  const amounts = amountsOfRow(
    (column) => (isMoney(column) ? withoutNumbers(cell(column)) : cell(column)),
    currencyAbove,
  );
  return isBare(amounts) ? (amountByAge(row, currencyAbove('amount')) ?? amountBehindWords(row) ?? amounts) : amounts;
}

function lineOf(
  line: TableRow,
  invoiceNumber: string,
  table: StatementTable,
  isOwnNumber: IsOwnNumber,
): CustomerStatementLine {
  const { at, words, day, place, cell } = line;
  const truckHint =
    formatSystemTruckPlate(plateNamedIn(cellText(cell('truck')))) ||
    cellText(cell('truck')) ||
    formatSystemTruckPlate(plateNamedIn('', words));
  return {
    rowIndex: at + 1,
    place,
    invoiceNumber,
    ...(table.mayBeTheirs && !isOwnNumber(invoiceNumber) && { isTheirs: true as const }),
    ...amountsIn(line, table),
    date: day,
    truckHint: truckHint || undefined,
    words,
    routeTypeHint: cellText(cell('routeType')).toLowerCase() || undefined,
    registrationNameHint: cellText(cell('registration')) || undefined,
  };
}

function creditOf({ row, at, words, day }: TableRow, { named, stated, paid }: RowRead): CreditNote {
  const number = (named ?? stated) || (row.map(cellText).find((text) => /\p{L}{2}/u.test(text)) ?? '');
  const truckHint = formatSystemTruckPlate(plateNamedIn('', words)) || undefined;
  return { number, size: paid, currency: currencyIn(words), date: day, truckHint, rowIndex: at + 1 };
}

/** A trip for which its customer has no invoice yet. */
function unnumberedOf(
  line: TableRow,
  { invoiceNumber, isCredit, isSettled }: RowRead,
  table: StatementTable,
): UnnumberedTrip | null {
  const { row, at, isAlone, words, day, place } = line;
  const hasTruck = table.hasTruck(row);
  // Where trips have a column for their trucks, one may lack it, but not its day.
  const isTrip = hasTruck || (table.columns.has('truck') && day !== undefined && !sumsUp(row));
  if (!table.isOwnList || invoiceNumber || isSettled || isCredit || !isOfInvoice(row) || !isTrip) return null;
  const { amount, amountUsd, lacksCurrency } = amountsIn(line, table);
  const truckHint = table.truckOf(row) || undefined;
  // Its price may not be settled yet: then its truck and its day tell that it is a trip.
  const isSaid = amount ?? amountUsd ?? (isAlone || !truckHint ? undefined : day);
  return isSaid ? { rowIndex: at + 1, amount, amountUsd, lacksCurrency, date: day, truckHint, place, words } : null;
}

function currencyOf({ cell, words }: TableRow): Pick<PaidOnAccount, 'currency'> {
  const currency = currencyIn(cellText(cell('currency'))) ?? currencyIn(words);
  return currency ? { currency } : {};
}

/** Takes what a row says that is no invoice. */
function takeBeside(
  row: TableRow,
  read: RowRead,
  table: StatementTable,
  lines: readonly CustomerStatementLine[],
  beside: BesideLines,
): void {
  const { invoiceNumber, isCredit, isSettled, isTakenOff, onPaidSide, paid } = read;
  if (isTakenOff && paid > 0 && !isTotalRow(row.row)) beside.credits.push(creditOf(row, read));
  const isOfPayment = (isSettled || isCredit) && !isTakenOff && !sumsUp(row.row);
  const numbers = table.hasOwnNumbers ? table.ownNumbersIn(row.row) : [invoiceNumber ?? ''].filter(Boolean);
  const paidInto = ACCOUNT.test(row.words) ? row.words : undefined;
  if (numbers.length > 0 && isOfPayment && paid > 0)
    beside.payments.push(
      ...sharesOf(paid, numbers, lines, { rowIndex: row.at + 1, paidOn: row.day, paidInto, paidAs: row.words }),
    );
  else if (onPaidSide > 0 && isOfPayment)
    beside.onAccount.push({ paid, paidOn: row.day, paidInto, ...currencyOf(row) });
  const trip = unnumberedOf(row, read, table);
  if (trip) beside.unnumbered.push(trip);
}

/** The figures of a row that sums up the lines above it. */
function totalsIn({ row, at }: TableRow, { lastLine }: StatementTable): readonly number[] {
  return isTotalRow(row) || (at > lastLine && isOnlyMoney(row))
    ? row.flatMap((each) => Math.abs(cellAmount(each)) || [])
    : [];
}

interface LinesOfTable {
  readonly lines: readonly CustomerStatementLine[];
  readonly beside: BesideLines;
}

function linesOfTable(
  rows: readonly (readonly SheetCell[])[],
  isOwnNumber: IsOwnNumber,
  sheetName: string,
  hasOwnNumbers: boolean,
): LinesOfTable {
  const table = readTable(rows, isOwnNumber, sheetName, hasOwnNumbers);
  const lines: CustomerStatementLine[] = [];
  const beside: BesideLines = { payments: [], onAccount: [], unnumbered: [], credits: [], cancelled: [] };
  let lastTotal = -1;
  for (const row of table.rows) {
    const read = readRow(row, table, isOwnNumber);
    // Whether one of our own invoices still holds, the books tell.
    if (table.hasTruck(row.row) && !table.ownNumberIn(row.row) && row.row.some(isCancelledInFile)) {
      beside.cancelled.push(partOf(lineOf(row, '', table, isOwnNumber)));
      continue;
    }
    if (read.invoiceNumber && isInvoice(row, read)) {
      lines.push(lineOf(row, read.invoiceNumber, table, isOwnNumber));
      continue;
    }
    takeBeside(row, read, table, lines, beside);
    const totals = totalsIn(row, table);
    if (totals.length === 0) continue;
    // Each currency may have a row of its own.
    const others = lastTotal === row.index - 1 ? (lines.at(-1)?.totalBelow ?? []) : [];
    lines.push(...lines.splice(-1).map((last) => ({ ...last, totalBelow: [...others, totals], totalAt: row.at + 1 })));
    lastTotal = row.index;
  }
  return { lines: withPayments(withTrucksApart(lines, rows), beside.payments, rows, isOwnNumber), beside };
}

/** A truck may have a row of its own beside its invoice. */
function withTrucksApart(
  lines: readonly CustomerStatementLine[],
  rows: readonly (readonly SheetCell[])[],
): readonly CustomerStatementLine[] {
  const truckApart = heldApart(
    lines.map(({ rowIndex }) => rowIndex - 1),
    rows.map(truckAlone),
  );
  return lines.map((line) => ({
    ...line,
    truckHint: line.truckHint ?? (formatSystemTruckPlate(truckApart(line.rowIndex - 1)) || undefined),
  }));
}

function withPayments(
  lines: readonly CustomerStatementLine[],
  payments: readonly LedgerPayment[],
  rows: readonly (readonly SheetCell[])[],
  isOwnNumber: IsOwnNumber,
): readonly CustomerStatementLine[] {
  const read = withPaid(withoutStrays(lines), rows);
  const joined = withPaymentsJoined(withLedgerPayments(read, payments), rows);
  const ofOthers = payments.filter(({ number }) => isOwnNumber(number));
  return [...joined, ...paymentsAlone(joined, ofOthers)];
}

/** What stands beside the invoices lies with the first of them. */
function withBeside(
  [first, ...others]: readonly CustomerStatementLine[],
  beside: BesideLines,
): readonly CustomerStatementLine[] {
  if (!first) return [];
  const onAccount = [...(first.onAccount ?? []), ...beside.onAccount];
  const unnumbered = uniqueTrips([...(first.unnumbered ?? []), ...beside.unnumbered]);
  const credits = [...(first.credits ?? []), ...beside.credits];
  const cancelled = [...(first.cancelled ?? []), ...beside.cancelled];
  const besideFirst = {
    ...(onAccount.length > 0 && { onAccount }),
    ...(unnumbered.length > 0 && { unnumbered }),
    ...(credits.length > 0 && { credits }),
    ...(cancelled.length > 0 && { cancelled }),
  };
  return [{ ...first, ...besideFirst }, ...others];
}

/** "HC-0339 + HC-0365", with what both cost: each gets its own amount, in their order. */
function sharesOf(
  paid: number,
  numbers: readonly string[],
  lines: readonly CustomerStatementLine[],
  payment: Omit<LedgerPayment, 'number' | 'paid'>,
): readonly LedgerPayment[] {
  let left = paid;
  return numbers.map((number, at) => {
    const line = lines.find(({ invoiceNumber }) => invoiceNumber.toLowerCase() === number.toLowerCase());
    const isLast = at === numbers.length - 1;
    const share = isLast ? left : Math.min(left, line?.amountUsd ?? line?.amount ?? left);
    left -= share;
    return { ...payment, number, paid: share };
  });
}

/** One invoice may be paid in several sums, each with a line of its own. */
function withPaymentsJoined(
  lines: readonly CustomerStatementLine[],
  rows: readonly (readonly Cell[])[],
): readonly CustomerStatementLine[] {
  const keyOf = ({ invoiceNumber }: CustomerStatementLine) => invoiceNumber.toLowerCase().replace(/[^a-z\d]/g, '');
  const textOf = ({ rowIndex }: CustomerStatementLine) => (rows[rowIndex - 1] ?? []).map(cellText).join(' ');
  const isPayment = ({ paid, amount, amountUsd }: CustomerStatementLine) =>
    paid !== undefined && paid === (amountUsd ?? amount);
  const groups = new Map<string, CustomerStatementLine[]>();
  for (const line of lines) groups.set(keyOf(line), [...(groups.get(keyOf(line)) ?? []), line]);
  return [...groups.values()].flatMap((same) => {
    const [line] = same;
    const areOther = new Set(same.map(textOf)).size === same.length;
    if (!line || same.length < 2 || !areOther || !same.every(isPayment)) return same;
    const paid = same.reduce((sum, each) => sum + (each.paid ?? 0), 0);
    const { totalBelow, totalAt } = same.at(-1) ?? {};
    // Where each has its own day, the books may have only some of them.
    const areDated = same.every(({ paidOn, date }) => paidOn ?? date);
    const payments = line.payments || areDated ? same.flatMap(paymentsOf) : undefined;
    return {
      ...line,
      paid,
      payments,
      ...(line.amountUsd === undefined ? { amount: paid } : { amountUsd: paid }),
      totalBelow,
      totalAt,
    };
  });
}

/**
 * Below a list of which each line has its day or truck, its count is none of it; nor is "0-30 days: 12,400" below its
 * total.
 */
function withoutStrays(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const hasFacts = ({ date, truckHint = '' }: CustomerStatementLine) => date !== undefined || plateNamedIn(truckHint);
  const last = lines.findLastIndex(hasFacts);
  const list = lines.slice(0, last + 1);
  const isCount = lines.slice(last + 1).every(({ invoiceNumber }) => Number(invoiceNumber) === list.length);
  return list.every(hasFacts) && (isCount || list.at(-1)?.totalBelow !== undefined) ? list : lines;
}
