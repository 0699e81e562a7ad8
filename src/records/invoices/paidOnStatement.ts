import { dayOfPaper } from '../documents/paperDay';
import { type Cell, cellAmount, cellText, normalizeHeader } from '../documents/sheetCells';
import { dayReader } from '../documents/sheetDays';
import { printedFigure } from '../statements/printedFigure';
import type { CustomerStatementLine } from './customerStatementLines';

type Rows = readonly (readonly Cell[])[];

/** "Paid", "This payment", "Net paid": what the customer has sent for each invoice. */
const PAID =
  /\b(?:paid|payments?|imelipwa|zimelipwa|malipo|settled)\b(?!.*\b(?:date|tarehe|refs?|reference|no|number|namba|mode|method|terms?|status|by|on)\b)/;
/**
 * PAID alone would take "not paid" or "to be paid" for money sent. It already misses "unpaid" as
 * one word, but a heading can hold that beside another word that PAID finds.
 */
const NOT_PAID = /\b(?:un|under|over|not |short |part |to be |yet to be )paid\b|\b(?:haija|hazija)lipwa\b/;
/** Beside the tax that was kept back, this reached the bank. */
const SENT = /\b(?:net|this|actual)\b/;
/**
 * Ignores case because it is tested on the cells as written, while the heading patterns see
 * normalized text.
 */
const OF_PAYMENT =
  /\b(?:remittance|payment (?:advice|run|voucher|list)|(?:invoices?|list of) paid|tumelipa|tumeshalipa|malipo yetu)\b/i;
/** What is still to be paid isn't paid. */
const PLANNED =
  /\b(?:payment plan|to (?:pay|be paid)|will pay|planned|scheduled|proposed|tutalipa|watalipa|mpango wa malipo)\b/i;
/**
 * Eight digits in a row. An amount with commas, such as 12,345,678, has no such run.
 */
const ACCOUNT = /\d{8}/;
const PAID_ON = /\b(?:paid|payment)\b.*\b(?:on|date)\b|\btarehe ya malipo\b/;
const PAID_INTO = /\b(?:bank|benki|account|akaunti)\b/;
/**
 * The space before the figure keeps the 101 of "INV-101" from counting as an amount.
 */
const LAST_FIGURE = /(?<=\s)\d{1,3}(?:,\d{3})*(?:\.\d{2})?\s*$/;
/**
 * Tied to the start of the cell, so "Paid 5 March" counts and "Not paid" doesn't.
 */
const SAYS_PAID = /^(?:fully |already )?paid\b|^(?:imelipwa|zimelipwa|tumelipa|tumeshalipa)\b/i;

/**
 * Finds the column of paid amounts, or -1. A heading that reads as a figure is data and is passed
 * over.
 */
function paidColumn(headings: readonly Cell[]): number {
  const found = headings.flatMap((cell, at) => {
    const words = normalizeHeader(cell);
    return PAID.test(words) && !NOT_PAID.test(words) && printedFigure(cell) === null ? [{ at, words }] : [];
  });
  // With "Paid" and then "Net paid", the second wins although it stands later.
  return (found.find(({ words }) => SENT.test(words)) ?? found[0])?.at ?? -1;
}

function accountsIn(rows: Rows): string {
  return rows
    .flat()
    .map(cellText)
    .filter((text) => ACCOUNT.test(text))
    .join(' · ');
}

/** The lines with what their customer says that it has paid on them. A line of text is a row of one cell. */
export function withPaid(lines: readonly CustomerStatementLine[], rows: Rows): readonly CustomerStatementLine[] {
  // Row indexes count from 1. If the first line is at 5, slice(0, 4) gives the four rows above it.
  const places = lines.map(({ rowIndex }) => rowIndex);
  const top = rows.slice(0, Math.max(0, Math.min(...places) - 1));
  const headings = top.findLast((row) => row.filter((cell) => cellText(cell)).length > 1) ?? [];
  const column = paidColumn(headings);
  const beside = [...top, ...rows.slice(Math.max(...places))];
  const saysIn = (words: RegExp, part: Rows) => part.some((row) => row.some((cell) => words.test(cellText(cell))));
  const isOfPayment = saysIn(OF_PAYMENT, top) && !saysIn(PLANNED, beside);
  const [dayAt, accountAt] = [PAID_ON, PAID_INTO].map((words) =>
    headings.findIndex((cell) => words.test(normalizeHeader(cell))),
  );
  // The reader is made from the day cells of all lines at once. Without a day column, the index -1
  // gives undefined for each.
  const readDay = dayReader(lines.map(({ rowIndex }) => rows[rowIndex - 1]?.[dayAt ?? -1]));
  const ofLine = ({ rowIndex }: CustomerStatementLine) => {
    const row = rows[rowIndex - 1] ?? [];
    const [day, account] = [readDay(row[dayAt ?? -1]), cellText(row[accountAt ?? -1])];
    // Empty values are left out, because this is spread over ofAll and an undefined here would
    // wipe out the paper's own day or account.
    return column >= 0 ? { ...(day && { paidOn: day }), ...(account && { paidInto: account }) } : {};
  };
  const ofAll = isOfPayment
    ? {
        paidOn: dayOfPaper(top, []) ?? undefined,
        paidInto: accountsIn(beside) || undefined,
      }
    : {};
  function paidOn(line: CustomerStatementLine): number {
    const row = rows[line.rowIndex - 1] ?? [];
    // A paid column decides alone, so an empty or zero cell there doesn't fall back on the whole
    // amount.
    if (column >= 0) return cellAmount(row[column]);
    const whole = line.amountUsd ?? line.amount ?? 0;
    if (!isOfPayment) return row.some((cell) => SAYS_PAID.test(cellText(cell))) ? whole : 0;
    // In a text, it is the last figure of the line.
    const last = row.length === 1 ? cellAmount(LAST_FIGURE.exec(cellText(row[0]))?.[0]) : 0;
    // For "INV-7 1,000 400" with 1,000 billed, 400 was paid. If the last figure is the 1,000
    // itself, the whole amount was.
    return last > 0 && last < whole ? last : whole;
  }
  return lines.map((line) => {
    // A line with parts or a shared amount gets no paid figure.
    const paid = line.parts || line.sharesAmount ? 0 : paidOn(line);
    return paid > 0 ? { ...line, paid, ...ofAll, ...ofLine(line) } : line;
  });
}

/** A line of the customer's ledger that settles one of its invoices. */
export interface LedgerPayment extends Pick<CustomerStatementLine, 'paidOn' | 'paidInto'> {
  readonly number: string;
  readonly paid: number;
}

export function withLedgerPayments(
  lines: readonly CustomerStatementLine[],
  payments: readonly LedgerPayment[],
): readonly CustomerStatementLine[] {
  // Payments of 300 and 200 on one invoice give 500, with the day and account of the last one in
  // the list. A line that already has a paid amount keeps it.
  return lines.map((line) => {
    const own = payments.filter(({ number }) => number.toLowerCase() === line.invoiceNumber.toLowerCase());
    const last = own.at(-1);
    if (!last || line.paid) return line;
    const paid = own.reduce((sum, payment) => sum + payment.paid, 0);
    return { ...line, paid, paidOn: last.paidOn, paidInto: last.paidInto };
  });
}
