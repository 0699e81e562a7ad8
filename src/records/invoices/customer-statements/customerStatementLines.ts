import type { Currency } from '@/core/money/currencyMentions';
import { isValidDate } from '@/core/time/calendarDays';
import type { Cell } from '@/records/documents/sheetCells';
import { createDateReader, DATE_IN_TEXT_PATTERN } from '@/records/documents/sheetDates';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** One of our invoices, as a customer lists it on its statement. */
export type CustomerStatementLine = {
  /** Row or line number on the statement, counting from 1. */
  readonly rowIndex: number;
  readonly invoiceNumber: string;
  /** In shillings. */
  readonly amount?: number;
  readonly amountUsd?: number;
  readonly date?: string;
  readonly truckHint?: string;
  readonly routeTypeHint?: string;
  /** The whole line, if it names no truck. Its words may help to find the trip. */
  readonly words?: string;
  /** The company that issued the invoice. */
  readonly registrationNameHint?: string;
  /** The line has several invoice numbers, and its amounts are for all of them together. */
  readonly sharesAmount?: true;
  /** Set if the amount is neither in shillings nor in dollars, the only currencies of our invoices. */
  readonly otherCurrency?: Currency;
  /** Neither the line nor the file names a currency. */
  readonly lacksCurrency?: true;
  /** What the customer says it has paid on this invoice, in the invoice's currency. */
  readonly paid?: number;
  readonly paidOn?: string;
  /** Text that names the account the money went to. Later, only the account's name. */
  readonly paidInto?: string;
  /** The total that the statement prints below this line. */
  readonly totalBelow?: number;
  /** Payments that aren't for a particular invoice. */
  readonly onAccount?: readonly PaymentOnAccount[];
  /** Payments on an invoice that isn't on the statement. */
  readonly payments?: readonly PaymentOnAccount[];
  /** All lines with this invoice number, if they differ. The user says which one is the invoice. */
  readonly parts?: readonly StatementPart[];
};

export type PaymentOnAccount = {
  readonly paid: number;
  readonly paidOn?: string;
  readonly paidInto?: string;
};

export type StatementPart = Pick<CustomerStatementLine, 'amount' | 'amountUsd' | 'date' | 'truckHint'>;

/** Finds the row with the total, which is below the invoices. */
export const STATEMENT_TOTAL_LABEL =
  /^(?:(?:grand |sub ?-?)?(?:total|jumla)|(?:we |amount )?to (?:pay|be paid)|we owe)\b/i;
/** Payments and credit notes may also name an invoice. */
export const NON_INVOICE_WORDS = /\b(?:payments? (?:received|for|of|from|against)|receipt|credit note|malipo ya)\b/i;
export const PAYMENT_TABLE_WORDS = /\b(?:payments?|receipts?|malipo|remittances?)\b/i;
export const NON_INVOICE_NUMBER = /^(?:rct|rcpt|pmt|cn|crn)[\s/-]*\d/i;

/** The dates in the cells of a column, or in lines of text. */
export function readColumnDates(cells: readonly Cell[]): readonly (string | undefined)[] {
  const written = cells.map((cell) => (typeof cell === 'string' && cell.match(DATE_IN_TEXT_PATTERN)?.[0]) || cell);
  const read = createDateReader(written);
  return written.map((cell) => {
    const day = read(cell) ?? '';
    return isValidDate(day) ? day : undefined;
  });
}

function isSameLine(one: StatementPart, other: StatementPart): boolean {
  const fits = <Value>(a: Value | undefined, b: Value | undefined) => a === undefined || b === undefined || a === b;
  const isSameTruck = !one.truckHint || !other.truckHint || truckPlatesMatch(one.truckHint, other.truckHint);
  return isSameTruck && fits(one.amount, other.amount) && fits(one.amountUsd, other.amountUsd);
}

/** One line for each invoice number. Repeated lines are dropped, and lines that differ are added to `parts`. */
export function uniqueStatementLines(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const numbers = new Map<string, CustomerStatementLine>();
  for (const line of lines) {
    const number = line.invoiceNumber.toLowerCase();
    const first = numbers.get(number);
    const parts = first?.parts ?? (first ? [partOf(first)] : []);
    if (!first) numbers.set(number, line);
    else if (!parts.some((part) => isSameLine(part, line))) {
      numbers.set(number, { ...first, parts: [...parts, partOf(line)] });
    }
  }
  return [...numbers.values()];
}

/** The total that the statement prints, and the sum of its lines. */
export function readStatementTotals(lines: readonly CustomerStatementLine[]) {
  const stated = lines.findLast(({ totalBelow }) => totalBelow)?.totalBelow;
  if (stated === undefined) return null;
  // Invoice numbers on the same line share its amount.
  const parts = [...new Map(lines.map((line) => [line.rowIndex, line.parts ?? [line]])).values()].flat();
  const dollars = parts.reduce((sum, { amountUsd = 0 }) => sum + amountUsd, 0);
  const shillings = parts.reduce((sum, { amount = 0 }) => sum + amount, 0);
  // If the statement has both currencies, it prints a total for each.
  const isInDollars = shillings === 0 || Math.abs(stated - dollars) < 1;
  return { stated, read: isInDollars ? dollars : shillings, currency: isInDollars ? 'USD' : 'TZS' };
}

function partOf({ amount, amountUsd, date, truckHint }: CustomerStatementLine): StatementPart {
  return { amount, amountUsd, date, truckHint };
}
