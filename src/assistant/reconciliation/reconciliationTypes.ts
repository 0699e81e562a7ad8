import type { JsonRecord } from '@/core/json/jsonRecord';
import type { BankStatementMetadata } from '@/records/documents/bankStatementHeader';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

/** What happened on the account, as its bank tells it. */
export type BankReconLine = {
  /** The same each time the file is read. */
  readonly id: string;
  readonly date: string;
  readonly narration: string;
  /** Money out and money in: at most one of them is above 0. */
  readonly debit: number;
  readonly credit: number;
  /** Of the account after the newest line. */
  readonly balance?: number;
  /** Nothing in the file tells which way the money went: a person does. */
  readonly unclear?: {
    readonly size: number;
    readonly words: string;
    /** What it moved if the account had money, and the balance then: one such line tells all others. */
    readonly asRead?: { readonly side: 1 | -1; readonly balance?: number };
  };
};

/** The same, as the company's books tell it. */
export type BankReconSystemLine = {
  readonly id: string;
  /** Of the deposit, withdrawal or payment behind it. */
  readonly reference: string;
  readonly date: string;
  readonly narration: string;
  /** Below 0 when money left the account. */
  readonly amount: number;
  readonly category: string;
};

export interface Ledger {
  /** Also those of the days just before and after the statement. */
  readonly entries: readonly BankReconSystemLine[];
  /** At the end of the statement; null where the books don't say it. */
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
  /** It pays the invoices or the supplier that were said, together with all other lines. */
  | 'pays'
  /** Only its day was said. */
  | 'dated';

/** What the user has said of a line, such as "mstari 3 ni malipo ya invoice INV-3017". */
export type BankReconLineFix = {
  readonly lineIndex: number;
  readonly kind: FixKind;
  /** An invoice's number, a supplier, or what else the money was for or from. */
  readonly ref?: string;
  /** In the user's words. */
  readonly said?: string;
  /** Said with the side, where the file has several figures. */
  readonly amount?: number;
  /** When the money moved, where the bank is wrong. It stays beside whatever else is said of the line. */
  readonly day?: string;
  /** The one that was found by `ref`. */
  readonly supplier?: PaidSupplier;
};

/** An open invoice that a payment names and fits. */
export type PaidInvoice = {
  readonly id: string;
  readonly number: string;
  readonly party: string;
  /** In shillings, without VAT. */
  readonly amount: number;
  readonly hasVat?: true;
  readonly amountUsd?: number;
  /** What reached the account for it. */
  readonly received: number;
  /** Its balance before. */
  readonly owed: number;
};

export type PaidSupplier = {
  readonly id: string;
  readonly label: string;
  /** Shillings for a dollar: their funds are in shillings. */
  readonly rate?: number;
  /** Their funds pay it with what has reached them. */
  readonly order?: { readonly id: string; readonly number: string };
};

/** The other side of a movement between two of the company's accounts. */
export type OwnTransfer = {
  readonly id: string;
  readonly label: string;
  /** In its own currency. */
  readonly amount: number;
  /** Shillings for a dollar, where the currencies differ. */
  readonly rate?: number;
};

export type BankReconFinding = {
  readonly status: FindingStatus;
  readonly bankLine?: BankReconLine;
  readonly systemLine?: BankReconSystemLine;
  readonly note: string;
  /** Only of a charge that is to be posted. */
  readonly postAmount?: number;
  readonly postNotes?: string;
  /** Who has paid, or what for, as the user says: it is booked with these words. */
  readonly about?: string;
  /** What to look at beside it, such as the other part of a payment in dollars. */
  readonly remark?: string;
  /** They are paid with this line, once its user says so. */
  readonly invoices?: readonly PaidInvoice[];
  /** The same of a supplier whose funds it tops up. */
  readonly supplier?: PaidSupplier;
  /** The same of a movement between the company's accounts. */
  readonly transfer?: OwnTransfer;
  /** It came back, or undoes another line: the account stands as before. */
  readonly isUndone?: true;
  /** The books have its like a few days before or after the statement: only a person can tell. */
  readonly isDoubtful?: boolean;
  /** What the books say of that. */
  readonly near?: string;
};

/** What the last reply has summed up: a yes posts these lines, and no others. */
export interface Proposal {
  readonly isCharges: boolean;
  readonly areNamed?: true;
  /** Lines of every kind: all that the books lack. */
  readonly areAll?: true;
  /** Its user has ordered only these. */
  readonly areSome?: true;
  /** The keys of their findings. */
  readonly lines: readonly string[];
}

export type LeftOutLine = { readonly lineIndex: number; readonly finding: BankReconFinding };

/** A statement of one account on its way to agreeing with the books. */
export type BankReconDraft = {
  readonly accountId: string;
  readonly accountLabel: string;
  readonly currency: AccountCurrency;
  readonly fileName: string;
  /** The business day on which the file was read. */
  readonly readOn: string;
  readonly statementMetadata?: BankStatementMetadata;
  /** What a dollar is worth, as its user says. */
  readonly rate?: number;
  readonly uploadedLines: readonly BankReconLine[];
  /** Entries of the books of which their balance has proven that they are none of these lines. */
  readonly apart?: readonly string[];
  /** What the last run has left to look at, and what the user has explained since. */
  readonly findings: readonly BankReconFinding[];
  /**
   * The keys of the lines to look at, as the user has read them: each keeps its number while others are settled. Without
   * them, the findings have just been shown.
   */
  readonly shown?: readonly string[];
  /** By the key of the finding. It outlives each new run. */
  readonly said: Readonly<Record<string, BankReconLineFix>>;
  /** Lines that the user has left out, the last one last, as they were and with their number. */
  readonly leftOut?: readonly LeftOutLine[];
  /** The line whose invoice is being paid: it comes back when the payment doesn't. */
  readonly inHand?: string;
  /** That line as the run has left it. */
  readonly before?: BankReconFinding;
  /** The line that the last slip explains. */
  readonly slipLine?: string;
  /** The number of the line about which the last reply has asked what it is. */
  readonly askedLine?: number;
  /** What was ordered before its user had given leave to post: the last reply has asked for that. */
  readonly orderedFirst?: string;
  /** The last question was this one's: a yes sums up what it would post. */
  readonly awaitingConfirmation: boolean;
  readonly proposal?: Proposal;
  /** Other accounts of the same file: each follows when the one before it is posted. */
  readonly next?: readonly BankReconDraft[];
  /** The charges are posted, and the rest was offered: "endelea" posts it, a second yes doesn't. */
  readonly offersRest?: boolean;
};

/** Its fields are those that this app stored. */
export function isReconDraft(stored: JsonRecord | null): stored is BankReconDraft {
  return typeof stored?.accountId === 'string' && Array.isArray(stored.uploadedLines) && Array.isArray(stored.findings);
}

/** Tells a finding from all others, over all runs. */
export function findingKey({ bankLine, systemLine }: BankReconFinding): string {
  return bankLine?.id ?? `books:${systemLine?.id}`;
}
