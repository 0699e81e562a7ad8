import type { Overpayment } from './salaryAmounts';
import { isReadyItem, type SalaryBatchAnswer } from './salaryBatch';

type GateField = 'paid_on' | 'amount' | 'funding' | 'batch_reference' | 'usd' | 'preview';

interface ConfirmGateInput {
  readonly busy: boolean;
  /** Salaries of this installment are recorded, or may be. */
  readonly mayBeRecorded: boolean;
  readonly dateIssue: string;
  readonly selectionIssue: string;
  readonly fundingSelected: boolean;
  readonly batchReference: string;
  /** Reference of a batch that was recorded outside this app. It can't be used again. */
  readonly reservedReference?: string;
  readonly usdIssue: string;
  readonly balanceIssue: string;
  readonly overpayments: readonly Overpayment[];
  /** The review of the batch as it is now. Null if the form has changed since. */
  readonly preview: SalaryBatchAnswer | null;
  /** Names employees whom the server would pay a different amount than the form shows. */
  readonly amountIssue: string;
}

export interface ConfirmGate {
  /** Empty if the batch can be recorded. */
  readonly reason: string;
  readonly highlight?: GateField;
}

const REVIEW_FIRST = 'Review Payment first. Confirm stays off until that review matches this employee list.';

/** Why the salaries can't be recorded yet. If there are several reasons, the first one is shown. */
export function confirmPaymentGate(input: ConfirmGateInput): ConfirmGate {
  const { batchReference, reservedReference, preview } = input;
  const [overpayment] = input.overpayments;
  const reasons: readonly { readonly reason: string | false; readonly highlight?: GateField }[] = [
    { reason: input.busy && 'A payment request is already in progress. Wait for it to finish.' },
    { reason: input.dateIssue, highlight: 'paid_on' },
    { reason: input.selectionIssue, highlight: 'amount' },
    {
      reason:
        !input.fundingSelected &&
        'Select a funding account from the list. Typing the name alone is not a selection. Confirm stays off.',
      highlight: 'funding',
    },
    {
      reason:
        !batchReference.trim() && 'Enter a batch reference. Confirm stays off until this required field is filled.',
      highlight: 'batch_reference',
    },
    {
      reason:
        reservedReference === batchReference.trim() &&
        `${reservedReference} is recorded history and cannot be used again.`,
      highlight: 'batch_reference',
    },
    { reason: input.usdIssue, highlight: 'usd' },
    { reason: input.balanceIssue, highlight: 'funding' },
    { reason: overpayment ? `${overpayment.employeeName}: ${overpayment.reason}` : '', highlight: 'amount' },
    { reason: preview ? previewFailureReason(preview) : reviewFirst(input), highlight: 'preview' },
    { reason: input.amountIssue, highlight: 'amount' },
  ];
  const first = reasons.find(({ reason }) => reason);
  return { reason: first?.reason || '', highlight: first?.highlight };
}

function reviewFirst({ mayBeRecorded }: ConfirmGateInput): string {
  return mayBeRecorded ? REVIEW_FIRST : `${REVIEW_FIRST} Nothing has been recorded.`;
}

function previewFailureReason(preview: SalaryBatchAnswer): string {
  if (preview.blocked) {
    return preview.sendBlockReason || preview.blockReason || 'This preview is blocked. Confirm stays off.';
  }
  if (preview.items.some(isReadyItem)) return '';
  const [problem] = preview.items.filter(({ reason }) => reason);
  if (problem) return `${problem.employeeName || 'Item'}: ${problem.reason}`;
  return 'Review payment first. Confirm stays off until at least one selected item is ready to record.';
}
