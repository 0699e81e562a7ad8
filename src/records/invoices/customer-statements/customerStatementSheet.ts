/*
 * Turns the rows of a customer's statement into invoice lines, together with what the customer
 * says it has paid on them. It first settles what holds for the whole sheet: the columns, the
 * dates, the sign of the amounts, and which side or balance shows payments. Then it walks the rows
 * once, from top to bottom, and takes each as an invoice, a payment or neither. The order matters,
 * since titles apply to the rows below them and a total is written onto the last invoice above it.
 * Payments are collected apart and joined to the lines after the walk.
 */
import { runToEnd } from '@/core/actions/runInSlices';
import { findAmountColumns, hasRunningBalanceColumn } from '@/records/documents/figureColumns';
import { findProvenCosts } from '@/records/documents/provenCosts';
import { type Cell, cellAmount, cellText, isTotalLabel, normalizeHeader } from '@/records/documents/sheetCells';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import { readCellFigure } from '@/records/statements/printedFigure';
import { readStatementRows } from '@/records/statements/readStatement';
import { BALANCE_HEADING } from '@/records/statements/tableHeadings';
import { formatSystemTruckPlate, readCellPlate } from '@/records/trucks/plates';
import {
  applyTotalCurrency,
  hasNoAmounts,
  parseMoney,
  readStatementRowAmounts,
  type StatementLineAmounts,
} from './customerStatementAmounts';
import {
  CURRENCY_AFTER_NUMBER,
  isAmountColumn,
  isInvoiceHeadingRow,
  STATEMENT_AMOUNT_COLUMNS,
  type StatementColumn,
} from './customerStatementColumns';
import { findCustomerStatementHeadings } from './customerStatementHeadings';
import {
  type CustomerStatementLine,
  NON_INVOICE_NUMBER,
  NON_INVOICE_WORDS,
  PAYMENT_TABLE_WORDS,
  type PaymentOnAccount,
  readColumnDates,
  STATEMENT_TOTAL_LABEL,
} from './customerStatementLines';
import { absoluteAmountAt, findLedgerSides } from './customerStatementSides';
import { buildPaymentOnlyLines, type LedgerPayment, withLedgerPayments, withPaidAmounts } from './statementPayments';

/**
 * Words for sums that were taken off an invoice. A row with one of them doesn't count as money
 * received.
 */
const CREDIT_NOTE = /\b(?:credit ?notes?|cn|discount|punguzo|short(?:age)?|reversal)\b/i;
/**
 * Eight digits in a row. Slashes and commas break the run, so "05/03/2026" and "3,750,000" don't
 * match.
 */
const ACCOUNT = /\d{8}/;
/** "14,250.00" is an amount and never an invoice number. */
const GROUPED = /^\d{1,3}(?:,\d{3})+(?:\.\d\d?)?$/;
/**
 * The whole cell must be an age, such as "Current", "31-60 days", "over 90" or "90+".
 */
const AGE = /^(?:current|(?:over )?\d{1,3}(?: ?[-–] ?\d{1,3}| ?\+)?(?: days)?)$/i;

/** The amount with the opposite sign and the same currency. */
function turned(cell: Cell): Cell {
  if (typeof cell === 'number') return -cell;
  // Dashes and brackets go wherever they stand, and the rest of the text stays, so a currency in
  // the cell survives. The new sign depends on the untouched cell: "900,000" becomes "-900,000",
  // and what isn't above zero gets no sign.
  const text = cellText(cell).replace(/[-–−()]/g, '');
  return cellAmount(cell) > 0 ? `-${text}` : text;
}

/**
 * The cells are joined first, so a phrase that is split over two of them is found too.
 */
const isPayment = (row: readonly Cell[]) => NON_INVOICE_WORDS.test(row.map(cellText).join(' '));

/** True for numbers that look like those of our own invoices. */
export type OwnNumberCheck = (number: string) => boolean;

/** Reads a short list, such as the lines of a text. */
export function parseCustomerInvoiceStatementSheet(
  rows: readonly (readonly Cell[])[],
  isOwnNumber?: OwnNumberCheck,
): readonly CustomerStatementLine[] {
  return runToEnd(readCustomerStatementSheet(rows, isOwnNumber));
}

/** Reads one sheet of a workbook. It may have thousands of rows, so run this with `runInSlices`. */
export function* readCustomerStatementSheet(
  rows: readonly (readonly Cell[])[],
  isOwnNumber: OwnNumberCheck = () => false,
): Generator<void, readonly CustomerStatementLine[]> {
  const { columns, firstRow, currencyOf } = findCustomerStatementHeadings(rows);
  // Empty rows are left out, but `at` keeps the place in the sheet, which `rowIndex` and the
  // balance need.
  const below = rows.flatMap((row, at) => (at >= firstRow && row.length > 0 ? { row, at } : []));
  // Runs parallel to `below` and not to `rows`, so it is read with `index` and never with `at`.
  // The column is read as a whole because one date can settle the order of day and month for
  // others. Without a date column, the place -1 gives undefined for each row.
  const days = readColumnDates(below.map(({ row }) => row[columns.get('date') ?? -1]));
  const lines: CustomerStatementLine[] = [];
  const payments: LedgerPayment[] = [];
  const onAccount: PaymentOnAccount[] = [];
  // Zeros and empty cells are dropped, so the first entry is the first real amount.
  const money = (row: readonly Cell[]) =>
    STATEMENT_AMOUNT_COLUMNS.flatMap((column) => cellAmount(row[columns.get(column) ?? -1]) || []);
  const isOfInvoice = (row: readonly Cell[]) =>
    !isPayment(row) && !row.some((each) => isTotalLabel(each) || PAYMENT_TABLE_WORDS.test(cellText(each)));
  // One amount for each row that looks like an invoice, to decide the sign below. More than half
  // of at least two must be negative: with -900,000 and -500,000 the signs are turned, with one
  // negative out of two they aren't. Payments are left out because they have the opposite sign.
  const ofInvoices = below.flatMap(({ row }) => (isOfInvoice(row) ? (money(row)[0] ?? []) : []));
  const headings = rows[firstRow - 1] ?? [];
  const grid = rows.slice(firstRow);
  const ownNumbersIn = (row: readonly Cell[]) => findInvoiceNumbers(row.map(cellText).join(' ')).filter(isOwnNumber);
  const ownNumberIn = (row: readonly Cell[]) => ownNumbersIn(row)[0];
  yield;
  const hasOwnNumbers = grid.some(ownNumberIn);
  yield;
  const sides = findLedgerSides(
    headings,
    grid,
    (row) => ownNumberIn(row) ?? cellText(row[columns.get('invoice') ?? -1]),
  );
  // In the customer's own books, the amounts it owes may be negative.
  const areBelowZero =
    !sides && ofInvoices.length > 1 && ofInvoices.filter((amount) => amount < 0).length * 2 > ofInvoices.length;
  const hasTruck = (row: readonly Cell[]) => readCellPlate('', row.map(cellText).join(' ')) !== '';
  const hasBalance =
    rows.slice(0, firstRow).some((row) => row.some((each) => BALANCE_HEADING.test(normalizeHeader(each)))) ||
    hasRunningBalanceColumn(findAmountColumns(headings, grid), grid);
  // Stays null without a balance, and then no row counts as settled on these grounds.
  const balance = hasBalance ? findProvenCosts(readStatementRows(rows), (at) => hasTruck(rows[at] ?? [])) : null;
  const buckets = headings.flatMap((cell, at) => (AGE.test(cellText(cell)) ? at : []));
  /** Some lists have a column for each age of invoices, such as "0-30" and "31-60" days. */
  const inBucket = (row: readonly Cell[]): StatementLineAmounts | null => {
    // Exactly one column may be filled. With 900 under "0-30" and 0 under "31-60" the amount is
    // 900, but with two filled the row is no single invoice and gives null.
    const found = buckets.flatMap((at) => (cellAmount(row[at]) > 0 ? at : []));
    const amount = found.length === 1 ? parseMoney(row[found[0] ?? -1]) : undefined;
    return amount ? { amount, lacksCurrency: true } : null;
  };
  // This and `isOtherTable` carry over from row to row until another title or heading changes
  // them.
  let truckOfTitle = '';
  let isOtherTable = false;
  for (const [index, { row, at }] of below.entries()) {
    yield;
    const cell = (column: StatementColumn): Cell => {
      // If the sheet has a side for invoices and one for payments, only `amount` has a place, on
      // the invoice side. The other amount columns read as empty, so a payment can't pass for an
      // invoice's amount.
      const place =
        sides && isAmountColumn(column) ? (column === 'amount' ? sides.invoices : undefined) : columns.get(column);
      const own = row[place ?? -1];
      // Signs are turned here, so whatever reads through `cell` sees what the customer owes as
      // positive. Code that reads `row` directly still gets the original sign.
      return areBelowZero && isAmountColumn(column) ? turned(own) : own;
    };
    const stated = cellText(cell('invoice'));
    const words = row.map(cellText).join(' ');
    // A row with a single cell is a title, such as "February 2026" or a truck.
    const isAlone = columns.size > 1 && row.filter((each) => cellText(each)).length === 1;
    // A title without a plate, such as "February 2026", also clears the truck of the title before
    // it.
    if (isAlone) truckOfTitle = readCellPlate('', words);
    // Payments may have a table of their own below the invoices.
    if (isAlone || isInvoiceHeadingRow(row)) isOtherTable = isAlone && PAYMENT_TABLE_WORDS.test(words);
    if (isOtherTable) continue;
    // If the cell under the invoice heading fails one of these tests, the number is looked for in
    // the whole row instead. That finds "INV-14" in a remark.
    const isNumber =
      /\d/.test(stated) &&
      ![stated, words].some((text) => STATEMENT_TOTAL_LABEL.test(text)) &&
      !GROUPED.test(stated) &&
      !isAlone;
    const named = isNumber
      ? stated.replace(/^#/, '').replace(CURRENCY_AFTER_NUMBER, '').trim()
      : findInvoiceNumbers(words)[0];
    // Prefers our invoice number to the customer's own numbers and receipt numbers.
    const invoiceNumber = named && isOwnNumber(named) ? named : (ownNumberIn(row) ?? named);
    const amounts = STATEMENT_AMOUNT_COLUMNS.map((column) => cellAmount(cell(column)));
    // A row with both signs is still an invoice, and so is one without any amounts.
    const isCredit = amounts.some((amount) => amount < 0) && !amounts.some((amount) => amount > 0);
    // Amount in the payments column.
    const onPaidSide = sides ? absoluteAmountAt(row, sides.payments) : 0;
    // The payments side decides if there is one, and the balance only counts without it.
    const isSettled = sides ? onPaidSide > 0 : (balance?.amountAt(at) ?? 0) < 0;
    if (!invoiceNumber || isCredit || isSettled || isPayment(row) || NON_INVOICE_NUMBER.test(invoiceNumber)) {
      const { amount, amountUsd } = readStatementRowAmounts(cell, currencyOf);
      // The first figure that isn't 0 wins, from the most certain source to the least. The largest
      // figure anywhere in the row comes last, because it may be something other than money paid.
      const paid =
        onPaidSide ||
        Math.abs(balance?.amountAt(at) ?? 0) ||
        Math.max(0, ...amounts.map(Math.abs)) ||
        Math.max(0, ...row.map((each) => readCellFigure(each)?.size ?? 0));
      const isBalance = row.some((each) => isBalanceLabel(cellText(each)));
      // Words alone aren't enough. "Payment for INV-5 90,000" with neither a payments side, a
      // balance nor a minus is left out of the invoices but isn't recorded as paid.
      const isOfPayment = (isSettled || isCredit) && !CREDIT_NOTE.test(words) && !isBalance;
      const paidInto = ACCOUNT.test(words) ? words : undefined;
      // Once the sheet has any of our own numbers, a payment that names only the customer's
      // reference is for no invoice in particular.
      const numbers = hasOwnNumbers ? ownNumbersIn(row) : [invoiceNumber ?? ''].filter(Boolean);
      if (numbers.length > 0 && isOfPayment && paid > 0)
        payments.push(...sharesOf(paid, numbers, lines, { rowIndex: at + 1, paidOn: days[index], paidInto }));
      else if (onPaidSide > 0 && isOfPayment) onAccount.push({ paid, paidOn: days[index], paidInto });
      // Replaces the last line with a copy that has the total. With no lines yet, `splice` returns
      // nothing and the total is dropped.
      if (row.some(isTotalLabel))
        lines.push(...lines.splice(-1).map((last) => ({ ...last, totalBelow: amount ?? amountUsd })));
      continue;
    }
    const amountsOfLine = readStatementRowAmounts(cell, currencyOf);
    // A plate in the truck cell comes first, then whatever else that cell says, then a plate
    // elsewhere in the row, and last the truck of the title above. If all are empty, the line
    // keeps its `words` instead.
    const truckHint =
      formatSystemTruckPlate(readCellPlate(cellText(cell('truck')))) ||
      cellText(cell('truck')) ||
      formatSystemTruckPlate(readCellPlate('', words) || truckOfTitle);
    lines.push({
      rowIndex: at + 1,
      invoiceNumber,
      ...(hasNoAmounts(amountsOfLine) ? (inBucket(row) ?? amountsOfLine) : amountsOfLine),
      date: days[index],
      truckHint: truckHint || undefined,
      ...(!truckHint && { words }),
      routeTypeHint: cellText(cell('routeType')).toLowerCase() || undefined,
      registrationNameHint: cellText(cell('registration')) || undefined,
    });
  }
  // Runs from the inside out: the currency of the total is applied, then rows below the total are
  // dropped, and only then are paid amounts added.
  const read = withPaidAmounts(withoutStrays(applyTotalCurrency(lines, rows)), rows);
  const joined = withPaymentsJoined(withLedgerPayments(read, payments), rows);
  // Only numbers that pass the check may get a line from payments alone. Without a check from the
  // caller, none do.
  const ofOthers = payments.filter(({ number }) => isOwnNumber(number));
  const [first, ...others] = [...joined, ...buildPaymentOnlyLines(joined, ofOthers)];
  return first ? [{ ...first, ...(onAccount.length > 0 && { onAccount }) }, ...others] : [];
}

/** Splits a payment for several invoices, such as "HC-0339 + HC-0365". The last one gets the rest. */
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
    // 10,000 for invoices of 3,900 and 6,800 becomes 3,900 and the remaining 6,100. `lines` holds
    // only the invoices above the payment, and a number that isn't among them takes all that is
    // left.
    const share = isLast ? left : Math.min(left, line?.amountUsd ?? line?.amount ?? left);
    left -= share;
    return { ...payment, number, paid: share };
  });
}

/** Adds up the payments of an invoice that was paid in several parts. */
function withPaymentsJoined(
  lines: readonly CustomerStatementLine[],
  rows: readonly (readonly Cell[])[],
): readonly CustomerStatementLine[] {
  // "HL-0376" and "HL0376" both become "hl0376".
  const keyOf = ({ invoiceNumber }: CustomerStatementLine) => invoiceNumber.toLowerCase().replace(/[^a-z\d]/g, '');
  const textOf = ({ rowIndex }: CustomerStatementLine) => (rows[rowIndex - 1] ?? []).map(cellText).join(' ');
  // The amount is just what was paid, so the line tells of a payment and not of an invoice's full
  // value.
  const isPayment = ({ paid, amount, amountUsd }: CustomerStatementLine) =>
    paid !== undefined && paid === (amountUsd ?? amount);
  const groups = new Map<string, CustomerStatementLine[]>();
  for (const line of lines) groups.set(keyOf(line), [...(groups.get(keyOf(line)) ?? []), line]);
  return [...groups.values()].flatMap((same) => {
    const [line] = same;
    // Rows with the same text may be one payment listed twice, so they aren't added up.
    const areOther = new Set(same.map(textOf)).size === same.length;
    if (!line || same.length < 2 || !areOther || !same.every(isPayment)) return same;
    const paid = same.reduce((sum, each) => sum + (each.paid ?? 0), 0);
    // A total is written onto the line right above it, so in a group it can be on the last line,
    // while the other fields come from the first.
    const { totalBelow } = same.at(-1) ?? {};
    const payments = line.payments && same.flatMap((each) => each.payments ?? []);
    return {
      ...line,
      paid,
      payments,
      ...(line.amountUsd === undefined ? { amount: paid } : { amountUsd: paid }),
      totalBelow,
    };
  });
}

/** Drops rows below the total, such as "0-30 days: 12,400", if all invoices have a date or a truck. */
function withoutStrays(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const hasFacts = ({ date, truckHint = '' }: CustomerStatementLine) => date !== undefined || readCellPlate(truckHint);
  const last = lines.findLastIndex(hasFacts);
  const list = lines.slice(0, last + 1);
  // The list is cut only if it ends with a total and has no gaps. If no line has a date or truck,
  // `last` is -1, the list is empty and all lines are kept.
  return list.every(hasFacts) && list.at(-1)?.totalBelow !== undefined ? list : lines;
}
