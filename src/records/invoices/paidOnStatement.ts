import { dayOfPaper } from '../documents/paperDay';
import { type Cell, cellAmount, cellText, normalizeHeader } from '../documents/sheetCells';
import { printedFigure } from '../statements/printedFigure';
import type { CustomerStatementLine } from './customerStatementLines';

type Rows = readonly (readonly Cell[])[];

/** "Paid", "This payment", "Net paid": what the customer has sent for each invoice. */
const PAID =
  /\b(?:paid|payments?|imelipwa|zimelipwa|malipo|settled)\b(?!.*\b(?:date|tarehe|refs?|reference|no|number|namba|mode|method|terms?|status|by)\b)/;
const NOT_PAID = /\b(?:un|under|over|not |short |part |to be |yet to be )paid\b|\b(?:haija|hazija)lipwa\b/;
/** Beside the tax that was kept back, this reached the bank. */
const SENT = /\b(?:net|this|actual)\b/;
const OF_PAYMENT =
  /\b(?:remittance|payment (?:advice|run|voucher|list)|(?:invoices?|list of) paid|tumelipa|tumeshalipa|malipo yetu)\b/i;
const ACCOUNT = /\d{8}/;
const SAYS_PAID = /^(?:fully |already )?paid\b|^(?:imelipwa|zimelipwa|tumelipa|tumeshalipa)\b/i;

function paidColumn(headings: readonly Cell[]): number {
  const found = headings.flatMap((cell, at) => {
    const words = normalizeHeader(cell);
    return PAID.test(words) && !NOT_PAID.test(words) && printedFigure(cell) === null ? [{ at, words }] : [];
  });
  return (found.find(({ words }) => SENT.test(words)) ?? found[0])?.at ?? -1;
}

/** The lines with what their customer says that it has paid on them. A line of text is a row of one cell. */
export function withPaid(lines: readonly CustomerStatementLine[], rows: Rows): readonly CustomerStatementLine[] {
  const first = Math.min(...lines.map(({ rowIndex }) => rowIndex)) - 1;
  const top = rows.slice(0, Math.max(0, first));
  const column = paidColumn(top.findLast((row) => row.filter((cell) => cellText(cell)).length > 1) ?? []);
  const isOfPayment = top.some((row) => row.some((cell) => OF_PAYMENT.test(cellText(cell))));
  const paidOn = (isOfPayment && dayOfPaper(top, [])) || undefined;
  const paidInto =
    (isOfPayment &&
      top
        .flat()
        .map(cellText)
        .filter((text) => ACCOUNT.test(text))
        .join(' · ')) ||
    undefined;
  return lines.map((line) => {
    const { amountUsd, amount, rowIndex, parts, sharesAmount } = line;
    const row = rows[rowIndex - 1] ?? [];
    const isWhole = isOfPayment || row.some((cell) => SAYS_PAID.test(cellText(cell)));
    const paid = column >= 0 ? cellAmount(row[column]) : isWhole ? (amountUsd ?? amount ?? 0) : 0;
    return paid > 0 && !parts && !sharesAmount
      ? { ...line, paid, ...(paidOn && { paidOn }), ...(paidInto && { paidInto }) }
      : line;
  });
}
