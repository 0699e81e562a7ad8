/** What a payment slip tells; whatever couldn't be read is left out. */
export interface SlipHints {
  readonly amount?: number;
  /** Several amounts stand on it, or one that can't be read. */
  readonly amountNeedsReview?: true;
  /** As YYYY-MM-DD. */
  readonly date?: string;
  readonly reference?: string;
  readonly narration?: string;
  readonly sourceKind?: 'bank' | 'supplier';
  readonly sourceLabel?: string;
  readonly rawText?: string;
  readonly transactionKind?: 'withdraw' | 'deposit' | 'transfer' | 'payment' | 'unknown';
  readonly slipTitle?: string;
  readonly bankName?: string;
  readonly accountNumber?: string;
  readonly accountName?: string;
  readonly branchName?: string;
  readonly currency?: string;
  readonly beneficiary?: string;
  readonly payer?: string;
  readonly charges?: number;
  /** The words that find the company's bank account. */
  readonly bankQuery?: string;
}
