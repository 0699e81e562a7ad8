/*
 * Works out what a customer has paid on each invoice of a statement, and when and into which
 * account. withPaidAmounts reads this from the layout of the list: paid columns first, then words
 * and days in the rows, with titles and notes filling in the day and account. The other two
 * exported functions that return lines take payments already read from a ledger, and either add
 * them to listed invoices or make lines for invoices that aren't listed. Lines point into the rows
 * by `rowIndex`, which counts from 1. Input lines are never changed; new ones are returned.
 */
import { readDocumentDate } from '@/records/documents/documentDate';
import { findAmountColumns, findColumnSum } from '@/records/documents/figureColumns';
import { type Cell, cellAmount, cellText, findOnlyCurrency, normalizeHeader } from '@/records/documents/sheetCells';
import { createDateReader, DATE_IN_TEXT_PATTERN, readCellDate } from '@/records/documents/sheetDates';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { readCellFigure } from '@/records/statements/printedFigure';
import type { CustomerStatementLine } from './customerStatementLines';

type Rows = readonly (readonly Cell[])[];

/** Headings of paid amounts: "Paid", "This payment", "Tumelipa" (we have paid). */
const PAID =
  /\b(?:paid|payments?|(?:tu|wa|i|zi|ki|ya)(?:me|li)(?:cho|zo|yo|vyo)?(?:sha)?lip(?:a|wa)|malipo|settled|cleared|remitted|paye|regle)\b(?!.*\b(?:refs?|reference|no|number|namba|mode|method|terms?|status|by|on)\b)/;
/**
 * Has no `i` flag, so it must be given lower case; noteReader lowers its text for that reason.
 */
const NOT_PAID =
  /\b(?:un|under|over|not |short |part |to be |yet to be )paid\b|\b(?:haija|hazija)lipwa\b|\b(?:date|tarehe|last|lini|when)\b/;
/**
 * Taken out before headings are tested: the "date" in "Paid to date" would otherwise make NOT_PAID
 * refuse it and PAID_ON take it for a column of days.
 */
const SO_FAR = /\b(?:to date|up to date|hadi (?:leo|sasa))\b/;
/** "Net paid" is what reached our bank after tax was withheld. */
const SENT = /\b(?:net|this|actual)\b/;
/**
 * The lookbehinds keep "masharti ya malipo" and "mpango wa malipo" from marking a list as paid.
 * Cells are tested one by one, so `^` means the start of a cell.
 */
const OF_PAYMENT =
  /\b(?:remittance|payment (?:advice|run|voucher|list|notification|notice)|(?:have |were |was )?(?:transferred|paid|sent) (?:you |us )?the following|(?:invoices?|list of) paid|^payments? (?:made |sent )?to|paid (?=\d)|tumelipa|tumeshalipa)\b|(?<!masharti ya |mpango wa )\bmalipo\b(?! ndani)/i;
/** Planned payments haven't been made yet. */
const PLANNED =
  /\b(?:payment plan|to (?:pay|be paid)|will pay|planned|scheduled|proposed|tutalipa|watalipa|mpango wa malipo)\b/i;
/**
 * Amounts parted by commas, such as 12,500,000, have no run of eight digits and don't match.
 */
const ACCOUNT = /\d{8}/;
const PAID_ON =
  /\b(?:paid|payment|clear(?:ed|ing))\b.*\b(?:on|date)\b|\btarehe ya malipo\b|\bdate (?:de |du )?paiement\b/;
/**
 * Tested on the text in front of a date, so the verb must stand right before it: "sent 19-10-2026"
 * counts, "sent to your account 19-10-2026" doesn't.
 */
const SENT_ON = /\b(?:sent|paid|made|transferred|remitted|(?:tu|ya|zi)(?:me|li)(?:lip|tum)w?a)(?: on| tarehe)?\W*$/i;
const PAID_INTO = /\b(?:bank|benki|account|akaunti)\b/;
/**
 * Needs a space before it and commas between thousands: "3,900,000" is found at the end of a line,
 * "1200" is not.
 */
const LAST_FIGURE = /(?<=\s)\d{1,3}(?:,\d{3})*(?:\.\d{2})?\s*$/;
/**
 * Must fill the whole cell, while SAYS_PAID needs only the start of one, as in "Paid 19/10".
 */
const SAYS_OPEN = /^(?:open|unpaid|not (?:yet )?paid|outstanding|pending|haijalipwa|bado)$/i;
const SAYS_PAID = /^(?:fully |already )?paid\b|^(?:imelipwa|zimelipwa|tumelipa|tumeshalipa)\b/i;

export function isPaidHeading(cell: Cell): boolean {
  const words = normalizeHeader(cell).replace(SO_FAR, '');
  return PAID.test(words) && !NOT_PAID.test(words) && readCellFigure(cell) === null;
}

/** A list in two currencies has one such column for each. */
function paidColumns(headings: readonly Cell[]): readonly number[] {
  const found = headings.flatMap((cell, at) => (isPaidHeading(cell) ? [{ at, words: normalizeHeader(cell) }] : []));
  // With "Paid" beside "Net paid", only the latter is kept.
  const sent = found.filter(({ words }) => SENT.test(words));
  // "Paid USD" and "Paid TZS" are both kept, as each heading names a currency; otherwise the first
  // column alone counts, so that no amount is taken from a second one.
  const areOfCurrencies = found.every(({ at }) => findOnlyCurrency(cellText(headings[at])) !== null);
  return (sent.length > 0 ? sent : found).slice(0, areOfCurrencies ? undefined : 1).map(({ at }) => at);
}

/** Of "Gross", "Deduction" and "Net", the last column is what was paid. */
function resultColumn(headings: readonly Cell[], lines: Rows): number | undefined {
  // If column 2 is the sum of columns 3 and 4, this gives 4. Without such a sum it gives
  // undefined, and the amount of each line is used instead.
  const sum = findColumnSum(findAmountColumns(headings, lines), lines);
  return sum ? Math.max(sum.whole, ...sum.parts) : undefined;
}

/** Finds the column of payment dates by its heading, or because only paid lines have a date there. */
function dayColumn(headings: readonly Cell[], lines: Rows, paidAt: readonly number[]): number {
  const named = headings.findIndex((cell) => PAID_ON.test(normalizeHeader(cell).replace(SO_FAR, '')));
  if (named >= 0 || paidAt.length === 0) return named;
  const isPaid = (row: Rows[number]) => paidAt.some((at) => cellAmount(row[at]) > 0);
  return headings.findIndex((_, at) => {
    const filled = lines.filter((row) => cellText(row[at]) !== '');
    const dayOf = createDateReader(filled.map((row) => row[at]));
    // One date beside an unpaid line rules the column out, which keeps due dates from being read
    // as payment dates.
    const areDays = filled.every((row) => isPaid(row) && dayOf(row[at]) !== null);
    return at > Math.max(...paidAt) && filled.length > 0 && areDays;
  });
}

function accountsIn(rows: Rows): string {
  return rows
    .flat()
    .map(cellText)
    .filter((text) => ACCOUNT.test(text))
    .join(' · ');
}

/**
 * Reads notes such as "Payments of HL-0349 and HL-0380 sent 19-10-2026". Without invoice numbers, a note is about all
 * of them.
 */
function noteReader(notes: Rows) {
  // Notes are read once, and the returned function then looks up each line. A note counts only if
  // it has a single date with a verb of payment right before it.
  const read = notes.flatMap((row) => {
    const text = row.map(cellText).filter(Boolean).join(' ');
    const [day = '', another] = text.match(DATE_IN_TEXT_PATTERN) ?? [];
    const isOfDay = day !== '' && !another && SENT_ON.test(text.slice(0, text.indexOf(day)));
    const paidOn = isOfDay && !NOT_PAID.test(text.toLowerCase()) ? readCellDate(day) : null;
    return paidOn ? { paidOn, paidInto: accountsIn([row]) || undefined, numbers: findInvoiceNumbers(text) } : [];
  });
  return ({ invoiceNumber }: CustomerStatementLine) => {
    // The first fitting note wins, so one without invoice numbers hides those below it.
    const note = read.find(({ numbers }) => numbers.length === 0 || numbers.includes(invoiceNumber));
    return note && { paidOn: note.paidOn, ...(note.paidInto && { paidInto: note.paidInto }) };
  };
}

/** Adds what the customer has paid to each line. A line of text is a row with one cell. */
export function withPaidAmounts(lines: readonly CustomerStatementLine[], rows: Rows): readonly CustomerStatementLine[] {
  const places = lines.map(({ rowIndex }) => rowIndex);
  // With the first invoice in row 5, these are rows 1 to 4; the nearest of them with at least two
  // filled cells gives the headings.
  const top = rows.slice(0, Math.max(0, Math.min(...places) - 1));
  const headings = top.findLast((row) => row.filter((cell) => cellText(cell)).length > 1) ?? [];
  const headed = paidColumns(headings);
  const beside = [...top, ...rows.slice(Math.max(...places))];
  const saysIn = (words: RegExp, part: Rows) => part.some((row) => row.some((cell) => words.test(cellText(cell))));
  // A plan named above or below the list overrules its title: "Payment run" with "To pay Fri 23
  // Oct" underneath counts nothing as paid.
  const isOfPayment = saysIn(OF_PAYMENT, top) && !saysIn(PLANNED, beside);
  const listed = places.map((place) => rows[place - 1] ?? []);
  const result = isOfPayment && headed.length === 0 ? resultColumn(headings, listed) : undefined;
  const columns = result === undefined ? headed : [result];
  const accountAt = headings.findIndex((cell) => PAID_INTO.test(normalizeHeader(cell)));
  // Gets `headed` and not `columns`: beside a column found by resultColumn, only a heading can
  // name the day.
  const dayAt = dayColumn(headings, listed, headed);
  const dayOf = createDateReader(listed.map((row) => row[dayAt]));
  // With a single amount and a "Paid on" column, invoices with a date there are paid in full.
  const isByDay =
    !isOfPayment &&
    headed.length === 0 &&
    dayAt >= 0 &&
    !/\bdue\b/.test(normalizeHeader(headings[dayAt])) &&
    findAmountColumns(headings, listed).length === 1;
  const hasDay = ({ rowIndex }: CustomerStatementLine) => dayOf(rows[rowIndex - 1]?.[dayAt]) !== null;
  // If every line has a payment day but neither a date nor a truck hint, each also carries its
  // payment in `payments`, the form buildPaymentOnlyLines gives.
  const areAlone = isByDay && lines.every((line) => !line.date && !line.truckHint && hasDay(line));
  const ofLine = ({ rowIndex }: CustomerStatementLine) => {
    const row = rows[rowIndex - 1] ?? [];
    const [day, account] = [dayOf(row[dayAt]), cellText(row[accountAt])];
    const isPaid = columns.length > 0 || isOfPayment || isByDay;
    // A line of text may name the account that received the money.
    const text = row.length === 1 && ACCOUNT.test(cellText(row[0])) ? cellText(row[0]) : '';
    // Missing values are left out rather than set to undefined, as they would wipe out the day or
    // account from a note or title when the objects are merged.
    return isPaid ? { ...(day && { paidOn: day }), ...((account || text) && { paidInto: account || text }) } : {};
  };
  const ofAll = isOfPayment
    ? {
        paidOn: readDocumentDate(top, []) ?? undefined,
        paidInto: accountsIn(beside) || undefined,
      }
    : {};
  const ofNote = noteReader(rows.slice(Math.max(...places)));
  // Returns the amount paid, not a day; 0 leaves the line as it was. The order of the checks
  // matters: a paid column settles it even when it holds 0, and a cell such as "Open" comes before
  // any reason to count the whole amount.
  function paidOn(line: CustomerStatementLine): number {
    const row = rows[line.rowIndex - 1] ?? [];
    if (columns.length > 0) return columns.map((at) => cellAmount(row[at])).find((paid) => paid > 0) ?? 0;
    const whole = line.amountUsd ?? line.amount ?? 0;
    if (row.some((cell) => SAYS_OPEN.test(cellText(cell)))) return 0;
    if (isByDay) return hasDay(line) ? whole : 0;
    if (!isOfPayment) return row.some((cell) => SAYS_PAID.test(cellText(cell))) ? whole : 0;
    // In a line of text, the last figure is what was paid.
    const last = row.length === 1 ? cellAmount(LAST_FIGURE.exec(cellText(row[0]))?.[0]) : 0;
    // For an invoice of 500, a last figure of 250 is a part payment; 500 or more gives the whole
    // 500.
    return last > 0 && last < whole ? last : whole;
  }
  return lines.map((line) => {
    const paid = line.parts || line.sharesAmount ? 0 : paidOn(line);
    if (paid <= 0) return line;
    // Later spreads win: the row's own day and account beat those of a note, which beat those of
    // the title.
    const payment = { paid, ...ofAll, ...ofNote(line), ...ofLine(line) };
    return { ...line, ...payment, ...(areAlone && { payments: [payment] }) };
  });
}

/** A payment on one of our invoices, from the customer's ledger. */
export interface LedgerPayment extends Pick<CustomerStatementLine, 'rowIndex' | 'paidOn' | 'paidInto'> {
  readonly number: string;
  readonly paid: number;
}

export function withLedgerPayments(
  lines: readonly CustomerStatementLine[],
  payments: readonly LedgerPayment[],
): readonly CustomerStatementLine[] {
  return lines.map((line) => {
    const own = payments.filter(({ number }) => number.toLowerCase() === line.invoiceNumber.toLowerCase());
    // The last in the order given, not by date. Payments of 300 and 200 add up to 500 and take the
    // day and account of the 200.
    const last = own.at(-1);
    // A line that already has a paid amount keeps it, so the same money isn't counted twice.
    if (!last || line.paid) return line;
    const paid = own.reduce((sum, payment) => sum + payment.paid, 0);
    return { ...line, paid, paidOn: last.paidOn, paidInto: last.paidInto };
  });
}

/** Payments on invoices that are on an earlier statement. */
export function buildPaymentOnlyLines(
  lines: readonly CustomerStatementLine[],
  payments: readonly LedgerPayment[],
): readonly CustomerStatementLine[] {
  const listed = new Set(lines.map(({ invoiceNumber }) => invoiceNumber.toLowerCase()));
  const alone = new Map<string, CustomerStatementLine>();
  for (const { number, rowIndex, ...payment } of payments) {
    // Numbers are compared in lower case, but the line keeps the spelling and `rowIndex` of its
    // first payment. Further payments on that number are appended to the same line.
    const key = number.toLowerCase();
    const line = alone.get(key) ?? { rowIndex, invoiceNumber: number };
    if (!listed.has(key)) alone.set(key, { ...line, payments: [...(line.payments ?? []), payment] });
  }
  return [...alone.values()];
}
