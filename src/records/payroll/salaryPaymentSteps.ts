export const SALARY_PAYMENT_STEPS = ['Select employees', 'Choose funding account', 'Review', 'Confirm'] as const;

interface PaymentProgress {
  readonly recorded: boolean;
  readonly selectedCount: number;
  readonly fundingSelected: boolean;
  /** There is a review, and it holds nothing back. */
  readonly previewReady: boolean;
}

/** The step that a salary payment has reached, as its place in `SALARY_PAYMENT_STEPS`. */
export function salaryPaymentStep({ recorded, selectedCount, fundingSelected, previewReady }: PaymentProgress): number {
  if (recorded) return 3;
  if (selectedCount <= 0) return 0;
  if (!fundingSelected) return 1;
  return previewReady ? 3 : 2;
}

interface FundingLineInput {
  readonly sourceName?: string | null;
  /** Null when the balance isn't known. */
  readonly available?: number | null;
  /** What the batch takes. */
  readonly deducted: number;
}

/** What a batch leaves in its account; `short` when it takes more than there is. */
export function salaryFundingLine(
  { sourceName, available, deducted }: FundingLineInput,
  format: (amount: number) => string,
): { readonly text: string; readonly short: boolean } {
  const name = sourceName?.trim();
  if (!name || available === null || available === undefined) {
    return { text: 'Choose a funding account. SALARY ACCOUNT is listed first.', short: false };
  }
  const taken = Math.max(0, Math.round(deducted));
  const remaining = Math.round(available) - taken;
  const short = remaining < 0;
  const rest = short
    ? `Short by ${format(-remaining)}. Choose another account or reduce the selection.`
    : `Expected remaining ${format(remaining)}.`;
  return { text: `${name}: available ${format(Math.round(available))}. Deducted ${format(taken)}. ${rest}`, short };
}
