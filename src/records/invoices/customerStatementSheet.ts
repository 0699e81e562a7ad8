/*
 * Turns one sheet of a customer's statement into lines for its invoices, with payments, totals and
 * credits attached. The sheet is first set upright and cut into tables; each table is read under
 * its own headings, and its line numbers are then moved back to those of the whole sheet. Within a
 * table, one pass from top to bottom sorts the rows into invoices, payments, credits, trips
 * without a number and totals, carrying the latest title and total along. Only after that pass are
 * trucks filled in, strays dropped and payments joined to their invoices, in that order.
 */
import type { Currency } from '@/core/money/namedCurrency';
import { withCardsAsRows } from '../documents/cardsAsRows';
import { heldApart } from '../documents/entries/standsApart';
import { amountColumns, runningColumns } from '../documents/figureColumns';
import { provenCosts } from '../documents/provenCosts';
import { type Cell, cellAmount, cellText, currencyIn, normalizeHeader } from '../documents/sheetCells';
import { dayOfYearHeaded, monthAbove } from '../documents/sheetDays';
import type { SheetCell } from '../documents/workbookRows';
import { printedFigure } from '../statements/printedFigure';
import { readStatementRows } from '../statements/readStatement';
import { BALANCE } from '../statements/tableHeadings';
import { formatSystemTruckPlate, plateNamedIn } from '../trucks/plates';
import { creditNoteTest } from './creditNotes';
import { type Amounts, amountsOfRow, isBare, parseMoney } from './customerStatementAmounts';
import { BESIDE_NUMBER, type Column, isMoney, MONEY, namesInvoices } from './customerStatementColumns';
import { findHeadings } from './customerStatementHeadings';
import {
  CREDIT_NOTE,
  type CreditNote,
  type CustomerStatementLine,
  daysOf,
  NO_INVOICE_NUMBER,
  PAYMENTS,
  type PaidOnAccount,
  provenAlone,
  TOTAL,
  type UnnumberedTrip,
} from './customerStatementLines';
import { isClaim, isOnlyMoney, isPayment, isTotalRow, saysNumber, truckAlone } from './customerStatementRows';
import { ledgerSides, sizeAt, sumsUp } from './customerStatementSides';
import { daysBelowMonths } from './daysBelowMonths';
import { invoiceNumbersIn } from './invoiceReferences';
import { putUpright } from './listOnItsSide';
import type { IsOwnNumber } from './ownNumber';
import { type LedgerPayment, paymentsAlone, paymentsOf, withLedgerPayments, withPaid } from './paidOnStatement';
import { printedPlaces } from './printedPlaces';
import { tablesOfSheet } from './tablesOfSheet';

const ACCOUNT = /\d{8}/;
/** "14,250.00", under whichever heading, is money. */
const GROUPED = /^\d{1,3}(?:,\d{3})+(?:\.\d\d?)?$/;
const AGE = /^(?:current|(?:over )?\d{1,3}(?: ?[-–] ?\d{1,3}| ?\+)?(?: days)?)$/i;

/** The amount with the other sign, and its currency. */
function turned(cell: Cell): Cell {
  if (typeof cell === 'number') return -cell;
  // The old sign or brackets go first, so a new minus never stands beside one. The rest of the
  // text stays: "-1,200 USD" becomes "1,200 USD".
  const text = cellText(cell).replace(/[-–−()]/g, '');
  return cellAmount(cell) > 0 ? `-${text}` : text;
}

/** "HC/0375/26" is our HC-0375. */
function withoutYear(cell: SheetCell, isOwnNumber: IsOwnNumber): SheetCell {
  // The number and the year must fill the whole cell, and the year may be "26" or "2026". Unless
  // the part before it is an own number, the cell stays whole, since a customer's number may end
  // in the same way.
  const [, number = ''] = (typeof cell === 'string' && /^\s*([a-z]{1,6}\W?\d{3,})\/(?:20)?\d\d\s*$/i.exec(cell)) || [];
  return isOwnNumber(number) ? number : cell;
}

/** The rows of one sheet of a workbook. */
export function parseCustomerInvoiceStatementSheet(
  sheet: readonly (readonly SheetCell[])[],
  isOwnNumber: IsOwnNumber = () => false,
  sheetName = '',
): readonly CustomerStatementLine[] {
  const rows = putUpright(withCardsAsRows(sheet)).map((row) => row.map((cell) => withoutYear(cell, isOwnNumber)));
  // `firstRow` is the first row below the headings, so one less is the row of the headings
  // themselves.
  const tables = tablesOfSheet(rows, findHeadings(rows, sheetName).firstRow - 1);
  const read = tables.map(({ from, isOfPayments }, at) => {
    // Each table ends where the next begins. For the last one the end is undefined, and `slice`
    // runs to the bottom.
    const own = linesOfTable(rows.slice(from, tables[at + 1]?.from), isOwnNumber, sheetName);
    // A table counts its rows from 1 within its own slice: the 3rd row of a table that starts at
    // index 20 becomes row 23.
    return { isOfPayments, lines: own.map((line) => ({ ...line, rowIndex: line.rowIndex + from })) };
  });
  const [only, another] = read;
  // A single table keeps its lines as they were read, even if it is one of payments. Only several
  // tables need to be matched with each other.
  if (only && !another) return only.lines;
  const invoices = read.flatMap(({ isOfPayments, lines }) => (isOfPayments ? [] : provenAlone(lines)));
  const payments = read.flatMap(({ isOfPayments, lines }) => (isOfPayments ? lines.flatMap(paymentsOf) : []));
  return [...withLedgerPayments(invoices, payments), ...paymentsAlone(invoices, payments)];
}

function linesOfTable(
  rows: readonly (readonly SheetCell[])[],
  isOwnNumber: IsOwnNumber,
  sheetName: string,
): readonly CustomerStatementLine[] {
  const { columns, firstRow, currencyOf, mayBeTheirs } = findHeadings(rows, sheetName);
  // Rows without cells drop out here, which leaves two ways to count. `at` is the place among all
  // rows of the table and fits `rows` and `balance`; the index within `below` fits `days` and
  // `places`. Mixing them up gives lines the wrong day as soon as one row is empty.
  const below = rows.flatMap((row, at) => (at >= firstRow && row.length > 0 ? { row, at } : []));
  // The slice starts at the row of the headings, so a lookup must subtract the same start: with
  // `firstRow` 5 it starts at 4, and row 7 is found at 3.
  const ofMonths = columns.has('date') ? null : daysBelowMonths(rows.slice(Math.max(0, firstRow - 1)));
  const days = daysOf(
    below.map(({ row, at }) => (ofMonths ? ofMonths[at - Math.max(0, firstRow - 1)] : row[columns.get('date') ?? -1])),
    {
      month: monthAbove(rows.slice(0, firstRow).flat()),
      near: dayOfYearHeaded(rows[firstRow - 1]?.[columns.get('date') ?? -1]),
    },
  );
  const places = printedPlaces(below.map(({ row }) => row));
  const lines: CustomerStatementLine[] = [];
  const payments: LedgerPayment[] = [];
  const onAccount: PaidOnAccount[] = [];
  const unnumbered: UnnumberedTrip[] = [];
  const credits: CreditNote[] = [];
  // A column that the table lacks is looked up at -1, which gives undefined. Zeros drop out, so
  // the first entry is the first real amount in the order of MONEY.
  const money = (row: readonly Cell[]) => MONEY.flatMap((column) => cellAmount(row[columns.get(column) ?? -1]) || []);
  const isOfInvoice = (row: readonly Cell[]) =>
    !isPayment(row) && !isTotalRow(row) && !row.some((each) => PAYMENTS.test(cellText(each)));
  const ofInvoices = below.flatMap(({ row }) => (isOfInvoice(row) ? (money(row)[0] ?? []) : []));
  const headings = rows[firstRow - 1] ?? [];
  const grid = rows.slice(firstRow);
  const ownNumbersIn = (row: readonly Cell[]) => invoiceNumbersIn(row.map(cellText).join(' ')).filter(isOwnNumber);
  const ownNumberIn = (row: readonly Cell[]) => ownNumbersIn(row)[0];
  const hasOwnNumbers = grid.some(ownNumberIn);
  // "Haulier bill" may head them, too, with "not received" among them.
  const hasNumberColumn =
    columns.has('invoice') || headings.some((_, at) => grid.some((row) => isOwnNumber(cellText(row[at]))));
  const isCreditNote = creditNoteTest(headings, grid, (row) => ownNumberIn(row) !== undefined);
  const sides = ledgerSides(headings, grid, (row) => ownNumberIn(row) ?? cellText(row[columns.get('invoice') ?? -1]));
  // Beside payments, invoices in two currencies may have a column each.
  const isOfBoth = [columns.get('usd'), columns.get('tzs')].every((at) => at !== undefined && at !== sides?.payments);
  // Undefined leaves each money column where its heading put it. Otherwise two currencies side by
  // side would shrink to the one column of the invoices' side.
  const invoicesAt = isOfBoth ? undefined : sides?.invoices;
  // In the customer's own books, what it owes may have a minus.
  const areBelowZero =
    !sides && ofInvoices.length > 1 && ofInvoices.filter((amount) => amount < 0).length * 2 > ofInvoices.length;
  /** "509 DUC", without its T, is a plate only in the column of the trucks. */
  const truckOf = (row: readonly Cell[]) =>
    formatSystemTruckPlate(plateNamedIn(cellText(row[columns.get('truck') ?? -1]), row.map(cellText).join(' ')));
  const hasTruck = (row: readonly Cell[]) => truckOf(row) !== '';
  const hasBalance =
    rows.slice(0, firstRow).some((row) => row.some((each) => BALANCE.test(normalizeHeader(each)))) ||
    runningColumns(amountColumns(headings, grid), grid).length > 0;
  const balance = hasBalance ? provenCosts(readStatementRows(rows), (at) => hasTruck(rows[at] ?? [])) : null;
  const buckets = headings.flatMap((cell, at) => (AGE.test(cellText(cell)) ? at : []));
  /** "0-30", "31-60": how old it is tells in which column its amount stands. */
  const inBucket = (row: readonly Cell[]): Amounts | null => {
    // With two filled age columns it is open which one holds the amount, so exactly one must be
    // positive.
    const found = buckets.flatMap((at) => (cellAmount(row[at]) > 0 ? at : []));
    const amount = found.length === 1 ? parseMoney(row[found[0] ?? -1]) : undefined;
    return amount ? { amount, lacksCurrency: true } : null;
  };
  // Below this row, a row of bare money counts as a total even without a word that says so. Like
  // `totalAt`, it is a place in `below`.
  const lastLine = below.findLastIndex(({ row }) => ownNumberIn(row) !== undefined || hasTruck(row));
  let totalAt = -1;
  let currencyOfTitle: Currency | null = null;
  let isOtherTable = false;
  for (const [index, { row, at }] of below.entries()) {
    const cell = (column: Column): Cell => {
      const isOfSide = invoicesAt !== undefined && isMoney(column);
      // Once the invoices' side is known, only `amount` is read, and from there. The other money
      // columns read as empty, so that a figure on the payments' side isn't taken for a price.
      const place = isOfSide ? (column === 'amount' ? invoicesAt : undefined) : columns.get(column);
      const own = row[place ?? -1];
      // Signs turn only if more than half of at least two amounts are negative: two of three are
      // enough, two of four are not. A payment printed with a plus then becomes negative and is
      // recognized as a credit below.
      return areBelowZero && isMoney(column) ? turned(own) : own;
    };
    const stated = cellText(cell('invoice'));
    const words = row.map(cellText).join(' ');
    // "February 2026" stands alone above its invoices, or their truck.
    const isAlone =
      columns.size > 1 && (row.filter((each) => cellText(each)).length === 1 || truckAlone(row) !== undefined);
    // "TANZANIA SHILLINGS", above a block of its own
    if (isAlone) currencyOfTitle = currencyIn(words) ?? currencyOfTitle;
    // A title wins over the heading of the column and holds until a later title names another
    // currency. "February 2026" names none and changes nothing.
    const currencyAbove = (column: Column) => currencyOfTitle ?? currencyOf(column);
    // Below the invoices, payments may have a table of their own.
    if (isAlone || namesInvoices(row)) isOtherTable = isAlone && PAYMENTS.test(words);
    // A lone title about payments starts the skipping. Another lone title, or a row that names
    // invoices, ends it; ordinary rows leave it as it is.
    if (isOtherTable) continue;
    const isNumber =
      saysNumber(stated) && ![stated, words].some((text) => TOTAL.test(text)) && !GROUPED.test(stated) && !isAlone;
    // Where our own numbers have a column, a waybill or an account beside it is none of them.
    const isOwnList = hasOwnNumbers && hasNumberColumn;
    const beside = isOwnList ? undefined : invoiceNumbersIn(words)[0];
    const named = isNumber ? stated.replace(/^#/, '').replace(BESIDE_NUMBER, '').trim() : beside;
    // A customer's own numbers, and those of receipts, stand beside ours.
    const invoiceNumber = named && isOwnNumber(named) ? named : (ownNumberIn(row) ?? named);
    const amounts = MONEY.map((column) => cellAmount(cell(column)));
    const isCredit = amounts.some((amount) => amount < 0) && !amounts.some((amount) => amount > 0);
    // It lowers what is owed.
    const onPaidSide = sides ? sizeAt(row, sides.payments) : 0;
    // The two sides of a ledger decide if there are any. The running balance is asked only without
    // them, and there a negative change means that less is owed.
    const isSettled = sides ? onPaidSide > 0 : (balance?.amountAt(at) ?? 0) < 0;
    // A row that lowers the debt is a payment unless its words speak of a credit note or claim.
    // Other rows need the test made from the whole table.
    const isTakenOff =
      isSettled || isCredit ? CREDIT_NOTE.test(words) || (isCredit && isClaim(words)) : isCreditNote(row);
    const isOther = isCredit || isSettled || isTakenOff || isPayment(row);
    if (!invoiceNumber || isOther || NO_INVOICE_NUMBER.test(invoiceNumber)) {
      const { amount, amountUsd } = amountsOfRow(cell, currencyAbove);
      // The first source that isn't zero wins: the payments' side, the change in the balance, the
      // largest money column, then the largest figure printed anywhere in the row. With -500 in a
      // money column and neither side nor balance, 500 was paid.
      const paid =
        onPaidSide ||
        Math.abs(balance?.amountAt(at) ?? 0) ||
        Math.max(0, ...amounts.map(Math.abs)) ||
        Math.max(0, ...row.map((each) => printedFigure(each)?.size ?? 0));
      const isOfPayment = (isSettled || isCredit) && !isTakenOff && !sumsUp(row);
      if (isTakenOff && paid > 0 && !isTotalRow(row)) {
        const truckHint = formatSystemTruckPlate(plateNamedIn('', words)) || undefined;
        const number = (named ?? stated) || (row.map(cellText).find((text) => /\p{L}{2}/u.test(text)) ?? '');
        credits.push({
          number,
          size: paid,
          currency: currencyIn(words),
          date: days[index],
          truckHint,
        });
      }
      const paidInto = ACCOUNT.test(words) ? words : undefined;
      // One payment may name several of our invoices, so all of them are kept here, while
      // `invoiceNumber` holds just one.
      const numbers = hasOwnNumbers ? ownNumbersIn(row) : [invoiceNumber ?? ''].filter(Boolean);
      if (numbers.length > 0 && isOfPayment && paid > 0)
        payments.push(...sharesOf(paid, numbers, lines, { rowIndex: at + 1, paidOn: days[index], paidInto }));
      else if (onPaidSide > 0 && isOfPayment) onAccount.push({ paid, paidOn: days[index], paidInto });
      // Where trips have a column for their trucks, one may lack it, but not its day.
      const isTrip = hasTruck(row) || (columns.has('truck') && days[index] !== undefined && !sumsUp(row));
      const isInvoice = isOwnList && !invoiceNumber && !isSettled && !isCredit && isOfInvoice(row) && isTrip;
      // Its price may not be settled yet: then its day tells that it is a trip.
      if (isInvoice && (amount ?? amountUsd ?? (isAlone || !hasTruck(row) ? undefined : days[index])))
        unnumbered.push({
          rowIndex: at + 1,
          amount,
          amountUsd,
          date: days[index],
          truckHint: truckOf(row) || undefined,
          place: places[index],
          words,
        });
      const figures = row.flatMap((each) => Math.abs(cellAmount(each)) || []);
      if ((isTotalRow(row) || (index > lastLine && isOnlyMoney(row))) && figures.length > 0) {
        // Each currency may have a row of its own.
        const others = totalAt === index - 1 ? (lines.at(-1)?.totalBelow ?? []) : [];
        // The total belongs to the line read last, which is taken out and put back with it. Before
        // the first line there is nothing to take out, and the total is dropped.
        lines.push(...lines.splice(-1).map((last) => ({ ...last, totalBelow: [...others, figures], totalAt: at + 1 })));
        totalAt = index;
      }
      continue;
    }
    const amountsOfLine = amountsOfRow(cell, currencyAbove);
    // Text in the truck's own cell, even if it is no plate, goes before a plate found elsewhere in
    // the row.
    const truckHint =
      formatSystemTruckPlate(plateNamedIn(cellText(cell('truck')))) ||
      cellText(cell('truck')) ||
      formatSystemTruckPlate(plateNamedIn('', words));
    lines.push({
      rowIndex: at + 1,
      place: places[index],
      invoiceNumber,
      ...(mayBeTheirs && !isOwnNumber(invoiceNumber) && { isTheirs: true as const }),
      ...(isBare(amountsOfLine) ? (inBucket(row) ?? amountsOfLine) : amountsOfLine),
      date: days[index],
      truckHint: truckHint || undefined,
      words,
      routeTypeHint: cellText(cell('routeType')).toLowerCase() || undefined,
      registrationNameHint: cellText(cell('registration')) || undefined,
    });
  }
  // This needs the places of all lines, so it waits for the end of the loop. `rowIndex` counts
  // from 1, `rows` from 0.
  const truckApart = heldApart(
    lines.map(({ rowIndex }) => rowIndex - 1),
    rows.map(truckAlone),
  );
  const withTrucks = lines.map((line) => ({
    ...line,
    truckHint: line.truckHint ?? (formatSystemTruckPlate(truckApart(line.rowIndex - 1)) || undefined),
  }));
  // Strays go first, so that no payment is matched with them. Joining comes last, because it
  // compares what was paid with the amount.
  const read = withPaid(withoutStrays(withTrucks), rows);
  const joined = withPaymentsJoined(withLedgerPayments(read, payments), rows);
  const ofOthers = payments.filter(({ number }) => isOwnNumber(number));
  const [first, ...others] = [...joined, ...paymentsAlone(joined, ofOthers)];
  const beside = {
    ...(onAccount.length > 0 && { onAccount }),
    ...(unnumbered.length > 0 && { unnumbered }),
    ...(credits.length > 0 && { credits }),
  };
  // What belongs to no single invoice travels on the first line. Without any line, the result is
  // empty.
  return first ? [{ ...first, ...beside }, ...others] : [];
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
    // Of 5,000 for invoices of 2,000 and 3,500, the first gets 2,000 and the last the remaining
    // 3,000. The last takes whatever is left, so the shares add up to the payment. A number
    // without a line so far takes all that is left, and those after it get 0.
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
  // "HC-0375" and "hc 0375" share the key "hc0375".
  const keyOf = ({ invoiceNumber }: CustomerStatementLine) => invoiceNumber.toLowerCase().replace(/[^a-z\d]/g, '');
  const textOf = ({ rowIndex }: CustomerStatementLine) => (rows[rowIndex - 1] ?? []).map(cellText).join(' ');
  const isPayment = ({ paid, amount, amountUsd }: CustomerStatementLine) =>
    paid !== undefined && paid === (amountUsd ?? amount);
  const groups = new Map<string, CustomerStatementLine[]>();
  for (const line of lines) groups.set(keyOf(line), [...(groups.get(keyOf(line)) ?? []), line]);
  return [...groups.values()].flatMap((same) => {
    const [line] = same;
    // Rows with the same text may be one payment printed twice, so they are not added up.
    const areOther = new Set(same.map(textOf)).size === same.length;
    if (!line || same.length < 2 || !areOther || !same.every(isPayment)) return same;
    const paid = same.reduce((sum, each) => sum + (each.paid ?? 0), 0);
    // A total stands below the last of the joined rows, so it comes from there, while the other
    // facts come from the first.
    const { totalBelow, totalAt } = same.at(-1) ?? {};
    const payments = line.payments && same.flatMap((each) => each.payments ?? []);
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
  // After 12 lines with a day or truck, a line numbered "12" without either is their count and is
  // dropped. If nothing follows the list, this is true as well, and the list is already complete.
  const isCount = lines.slice(last + 1).every(({ invoiceNumber }) => Number(invoiceNumber) === list.length);
  return list.every(hasFacts) && (isCount || list.at(-1)?.totalBelow !== undefined) ? list : lines;
}
