import type {
  CustomerStatementLine,
  PaymentOnAccount,
  StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';
import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';

import type { AssistantSession } from '../turn/session';
import type { CheckedInvoice } from './checkedInvoice';
import { missingPayments } from './missingPayments';
import type { UnlistedInvoice } from './unlistedInvoices';

export type CustomerStatementCheckRow = {
  /** The number as it is on the statement. */
  readonly query: string;
  /** `not_checked`: the search failed, so nobody knows whether the books have this number. */
  readonly status: 'posted' | 'multiple' | 'not_posted' | 'not_checked';
  readonly matches: readonly CheckedInvoice[];
  readonly statementAmount?: number;
  readonly statementAmountUsd?: number;
  readonly statementDate?: string;
  readonly statementTruck?: string;
  /** The amounts cover several invoice numbers together. */
  readonly sharesAmount?: true;
  readonly otherCurrency?: string;
  /** The file doesn't say whether the amount is in shillings. */
  readonly lacksCurrency?: true;
  /** All lines with this number, if there are several. */
  readonly parts?: readonly StatementPart[];
  /** The books have this number only for another customer, `actualCustomer`. */
  readonly customerMismatch?: true;
  readonly actualCustomer?: string;
};

export type CustomerStatementCheckResult = {
  readonly rows: readonly CustomerStatementCheckRow[];
  /** Includes numbers with several matches. */
  readonly posted: number;
  readonly multiple: number;
  readonly notPosted: number;
  readonly notChecked: number;
  readonly customerMismatch: number;
};

export type UnansweredInvoice = {
  readonly number: string;
  readonly routeId: string;
  readonly invoice: ManualInvoiceDraft;
};

export type CustomerStatementDraft = {
  readonly customerId: string;
  readonly customerLabel: string;
  /** Words that no other customer's name has. */
  readonly customerWords: string;
  /** The name as the user typed it. */
  readonly customerQuery: string;
  readonly fileName?: string;
  readonly lines: readonly CustomerStatementLine[];
  readonly result: CustomerStatementCheckResult;
  /** A payment without an invoice number. The lines have their shares of it. */
  readonly onAccount?: PaymentOnAccount;
  readonly notListed?: readonly UnlistedInvoice[];
  /** Position of the next missing number, if the user goes through them one by one. */
  readonly missingVuzazo: number;
  /** Missing invoices may only be created if the customer agrees. */
  readonly agreedToPost: boolean;
  readonly unanswered: readonly UnansweredInvoice[];
  /** The exchange rate that the last reply has proposed, or 0 if it only asked for one. */
  readonly askedRate?: number;
  /** What the last reply has listed for a yes. */
  readonly asks?: 'invoices' | 'payments';
  readonly awaitingConfirmation?: boolean;
  /** Numbers of invoices whose payments the same yes books. */
  readonly paysToo?: readonly string[];
  /** Id under which the payments were sent, while one of them has no answer. */
  readonly postingId?: string;
};

/** Checks only that some fields exist, because this app has stored the draft. */
function isStatement(stored: unknown): stored is CustomerStatementDraft {
  const fields = ['customerId', 'customerLabel', 'lines', 'result', 'missingVuzazo', 'agreedToPost', 'unanswered'];
  return typeof stored === 'object' && stored !== null && fields.every((field) => field in stored);
}

export function readCustomerStatementDraft({
  customerInvoiceStatementDraft: stored,
}: AssistantSession): CustomerStatementDraft | null {
  return isStatement(stored) ? stored : null;
}

export function countStatementRows(rows: readonly CustomerStatementCheckRow[]): CustomerStatementCheckResult {
  const count = (status: CustomerStatementCheckRow['status']) => rows.filter((row) => row.status === status).length;
  const multiple = count('multiple');
  return {
    rows,
    posted: count('posted') + multiple,
    multiple,
    notPosted: count('not_posted'),
    notChecked: count('not_checked'),
    customerMismatch: rows.filter(({ customerMismatch }) => customerMismatch).length,
  };
}

/** Includes numbers that the books have only for another customer. */
export function customerStatementMissingQueries({ rows }: CustomerStatementCheckResult): readonly string[] {
  return rows.flatMap(({ query, status }) => (status === 'not_posted' ? query : []));
}

export function findInvoiceNumbersByStatus(
  { result }: CustomerStatementDraft,
  ...wanted: readonly CustomerStatementCheckRow['status'][]
): readonly string[] {
  return result.rows.flatMap(({ query, status }) => (wanted.includes(status) ? query : []));
}

/** True if the books have every invoice of the statement and all payments for them. */
export function isStatementSettled({ lines, result, unanswered }: CustomerStatementDraft): boolean {
  const areInBooks = result.notPosted === 0 && result.notChecked === 0 && unanswered.length === 0;
  return areInBooks && missingPayments({ lines, result }).length === 0;
}
