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
