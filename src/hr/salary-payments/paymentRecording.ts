import type { OpenSubmission } from '@/core/http/openSubmission';
import { fieldText } from '@/core/json/jsonRecord';
import { sumWholeShillings } from '@/records/payroll/payrollAmounts';

import { typedAmountsAfterBatch } from './amountEntry';
import { type BatchReview, batchRefusal } from './batchReview';
import type { PaymentEntries } from './paymentEntries';
import { NOTHING_SAID, type PaymentHost, type PaymentInternals, peopleOfBatch } from './paymentInternals';
import { batchTitle, type PaymentState } from './paymentState';
import { leftAfter, recordedWords, settledWords } from './recordedWords';
import {
  type BatchEnd,
  batchEnds,
  isBooked,
  isRecordingSalaries,
  recordSalaries,
  salaryRecording,
  sentBatch,
  settleSalaries,
} from './recordSalaries';
import { isReadyItem, previewItemReasons } from './salaryBatch';

export function createPaymentRecording(
  internals: PaymentInternals,
  { setForm }: PaymentEntries,
  { clearPreview }: BatchReview,
) {
  const { token, viewModel, tell, now } = internals;
  const { getState, setState } = viewModel.store;
  let isOpen = false;

  /** The open panel already shows that its batch is recorded, so this doesn't repeat it. */
  function tellHost(end: BatchEnd, words: string): void {
    const { latest } = salaryRecording.getState();
    const isSaid = isOpen && isBooked(end) && peopleOfBatch(latest, getState().target).length > 0;
    internals.host().onMessage(isSaid ? '' : words, isBooked(end) ? 'ok' : 'err');
  }

  /**
   * Reports how a batch ended and has the screen reload its rows, even if the batch is unconfirmed. `sent` is null for
   * a batch from before this panel was opened. `asked` is the host at the time of sending.
   */
  async function tellEnd(end: BatchEnd, words: string, sent: PaymentState | null, asked: PaymentHost): Promise<void> {
    const isGood = isBooked(end);
    setState({ said: NOTHING_SAID, expectedAvailable: isGood && sent ? sent.figures.after : null });
    tellHost(end, words);
    if (end.status === 'recorded' && sent) {
      const { items } = end.answer;
      const done = items.filter(isReadyItem);
      await asked.onRecorded({
        recorded: true,
        count: items.length || sent.batch.payouts.length,
        amount: done.length > 0 ? sumWholeShillings(done, ({ recording }) => recording) : sent.totals.recording,
        remainingAfter: leftAfter(end.answer, sent),
      });
    } else if (end.status === 'found') {
      await asked.onRecorded({
        recorded: true,
        count: end.payments.length,
        amount: sumWholeShillings(end.payments, ({ amount }) => amount),
        remainingAfter: sent?.remainingAfter ?? null,
      });
    } else {
      await asked.onRecorded();
    }
  }

  return {
    /** Returns a function that stops this. */
    followBatches(): () => void {
      isOpen = true;
      const stop = batchEnds.add((end, sent, said) => {
        tellHost(end, said);
        if (!isBooked(end)) return;
        setState({ hasRecorded: true });
        const { form } = getState();
        setForm({
          ...typedAmountsAfterBatch(form, { end, sent, place: now().batch }),
          // Searches the books again, because the linked entry is used up.
          seeksLinks: form.seeksLinks,
          receipt: form.receipt.trim() === fieldText(sent.receipt) ? '' : form.receipt,
        });
      });
      return () => {
        isOpen = false;
        stop();
      };
    },
    async record(): Promise<void> {
      if (isRecordingSalaries()) return;
      const { preview, target } = getState();
      const sent = now();
      const [reason] = preview ? previewItemReasons(preview.answer) : [];
      const issue = batchRefusal(internals) || sent.gate.reason || reason;
      if (issue) return tell(issue, false);
      const { batch } = sent;
      const facts = { ...sent, rows: target.rows };
      const wordsOf = (end: BatchEnd) => recordedWords(end, facts);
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
      await tellEnd(end, recordedWords(end, facts, true), sent, asked);
    },
    async settle(open: OpenSubmission): Promise<void> {
      const wordsOf = (end: BatchEnd) => settledWords(end, fieldText(sentBatch(open).batch_reference));
      const asked = internals.host();
      const end = await settleSalaries(token, open, wordsOf);
      if (!end) return;
      clearPreview();
      await tellEnd(end, wordsOf(end), null, asked);
    },
  };
}
