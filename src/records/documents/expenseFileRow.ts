import { type Currency, currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import type { BoughtItem } from '@/records/documents/receipts/itemsOnPaper';
import type { TakenBack } from '@/records/documents/whole-file/reversals';
import { costKindIn } from '../expenses/costKind';
import { isLitrePrice } from './fuelWords';

/** Money that came back, or was paid: no cost. */
export type Credit = { readonly text: string; readonly total: number; readonly currency?: Currency };

export type Exchanged = { readonly currency: Currency; readonly total: number; readonly rate: number };

export type StatedTotal = { readonly stated: number; readonly read: number };

/**
 * Why nobody can tell whether a line is a cost of so much: it is as much as the lines above it, it is all that was left of
 * money that somebody was given, nothing costs so little or so much, the books have nothing of its kind that
 * comes near to it, its form offers several currencies and none was chosen, it names several trucks, its day or its amount can't be read, it sums up what a
 * truck has cost in a month, its price and quantity come to something else, the balance beside it
 * tells of another amount, the file's own total says that a line around it is
 * missing or was misread, or the file says that it was refused or never took place, or only planned; on a wallet's screen, it stands among whatever else was paid; another picture seems to show the same payment.
 */
export type CostDoubt =
  | 'sum'
  | 'summary'
  | 'left over'
  | 'too small'
  | 'too large'
  | 'currency'
  | 'beyond usual'
  | 'several trucks'
  | 'no day'
  | 'amount'
  | 'product'
  | 'balance'
  | 'total'
  | 'refused'
  | 'planned'
  | 'one of several'
  | 'seen before';

/** One cost as a file names it: a line of a sheet, of a PDF or of a photographed statement. */
export type ExpenseFileRow = {
  /** From 0: the row of its sheet, or the line of its text. */
  readonly rowIndex: number;
  /** The number that the file prints beside it, from 1 */
  readonly ownNumber?: number;
  /** YYYY-MM-DD */
  readonly expenseDate: string;
  /** Nothing in the file says the day for certain: it is that on which the file was read, or a likely one. */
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
  /** It stands in the line above, and nothing in this one names it. */
  readonly isTruckAbove?: true;
  /** It has its own day, and most lines beside it their own truck: it may be of none. */
  readonly mayLackTruck?: true;
  /** The paper names one truck, and its user another. */
  readonly truckChoices?: readonly string[];
  /** Behind a slash: its trailer, or another truck. */
  readonly trailerHint?: string;
  /** It is one cost of all these trucks. */
  readonly sharedBy?: readonly string[];
  /** Where there is none: what may name the truck's driver. */
  readonly driverHint?: string;
  readonly supplierName: string;
  /** What else stands in its row, such as a place: its user may name it by that. */
  readonly beside?: string;
  /** What may name the till or account that has paid it. */
  readonly paidFrom?: string;
  /** Its paper proves that somebody has paid, whoever that was. */
  readonly isPaid?: true;
  /** All or some of it may have been paid: its paper can't tell, and its user says it before it is booked as a debt. */
  readonly mayBePaid?: true;
  /**
   * Of a paper that may pay what was bought before: the days that it names, and whether it shows money that was sent to
   * somebody. `isOld`: its user says that this was owed; `isPart`: it pays only some of it.
   */
  readonly paidFor?: {
    readonly days: readonly string[];
    readonly isSent: boolean;
    readonly isOld?: true;
    readonly isPart?: true;
  };
  /** What a bank or a wallet took for the payment that its paper shows, in shillings: no part of its total. */
  readonly bankFee?: number;
  /** The balance of its file proves that fee. */
  readonly isFeeProven?: true;
  /** Of its total, the paper has only so much as paid; of a line, that may be all or none of it. */
  readonly partPaid?: number;
  /** The day on which its paper says so much of it was paid. */
  readonly datedPart?: { readonly part: number; readonly day: string };
  /** The notes that a till got for it, before the change */
  readonly handed?: readonly number[];
  /** What is left of it by its own paper, which has a column for that. */
  readonly owedOnPaper?: number;
  /** Its supplier has taken it out of what he holds for the company. */
  readonly isFromDeposit?: true;
  /** Its paper takes it off money that was there before: a deposit with its seller, or the cash of whoever has bought it. */
  readonly isTakenOff?: true;
  /** What its paper has as a balance: perhaps what lay there before it, or is left. */
  readonly balances?: readonly number[];
  /** What stands over its table, and may name whose paper it is. */
  readonly letterhead?: string;
  /** The clerk has marked the line as done. */
  readonly fileMarkedPosted?: true;
  /** Of its amounts, where they are no shillings of Tanzania. */
  readonly currency?: Exclude<Currency, 'TZS'>;
  /** Other countries call theirs so, too: its user may say whose it is. */
  readonly isCurrencyShared?: true;
  /** What its paper has in money of elsewhere, where its figures are what that is worth in shillings. */
  readonly exchanged?: Exchanged;
  /** What one of its currency is worth in shillings, by a column of its own. */
  readonly rate?: number;
  /** What it may be, where nobody can tell for certain. */
  readonly amounts?: readonly number[];
  /** What its receipt lists, where that are several things. */
  readonly items?: readonly BoughtItem[];
  /** A receipt beside others: what they say of their seller isn't said of it. */
  readonly isOwnPaper?: true;
  /** The photo shows it with its copy. */
  readonly isTwice?: true;
  /** Of the receipt, invoice or delivery note. */
  readonly documentNumber?: string;
  readonly doubt?: CostDoubt;
  /** From 2: another cost that equals one above it in all that is booked, but isn't the same. */
  readonly twin?: number;
  /** The same file takes it back. */
  readonly isReversed?: true;
  /** The same of a part of it. */
  readonly takenBack?: TakenBack;
  /** What the file states as paid or taken back, beside its first cost: "2026-10-18 Deposit". */
  readonly credits?: readonly Credit[];
  /** Beside its first cost: the words of a photographed paper, for what is asked of them. */
  readonly printed?: string;
  /** Beside its first cost: lines of the file that name a truck, and are none of its costs. */
  readonly unread?: readonly string[];
  /** The file's own total below this line, and what its lines come to. */
  readonly totalBelow?: StatedTotal;
  /** Beside the first cost of a bill: what was owed before, which is none of its costs. */
  readonly oldBalance?: number;
  /** Stands in this sheet, which only sums up or repeats lines of others: it is no cost of its own. */
  readonly repeatedIn?: string;
};

/** "Expense row 3" only tells people which line it is: that is no note for the books. */
export function ownWords(description: string): string {
  return description.replace(/^(?:Expense row|Statement line) \d+$/, '').trim();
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

/** The cost as its own file leaves it, which has taken back a part. */
export function withoutTakenBack({ takenBack, ...row }: ExpenseFileRow): ExpenseFileRow {
  if (!takenBack) return row;
  const { qty: less, total } = takenBack;
  // As many things that cost less have another price.
  const unitPrice = less > 0 ? row.unitPrice : 0;
  return { ...row, ...wholeFigures({ qty: row.qty - less, unitPrice, total: row.total - total }, row.currency) };
}

export function withCredits(rows: readonly ExpenseFileRow[], credits: readonly Credit[]): readonly ExpenseFileRow[] {
  return credits.length > 0
    ? rows.map((row, at) => (at === 0 ? { ...row, credits: [...(row.credits ?? []), ...credits] } : row))
    : rows;
}

/** Of most lines in a file or paper: single tolls and copies may cost so little. */
export const LEAST_SHILLINGS = 2000;
/** No single thing on the road costs less, or more. */
const [LEAST_OF_LINE, MOST_OF_LINE] = [100, 100_000_000];
const MOST_DOLLARS = 10_000;

/** Litres and their price make the same total either way round; what a litre costs tells them apart, whatever heads them. */
function withLitresTold(row: ExpenseFileRow): ExpenseFileRow {
  const { qty, unitPrice, currency, expenseTypeName, description } = row;
  const isFuel = (costKindIn(expenseTypeName) ?? costKindIn(description)) === 'fuel';
  const areSwapped = isFuel && !currency && unitPrice > 1 && isLitrePrice(qty) && !isLitrePrice(unitPrice);
  return areSwapped ? { ...row, qty: unitPrice, unitPrice: qty } : row;
}

/** Nobody writes parts of a shilling, nor most pumps parts of a litre: a total may be off by so much, and by no more. */
function isOffProduct({ qty, unitPrice, total }: Figures): boolean {
  const product = qty * unitPrice;
  const ofParts = qty / 2 + (isLitrePrice(unitPrice) ? unitPrice / 2 : 0);
  return qty > 1 && unitPrice > 1 && Math.abs(product - total) > Math.min(ofParts, product * 0.01) + 1;
}

/**
 * Litres, thousands and other currencies that nothing names are no shillings, unless the text of a paper says so. What would
 * cost a fortune is no amount; in dollars, shillings stand in the whole column, except for what would be too little of them.
 */
export function withOddAsked(rows: readonly ExpenseFileRow[], text = ''): readonly ExpenseFileRow[] {
  const small = rows.filter(({ total }) => total < LEAST_SHILLINGS);
  const areSmall = small.length * 2 > rows.length && !currenciesIn(text).includes('TZS');
  const least = areSmall ? LEAST_SHILLINGS : LEAST_OF_LINE;
  const isInDollars = ({ currency }: ExpenseFileRow) => currency === 'USD';
  const areLarge = rows.some((row) => isInDollars(row) && row.total > MOST_DOLLARS);
  return rows.map(withLitresTold).map((row) => {
    const isSmall = !row.currency && row.total < least;
    const isLarge = row.total > MOST_OF_LINE || (areLarge && isInDollars(row) && row.total >= LEAST_SHILLINGS);
    const isOff = !row.currency && isOffProduct(row);
    const doubt = row.doubt ?? (isSmall ? 'too small' : isLarge ? 'too large' : isOff ? 'product' : undefined);
    return doubt ? { ...row, doubt } : row;
  });
}

/** "Returned to office", where it leaves nothing of the money that somebody was given. */
export const SAYS_RETURNED = /\b(?:return(?:ed|s)?|refund\w*|\w{0,2}(?:me?|li)rudishw?a|kurudisha|chenji|unspent)\b/i;

/** What the supplier has received is no cost, and neither is the cash with which somebody set out: "Nilipewa ofisini". */
export const IS_PAYMENT = new RegExp(
  wrapped`
    ^(?:payments?|deposits?|amount|cash|money) received\b|^(?:payments?|received)\b.*\b(?:thank(?:s| you)|asante)\b|
    ^(?:ni|tu)(?:li|me)p(?:ewa|okea)\b.*\b(?:ofisi\w*|cash|taslimu|pesa|hela|fedha|dola|shilingi|bosi?s?)\b|
    ^(?:cash|money|advance|float)\b.*\b(?:given|from (?:the )?office)\b|^given (?:by|at|from) (?:the )?office\b|
    ^(?:malipo|pesa|fedha) (?:yame|ime|zime|yali|ili|zili)(?:yo|zo)?pokelewa\b
  `,
  'i',
);

/** With what somebody set out, and what he brought back of it: no cost, and none is taken back by it. */
export const IS_FLOAT = new RegExp(
  wrapped`
    ^(?:(?:cash|money|travel) )?(?:advance|cash|money|float|imprest|masurufu)\b.*\b(?:
      received(?! by)|(?:from|kutoka) (?:the )?(?:office|ofisi\w*|petty cash|till|bank)
    )\b|
    ^(?:(?:cash|unspent) )?(?:balance|change|chenji|cash|money|salio|baki|(?:i|zi)li[yz]obaki|unspent)\b.*
    \b(?:returned|refunded|\w{2,4}rudish(?:a|wa))\b|
    ^(?:returned|refunded|\w{0,2}(?:me|li)rudish(?:a|wa))\b.*\b(?:office|ofisi\w*|petty cash|cashier|till)\b
  `,
  'i',
);

/** A quotation or a budget tells what something would cost. */
export const IS_PLANNED =
  /\b(?:quotations?|pro-?forma(?! ?(?:&|and|\/) ?invoice)|estimates?|budget(?!ed)\w*|bajeti|makadirio|forecast|nukuu ya bei)\b/i;

/**
 * In the foot of a paper: "Refund to driver from: petty cash Dar", "Amelipwa: petty cash Dar", "Fedha zote zimetoka petty cash
 * Dar", but not what was paid into one, or is left in it
 */
export const SAYS_PAID_BY = new RegExp(
  wrapped`
    ^\W*(?:
      (?:[a-z]+\W+){1,4}(?:(?:(?:i|zi|ya)(?:me|li)(?:sha)?(?:toka|lipwa|tolewa))|paid (?:by|from|with|out of))\b\D*$|
      (?:paid|refund(?:ed)?|reimburse(?:d|ment)?)(?: to (?:the )?\w+)? (?:by|from|with|via|out of)\b|
      (?:i|zi)(?:me)?(?:lipwa|rudishwe|rudishiwe) (?:na|kutoka)\b|
      (?:paid|payment|malipo|(?:ni|tu|a|wa|i|zi|ya)(?:me|li)(?:sha)?(?:rudishiwa|(?:lip|tok|tole|toa|chuku)\w*))\b
      (?!\W+(?:in)?to\b)[^\d,;]*\b(?:cash|petty|float|till)\b|
      (?:from|out of|ku?toka|zote|yote|all)\b[^\d,;]*\b(?:petty|float|till)\b|
      (?:fedha|pesa|hela|chanzo|source|funds?|funded)
      (?:\W+(?:(?:(?:i|zi)(?:me|li))?toka|kutoka|ya|za|cha|of|funds|fedha|pesa|from|by))*\W+
      (?:petty|float|till|cash (?!received)[a-z]{3,}\W*$)
    )
  `,
  'i',
);

/** "Amelipwa 29/12/2026 cash" */
const DAY = /\b\d{1,2}[./-]\d{1,2}[./-]\d{2,4}\b/g;
const BEHIND_SUM = /^\W*(?:(?:grand|sub|net)\W*)?(?:totals?|jumla|jml)\b.*\d(?:\/[=-])?\s+(\p{L}\D*)$/iu;

/** What a line says of who has paid, also behind its sum: "Jumla kuu 560,000  Imelipwa: Petty cash Tunduma" */
export function saidOfPayer(line: string): string | undefined {
  return [line, BEHIND_SUM.exec(line)?.[1] ?? ''].find((said) => SAYS_PAID_BY.test(said.replace(DAY, ' ')));
}
