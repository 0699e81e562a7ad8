import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow, StatedTotal } from '@/records/documents/expenseFileRow';

import type { BookedOrder } from './stockOrders';

export type ImportRowStatus =
  /** Not in the books yet. Trip and type are known, so the line can be posted. */
  | 'not_posted'
  | 'posted_ok'
  /** The books have a similar expense. The user decides whether it is the same. */
  | 'maybe_posted'
  | 'pick_route'
  | 'missing_route'
  | 'missing_type'
  | 'file_math_error';

/** An expense in the books, with the fields that we compare. */
export type BookedExpense = {
  readonly id: string;
  readonly day: string;
  readonly routeId: string;
  readonly truck: string;
  readonly typeName: string;
  readonly supplierName: string;
  readonly routeDetail: string;
  /** Rounded to whole numbers. 0 if the books don't say. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  /** Set if the expense was booked in dollars. */
  readonly dollars?: number;
  /** A truck's monthly cost, such as insurance. It has no trip. */
  readonly isMonthly?: true;
  /** 1 for January. */
  readonly month?: number;
};

/** A truck's cost for one month, such as insurance. */
export type MonthlyCost = { readonly name: string; readonly month: number; readonly truckId: string };

type ExpenseRouteCandidate = {
  readonly routeId: string;
  readonly label: string;
  readonly detail: string;
};

export type SimilarExpense = Pick<BookedExpense, 'truck' | 'qty' | 'unitPrice' | 'total' | 'supplierName'> & {
  readonly typeLabel: string;
  readonly routeDetail: string;
};

export type LinePayer = { readonly id: string; readonly label: string; readonly isCash: boolean };

/** `words` are the words by which a message may name the account. */
export type PayerAccount = LinePayer & { readonly words: readonly string[] };

export type BookedWithdrawal = { readonly accountId: string; readonly day: string; readonly amount: number };

/** One line of the file, with what we have found out about it. */
export type ExpenseImportRow = {
  readonly file: ExpenseFileRow;
  readonly status: ImportRowStatus;
  readonly truckLabel?: string;
  /** The truck with the most similar plate, if none has the plate in the file. */
  readonly likelyTruck?: string;
  /** The file's plate, if no truck of the company has it. */
  readonly unknownPlate?: string;
  /** Trucks to choose from, if the file's plate is incomplete. */
  readonly possibleTrucks?: readonly string[];
  readonly expenseTypeId?: string;
  readonly expenseTypeLabel: string;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  /** The original amount in dollars. `file` has it in shillings. */
  readonly dollars?: { readonly total: number; readonly rate: number };
  readonly monthly?: MonthlyCost;
  /** Without an account, the line is booked as debt. */
  readonly paidBy?: LinePayer;
  /** An order for the company's store, which is already in the books. */
  readonly order?: BookedOrder;
  readonly routeId?: string;
  readonly routeLabel?: string;
  /** Describes the trip, or says why there is none. */
  readonly routeDetail?: string;
  readonly routeCandidates?: readonly ExpenseRouteCandidate[];
  readonly routeConfirmed?: boolean;
  readonly onTruck?: boolean;
  readonly matchedExpenseId?: string;
  /** Describes the expense in the books that may be this line. */
  readonly maybeBooked?: string;
  /** The line's expense in the books, before the user changed the line. */
  readonly wasExpenseId?: string;
  /** The user has said that the similar expense is another one. */
  readonly isNew?: true;
  readonly systemQty?: number;
  readonly systemUnitPrice?: number;
  readonly systemTotal?: number;
  readonly similarOnDate?: readonly SimilarExpense[];
  /** This import has booked the line, so it can't be changed any more. */
  readonly isBooked?: true;
  readonly isSkipped?: true;
  /** Position of an identical line above, from 0. This duplicate isn't sent. */
  readonly sameAs?: number;
};

/** The import of one file. It is stored on the device, so it has to be plain data. */
export type ExpenseImportSession = {
  /** The last corrected figure, as a command: "mstari 2 lita 500" (line 2, 500 litres). */
  readonly lastOrder?: string;
  /** The device remembers under this id what was sent. */
  readonly postingId: string;
  readonly fileName: string;
  readonly rows: readonly ExpenseImportRow[];
  /** Sheets that only repeat or sum up these lines. */
  readonly repeatedSheets?: readonly string[];
  /** Costs that the file itself has cancelled. */
  readonly reversed?: readonly string[];
  /** Payments and refunds in the file. */
  readonly credits?: readonly string[];
  /** Payments that the supplier has received, but the books lack. */
  readonly missingCredits?: readonly string[];
  /** The file's totals, each with the sum of the lines we have read. */
  readonly totals?: readonly StatedTotal[];
  /** Expenses in the books for the file's trucks and days. */
  readonly systemExpenses: readonly BookedExpense[];
  readonly routesCatalog: readonly JsonRecord[];
  /** Withdrawals on days with bank charges. */
  readonly withdrawals?: readonly BookedWithdrawal[];
  readonly payers?: readonly PayerAccount[];
  readonly days: readonly string[];
  readonly booksReadAt: number;
  /** If some expenses couldn't be loaded, nothing is posted, because a line could be a duplicate. */
  readonly booksAreWhole: boolean;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  /** All lines of a statement belong to its supplier. */
  readonly isStatement?: true;
  readonly index: number;
  readonly posted: number;
  /** Positions of the lines that were being sent when the import was saved. `posted` doesn't count them yet. */
  readonly sending?: readonly number[];
  readonly skipped: number;
  readonly oneByOneMode: boolean;
  readonly awaitingBulkConfirm: boolean;
  readonly awaitingRouteConfirm: boolean;
  readonly awaitingConfirm: boolean;
  /** A correction that waits for the number of its line. */
  readonly heldEdit?: string;
  /** The user's message, while we ask which of `heldLines` it is about. Lines count from 1. */
  readonly heldWords?: string;
  readonly heldLines?: readonly number[];
  /** The exchange rate that we have proposed. 0 if we have asked without a proposal. */
  readonly askedRate?: number;
  /** We didn't understand the last correction, so a yes only shows the review again. */
  readonly isUnclear?: true;
};

/** `session` is null when the import has ended. */
export interface ImportReply {
  readonly message: string;
  readonly session: ExpenseImportSession | null;
  readonly booked?: number;
}

/** Saves the import before posting, because the app may be closed before the reply. */
export type SaveImport = (open: ExpenseImportSession) => Promise<void>;

export function isRowAlreadyPosted(row: ExpenseImportRow): boolean {
  return row.status === 'posted_ok' || row.file.fileMarkedPosted === true || Boolean(row.matchedExpenseId);
}

/** The figures as they are in the file, for instance in dollars. Corrections refer to them. */
export function readOriginalFigures({ file, dollars }: ExpenseImportRow) {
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
