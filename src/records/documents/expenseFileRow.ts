import type { Currency } from '@/core/money/namedCurrency';

/** Money that came back, or was paid: no cost. */
export type Credit = { readonly text: string; readonly total: number; readonly currency?: Currency };

export type StatedTotal = { readonly stated: number; readonly read: number };

/**
 * Why nobody can tell whether a line is a cost of so much: it is as much as the lines above it, it is all that was left of
 * money that somebody was given, the amounts of its sheet are too small for shillings, it names several trucks, its day or its amount can't be read, it sums up what a
 * truck has cost in a month, or the
 * file says that it was refused or never took place, or only planned.
 */
export type CostDoubt =
  'sum' | 'summary' | 'left over' | 'too small' | 'several trucks' | 'no day' | 'amount' | 'refused' | 'planned';

/** One cost as a file names it: a line of a sheet, of a PDF or of a photographed statement. */
export type ExpenseFileRow = {
  /** From 0: the row of its sheet, or the line of its text. */
  readonly rowIndex: number;
  /** YYYY-MM-DD */
  readonly expenseDate: string;
  /** Nothing in the file says the day: it is that on which the file was read. */
  readonly isUndated?: true;
  readonly description: string;
  readonly expenseTypeName: string;
  /** What stands above the lines of its kind. */
  readonly section?: string;
  /** Litres for diesel; at least 1. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  /** What may tell the trip: a route, a place, or the description. */
  readonly routeHint: string;
  /** The plate as the company writes it. */
  readonly truckHint: string;
  /** The paper names one truck, and its user another. */
  readonly truckChoices?: readonly string[];
  /** Behind a slash: its trailer, or another truck. */
  readonly trailerHint?: string;
  /** Where there is none: what may name the truck's driver. */
  readonly driverHint?: string;
  readonly supplierName: string;
  /** What else stands in its row, such as a place: its user may name it by that. */
  readonly beside?: string;
  /** What may name the till or account that has paid it. */
  readonly paidFrom?: string;
  /** What stands over its table, and may name whose paper it is. */
  readonly letterhead?: string;
  /** The clerk has marked the line as done. */
  readonly fileMarkedPosted?: true;
  /** Of its amounts, where they are no shillings of Tanzania. */
  readonly currency?: Exclude<Currency, 'TZS'>;
  /** What it may be, where nobody can tell for certain. */
  readonly amounts?: readonly number[];
  /** A receipt beside others: what they say of their seller isn't said of it. */
  readonly isOwnPaper?: true;
  /** Of the receipt, invoice or delivery note. */
  readonly documentNumber?: string;
  readonly doubt?: CostDoubt;
  /** From 2: another cost that equals one above it in all that is booked, but isn't the same. */
  readonly twin?: number;
  /** The same file takes it back. */
  readonly isReversed?: true;
  /** What the file states as paid or taken back, beside its first cost: "2026-10-18 Deposit". */
  readonly credits?: readonly Credit[];
  /** Beside its first cost: lines of the file that name a truck, and are none of its costs. */
  readonly unread?: readonly string[];
  /** The file's own total below this line, and what its lines come to. */
  readonly totalBelow?: StatedTotal;
  /** Stands in this sheet, which only sums up or repeats lines of others: it is no cost of its own. */
  readonly repeatedIn?: string;
};

/** "Expense row 3" only tells people which line it is: that is no note for the books. */
export function ownWords(description: string): string {
  return description.replace(/^Expense row \d+$/, '').trim();
}

type Figures = Pick<ExpenseFileRow, 'qty' | 'unitPrice' | 'total'>;

/**
 * Quantities and shillings are booked whole: where that spoils a sound sum, the price gives way and the total stays. What is
 * still to be changed into shillings keeps its cents.
 */
export function wholeFigures({ qty, unitPrice, total }: Figures, currency: Currency = 'TZS'): Figures {
  const count = Math.max(1, Math.round(qty));
  const fits = (counted: number) => Math.abs(counted * unitPrice - total) <= total * 0.01;
  const isRounded = qty > 0 && fits(qty) && !fits(count);
  const price = unitPrice > 0 && !isRounded ? unitPrice : total / count;
  const whole = (amount: number) => (currency === 'TZS' ? Math.round(amount) : Math.round(amount * 100) / 100);
  return { qty: count, unitPrice: whole(price), total: whole(total) };
}

export function withCredits(rows: readonly ExpenseFileRow[], credits: readonly Credit[]): readonly ExpenseFileRow[] {
  return credits.length > 0 ? rows.map((row, at) => (at === 0 ? { ...row, credits } : row)) : rows;
}

/** "Returned to office", where it leaves nothing of the money that somebody was given. */
export const SAYS_RETURNED = /\b(?:return(?:ed|s)?|refund\w*|(?:i|zi)?me?rudi(?:sha|shwa)|kurudisha|chenji|unspent)\b/i;

/** What the supplier has received is no cost. */
export const IS_PAYMENT =
  /^(?:payments?|deposits?|amount|cash|money) received\b|^(?:payments?|received)\b.*\b(?:thank(?:s| you)|asante)\b|^(?:malipo|pesa|fedha) (?:yame|ime|zime|yali|ili|zili)(?:yo|zo)?pokelewa\b/i;

/** A quotation or a budget tells what something would cost. */
export const IS_PLANNED =
  /\b(?:quotations?|pro-?forma(?! ?(?:&|and|\/) ?invoice)|estimates?|budget(?!ed)\w*|bajeti|makadirio|forecast|nukuu ya bei)\b/i;
