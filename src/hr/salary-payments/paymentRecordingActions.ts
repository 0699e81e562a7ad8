import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { fieldText } from '@/core/json/jsonRecord';
import { sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { batchResultMessage, getBalanceAfterBatch, shortBatchResultMessage } from './batchResultMessage';
import { type BatchReviewActions, salaryBatchBlockReason } from './batchReviewActions';
import type { PaymentFormActions } from './paymentFormActions';
import {
  EMPTY_PAYMENT_MESSAGE,
  getPanelBatchEmployeeIds,
  type PayrollPaymentHost,
  type PayrollPaymentInternals,
} from './payrollPaymentInternals';
import { batchTitle, type PayrollPaymentState } from './payrollPaymentState';
import {
  getLastSentBatch,
  isBatchRecorded,
  isRecordingSalaries,
  recordSalaries,
  resolveUnconfirmedSalaries,
  type SalaryBatchResult,
  salaryBatchResultListeners,
  salaryRecordingStore,
} from './recordSalaries';
import { resetPaidAmounts } from './salaryAmountsDraft';
import { isReadyItem, previewItemReasons } from './salaryBatch';

export function createPaymentRecordingActions(
  internals: PayrollPaymentInternals,
  { setForm }: PaymentFormActions,
  { clearPreview }: BatchReviewActions,
) {
  const { token, viewModel, tell, now } = internals;
  const { getState, setState } = viewModel.store;
  let isVisible = false;

  /** The visible panel already shows that its batch is recorded, so this doesn't repeat it. */
  function tellHost(end: SalaryBatchResult, words: string): void {
    const { latest } = salaryRecordingStore.getState();
    const isSaid = isVisible && isBatchRecorded(end) && getPanelBatchEmployeeIds(latest, getState().target).length > 0;
    internals.host().onMessage(isSaid ? '' : words, isBatchRecorded(end) ? 'ok' : 'err');
  }

  /**
   * Reports how a batch ended and has the screen reload its rows, even if the batch is unconfirmed. `sent` is null for
   * a batch from before this panel was opened. `asked` is the host at the time of sending.
   */
  async function tellEnd(
    end: SalaryBatchResult,
    words: string,
    sent: PayrollPaymentState | null,
    asked: PayrollPaymentHost,
  ): Promise<void> {
    const reload: PayrollPaymentHost['onRecorded'] = async (result) => {
      setState({ isReloading: true });
      try {
        await asked.onRecorded(result);
      } finally {
        setState({ isReloading: false });
      }
    };
    const isGood = isBatchRecorded(end);
    setState({ said: EMPTY_PAYMENT_MESSAGE, expectedAvailable: isGood && sent ? sent.figures.after : null });
    tellHost(end, words);
    if (end.status === 'recorded' && sent) {
      const { items } = end.answer;
      const done = items.filter(isReadyItem);
      await reload({
        recorded: true,
        count: items.length || sent.batch.payouts.length,
        amount: done.length > 0 ? sumWholeShillings(done, ({ recording }) => recording) : sent.totals.recording,
        remainingAfter: getBalanceAfterBatch(end.answer, sent),
        message: words,
      });
    } else if (end.status === 'found') {
      await reload({
        recorded: true,
        count: end.payments.length,
        amount: sumWholeShillings(end.payments, ({ amount }) => amount),
        remainingAfter: sent?.remainingAfter ?? null,
        message: words,
      });
    } else {
      await reload();
    }
  }

  return {
    /** Returns a function that stops this. */
    followBatches(isOnView: boolean): () => void {
      isVisible = isOnView;
      const stop = salaryBatchResultListeners.add((end, sent, said) => {
        tellHost(end, said);
        if (!isBatchRecorded(end)) return;
        setState({ hasRecorded: true, isTyped: false });
        const { form } = getState();
        setForm({
          ...resetPaidAmounts(form, { end, sent, place: now().batch }),
          // Searches the books again, because the linked entry is used up.
          seeksLinks: form.seeksLinks,
          receipt: form.receipt.trim() === fieldText(sent.receipt) ? '' : form.receipt,
        });
      });
      return () => {
        isVisible = false;
        stop();
      };
    },
    async record(): Promise<void> {
      if (isRecordingSalaries()) return;
      const { preview, target } = getState();
      const sent = now();
      const [reason] = preview ? previewItemReasons(preview.answer) : [];
      const issue = salaryBatchBlockReason(internals) || sent.gate.reason || reason;
      if (issue) return tell(issue, false);
      const { batch } = sent;
      const facts = { ...sent, rows: target.rows };
      const wordsOf = (end: SalaryBatchResult) => batchResultMessage(end, facts);
      const asked = internals.host();
      // The user has seen by now whom a colleague has paid.
      setForm({ known: {} });
      setState({ preview: preview && { ...preview, words: '' } });
      const end = await recordSalaries(token, { batch, title: batchTitle(target, batch), wordsOf });
      if (!end) return;
      // If the server refused the batch and the form hasn't changed, the review shows why. Otherwise the user needs a
      // new review.
      const reviewed = JSON.stringify(batch);
      const answer = end.status === 'refused' && reviewed === JSON.stringify(now().batch) ? end.answer : null;
      setState({ preview: answer && { answer, reviewed, words: '' } });
      await tellEnd(end, batchResultMessage(end, facts, true), sent, asked);
    },
    async settle(open: UnconfirmedSubmission): Promise<void> {
      const wordsOf = (end: SalaryBatchResult) =>
        shortBatchResultMessage(end, fieldText(getLastSentBatch(open).batch_reference));
      const asked = internals.host();
      const end = await resolveUnconfirmedSalaries(token, open, wordsOf);
      if (!end) return;
      clearPreview();
      await tellEnd(end, wordsOf(end), null, asked);
    },
  };
}
