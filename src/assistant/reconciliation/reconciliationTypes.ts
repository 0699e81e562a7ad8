import type { JsonRecord } from '@/core/json/jsonRecord';
import type { BankStatementMetadata } from '@/records/documents/bankStatementHeader';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

export type BankReconLine = {
  /** Stays the same when the file is read again. */
  readonly id: string;
  readonly date: string;
  readonly narration: string;
  /** Money out and money in. At most one of the two is above 0. */
  readonly debit: number;
  readonly credit: number;
  /** Balance after this line. Only the newest line of a sheet has one. */
  readonly balance?: number;
  /** Only the user can say whether the money came in or went out. */
  readonly unclear?: {
    readonly size: number;
    readonly words: string;
    /**
     * Money in (1) or out (-1), if the account isn't overdrawn. Once the user tells it for one line, all others follow.
     */
    readonly asRead?: { readonly side: 1 | -1; readonly balance?: number };
  };
};

/** An entry in the company's books. */
export type BankReconSystemLine = {
  readonly id: string;
  readonly reference: string;
  readonly date: string;
  readonly narration: string;
  /** Below 0 if money left the account. */
  readonly amount: number;
  readonly category: string;
};

export interface Ledger {
  /** Includes a few days before and after the statement. */
  readonly entries: readonly BankReconSystemLine[];
  /** Balance at the end of the statement, or null if the books don't state one. */
  readonly closingBalance: number | null;
}

export type FindingStatus =
  | 'matched'
  | 'matched_vat_gross'
  | 'bank_charge'
  | 'usd_advance'
  | 'unmatched_bank'
  | 'unmatched_system'
  /** Nobody knows yet whether the money came in or went out. */
  | 'unclear';

export type FixKind =
  | 'invoice_payment'
  | 'supplier_payment'
  | 'bank_charge'
  | 'no_charge'
  | 'vat_ok'
  | 'usd_split'
  | 'ignored'
  | 'came_in'
  | 'went_out'
  | 'about'
  /** The line pays the invoices or the supplier that the user has named. */
  | 'pays'
  /** The user has only corrected the date. */
  | 'dated';

/**
 * What the user has said about a line, such as "mstari 3 ni malipo ya invoice INV-3017" (line 3 is a payment for
 * INV-3017).
 */
export type BankReconLineFix = {
  readonly lineIndex: number;
  readonly kind: FixKind;
  /** An invoice number, a supplier or other words for the payment. For `ignored`, the reason. */
  readonly ref?: string;
  readonly said?: string;
  /** The user's amount, if the file has several figures for the line. */
  readonly amount?: number;
  /** When the money moved, if the bank's date is wrong. */
  readonly day?: string;
  /** The supplier that was found for `ref`. */
  readonly supplier?: PaidSupplier;
};

/** An open invoice that a line pays. */
export type PaidInvoice = {
  readonly id: string;
  readonly number: string;
  readonly party: string;
  /** In shillings. With `hasVat`, the customer has paid VAT on top. */
  readonly amount: number;
  readonly hasVat?: true;
  readonly amountUsd?: number;
  /** What reached the bank account for this invoice. */
  readonly received: number;
  /** Balance before this payment, in shillings. */
  readonly owed: number;
};

export type PaidSupplier = {
  readonly id: string;
  readonly label: string;
  /** Shillings per dollar, because suppliers' funds are in shillings. */
  readonly rate?: number;
  /** The order that the supplier's funds pay with this money. */
  readonly order?: { readonly id: string; readonly number: string };
};

/** The other account in a transfer within the company. */
export type OwnTransfer = {
  readonly id: string;
  readonly label: string;
  /** In the other account's currency. */
  readonly amount: number;
  /** Shillings per dollar, if the currencies differ. */
  readonly rate?: number;
};

export type BankReconFinding = {
  readonly status: FindingStatus;
  readonly bankLine?: BankReconLine;
  readonly systemLine?: BankReconSystemLine;
  readonly note: string;
  /** Only for bank charges that have to be posted. */
  readonly postAmount?: number;
  readonly postNotes?: string;
  /** Who has paid or what it was for, in the user's words. */
  readonly about?: string;
  /** What the user should check, such as the other part of a payment in dollars. */
  readonly remark?: string;
  /** Invoices that the line pays, once the user says yes. */
  readonly invoices?: readonly PaidInvoice[];
  /** The supplier whose funds the line tops up, once the user says yes. */
  readonly supplier?: PaidSupplier;
  /** The other account, if the line is a transfer. Booked once the user says yes. */
  readonly transfer?: OwnTransfer;
  /** A payment that came back, or its reversal. Neither is posted. */
  readonly isUndone?: true;
  /** Never posted as a plain deposit or withdrawal. The line names what it pays, or the user has to explain it. */
  readonly isDoubtful?: boolean;
  /** Why the line is doubtful: the text of a similar entry, or a word such as "supplier". */
  readonly near?: string;
};

/** What the last reply has listed. A yes posts these lines and no others. */
export interface Proposal {
  readonly isCharges: boolean;
  readonly areNamed?: true;
  /** Lines of every kind, not only charges or deposits. */
  readonly areAll?: true;
  /** The user has chosen only these lines. */
  readonly areSome?: true;
  readonly lines: readonly string[];
}

export type LeftOutLine = { readonly lineIndex: number; readonly finding: BankReconFinding };

/** An open reconciliation of one bank account. */
export type BankReconDraft = {
  readonly accountId: string;
  readonly accountLabel: string;
  readonly currency: AccountCurrency;
  readonly fileName: string;
  /** Business day on which the file was read. */
  readonly readOn: string;
  readonly statementMetadata?: BankStatementMetadata;
  /** Shillings per dollar, if the user has told us. */
  readonly rate?: number;
  readonly uploadedLines: readonly BankReconLine[];
  /** Ids of entries that belong to none of these lines, as the balance of the books proves. */
  readonly apart?: readonly string[];
  /** What the last run has left to check. */
  readonly findings: readonly BankReconFinding[];
  /**
   * Keys of the findings in the order that the user has seen, so that each line keeps its number. Undefined right after
   * a run.
   */
  readonly shown?: readonly string[];
  /** The user's explanations, by the key of the finding. They survive each new run. */
  readonly said: Readonly<Record<string, BankReconLineFix>>;
  /** Lines that the user has left out, the latest one last. */
  readonly leftOut?: readonly LeftOutLine[];
  /** Key of the line whose payment is being entered. The line comes back if the payment is cancelled. */
  readonly inHand?: string;
  /** The `inHand` line before its payment was started. */
  readonly before?: BankReconFinding;
  /** Key of the line that the last payment slip explains. */
  readonly slipLine?: string;
  /** Number of the line that the last reply has asked about. */
  readonly askedLine?: number;
  /** An order that waits until the user permits posting. */
  readonly orderedFirst?: string;
  /** The last reply was about this reconciliation. A yes now lists what would be posted. */
  readonly awaitingConfirmation: boolean;
  readonly proposal?: Proposal;
  /** Other accounts in the same file. Each opens when the one before it is posted. */
  readonly next?: readonly BankReconDraft[];
  /** The last reply has offered to post the remaining lines. "Endelea" (continue) does so, a yes doesn't. */
  readonly offersRest?: boolean;
};

/** Checks only a few fields, because this app has stored the draft. */
export function isReconDraft(stored: JsonRecord | null): stored is BankReconDraft {
  return typeof stored?.accountId === 'string' && Array.isArray(stored.uploadedLines) && Array.isArray(stored.findings);
}

/** Identifies a finding across runs. */
export function findingKey({ bankLine, systemLine }: BankReconFinding): string {
  return bankLine?.id ?? `books:${systemLine?.id}`;
}
