import type { Currency } from '@/core/money/namedCurrency';
import { isCalendarDay } from '@/core/time/calendarDays';
import type { Cell } from '@/records/documents/sheetCells';
import { DAY_IN_LINE, dayReader } from '@/records/documents/sheetDays';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** An invoice on the list that a customer keeps of what it has received. */
export type CustomerStatementLine = {
  /** Where it stands, counting from 1. */
  readonly rowIndex: number;
  readonly invoiceNumber: string;
  /** In shillings. */
  readonly amount?: number;
  readonly amountUsd?: number;
  readonly date?: string;
  readonly truckHint?: string;
  readonly routeTypeHint?: string;
  /** Where no truck is named, what else its line says may tell the trip. */
  readonly words?: string;
  /** The company that issued it. */
  readonly registrationNameHint?: string;
  /** Several numbers stand on one line: its amounts are those of all of them together. */
  readonly sharesAmount?: true;
  /** Its amount is no money in which invoices are written here. */
  readonly otherCurrency?: Currency;
  /** Neither its line nor the file names a currency. */
  readonly lacksCurrency?: true;
  /** What its customer says that it has paid on it, in the currency of its amount. */
  readonly paid?: number;
  readonly paidOn?: string;
  /** What stands above such a list, with the number of the account that was paid into; later, that account's name. */
  readonly paidInto?: string;
  /** The list's own total, below this line. */
  readonly totalBelow?: number;
  /** What was paid on no invoice in particular, on the lines around this one. */
  readonly onAccount?: readonly PaidOnAccount[];
  /** What was paid on an invoice that has no line of its own on the list. */
  readonly payments?: readonly PaidOnAccount[];
  /** All lines of a number that stands over several trucks or amounts: which of them is its invoice, a person tells. */
  readonly parts?: readonly StatementPart[];
};

export type PaidOnAccount = {
  readonly paid: number;
  readonly paidOn?: string;
  readonly paidInto?: string;
};

export type StatementPart = Pick<CustomerStatementLine, 'amount' | 'amountUsd' | 'date' | 'truckHint'>;

/** Stands below the numbers. */
export const TOTAL = /^(?:(?:grand |sub ?-?)?(?:total|jumla)|(?:we |amount )?to (?:pay|be paid)|we owe)\b/i;
/** They stand on the list, too, and may name the invoice that they are for. */
export const NO_INVOICE = /\b(?:payments? (?:received|for|of|from|against)|receipt|credit note|malipo ya)\b/i;
export const PAYMENTS = /\b(?:payments?|receipts?|malipo|remittances?)\b/i;
export const NO_INVOICE_NUMBER = /^(?:rct|rcpt|pmt|cn|crn)[\s/-]*\d/i;

/** The days of a column, or those within lines of text. */
export function daysOf(cells: readonly Cell[]): readonly (string | undefined)[] {
  const written = cells.map((cell) => (typeof cell === 'string' && cell.match(DAY_IN_LINE)?.[0]) || cell);
  const read = dayReader(written);
  return written.map((cell) => {
    const day = read(cell) ?? '';
    return isCalendarDay(day) ? day : undefined;
  });
}

function isSameLine(one: StatementPart, other: StatementPart): boolean {
  const fits = <Value>(a: Value | undefined, b: Value | undefined) => a === undefined || b === undefined || a === b;
  const isSameTruck = !one.truckHint || !other.truckHint || truckPlatesMatch(one.truckHint, other.truckHint);
  return isSameTruck && fits(one.amount, other.amount) && fits(one.amountUsd, other.amountUsd);
}

/** One line for each number, in any letter case. The same line on two pages is one; others of its number are its parts. */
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

/** What the list states as its total, and what its lines come to. */
export function totalOfStatement(lines: readonly CustomerStatementLine[]) {
  const stated = lines.findLast(({ totalBelow }) => totalBelow)?.totalBelow;
  if (stated === undefined) return null;
  // Numbers that share a line share its amount.
  const parts = [...new Map(lines.map((line) => [line.rowIndex, line.parts ?? [line]])).values()].flat();
  const dollars = parts.reduce((sum, { amountUsd = 0 }) => sum + amountUsd, 0);
  const shillings = parts.reduce((sum, { amount = 0 }) => sum + amount, 0);
  // A list in both currencies has a total of each.
  const isInDollars = shillings === 0 || Math.abs(stated - dollars) < 1;
  return { stated, read: isInDollars ? dollars : shillings, currency: isInDollars ? 'USD' : 'TZS' };
}

function partOf({ amount, amountUsd, date, truckHint }: CustomerStatementLine): StatementPart {
  return { amount, amountUsd, date, truckHint };
}
