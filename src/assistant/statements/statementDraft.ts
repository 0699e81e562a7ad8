import type {
  CustomerStatementLine,
  PaidOnAccount,
  StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';
import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';

import type { AssistantSession } from '../turn/session';
import type { CheckedInvoice } from './checkedInvoice';
import type { NotListed } from './notListed';
import { missingPayments } from './paidByCustomer';

export type CustomerStatementCheckRow = {
  /** The number on the statement. */
  readonly query: string;
  /** "not_checked": the search for it failed, so it is neither in the books nor missing. */
  readonly status: 'posted' | 'multiple' | 'not_posted' | 'not_checked';
  readonly matches: readonly CheckedInvoice[];
  readonly statementAmount?: number;
  readonly statementAmountUsd?: number;
  readonly statementDate?: string;
  readonly statementTruck?: string;
  /** These amounts are those of several numbers together. */
  readonly sharesAmount?: true;
  readonly otherCurrency?: string;
  /** Nobody knows whether its amount is in shillings. */
  readonly lacksCurrency?: true;
  /** All lines of the number, where it has several. */
  readonly parts?: readonly StatementPart[];
  /** The number is only in the books of another customer, whom `actualCustomer` names. */
  readonly customerMismatch?: true;
  readonly actualCustomer?: string;
};

export type CustomerStatementCheckResult = {
  readonly rows: readonly CustomerStatementCheckRow[];
  /** With those that are there several times. */
  readonly posted: number;
  readonly multiple: number;
  readonly notPosted: number;
  readonly notChecked: number;
  readonly customerMismatch: number;
};

/** An invoice that was sent and has no answer. */
export type UnansweredInvoice = {
  readonly number: string;
  readonly routeId: string;
  readonly invoice: ManualInvoiceDraft;
};

/** A customer's statement that lies open in the chat. */
export type CustomerStatementDraft = {
  readonly customerId: string;
  readonly customerLabel: string;
  /** The words of its name that no other customer has. */
  readonly customerWords: string;
  /** As it was typed. */
  readonly customerQuery: string;
  readonly fileName?: string;
  readonly lines: readonly CustomerStatementLine[];
  readonly result: CustomerStatementCheckResult;
  /** Paid on no invoice in particular: the lines have their shares of it. */
  readonly onAccount?: PaidOnAccount;
  readonly notListed?: readonly NotListed[];
  /** Which of the missing numbers comes next, when they are gone through one by one. */
  readonly missingVuzazo: number;
  /** The customer agrees with the statement: missing invoices may be created. */
  readonly agreedToPost: boolean;
  readonly unanswered: readonly UnansweredInvoice[];
  /** The last reply has asked what a dollar is worth, and proposed this; 0 for nothing. */
  readonly askedRate?: number;
  /** What the last reply has summed up. */
  readonly asks?: 'invoices' | 'payments';
  readonly awaitingConfirmation?: boolean;
  /** Beside the invoices, the summary has these payments: the same yes books them. */
  readonly paysToo?: readonly string[];
  /** Names its payments to the memory of submissions, while one of them has no answer. */
  readonly postingId?: string;
};

/** Its fields are those that this app stored. */
function isStatement(stored: unknown): stored is CustomerStatementDraft {
  const fields = ['customerId', 'customerLabel', 'lines', 'result', 'missingVuzazo', 'agreedToPost', 'unanswered'];
  return typeof stored === 'object' && stored !== null && fields.every((field) => field in stored);
}

export function openStatement({
  customerInvoiceStatementDraft: stored,
}: AssistantSession): CustomerStatementDraft | null {
  return isStatement(stored) ? stored : null;
}

export function summed(rows: readonly CustomerStatementCheckRow[]): CustomerStatementCheckResult {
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

/** Those that exist only under another customer are missing, too. */
export function customerStatementMissingQueries({ rows }: CustomerStatementCheckResult): readonly string[] {
  return rows.flatMap(({ query, status }) => (status === 'not_posted' ? query : []));
}

export function numbersThatAre(
  { result }: CustomerStatementDraft,
  ...wanted: readonly CustomerStatementCheckRow['status'][]
): readonly string[] {
  return result.rows.flatMap(({ query, status }) => (wanted.includes(status) ? query : []));
}

/** Every invoice was found, and what was paid on it: nothing is left to do with the statement. */
export function isSettled({ lines, result, unanswered }: CustomerStatementDraft): boolean {
  const areInBooks = result.notPosted === 0 && result.notChecked === 0 && unanswered.length === 0;
  return areInBooks && missingPayments({ lines, result }).length === 0;
}
