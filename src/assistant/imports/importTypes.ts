import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow, StatedTotal } from '@/records/documents/expenseFileRow';

import type { BookedOrder } from './stockOrders';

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
};

/** A cost of a truck for a month. */
export type MonthlyCost = { readonly name: string; readonly month: number; readonly truckId: string };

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

/** The till or account that has paid a line. */
export type LinePayer = { readonly id: string; readonly label: string; readonly isCash: boolean };

/** With the words by which texts may name it. */
export type Payer = LinePayer & { readonly words: readonly string[] };

/** What the books have as taken out of an account. */
export type TillWithdrawal = { readonly accountId: string; readonly day: string; readonly amount: number };

/** One line on its way into the books. */
export type ExpenseImportRow = {
  readonly file: ExpenseFileRow;
  readonly status: RowStatus;
  readonly truckLabel?: string;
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
  /** Without one, it is owed. */
  readonly paidBy?: LinePayer;
  /** It is an order of the store, which the books have. */
  readonly order?: BookedOrder;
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
  /** What it was in the books, before its user has changed it. */
  readonly wasExpenseId?: string;
  /** Its user has said that it isn't. */
  readonly isNew?: true;
  readonly systemQty?: number;
  readonly systemUnitPrice?: number;
  readonly systemTotal?: number;
  readonly similarOnDate?: readonly SimilarExpense[];
  /** This import has sent it, and the server has said yes: it changes no more. */
  readonly isBooked?: true;
  /** Its user has passed it over. */
  readonly isSkipped?: true;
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
  readonly rows: readonly ExpenseImportRow[];
  /** Sheets that only sum up or repeat these lines. */
  readonly repeatedSheets?: readonly string[];
  /** Costs that the file itself takes back. */
  readonly reversed?: readonly string[];
  /** What the file has as paid or given back. */
  readonly credits?: readonly string[];
  /** Those that a supplier has received, and the books don't have. */
  readonly missingCredits?: readonly string[];
  /** The totals that the file states, and what its lines come to. */
  readonly totals?: readonly StatedTotal[];
  /** Of the books, only what has to do with the file's trucks and days. */
  readonly systemExpenses: readonly BookedExpense[];
  readonly routesCatalog: readonly JsonRecord[];
  /** On the days of charges that have no truck. */
  readonly withdrawals?: readonly TillWithdrawal[];
  /** What may have paid the lines. */
  readonly payers?: readonly Payer[];
  readonly days: readonly string[];
  readonly booksReadAt: number;
  /** With expenses missing, a line may be in the books unseen. */
  readonly booksAreWhole: boolean;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  /** All lines are this supplier's, whatever they say. */
  readonly isStatement?: true;
  readonly index: number;
  readonly posted: number;
  readonly skipped: number;
  readonly oneByOneMode: boolean;
  readonly awaitingBulkConfirm: boolean;
  readonly awaitingRouteConfirm: boolean;
  readonly awaitingConfirm: boolean;
  /** A correction that waits for the number of its line. */
  readonly heldEdit?: string;
  /** The same as it was said, where it names several lines, from 1. */
  readonly heldWords?: string;
  readonly heldLines?: readonly number[];
  /** Lines in dollars wait for their rate, and this one was proposed; 0 for none. */
  readonly askedRate?: number;
  /** The last reply was a correction that wasn't understood: a yes first brings the review back. */
  readonly isUnclear?: true;
};

/** A reply, and the import as it goes on: null when it has ended. */
export interface ImportReply {
  readonly message: string;
  readonly session: ExpenseImportSession | null;
  /** Lines that this turn has booked. */
  readonly booked?: number;
}

/** Stores the import before it is posted: a phone may stop before the turn ends. */
export type KeepImport = (open: ExpenseImportSession) => Promise<void>;

export function isRowAlreadyPosted(row: ExpenseImportRow): boolean {
  return row.status === 'posted_ok' || row.file.fileMarkedPosted === true || Boolean(row.matchedExpenseId);
}

/** As the file has them: in dollars, what its user may say of them is, too. */
export function writtenFigures({ file, dollars }: ExpenseImportRow) {
  const { qty, unitPrice, total } = file;
  return dollars ? { qty, unitPrice: dollars.total / qty, total: dollars.total } : { qty, unitPrice, total };
}

export function changeRow(
  open: ExpenseImportSession,
  position: number,
  change: (row: ExpenseImportRow) => ExpenseImportRow,
): ExpenseImportSession {
  return { ...open, rows: open.rows.map((row, at) => (at === position ? change(row) : row)) };
}
