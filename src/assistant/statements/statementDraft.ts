import type { Period } from '@/assistant/language/periods/calendarPeriods';
import type { CheckedInvoice } from '@/assistant/statements/invoice-search/checkedInvoice';
import type { NotListed } from '@/assistant/statements/invoice-search/notListed';
import { missingPayments } from '@/assistant/statements/payments/paidByCustomer';
import type {
  CustomerStatementLine,
  PaidOnAccount,
  StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';
import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';
import { truckPlatesMatch } from '@/records/trucks/plates';
import type { AssistantSession } from '../turn/session';
import type { LeftParts } from '../uploads/leftParts';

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
  /** It has only what its customer still owes. */
  readonly listsOpen?: boolean;
  /** It tells what its customer has sent, and nothing of the others. */
  readonly isOfPayments?: boolean;
  /** Of which time it tells; else of all that is owed. */
  readonly period?: Period;
  /** Of which invoices it tells, where its head or its user says so; else of all. */
  readonly currency?: 'USD' | 'TZS';
  /** Our invoices that it names, and of which no line was read. */
  readonly unread?: readonly string[];
  /** Its rows with a truck of which nothing was read. */
  readonly unreadRows?: readonly string[];
  /** What its user wants no invoice for, yet. */
  readonly leftOut?: readonly string[];
  /** Lines whose payments wait until those are booked that were wanted first. */
  readonly paidLater?: readonly CustomerStatementLine[];
  /** Other sheets of its file, which nobody has read. */
  readonly unreadSheets?: readonly string[];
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

/** The same number may stand over a trip of each customer: the list means the other's invoice unless it names another truck. */
const isOfOther = ({ customerMismatch, statementTruck = '', matches }: CustomerStatementCheckRow) =>
  customerMismatch === true &&
  (statementTruck === '' || matches.some(({ truck = '' }) => truckPlatesMatch(truck, statementTruck)));

/** Those of another customer are asked about: nobody creates them once more. */
export function numbersThatAre(
  { result }: Pick<CustomerStatementDraft, 'result'>,
  ...wanted: readonly CustomerStatementCheckRow['status'][]
): readonly string[] {
  return result.rows.flatMap((row) => (wanted.includes(row.status) && !isOfOther(row) ? row.query : []));
}

/** "HC-0364 ni ya Safina Cold Foods kwenye vitabu" */
export function ofOthersText({
  customerLabel,
  result,
}: Pick<CustomerStatementDraft, 'customerLabel' | 'result'>): string {
  const others = result.rows.flatMap((row) => (isOfOther(row) ? `${row.query} ni ya ${row.actualCustomer}` : []));
  return others.length > 0 ? `⚠️ Kwenye vitabu ${others.join(', ')}: waulize ${customerLabel}.` : '';
}

export function unreadOf({ customerLabel: name, unreadSheets: parts = [] }: CustomerStatementDraft): LeftParts {
  return { are: 'Karatasi', name, parts };
}

function areAllDone({ lines, result, unanswered }: CustomerStatementDraft): boolean {
  const areInBooks = numbersThatAre({ result }, 'not_posted', 'not_checked').length === 0 && unanswered.length === 0;
  return areInBooks && missingPayments({ lines, result }).length === 0;
}

const lacksNumbers = ({ lines }: CustomerStatementDraft) => lines.some(({ unnumbered = [] }) => unnumbered.length > 0);

/** What was paid comes after all invoices, also those that have no number yet. */
export function lacksOnlyPayments(draft: CustomerStatementDraft): boolean {
  return numbersThatAre(draft, 'not_posted').length === 0 && !lacksNumbers(draft) && missingPayments(draft).length > 0;
}

/** Every invoice was found, and what was paid on it: nothing is left to do with the statement. */
export function isSettled(draft: CustomerStatementDraft): boolean {
  return areAllDone(draft) && !lacksNumbers(draft);
}

/** All that is left are trips for which their customer has no invoice yet. */
export function lacksOnlyNumbers(draft: CustomerStatementDraft): boolean {
  return areAllDone(draft) && lacksNumbers(draft);
}
