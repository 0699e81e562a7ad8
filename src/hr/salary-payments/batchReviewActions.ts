/*
 * Has the server check the current salary batch and keeps the answer as the preview, without
 * recording anything. A review first runs the local checks, then takes a pass from the request
 * guard, clears the old messages and sends the batch. The pass decides whether the answer may
 * still be stored. The local checks can also be asked for on their own and send nothing.
 */
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { getRecordedSalaryBatch } from '@/records/payroll/recordedSalaryBatch';
import { joinFirstItems } from './batchResultMessage';
import { EMPTY_PAYMENT_MESSAGE, type PayrollPaymentInternals } from './payrollPaymentInternals';
import { reviewSalaries } from './recordSalaries';
import { isReadyItem, previewItemReasons, type SalaryBatchAnswer } from './salaryBatch';

export type BatchReviewActions = ReturnType<typeof createBatchReviewActions>;

/** Asks the server to check a batch before it is recorded. */
export function createBatchReviewActions(internals: PayrollPaymentInternals) {
  const { token, viewModel, tell, now } = internals;
  const { setState } = viewModel.store;
  const reviews = createLatestRequestGuard();
  return {
    clearPreview(): void {
      // Closing the guard belongs with clearing: review stores an answer only while its pass is
      // current, and a late answer must not bring back the preview that is removed here.
      reviews.close();
      setState({ preview: null });
    },
    async review(): Promise<void> {
      const issue = salaryBatchBlockReason(internals);
      if (issue) return tell(issue, false);
      const pass = reviews.enter();
      // The host is taken once at the press, so the message and the later reload go to the same
      // host even if another has replaced it meanwhile.
      const asked = internals.host();
      // The message about the last press is out of date.
      setState({ said: EMPTY_PAYMENT_MESSAGE });
      asked.onMessage('');
      await viewModel.runAction(
        'review',
        async () => {
          // The batch is read before the wait, so the text kept in reviewed describes exactly what
          // the server checked, even if the form changes in the meantime.
          const { batch } = now();
          const answer = await reviewSalaries(token, batch);
          // An answer whose pass is no longer current is dropped before it can replace the preview
          // or cause a reload.
          if (!pass.current) return undefined;
          setState({ preview: { answer, reviewed: JSON.stringify(batch), words: previewWords(answer) } });
          // A colleague may have paid some of these employees since the list was loaded.
          if (!answer.items.every(isReadyItem)) await asked.onRecorded();
          return undefined;
        },
        'The preview failed. The selection and amounts were kept.',
      );
    },
  };
}

/** Why the batch can't be sent yet. Empty if it can. */
export function salaryBatchBlockReason({ viewModel, now }: PayrollPaymentInternals): string {
  const { form, isLookingForLinks } = viewModel.store.getState();
  const { selectionIssue, dateIssue, source, usdIssue, balanceIssue, totals } = now();
  const reserved = getRecordedSalaryBatch();
  // The order decides which problem the user sees first: selection and date, then source,
  // reference and the lookup in the books, and the amounts last.
  if (selectionIssue || dateIssue) return selectionIssue || dateIssue;
  if (!source) return 'Choose an existing funding source. Typed text alone is not a source.';
  if (!form.reference.trim()) return 'Enter a batch reference. Nothing was recorded.';
  // The trimmed reference is compared, so spaces around it can't hide a match. If nothing is
  // reserved, the right side is undefined and equals no text.
  if (form.reference.trim() === reserved?.reference) {
    return `${reserved.reference} is recorded history (${reserved.count} / ${formatMoneyWhole(reserved.amountTzs)} from ${reserved.source}). It was not recreated.`;
  }
  if (isLookingForLinks) return "Wait a moment. We're checking whether this salary expense is already in the books.";
  const overpaid = totals.overpayments.map(({ employeeName, reason }) => `${employeeName}: ${reason}`);
  return usdIssue || balanceIssue || overpaid.join(' ');
}

function previewWords(answer: SalaryBatchAnswer): string {
  const reasons = previewItemReasons(answer);
  if (reasons.length === 0) {
    // Even without reasons for single employees, the answer can carry a block reason of its own,
    // which then replaces the ready text.
    return answer.blockReason || 'Preview ready. No balance was changed and no money was sent.';
  }
  const ready = answer.items.filter(isReadyItem).length;
  return `${ready} ready to pay. Not selected: ${joinFirstItems(reasons, ' ')} Nothing was recorded.`;
}
