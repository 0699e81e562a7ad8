import type { UsualCosts } from '@/assistant/imports/books/beyondUsual';
import type { AskedMileage } from '@/assistant/imports/books/mileageAsked';
import type { BookedOrder } from '@/assistant/imports/cost-kinds/stockOrders';
import type { Due } from '@/assistant/money/booking/dues';
import type { BookedPayment } from '@/assistant/money/booking/paymentsInBooks';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { Exchanged, ExpenseFileRow, StatedTotal } from '@/records/documents/expenseFileRow';

export type RowStatus =
  /** Ready: its trip and type are known, and the books don't have it. */
  | 'not_posted'
  | 'posted_ok'
  /** The books have its like of another day or supplier: only a person can tell. */
  | 'maybe_posted'
  /** Several trips fit. */
  | 'pick_route'
  | 'missing_route'
  | 'missing_type'
  | 'file_math_error';

/** An expense of the books, with what the comparison reads. */
export type BookedExpense = {
  readonly id: string;
  readonly day: string;
  readonly routeId: string;
  readonly truck: string;
  readonly typeName: string;
  readonly supplierName: string;
  readonly routeDetail: string;
  /** Rounded, like those of a file; 0 where the books don't say. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  /** Of a cost that was booked in dollars. */
  readonly dollars?: number;
  /** Of its truck for a month, such as the insurance: it has no trip. */
  readonly isMonthly?: true;
  /** From 1. */
  readonly month?: number;
  /** What is still to be paid. */
  readonly unpaid?: number;
  /** What has paid it. */
  readonly accountId?: string;
};

/** A cost of a trip that the company owes to its supplier, or did. */
export type OwedExpense = BookedExpense & {
  readonly unpaid: number;
  readonly supplierId: string;
  /** What was paid of it before, where papers may have paid that. */
  readonly paidOn?: readonly { readonly day: string; readonly amount: number }[];
};

/** A cost of a truck for a month. */
export type MonthlyCost = {
  readonly name: string;
  readonly month: number;
  readonly truckId: string;
  /** Only since the truck was on no trip that day. */
  readonly isOffTrip?: true;
};

type ExpenseRouteCandidate = {
  readonly routeId: string;
  readonly label: string;
  readonly detail: string;
};

/** Booked for another truck on the same day. */
export type SimilarExpense = Pick<BookedExpense, 'truck' | 'qty' | 'unitPrice' | 'total' | 'supplierName'> & {
  readonly typeLabel: string;
  readonly routeDetail: string;
};

/** The till or account that has paid a line, or what the company has with its supplier. */
export type LinePayer = {
  readonly id: string;
  readonly label: string;
  readonly isCash: boolean;
  /** It holds no shillings. */
  readonly isInDollars?: boolean;
  /** In shillings: the rest of the cost is still owed. */
  readonly part?: number;
  readonly isFunds?: true;
  /** The fund that the company keeps with itself as a supplier: it pays anybody's bill. */
  readonly isOwnFund?: true;
  /** Nobody has paid yet, whatever the paper says. */
  readonly isOwed?: true;
  /** The books have only so much there, and lines above it take that: it stays owed. */
  readonly lacking?: { readonly available: number; readonly currency: 'TZS' | 'USD' };
  /** Somebody has named the funds with another supplier than the line's. */
  readonly isOfOther?: boolean;
};

/** A till or an account at a bank, and no funds with a supplier. */
export const isOfAccount = (payer: LinePayer | undefined): payer is LinePayer =>
  payer !== undefined && !payer.isFunds && !payer.isOwnFund;

/** With the words by which texts may name it, and the shillings that an account holds. */
export type Payer = LinePayer & { readonly words: readonly string[]; readonly balance?: number };

/** Under whose name goods are ordered. */
export interface OrderingCompany {
  readonly id: string;
  readonly label: string;
}

/** One line on its way into the books. */
export type ExpenseImportRow = {
  /** Its number in the file, where all lines have one. */
  readonly line?: number;
  readonly file: ExpenseFileRow;
  readonly status: RowStatus;
  readonly truckLabel?: string;
  /** Of the company's truck that the file names. */
  readonly truckId?: string;
  /** No truck has the plate of the file; this one's is nearly the same. */
  readonly likelyTruck?: string;
  /** No truck of the company has this plate. */
  readonly unknownPlate?: string;
  /** The file has only a part of its plate, and these are all that fit. */
  readonly possibleTrucks?: readonly string[];
  readonly expenseTypeId?: string;
  readonly expenseTypeLabel: string;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  /** What the file has in dollars, where its figures are what those are worth in shillings. */
  readonly dollars?: { readonly total: number; readonly rate: number };
  /** It has no trip. */
  readonly monthly?: MonthlyCost;
  /** Its user says that its truck was on no trip. */
  readonly isOffTrip?: true;
  /** Its user says that it is the office's, and no truck's. */
  readonly isOfOffice?: boolean;
  /** It names an account of the company, and nothing that was bought: money that came from there. */
  readonly isOwnMoney?: true;
  /** What was spent for the owner of a truck. */
  readonly ofOwner?: { readonly id: string; readonly label: string };
  /** It pays this. */
  readonly bill?: Due;
  /** The list that still has it as unpaid. */
  readonly staysOpen?: string;
  /** A bill that is still open, and may be what it was for. */
  readonly mayPay?: Due;
  /** Without one, it is owed. */
  readonly paidBy?: LinePayer;
  /** When its user says that it was paid, if not on its own day. Doubted where its receipt says otherwise. */
  readonly paidDay?: { readonly day: string; readonly isDoubted: boolean };
  /** Where its user has said another amount: that of its paper. */
  readonly onPaper?: number;
  /** A credit note has taken this off its amount. */
  readonly takenBack?: ExpenseFileRow['takenBack'];
  /** Goods for the store, ordered under the name of this company: empty where nobody has said which. */
  readonly ofStore?: OrderingCompany;
  /** It is an order of the store, which the books have. */
  readonly order?: BookedOrder;
  /** An open order of the same shop, day and amount, though this was bought for a truck. */
  readonly mayBeOrder?: BookedOrder;
  readonly routeId?: string;
  readonly routeLabel?: string;
  /** The trip with its days, or why there is none. */
  readonly routeDetail?: string;
  readonly routeCandidates?: readonly ExpenseRouteCandidate[];
  readonly routeConfirmed?: boolean;
  readonly onTruck?: boolean;
  readonly matchedExpenseId?: string;
  /** What the books have of it, if it is that. */
  readonly maybeBooked?: string;
  /** What it was in the books, before its user has changed it or another line of its bill. */
  readonly wasExpenseId?: string;
  /** Its user has said that it isn't. */
  readonly isNew?: true;
  readonly systemQty?: number;
  readonly systemUnitPrice?: number;
  readonly systemTotal?: number;
  readonly systemUnpaid?: number;
  /** The books have such a cost as owed. */
  readonly owed?: OwedExpense;
  /** The line pays it, and is no cost of its own. */
  readonly paysOwed?: true;
  /** Its user has said that it does. */
  readonly isPayment?: true;
  readonly similarOnDate?: readonly SimilarExpense[];
  /** This import has sent it, and the server has said yes: it changes no more. */
  readonly isBooked?: true;
  /** What was said of it, and nobody has understood: until that is cleared up, it isn't booked. */
  readonly unheard?: string;
  /** So much it has cost, its user says, however far that is beyond what is usual. */
  readonly sureOf?: number;
  /** Its user has passed it over. */
  readonly isSkipped?: true;
  /** Only until the others are booked */
  readonly isLater?: true;
  /** The position of an equal line above it. Both would count as one, so this one isn't sent. */
  readonly sameAs?: number;
};

/** A file on its way into the books. Plain data: it lies on the device between two messages. */
export type ExpenseImportSession = {
  /** The last change of a figure, as a command: "mstari 2 lita 500". */
  readonly lastOrder?: string;
  /** Names it to the memory of submissions. */
  readonly postingId: string;
  readonly fileName: string;
  /** Of a cost that its user has told without a paper: the file that lay open then. */
  readonly behind?: ExpenseImportSession | null;
  /** What stands over its tables: people call it by that. */
  readonly heads?: string;
  readonly rows: readonly ExpenseImportRow[];
  /** Sheets that only sum up or repeat these lines. */
  readonly repeatedSheets?: readonly string[];
  /** Costs that the file itself takes back. */
  readonly reversed?: readonly string[];
  /** What credit notes of the file have taken off single costs. */
  readonly lowered?: readonly string[];
  /** What the file has as paid or given back. */
  readonly credits?: readonly string[];
  /** Of a supplier's statement: what went to another supplier, came from one, or lies with them. */
  readonly moved?: readonly string[];
  /** Those that a supplier has received, and the books don't have. */
  readonly missingCredits?: readonly string[];
  /** What the books have of a supplier, and their statement leaves out. */
  readonly notOnPaper?: readonly string[];
  /** What the books owe a supplier who lists orders. */
  readonly owedOnOrders?: number;
  /** The totals that the file states, and what its lines come to. */
  readonly totals?: readonly StatedTotal[];
  /** Of the books, only what has to do with the file's trucks and days. */
  readonly systemExpenses: readonly BookedExpense[];
  /** Of all costs in the books. */
  readonly usual?: UsualCosts;
  /** What is owed for the file's trucks, also of other days. */
  readonly owed?: readonly OwedExpense[];
  readonly routesCatalog: readonly JsonRecord[];
  /** What has left the company's accounts around the days of the lines, but for costs of trucks. */
  readonly payments?: readonly BookedPayment[];
  /** What was due around them. */
  readonly bills?: readonly Due[];
  /** What drivers have asked for, where the file lists mileages. */
  readonly mileage?: readonly AskedMileage[];
  /** Under whose names goods are ordered, and whom the paper is made out to. */
  readonly companies?: readonly OrderingCompany[];
  readonly madeOutTo?: OrderingCompany;
  /** What may have paid the lines. */
  readonly payers?: readonly Payer[];
  /** The names of the company's kinds of cost. */
  readonly types?: readonly string[];
  readonly days: readonly string[];
  readonly booksReadAt: number;
  /** With expenses missing, a line may be in the books unseen. */
  readonly booksAreWhole: boolean;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  /** What the company had with that supplier when the file came, in shillings. */
  readonly funds?: number;
  /** All lines are this supplier's, whatever they say. */
  readonly isStatement?: true;
  readonly index: number;
  readonly posted: number;
  readonly skipped: number;
  readonly oneByOneMode: boolean;
  readonly awaitingBulkConfirm: boolean;
  readonly awaitingRouteConfirm: boolean;
  readonly awaitingConfirm: boolean;
  /** All that is left are costs of trucks that were on no trip: a yes books them so. */
  readonly asksIfOffTrip?: boolean;
  /** The review has asked who has paid some lines: what answers that is said of these. */
  readonly asksPayer?: boolean;
  /** A correction that waits for the number of its line. */
  readonly heldEdit?: string;
  /** The same as it was said, where it names several lines, from 1. */
  readonly heldWords?: string;
  readonly heldLines?: readonly number[];
  /** Lines in dollars wait for their rate, and this one was proposed; 0 for none. */
  readonly askedRate?: number;
};

export const NOTHING_AWAITED = {
  awaitingBulkConfirm: false,
  awaitingRouteConfirm: false,
  awaitingConfirm: false,
  asksIfOffTrip: false,
} as const;

/** A reply, and the import as it goes on: null when it has ended. */
export interface ImportReply {
  readonly message: string;
  readonly session: ExpenseImportSession | null;
  /** Lines that this turn has booked. */
  readonly booked?: number;
  /** Orders that its user may give next. */
  readonly offered?: readonly string[];
  /** What nobody has understood, and may be about any line. */
  readonly unheard?: string;
}

/** Stores the import before it is posted: a phone may stop before the turn ends. */
export type KeepImport = (open: ExpenseImportSession) => Promise<void>;

export function isRowAlreadyPosted(row: ExpenseImportRow): boolean {
  return row.status === 'posted_ok' || row.file.fileMarkedPosted === true || Boolean(row.matchedExpenseId);
}

/** In the books, and not as a debt of which somebody may say who has paid it. */
export function isSettled(row: ExpenseImportRow): boolean {
  return isRowAlreadyPosted(row) && !row.owed;
}

/** What its file has in other money than the shillings that it is worth, and the rate between them. */
export function exchangedOf({ file, dollars }: ExpenseImportRow): Exchanged | undefined {
  return dollars ? { currency: 'USD', ...dollars } : file.exchanged;
}

/** Of the amounts that its file has; none for shillings. */
export function writtenCurrency(row: ExpenseImportRow) {
  return exchangedOf(row)?.currency ?? row.file.currency;
}

/** Of what a line may come to: dollars stay as its paper has them, and other money is exchanged. */
export const currencyOfAmounts = ({ file, dollars }: ExpenseImportRow) => (dollars ? 'USD' : file.currency);

/** As the file has them: in dollars, what its user may say of them is, too. */
export function writtenFigures(row: ExpenseImportRow) {
  const { qty, unitPrice, total } = row.file;
  const written = exchangedOf(row)?.total;
  return written === undefined ? { qty, unitPrice, total } : { qty, unitPrice: written / qty, total: written };
}

type Rows = readonly ExpenseImportRow[];

/** The number by which people know a line: that of its file, else its place in the list, from 1. */
export function lineAt(rows: Rows, position: number): number {
  return rows[position]?.line ?? position + 1;
}

/** -1 for a line that the list doesn't have. */
export function positionOf(rows: Rows, line: number): number {
  const place = rows[0]?.line === undefined ? line - 1 : rows.findIndex((row) => row.line === line);
  return rows[place] ? place : -1;
}

export function rowOf(rows: Rows, line: number): ExpenseImportRow | undefined {
  return rows[positionOf(rows, line)];
}

export function changeRow(
  open: ExpenseImportSession,
  position: number,
  change: (row: ExpenseImportRow) => ExpenseImportRow,
): ExpenseImportSession {
  return { ...open, rows: open.rows.map((row, at) => (at === position ? change(row) : row)) };
}
