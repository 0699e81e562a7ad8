import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { fieldText } from '@/core/json/jsonRecord';
import { HR_REQUEST_FAILED } from '@/hr/shell/hrShell';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { NO_LINKED_EXPENSE } from './clerkForm';
import type { ClerkInternals } from './clerkInternals';
import { batchPreviewProblemMessage, clerkBatchResultMessage, salariesRecordedMessage } from './clerkMessages';
import { needsLinkedExpenseSelection } from './linkedExpenseSearch';
import {
  getLastSentBatch,
  isBatchRecorded,
  isRecordingSalaries,
  recordSalaries,
  resolveUnconfirmedSalaries,
  reviewSalaries,
  type SalaryBatchResult,
  salaryBatchResultListeners,
} from './recordSalaries';
import { resetPaidAmounts } from './salaryAmountsDraft';
import { isReadyItem, salaryAmountMismatchWarning } from './salaryBatch';

const NOBODY = 'Select employees with an amount above zero before recording.';
const OPEN_LINK = 'Choose an expense payment from the list, or clear the field.';

export function createClerkRecordingActions({ token, viewModel, host, tell, now, setForm, choose }: ClerkInternals) {
  const { getState, setState } = viewModel.store;

  function tellEnd(ended: SalaryBatchResult, said: string): void {
    tell((ended.status === 'recorded' && salariesRecordedMessage(ended.answer)) || said, !isBatchRecorded(ended));
  }

  async function end(
    recording: Promise<SalaryBatchResult | null>,
    wordsOf: (end: SalaryBatchResult) => string,
  ): Promise<void> {
    const ended = await recording;
    if (!ended) return;
    // If the server refused the batch, the preview shows why. After any other result, the clerk needs a new preview.
    if (ended.status !== 'refused' || !ended.answer) setState({ preview: null });
    tellEnd(ended, wordsOf(ended));
    setState({ isReloading: true });
    await host().readSummary();
    setState({ isReloading: false });
  }

  async function review(): Promise<void> {
    const { batch, rows, source } = now();
    if (rows.length === 0) return tell(NOBODY, true);
    if (needsLinkedExpenseSelection(getState().form)) return tell(OPEN_LINK, true);
    if (!source) return tell('Select the payroll month and one funding source before the preview.', true);
    await viewModel.runAction(
      'review',
      async () => {
        const answer = await reviewSalaries(token, batch);
        const words = answer.blockReason || 'Preview ready. No balance was changed.';
        setState({ preview: { answer, reviewed: JSON.stringify(batch), words } });
        // A colleague may have paid some of these employees since the figures were loaded.
        if (!answer.items.every(isReadyItem)) await host().readSummary();
        return undefined;
      },
      HR_REQUEST_FAILED,
    );
  }

  function isReviewed(): boolean {
    return getState().preview?.reviewed === JSON.stringify(now().batch);
  }

  /** Why the batch can't be recorded yet. Empty, false or null if it can. */
  function recordingIssue(): string | false | null {
    const { form, preview } = getState();
    const { batch, totals, balanceIssue } = now();
    const [overpayment] = totals.overpayments;
    return (
      (totals.recording <= 0 && NOBODY) ||
      (needsLinkedExpenseSelection(form) && OPEN_LINK) ||
      overpayment?.reason ||
      balanceIssue ||
      (!isReviewed() && 'Preview the payment before recording it.') ||
      (preview && (batchPreviewProblemMessage(preview.answer) || salaryAmountMismatchWarning(preview.answer, batch)))
    );
  }

  async function record(): Promise<void> {
    if (isRecordingSalaries()) return;
    const issue = recordingIssue();
    if (issue) return tell(issue, true);
    const { preview } = getState();
    const { batch, totals } = now();
    const people = `${batch.amounts.length} ${batch.amounts.length === 1 ? 'salary' : 'salaries'}`;
    const title = `${people}, ${INSTALLMENT_NAMES[batch.installment].title} of ${host().period.label}, ${formatPayrollAmount(totals.recording)}`;
    const wordsOf = (ended: SalaryBatchResult) => clerkBatchResultMessage(ended, batch.batch_reference);
    // Screen readers don't repeat the same message unless it was cleared in between.
    host().onMessage('');
    // The clerk has seen by now whom a colleague has paid.
    setForm({ known: {} });
    setState({ preview: preview && { ...preview, words: '' } });
    await end(recordSalaries(token, { batch, title, wordsOf }), wordsOf);
  }

  return {
    review,
    record,
    followBatches: () =>
      salaryBatchResultListeners.add((ended, sent, said) => {
        tellEnd(ended, said);
        if (!isBatchRecorded(ended)) return;
        const { form } = getState();
        const { linked, receipt } = form;
        setForm({
          ...resetPaidAmounts(form, { end: ended, sent, place: now().batch }),
          // The next batch has its own receipt, and this expense payment doesn't cover it.
          linked: linked.id === fieldText(sent.linked_expense_payment_id) ? NO_LINKED_EXPENSE : linked,
          receipt: receipt.trim() === fieldText(sent.receipt) ? '' : receipt,
        });
      }),
    async leaveOut(): Promise<void> {
      const items = getState().preview?.answer.items ?? [];
      const refused = new Set(items.filter((item) => !isReadyItem(item)).map((item) => item.employeeId));
      const people = now().rows.filter((person) => !refused.has(person.employeeId));
      choose({ selection: 'selected', ticked: people.map(({ employeeId: id, employeeName: name }) => ({ id, name })) });
      await review();
      if (isReviewed()) await record();
    },
    async settle(open: UnconfirmedSubmission): Promise<void> {
      const wordsOf = (ended: SalaryBatchResult) =>
        clerkBatchResultMessage(ended, fieldText(getLastSentBatch(open).batch_reference));
      await end(resolveUnconfirmedSalaries(token, open, wordsOf), wordsOf);
    },
  };
}
