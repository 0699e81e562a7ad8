export const SALARY_PAYMENT_STEPS = ['Select employees', 'Choose funding account', 'Review', 'Confirm'] as const;

interface PaymentProgress {
  readonly recorded: boolean;
  readonly selectedCount: number;
  readonly fundingSelected: boolean;
  /** The review is loaded, and nothing in it prevents the payment. */
  readonly previewReady: boolean;
}

/** The step that a salary payment has reached, as an index into `SALARY_PAYMENT_STEPS`. */
export function salaryPaymentStep({ recorded, selectedCount, fundingSelected, previewReady }: PaymentProgress): number {
  if (recorded) return 3;
  if (selectedCount <= 0) return 0;
  if (!fundingSelected) return 1;
  return previewReady ? 3 : 2;
}
