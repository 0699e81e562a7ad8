/*
 * Reads customer statement lines out of plain text. Where the text forms a table with usable
 * headings, the grid goes to the sheet parser and its result is returned. Otherwise broken lines
 * are joined first, because days, balance, invoices and payments all refer to a line by its index
 * in that joined list. Invoices are read before payments, since a line counts as a payment only if
 * it gave no invoice, and both are merged at the end.
 */
import { groupThousands } from '@/core/money/moneyText';
import { findHeadingCurrency } from '@/records/documents/documentCurrency';
import { readTextTable } from '@/records/documents/printedColumns';
import { findProvenCostsInText } from '@/records/documents/provenCosts';
import { hasBalanceAtLineEnds } from '@/records/documents/runningBalance';
import { DATE_IN_TEXT_PATTERN } from '@/records/documents/sheetDates';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { applyTotalCurrency, findPlainAmounts, readTextLineAmounts } from './customerStatementAmounts';
import { findCustomerStatementHeadings } from './customerStatementHeadings';
import {
  type CustomerStatementLine,
  NON_INVOICE_NUMBER,
  NON_INVOICE_WORDS,
  PAYMENT_TABLE_WORDS,
  readColumnDates,
  STATEMENT_TOTAL_LABEL,
  uniqueStatementLines,
} from './customerStatementLines';
import { type OwnNumberCheck, parseCustomerInvoiceStatementSheet } from './customerStatementSheet';
import { type LedgerPayment, withLedgerPayments, withPaidAmounts } from './statementPayments';

/**
 * Matches "(1,200)", "(USD 1,200)" and "-1,200" at the start of a word, so the hyphen in "HC-0295"
 * is no minus. After a minus, a group of thousands is required: "-500" doesn't match.
 */
const CREDIT = /(?<!\S)(?:\((?:[a-z]{3}\s?)?\d[\d.,]*\)|-\s?\d{1,3}(?:[.,]\d{3})+)/i;
/**
 * The lookahead keeps an amount with its currency, such as "a 500 usd", from passing as a plate.
 */
const PLATE = /\b[a-z] ?\d{2,4} ?(?!tzs|tsh|usd)[a-z]{2,4}\b/i;
const COMPANY = /[a-z][a-z .'-]{8,60}?(?:\b(?:limited|ltd|llc|company)\b|\bco\.(?=[a-z\d]))/i;

/** Turns "HC 0295" into "HC-0295" if several lines begin like this. */
function withWholeNumbers(lines: readonly string[]): readonly string[] {
  const begins = /^(\s*[A-Z]{2,3}) (\d{2,6})(?=\s)/;
  return lines.filter((line) => begins.test(line)).length > 1
    ? lines.map((line) => line.replace(begins, '$1-$2'))
    : lines;
}

/** Amounts copied from a spreadsheet are between tabs and have no commas. */
const PASTED_AMOUNT = /(?<=\t)\d{5,9}(?=\t|$)/g;

/** Joins invoices that take two lines, with the number above the amount. */
function withoutBreaks(lines: readonly string[]): readonly string[] {
  const joined: string[] = [];
  for (const line of lines) {
    const above = joined.at(-1) ?? '';
    const goesOn =
      findInvoiceNumbers(line).length === 0 && !STATEMENT_TOTAL_LABEL.test(line) && findPlainAmounts(line).length > 0;
    // Dates are taken out before looking for a figure at the end, so "HC-0295 18/12/2026" still
    // waits for its amount.
    const isBegun =
      findInvoiceNumbers(above).length === 1 &&
      !CREDIT.test(above) &&
      !/\d[\d,.]*$/.test(above.replace(DATE_IN_TEXT_PATTERN, ''));
    // The joined line replaces the one above and now has an amount, so a second line of amounts
    // isn't added to it.
    if (goesOn && isBegun && findPlainAmounts(above).length === 0) joined.push(`${joined.pop()} ${line}`);
    else joined.push(line);
  }
  return joined;
}

/** Reads the text of a PDF or a picture, or pasted text. */
export function parseCustomerInvoiceStatementText(
  text: string,
  isOwnNumber?: OwnNumberCheck,
): readonly CustomerStatementLine[] {
  const typed = withWholeNumbers(text.split(/\r?\n/).filter((line) => line.trim()));
  const isPasted = typed.some((line) => line.includes('\t'));
  const grid = isPasted ? typed.map((line) => line.split('\t')) : readTextTable(typed);
  const { columns, firstRow } = findCustomerStatementHeadings(grid ?? []);
  // A ledger may have the invoice numbers in its descriptions.
  if (grid && (columns.has('invoice') || (isPasted && firstRow > 0 && columns.size > 1))) {
    // Tabs alone aren't enough without an invoice column: a heading row and at least two known
    // columns are needed too.
    return uniqueStatementLines(parseCustomerInvoiceStatementSheet(grid, isOwnNumber));
  }
  // Grouping comes before trimming, because a leading tab is what marks the first amount as
  // pasted.
  const lines = withoutBreaks(typed.map((line) => line.replace(PASTED_AMOUNT, groupThousands).trim()));
  const hasBalance = hasBalanceAtLineEnds(lines.map(findPlainAmounts));
  const balance = hasBalance ? findProvenCostsInText(lines, (at) => PLATE.test(lines[at] ?? '')) : null;
  const days = readColumnDates(lines);
  const first = lines.findIndex((line) => findInvoiceNumbers(line).length > 0);
  // Only lines above the first invoice number can set the currency for all. Without any number,
  // the index is -1 and nothing is searched.
  const ofAll = findHeadingCurrency(lines.slice(0, Math.max(0, first)).map((line) => [line]));
  const read = lines.flatMap((line, index): readonly CustomerStatementLine[] => {
    const amounts = readTextLineAmounts(line, hasBalance, ofAll);
    const isCredit = CREDIT.test(line) && (amounts.amount ?? amounts.amountUsd) === undefined;
    // A balance that falls on this line shows a payment or credit, even if the amount is printed
    // without a sign.
    if (isCredit || (balance?.amountAt(index) ?? 0) < 0 || NON_INVOICE_WORDS.test(line)) return [];
    const numbers = findInvoiceNumbers(line).filter((number) => !NON_INVOICE_NUMBER.test(number));
    const facts = {
      ...amounts,
      date: days[index],
      truckHint: PLATE.exec(line)?.[0].replace(/\s+/g, ' '),
      registrationNameHint: COMPANY.exec(line)?.[0].replace(/\s+/g, ' ').trim(),
      ...(numbers.length > 1 && { sharesAmount: true as const }),
    };
    // Counts from 1 in the joined lines. The search for payments below compares with the same
    // count, so both must change together.
    return numbers.map((invoiceNumber) => ({ rowIndex: index + 1, invoiceNumber, ...facts }));
  });
  const printed = lines.map((line) => [line]);
  const payments = lines.flatMap((line, index): readonly LedgerPayment[] => {
    const { amount, amountUsd } = readTextLineAmounts(line, hasBalance, ofAll);
    const paid = amountUsd ?? amount;
    const isOne =
      PAYMENT_TABLE_WORDS.test(line) && paid !== undefined && !read.some(({ rowIndex }) => rowIndex === index + 1);
    // With several numbers on one line, each gets the whole amount paid.
    return isOne
      ? findInvoiceNumbers(line).map((number) => ({
          number,
          paid,
          rowIndex: index + 1,
          paidOn: days[index],
          paidInto: line,
        }))
      : [];
  });
  // Runs from the inside out: the currency of the total is applied before paid amounts, and the
  // ledger's payments are added last, to lines already made unique.
  return withLedgerPayments(
    uniqueStatementLines(withPaidAmounts(applyTotalCurrency(read, printed), printed)),
    payments,
  );
}
