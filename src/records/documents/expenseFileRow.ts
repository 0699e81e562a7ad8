import type { Currency } from '@/core/money/currencyMentions';

/** Money that was paid or came back, so it isn't a cost. */
export type ExpenseCredit = { readonly text: string; readonly total: number; readonly currency?: Currency };

export type StatedTotal = { readonly stated: number; readonly read: number };

/**
 * Why a line may not be a cost, or not of this amount. `sum`: equals the lines above it. `summary`: sums up a truck's
 * month. `left over`: unspent part of an advance. `too small`: for shillings. `no day`, `amount`: unreadable.
 * `refused`: or never took place.
 */
export type CostDoubt =
  'sum' | 'summary' | 'left over' | 'too small' | 'several trucks' | 'no day' | 'amount' | 'refused' | 'planned';

export type ExpenseFileRow = {
  /** Index of the row in its sheet, or of the line in its text. */
  readonly rowIndex: number;
  /** YYYY-MM-DD */
  readonly expenseDate: string;
  /** The file has no date for this cost: `expenseDate` is the day on which it was read. */
  readonly isUndated?: true;
  readonly description: string;
  readonly expenseTypeName: string;
  /** Title above the lines of one kind, such as "TYRES". */
  readonly section?: string;
  /** Litres for diesel. At least 1. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  /** Text that may identify the trip: a route, a place or the description. */
  readonly routeHint: string;
  /** The plate in the company's format. */
  readonly truckHint: string;
  /** The plates to choose from, if the document names one truck and the user another. */
  readonly truckChoices?: readonly string[];
  /** A second plate after a slash: the trailer, or another truck. */
  readonly trailerHint?: string;
  /** Text that may name the truck's driver, if there is no plate. */
  readonly driverHint?: string;
  readonly supplierName: string;
  /** Other text in the row, such as a place. The user may refer to the cost by it. */
  readonly beside?: string;
  /** Text that may name the till or account that paid. */
  readonly paidFrom?: string;
  /** Text above the table. It may name the company that the document is from. */
  readonly letterhead?: string;
  /** The file says that this line is already done. */
  readonly fileMarkedPosted?: true;
  /** Currency of the amounts, if they aren't in Tanzanian shillings. */
  readonly currency?: Exclude<Currency, 'TZS'>;
  /** The possible amounts, if we can't tell which one is right. */
  readonly amounts?: readonly number[];
  /** One of several receipts: a seller named on another one doesn't apply. */
  readonly isOwnPaper?: true;
  /** Number of the receipt, invoice or delivery note. */
  readonly documentNumber?: string;
  readonly doubt?: CostDoubt;
  /** Set if earlier costs look the same but are different ones: 2 for the second, 3 for the third. */
  readonly twin?: number;
  /** The same file also reverses this cost. */
  readonly isReversed?: true;
  /** Only on the first cost: payments and refunds in the file. */
  readonly credits?: readonly ExpenseCredit[];
  /** Only on the first cost: lines of the file that name a truck, but weren't read as costs. */
  readonly unread?: readonly string[];
  /** A total that the file states below this line, and the sum that we have read. */
  readonly totalBelow?: StatedTotal;
  /** Name of the sheet, if it only repeats or sums up others. Then this isn't a cost of its own. */
  readonly repeatedIn?: string;
};

/** Removes generated descriptions such as "Expense row 3". */
export function removeGeneratedDescription(description: string): string {
  return description.replace(/^Expense row \d+$/, '').trim();
}

type Figures = Pick<ExpenseFileRow, 'qty' | 'unitPrice' | 'total'>;

/**
 * Rounds quantity and shillings. If they no longer match, the price changes, not the total. Other currencies keep their
 * cents.
 */
export function roundCostFigures({ qty, unitPrice, total }: Figures, currency: Currency = 'TZS'): Figures {
  const count = Math.max(1, Math.round(qty));
  const fits = (counted: number) => Math.abs(counted * unitPrice - total) <= total * 0.01;
  const isRounded = qty > 0 && fits(qty) && !fits(count);
  const price = unitPrice > 0 && !isRounded ? unitPrice : total / count;
  const whole = (amount: number) => (currency === 'TZS' ? Math.round(amount) : Math.round(amount * 100) / 100);
  return { qty: count, unitPrice: whole(price), total: whole(total) };
}

export function withCredits(
  rows: readonly ExpenseFileRow[],
  credits: readonly ExpenseCredit[],
): readonly ExpenseFileRow[] {
  return credits.length > 0 ? rows.map((row, at) => (at === 0 ? { ...row, credits } : row)) : rows;
}

/** Words for unspent money, as in "Returned to office". */
export const RETURNED_MONEY_WORDS =
  /\b(?:return(?:ed|s)?|refund\w*|(?:i|zi)?me?rudi(?:sha|shwa)|kurudisha|chenji|unspent)\b/i;

/** Words for money that the supplier has received. */
export const RECEIVED_PAYMENT_WORDS =
  /^(?:payments?|deposits?|amount|cash|money) received\b|^(?:payments?|received)\b.*\b(?:thank(?:s| you)|asante)\b|^(?:malipo|pesa|fedha) (?:yame|ime|zime|yali|ili|zili)(?:yo|zo)?pokelewa\b/i;

export const PLANNED_COST_WORDS =
  /\b(?:quotations?|pro-?forma(?! ?(?:&|and|\/) ?invoice)|estimates?|budget(?!ed)\w*|bajeti|makadirio|forecast|nukuu ya bei)\b/i;
