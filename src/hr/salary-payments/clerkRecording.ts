import type { OpenSubmission } from '@/core/http/openSubmission';
import { fieldText } from '@/core/json/jsonRecord';
import { HR_REQUEST_FAILED } from '@/hr/shell/hrShell';
import { INSTALLMENTS } from '@/records/payroll/installmentNames';
import { payrollMoney } from '@/records/payroll/payrollAmounts';

import { afterBatch } from './amountEntry';
import { NO_EXPENSE } from './clerkForm';
import type { ClerkRoom } from './clerkRoom';
import { clerkWords, recordedInShort, unpayableWords } from './clerkWords';
import { isLinkOpen } from './linkedExpense';
import {
  type BatchEnd,
  batchEnds,
  isBooked,
  isRecordingSalaries,
  recordSalaries,
  reviewSalaries,
  sentBatch,
  settleSalaries,
} from './recordSalaries';
import { differentAmounts, isReadyItem } from './salaryBatch';

const NOBODY = 'Select employees with an amount above zero before recording.';
const OPEN_LINK = 'Choose the existing expense payment from its list, or empty the field.';

/** Previews the batch in the form, and records it. */
export function createClerkRecording({ token, desk, host, tell, now, setForm, choose }: ClerkRoom) {
  const { getState, setState } = desk.store;

  function tellEnd(ended: BatchEnd, said: string): void {
    tell((ended.status === 'recorded' && recordedInShort(ended.answer)) || said, !isBooked(ended));
  }

  async function end(recording: Promise<BatchEnd | null>, wordsOf: (end: BatchEnd) => string): Promise<void> {
    const ended = await recording;
    if (!ended) return;
    // What was refused says why in the form; everything else needs a new review.
    if (ended.status !== 'refused' || !ended.answer) setState({ preview: null });
    tellEnd(ended, wordsOf(ended));
    await host().readSummary();
  }

  async function review(): Promise<void> {
    const { batch, rows, source } = now();
    if (rows.length === 0) return tell(NOBODY, true);
    if (isLinkOpen(getState().form)) return tell(OPEN_LINK, true);
    if (!source) return tell('Select the payroll month and one funding source before the preview.', true);
    await desk.press(
      'review',
      async () => {
        const answer = await reviewSalaries(token, batch);
        const words = answer.blockReason || 'Preview ready. No balance was changed.';
        setState({ preview: { answer, reviewed: JSON.stringify(batch), words } });
        // A colleague may have paid them since the figures were read.
        if (!answer.items.every(isReadyItem)) await host().readSummary();
        return undefined;
      },
      HR_REQUEST_FAILED,
    );
  }

  function isReviewed(): boolean {
    return getState().preview?.reviewed === JSON.stringify(now().batch);
  }

  /** Why the batch can't be recorded yet. */
  function recordingIssue(): string | false | null {
    const { form, preview } = getState();
    const { batch, totals, balanceIssue } = now();
    const [overpayment] = totals.overpayments;
    return (
      (totals.recording <= 0 && NOBODY) ||
      (isLinkOpen(form) && OPEN_LINK) ||
      overpayment?.reason ||
      balanceIssue ||
      (!isReviewed() && 'Preview the payment before recording it.') ||
      (preview && (unpayableWords(preview.answer) || differentAmounts(preview.answer, batch)))
    );
  }

  async function record(): Promise<void> {
    if (isRecordingSalaries()) return;
    const issue = recordingIssue();
    if (issue) return tell(issue, true);
    const { preview } = getState();
    const { batch, totals } = now();
    const people = `${batch.amounts.length} ${batch.amounts.length === 1 ? 'salary' : 'salaries'}`;
    const title = `${people}, ${INSTALLMENTS[batch.installment].title} of ${host().period.label}, ${payrollMoney(totals.recording)}`;
    const wordsOf = (ended: BatchEnd) => clerkWords(ended, batch.batch_reference);
    // The same words are heard again only after an empty line.
    host().onMessage('');
    // Who was paid meanwhile was read by now.
    setForm({ known: {} });
    setState({ preview: preview && { ...preview, words: '' } });
    await end(recordSalaries(token, { batch, title, wordsOf }), wordsOf);
  }

  return {
    review,
    record,
    followBatches: () =>
      batchEnds.add((ended, sent, said) => {
        tellEnd(ended, said);
        if (!isBooked(ended)) return;
        const { form } = getState();
        const { linked, receipt } = form;
        setForm({
          ...afterBatch(form, { end: ended, sent, place: now().batch }),
          // The next batch has a receipt of its own, and isn't paid by the same expense.
          linked: linked.id === fieldText(sent.linked_expense_payment_id) ? NO_EXPENSE : linked,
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
    async settle(open: OpenSubmission): Promise<void> {
      const wordsOf = (ended: BatchEnd) => clerkWords(ended, fieldText(sentBatch(open).batch_reference));
      await end(settleSalaries(token, open, wordsOf), wordsOf);
    },
  };
}
