import { wrapped } from '@/core/text/wrapped';
import { amountColumns } from '@/records/documents/columns/figureColumns';
import { saysYes } from '@/records/documents/columns/lineStatus';
import { dayOfPaper } from '@/records/documents/sheets/paperDay';
import { type Cell, cellAmount, cellText, normalizeHeader, saysSum } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE, dayReader, readDay } from '@/records/documents/sheets/sheetDays';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { plateNamedIn } from '@/records/trucks/plates';
import type { CustomerStatementLine } from './customerStatementLines';
import { paidRemarkIn, putOffBelow, sumsBelow } from './paidRemarks';
import { areAccounts, isPaidBefore, PAYS_NOW, resultColumn, settledColumns } from './settledColumns';

type Rows = readonly (readonly Cell[])[];

const OF_PAYMENT = new RegExp(
  wrapped`
    \b(?:
      remittances?(?!\W+(?:and |na )?(?:invoice|statement|ankara))|
      payment (?:advice|voucher|list|notification|notice)|(?:payment|pay|ap|eft|cheque) run|orodha ya malipo|avis de (?:virement|paiement)|
      (?:have |were |was )?(?:transferred|paid|sent) (?:you |us )?the following|(?:invoices?|list of) paid|
      ^payments? (?:made |sent )?to|paid (?=\d)|tumelipa|tumeshalipa
    )\b
  `,
  'i',
);
/** What is still to be paid isn't paid. */
const PLANNED =
  /\b(?:payment plan|to (?:pay|be paid)|will pay|planned|scheduled|proposed|preparation|draft|forecast|(?:tu|wa|zi|ya|i)ta(?:ka\w+)?lip\w+|mpango wa malipo)\b/i;
export const isStillToPay = (head: string) => PLANNED.test(head);
/** Whoever tells what was sent leaves out what is still owed. */
export const isPaymentAdvice = (head: string) => (OF_PAYMENT.test(head) || PAYS_NOW.test(head)) && !isStillToPay(head);
/** "Net transfer 7,970", below the lines: that was sent for them. */
const SENT_BELOW =
  /^\W*(?:(?:net|total|amount|jumla|kiasi|montant)\s+)(?:\p{L}+\s+){0,2}?(?:transfer(?:red)?|paid|sent|remitted|vir[eé]|pay[eé]|tuliyo(?:lipa|tuma)|tume(?:lipa|tuma)|(?:i|zi)liyotumwa)(?!\p{L})/iu;
/** "Run date 28/12/2026" */
const DAY_OF_RUN = /\b(?:run|value|payment|paid|transfer)\b/i;
/** "Balance before payments", below the lines: they are owed, whatever the title says. */
const OWED = /\b(?:balance|outstanding|unpaid|owed|owing|salio|solde|deni)\b/i;
const ACCOUNT = /\d{8}/;
/** "To be paid on 19-10-2026"; "Last payment 29-12-2026, TZS 1,950,000" is one. */
const NOT_YET =
  /\b(?:un|not |to be |yet to be )paid\b|\b(?:left|after|before|baada|kabla|baki|date|tarehe|last(?! payment)|lini|when)\b|\b(?:haija|hazija)lipwa\b/;
const SENT_ON = /\b(?:sent|paid|made|transferred|remitted|(?:tu|ya|zi)(?:me|li)(?:lip|tum)w?a)(?: on| tarehe)?\W*$/i;
const PAID_INTO = /\b(?:bank|benki|account|akaunti)\b(?!.*\b(?:ref|reference|charges?|fees?)\b)/;
const LAST_FIGURE = /(?<=\s)\d{1,3}(?:,\d{3})*(?:\.\d{2})?\s*$/;

/** No total is an account, however long it is. */
function accountsIn(rows: Rows): string {
  return rows
    .filter((row) => !row.some(saysSum))
    .flat()
    .map(cellText)
    .filter((text) => ACCOUNT.test(text))
    .join(' · ');
}

const SAYS_PAYMENTS = /\b(?:payments?|paiements?|malipo|transfers?|virements?)\b/i;

/**
 * "Payments of HL-0349 and HL-0380 sent 19-10-2026", below the list: one that names no invoice is about all, or about those on
 * which it has their figures, as "Paiements du 28/12: TZS 2 700 000 et USD 3 700" has.
 */
function noteReader(notes: Rows) {
  const read = notes.flatMap((row) => {
    const text = row.map(cellText).filter(Boolean).join(' ');
    const [day = '', another] = text.match(DAY_IN_LINE) ?? [];
    const isSent = SENT_ON.test(text.slice(0, text.indexOf(day)));
    const written = isSent || !SAYS_PAYMENTS.test(text) ? [] : text.replace(day, ' ').match(/\d{1,3}(?:[ ,]\d{3})+/g);
    const figures = (written ?? []).map((figure) => Number(figure.replace(/\D/g, '')));
    const isOfDay = day !== '' && !another && (isSent || figures.length > 0);
    const paidOn = isOfDay && !NOT_YET.test(text.toLowerCase()) ? readDay(day) : null;
    return paidOn ? { paidOn, paidInto: accountsIn([row]) || undefined, numbers: invoiceNumbersIn(text), figures } : [];
  });
  return ({ invoiceNumber }: CustomerStatementLine, paid: number) => {
    const note = read.find(({ numbers, figures }) =>
      numbers.length > 0 ? numbers.includes(invoiceNumber) : figures.length === 0 || figures.includes(paid),
    );
    return note && { paidOn: note.paidOn, ...(note.paidInto && { paidInto: note.paidInto }) };
  };
}

const LOWERS_DEBT = /(?:^|\s)[-(]\s?\d/;

/** A trip that has no invoice yet, among those that a list pays: all of them are going to be paid. */
function listsTrip(rows: Rows, places: readonly number[]): boolean {
  const first = Math.min(...places);
  return rows.some((row, at) => {
    const text = row.map(cellText).join(' ');
    const isLine = at >= first && !places.includes(at + 1) && (row.length > 1 || /\d\W*$/.test(text));
    return isLine && plateNamedIn('', text) !== '' && !LOWERS_DEBT.test(text);
  });
}

/** "0", below what is still owed: only the books tell what the invoice was written for. */
const saysNothingLeft = ({ amount, amountUsd, otherCurrency }: CustomerStatementLine, row: readonly Cell[]) =>
  !amount &&
  !amountUsd &&
  !otherCurrency &&
  row.some((cell) => (row.length > 1 ? /^0(?:[.,]00?)?$/ : /(?<!\S)0\.00(?!\S)/).test(cellText(cell)));

/** The lines with what their customer says that it has paid on them. A line of text is a row of one cell. */
export function withPaid(lines: readonly CustomerStatementLine[], rows: Rows): readonly CustomerStatementLine[] {
  const places = lines.map(({ rowIndex }) => rowIndex);
  const top = rows.slice(0, Math.max(0, Math.min(...places) - 1));
  const isDated = (row: Rows[number]) => row.some((cell) => cellText(cell).match(DAY_IN_LINE));
  const filled = top.filter((row) => row.filter((cell) => cellText(cell)).length > 1);
  const headings = filled.findLast((row) => !isDated(row)) ?? filled.at(-1) ?? [];
  const foot = rows.slice(Math.max(...places));
  const beside = [...top, ...foot];
  const saysIn = (words: RegExp, part: Rows) => part.some((row) => row.some((cell) => words.test(cellText(cell))));
  const ofRun = foot.filter((row) => DAY_OF_RUN.test(row.map(cellText).join(' ')));
  const day = dayOfPaper(top, []) ?? dayOfPaper(ofRun, []) ?? undefined;
  const isPlanned = saysIn(PLANNED, beside) || (!day && listsTrip(rows, places));
  const listed = places.map((place) => rows[place - 1] ?? []);
  const wholeOf = ({ amountUsd, amount }: CustomerStatementLine) => amountUsd ?? amount ?? 0;
  const settled = settledColumns(headings, listed, lines.map(wholeOf));
  const { whether, day: dayAt } = settled;
  const isSentBelow =
    settled.paid.length === 0 && whether < 0 && !listed.some(paidRemarkIn) && saysIn(SENT_BELOW, foot);
  const saysPayment = saysIn(OF_PAYMENT, top) || saysIn(PAYS_NOW, [headings]) || isSentBelow;
  const isOfPayment = saysPayment && !isPlanned && !saysIn(OWED, foot);
  // "Total, paid earlier, now": an advice tells of what it sends itself.
  const [earlier] = isOfPayment ? settled.paid.filter((at) => isPaidBefore(headings[at])) : [];
  const [headed, before] = earlier === undefined ? [settled.paid, settled.before] : [[], earlier];
  // "Bank charges" are no bank.
  const amounts = amountColumns(headings, listed);
  // Each currency may have a column of its own.
  const hasOneAmount = listed.every((row) => amounts.filter((at) => cellAmount(row[at]) > 0).length <= 1);
  const result =
    isOfPayment && headed.length === 0 && !hasOneAmount
      ? resultColumn(headings, listed, sumsBelow(rows, places))
      : undefined;
  const columns = result === undefined ? headed : [result];
  const owed = result === settled.owed ? undefined : settled.owed;
  const accountAt = headings.findIndex(
    (cell, at) => areAccounts(listed, at) || (PAID_INTO.test(normalizeHeader(cell)) && !amounts.includes(at)),
  );
  const dayOf = dayReader(listed.map((row) => row[dayAt]));
  // "Paid on", beside the only amount: what has its day was paid.
  const isByDay =
    !isOfPayment &&
    headed.length === 0 &&
    dayAt >= 0 &&
    !/\bdue\b/.test(normalizeHeader(headings[dayAt])) &&
    amounts.length > 0 &&
    hasOneAmount;
  const hasDay = ({ rowIndex }: CustomerStatementLine) => dayOf(rows[rowIndex - 1]?.[dayAt]) !== null;
  const areAlone = isByDay && lines.every((line) => !line.date && !line.truckHint && hasDay(line));
  const ofLine = ({ rowIndex }: CustomerStatementLine) => {
    const row = rows[rowIndex - 1] ?? [];
    const [day, account] = [dayOf(row[dayAt]) ?? paidRemarkIn(row)?.paidOn, cellText(row[accountAt])];
    const isPaid = paidRemarkIn(row)?.isPaid || whether >= 0 || columns.length > 0 || isOfPayment || isByDay;
    // A line of text may name its own account.
    const text = row.length === 1 && ACCOUNT.test(cellText(row[0])) ? cellText(row[0]) : '';
    return isPaid ? { ...(day && { paidOn: day }), ...((account || text) && { paidInto: account || text }) } : {};
  };
  // "B. QIM TRANSPORT, a/c 03258792527", among the lines: each account is that of those below it.
  const accountAbove = (place: number) =>
    accountsIn(
      rows
        .slice(0, place - 1)
        .filter((row, at) => !places.includes(at + 1) && accountsIn([row]))
        .slice(-1),
    );
  const areApart = new Set(places.map(accountAbove)).size > 1;
  /** "TT 29/12/2026", above the invoices that it has paid */
  const firstBelow = rows.indexOf(headings) + 1;
  const dayAbove = (place: number) => {
    const head = rows
      .slice(firstBelow, place - 1)
      .findLast((row, at) => !places.includes(firstBelow + at + 1) && row.length <= 2 && isDated(row));
    return head && dayOfPaper([head], []);
  };
  const ofAll = ({ rowIndex }: CustomerStatementLine) =>
    isOfPayment
      ? {
          paidOn: dayAbove(rowIndex) || day,
          paidInto: (areApart ? accountAbove(rowIndex) : accountsIn(beside)) || undefined,
        }
      : {};
  const ofNote = noteReader(foot);
  const isPutOff = putOffBelow(rows, places);
  // "PAID, APPROVED, HOLD": a column that calls some lines paid says of its others that they aren't yet.
  const remarkAt = headings.findIndex((_, at) =>
    listed.some((row) => row.length > 1 && paidRemarkIn([row[at], ''])?.isPaid),
  );
  const saysOther = (row: Rows[number]) => /\p{L}/u.test(cellText(row[remarkAt])) && !paidRemarkIn([row[remarkAt], '']);
  // Beside "Gross", "net payable" is what is left of none.
  const isPaidOff = (row: Rows[number]) => owed !== undefined && /^0(?:[.,]00?)?$/.test(cellText(row[owed]));
  const isOfWhole = amounts.length === 2 && listed.some(isPaidOff);
  function paidOn(line: CustomerStatementLine, left: number): number {
    const row = rows[line.rowIndex - 1] ?? [];
    if (isPutOff(line.rowIndex) || (remarkAt >= 0 && saysOther(row))) return 0;
    if (columns.length > 0) return columns.map((at) => cellAmount(row[at])).find((paid) => paid > 0) ?? 0;
    const whole = wholeOf(line);
    const remark = paidRemarkIn(row);
    if (remark?.isPaid === false) return 0;
    if (remark?.share) return whole * remark.share;
    if (whether >= 0) return saysYes(row[whether]) ? whole : 0;
    if (isByDay) return hasDay(line) ? whole : 0;
    if (!isOfPayment) return remark?.isPaid ? (remark.amount ?? whole) : isOfWhole ? whole - left : 0;
    // In a text, it is the last figure of the line.
    const last = row.length === 1 ? cellAmount(LAST_FIGURE.exec(cellText(row[0]))?.[0]) : 0;
    return last > 0 && last < whole ? last : whole;
  }
  const read = lines.map((each) => {
    const row = rows[each.rowIndex - 1] ?? [];
    const hasNothingLeft = saysNothingLeft(each, row);
    const left = owed === undefined ? undefined : Math.abs(cellAmount(row[owed]));
    const line = hasNothingLeft || left !== undefined ? { ...each, owedOnList: left ?? 0 } : each;
    const paid = line.parts || line.sharesAmount ? 0 : paidOn(line, left ?? 0);
    if (paid <= 0)
      return hasNothingLeft && paidRemarkIn(row)?.isPaid
        ? { ...line, isPaidOff: true as const, ...ofLine(line) }
        : { ...line, ...(areApart && { paidInto: accountAbove(line.rowIndex) }) };
    const { share: paidShare } = paidRemarkIn(rows[line.rowIndex - 1] ?? []) ?? {};
    const paidBefore = before === undefined ? 0 : cellAmount(row[before]);
    const payment = {
      paid,
      ...(paidBefore > 0 && { paidBefore }),
      ...(paidShare && { paidShare }),
      ...ofAll(line),
      ...ofNote(line, paid),
      ...ofLine(line),
    };
    return { ...line, ...payment, ...(areAlone && { payments: [payment] }) };
  });
  if (!isOfPayment) return read;
  // "Total invoices 8,950, less shortage 120, transferred 8,830": only the last is what was sent.
  const sent = foot.filter((row) => row.some((cell) => SENT_BELOW.test(cellText(cell))));
  const stated = sent.length === 1 ? sumsBelow(sent, [0]) : sumsBelow(rows, places);
  return withShortagesNamed(heldAgainstTotal(withoutOthersBelow(read, rows), stated), foot);
}

/**
 * The lines above a remark that come to what was paid in all are those that were paid, whatever the remark says of the ones
 * below it, unless these have a total of their own.
 */
function withoutOthersBelow(lines: readonly CustomerStatementLine[], rows: Rows): readonly CustomerStatementLine[] {
  const places = lines.map(({ rowIndex }) => rowIndex);
  const stated = sumsBelow(rows, places);
  const sumOf = (some: readonly CustomerStatementLine[]) => some.reduce((sum, { paid = 0 }) => sum + paid, 0);
  const isStated = (some: readonly CustomerStatementLine[]) =>
    stated.some((figure) => Math.abs(figure - sumOf(some)) < 1);
  // A payment may have its sum below its own lines.
  const begins = lines.findLastIndex(({ rowIndex }, at) => {
    const isApart = at > 0 && rowIndex - (places[at - 1] ?? 0) > 1;
    return isApart && isStated(lines.slice(0, at)) && !isStated(lines.slice(at));
  });
  if (begins < 0 || isStated(lines)) return lines;
  return lines.map((line, at) =>
    at < begins ? line : { ...line, paid: undefined, paidOn: undefined, paidInto: undefined },
  );
}

/** The paper itself tells what was paid in all: where its payments don't come to that, one of them was another amount. */
function heldAgainstTotal(
  lines: readonly CustomerStatementLine[],
  stated: readonly number[],
): readonly CustomerStatementLine[] {
  const sumOf = (inDollars: boolean, amountOf: (line: CustomerStatementLine) => number | undefined) =>
    lines.reduce((sum, line) => ((line.amountUsd !== undefined) === inDollars ? sum + (amountOf(line) ?? 0) : sum), 0);
  const sums = [true, false].map((inDollars) => sumOf(inDollars, ({ paid }) => paid));
  const wholes = [true, false].map((inDollars) => sumOf(inDollars, ({ amount, amountUsd }) => amountUsd ?? amount));
  const [sum, another] = sums.filter((each) => each > 0);
  const isStated = [...sums, ...wholes].some((each) => stated.some((figure) => Math.abs(figure - each) < 1));
  // Of two currencies, nobody knows whose total it is.
  const near = stated.filter((figure) => sum && figure > sum / 2 && figure < sum * 2);
  const [total] = near.toSorted((a, b) => Math.abs(a - (sum ?? 0)) - Math.abs(b - (sum ?? 0)));
  if (isStated || !sum || another || !total) return lines;
  const [first, ...others] = lines;
  return first ? [{ ...first, paidTooMuch: sum - total }, ...others] : lines;
}

/** "Less shortage 4 bags, HL-0200 -120": what the payments are too much by was kept back from the invoice that is named beside it. */
function withShortagesNamed(lines: readonly CustomerStatementLine[], foot: Rows): readonly CustomerStatementLine[] {
  const [first] = lines;
  const more = first?.paidTooMuch ?? 0;
  const named = foot.flatMap((row) => {
    const text = row.map(cellText).join(' ');
    const isSize = text.match(/\d[\d,]*(?:\.\d+)?(?=\D*$)/)?.some((figure) => Math.abs(cellAmount(figure) - more) < 1);
    return isSize ? invoiceNumbersIn(text) : [];
  });
  const [number, another] = named;
  const isMeant = ({ invoiceNumber, paid = 0 }: CustomerStatementLine) => invoiceNumber === number && paid > more;
  if (more < 1 || another || !lines.some(isMeant)) return lines;
  return lines.map(({ paidTooMuch: _, ...line }) =>
    isMeant(line) ? { ...line, paid: (line.paid ?? 0) - more } : line,
  );
}

/** A line of the customer's ledger that settles one of its invoices. */
export interface LedgerPayment extends Pick<CustomerStatementLine, 'rowIndex' | 'paidOn' | 'paidInto' | 'paidAs'> {
  readonly number: string;
  readonly paid: number;
}

/** On a sheet or in a table of payments, each line is one. */
export function paymentsOf(line: CustomerStatementLine): readonly LedgerPayment[] {
  const { rowIndex, invoiceNumber: number, date, paidOn = date, paidInto } = line;
  const paid = line.paid ?? line.amountUsd ?? line.amount ?? 0;
  const stated = line.payments ?? (paid > 0 ? [{ paid, paidOn, paidInto }] : []);
  return stated.map((payment) => ({ ...payment, number, rowIndex }));
}

export function withLedgerPayments(
  lines: readonly CustomerStatementLine[],
  payments: readonly LedgerPayment[],
): readonly CustomerStatementLine[] {
  return lines.map((line) => {
    const own = payments.filter(({ number }) => number.toLowerCase() === line.invoiceNumber.toLowerCase());
    const last = own.at(-1);
    if (!last || line.paid) return line;
    const paid = own.reduce((sum, payment) => sum + payment.paid, 0);
    return { ...line, paid, paidOn: last.paidOn, paidInto: last.paidInto, paidAs: last.paidAs };
  });
}

/** What was paid on invoices that stand on an earlier list. */
export function paymentsAlone(
  lines: readonly CustomerStatementLine[],
  payments: readonly LedgerPayment[],
): readonly CustomerStatementLine[] {
  const listed = new Set(lines.map(({ invoiceNumber }) => invoiceNumber.toLowerCase()));
  const alone = new Map<string, CustomerStatementLine>();
  for (const { number, rowIndex, ...payment } of payments) {
    const key = number.toLowerCase();
    const line = alone.get(key) ?? { rowIndex, invoiceNumber: number };
    if (!listed.has(key)) alone.set(key, { ...line, payments: [...(line.payments ?? []), payment] });
  }
  return [...alone.values()];
}
