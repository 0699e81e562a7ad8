import { pause } from '@/core/actions/abortableWait';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { OpenSubmission } from '@/core/http/openSubmission';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { SalaryRecordingFormProps } from '@/hr/shell/hrPanelProps';
import { HR_REQUEST_FAILED } from '@/hr/shell/hrShell';
import type { FundingSource } from '@/records/funding/fundingSources';
import { INSTALLMENTS } from '@/records/payroll/installmentNames';
import { payrollMoney } from '@/records/payroll/payrollAmounts';

import { type ClerkForm, clerkState, firstClerkForm, keptAmounts } from './clerkForm';
import { type FundingLists, NO_FUNDING, withChosen } from './fundingLists';
import { FUNDING_SOURCES, readFunding } from './fundingReads';
import type { Preview } from './paymentState';
import { settledWords } from './recordedWords';
import { type BatchEnd, isRecordingSalaries, recordSalaries, reviewSalaries, settleSalaries } from './recordSalaries';
import { differentAmounts, isBlockedItem, isPaidItem, isReadyItem, type SalaryBatchAnswer } from './salaryBatch';

/** An expense payment that the books have. */
export interface ExpenseHit {
  readonly id: string;
  readonly name: string;
  readonly amount: number | null;
  readonly date: string;
}

interface ClerkDeskState {
  readonly form: ClerkForm;
  readonly lists: Loaded<FundingLists>;
  readonly preview: Preview | null;
  readonly search: string;
  readonly hits: Loaded<readonly ExpenseHit[]>;
}

export type ClerkHost = Pick<
  SalaryRecordingFormProps,
  'period' | 'summary' | 'readSummary' | 'employeeId' | 'onMessage'
>;

export interface ClerkDesk extends Desk<ClerkDeskState> {
  /** The month's figures were read again, or another employee is chosen. */
  follow(host: ClerkHost): void;
  change(part: Partial<ClerkForm>): void;
  chooseSource(source: FundingSource | null): void;
  search(text: string): void;
  review(): Promise<void>;
  record(): Promise<void>;
  settle(open: OpenSubmission): Promise<void>;
}

const EXPENSE_PAYMENTS = '/hr/payroll/expense-payments';
const TYPING_MS = 300;
/** Fewer find nearly everything. */
export const LEAST_LETTERS = 2;

export function createClerkDesk(token: string, firstHost: ClerkHost): ClerkDesk {
  let host = firstHost;
  const tell = (text: string, isError: boolean) => host.onMessage(text, isError ? 'err' : 'ok');
  const desk = createDesk<ClerkDeskState>(
    {
      form: firstClerkForm(businessDay()),
      lists: LOADING,
      preview: null,
      search: '',
      hits: LOADING,
    },
    tell,
  );
  const { getState, setState } = desk.store;
  const now = () => clerkStateOf(getState(), host);
  const setForm = (part: Partial<ClerkForm>) => setState(({ form }) => ({ form: { ...form, ...part } }));

  readInto(desk, 'lists', {
    of: [FUNDING_SOURCES],
    ask: () => readFunding(token, () => now().source),
  });
  const findExpenses = readInto(desk, 'hits', {
    of: [EXPENSE_PAYMENTS],
    async ask() {
      const text = getState().search.trim();
      if (text.length < LEAST_LETTERS) return [];
      await pause(TYPING_MS);
      if (getState().search.trim() !== text) return [];
      const found = await fetchAuthedResource(`${EXPENSE_PAYMENTS}?${new URLSearchParams({ q: text })}`, token);
      return recordsIn(found).map((row) => ({
        id: fieldText(row.id),
        name: fieldText(row.sourceName) || fieldText(row.description),
        amount: amountOrNull(row.amount),
        date: fieldText(row.date),
      }));
    },
  });

  /** `sent` is the batch that ended so. */
  async function end(
    recording: Promise<BatchEnd | null>,
    sent: JsonRecord,
    wordsOf: (end: BatchEnd) => string,
  ): Promise<void> {
    const ended = await recording;
    if (!ended) return;
    const isGood = ended.status === 'recorded' || ended.status === 'found';
    if (isGood) {
      // The next batch has a receipt of its own, and isn't paid by the same expense.
      const { linkedId, receipt } = getState().form;
      setForm({
        linkedId: linkedId.trim() === fieldText(sent.linked_expense_payment_id) ? '' : linkedId,
        receipt: receipt.trim() === fieldText(sent.receipt) ? '' : receipt,
      });
    }
    // What was refused says why in the form; everything else needs a new review.
    if (ended.status !== 'refused' || !ended.answer) setState({ preview: null });
    tell(wordsOf(ended), !isGood);
    await host.readSummary();
  }

  return {
    ...desk,
    follow(next) {
      const { installment, amounts } = getState().form;
      const peopleOf = ({ summary }: ClerkHost) =>
        summary.value?.installments.find(({ label }) => label === installment)?.employees ?? [];
      if (next.period.periodStart !== host.period.periodStart) setForm({ amounts: {} });
      else if (next.summary !== host.summary) {
        setForm({ amounts: keptAmounts(amounts, peopleOf(host), peopleOf(next)) });
      }
      host = next;
    },
    change(part) {
      const isOther = part.installment !== undefined && part.installment !== getState().form.installment;
      setForm({ ...part, ...(isOther && { amounts: {} }) });
    },
    chooseSource(source) {
      if (source) setState(({ lists }) => ({ lists: withChosen(lists, source) }));
      setForm({ fundingId: source?.id ?? '', ...(source && { fundingKind: source.kind }) });
    },
    search(text) {
      const isNoneShown = !getState().hits.value?.length;
      setState({ search: text, ...(isNoneShown && { hits: LOADING }) });
      void findExpenses();
    },
    async review() {
      const { batch, source } = now();
      if (!source) return tell('Select the payroll month and one funding source before the preview.', true);
      await desk.press(
        'review',
        async () => {
          const answer = await reviewSalaries(token, batch);
          setState({ preview: { answer, reviewed: JSON.stringify(batch) } });
          return answer.blockReason || 'Preview ready. No balance was changed.';
        },
        HR_REQUEST_FAILED,
      );
    },
    async record() {
      if (isRecordingSalaries()) return;
      const { preview } = getState();
      const { batch, totals, balanceIssue } = now();
      const [overpayment] = totals.overpayments;
      const isReviewed = preview?.reviewed === JSON.stringify(batch);
      const issue =
        (totals.recording <= 0 && 'Select employees with an amount above zero before recording.') ||
        overpayment?.reason ||
        balanceIssue ||
        (preview?.answer.blocked && (preview.answer.blockReason || 'This preview is blocked.')) ||
        (!isReviewed && 'Preview the payment before recording it.') ||
        (preview && differentAmounts(preview.answer, batch));
      if (issue) return tell(issue, true);
      const people = `${batch.amounts.length} ${batch.amounts.length === 1 ? 'salary' : 'salaries'}`;
      const title = `${people}, ${INSTALLMENTS[batch.installment].title} of ${host.period.label}, ${payrollMoney(totals.recording)}`;
      const wordsOf = (ended: BatchEnd) => clerkWords(ended, batch.batch_reference);
      await end(recordSalaries(token, { batch, title, wordsOf }), batch, wordsOf);
    },
    async settle(open) {
      const sent = open.contents.at(-1) ?? {};
      const wordsOf = (ended: BatchEnd) => clerkWords(ended, fieldText(sent.batch_reference));
      await end(settleSalaries(token, open, wordsOf), sent, wordsOf);
    },
  };
}

export function clerkStateOf({ form, lists }: Pick<ClerkDeskState, 'form' | 'lists'>, host: ClerkHost) {
  const { period, summary, employeeId } = host;
  const installments = summary.value?.installments ?? [];
  return clerkState({ form, period, employeeId, installments, lists: lists.value ?? NO_FUNDING });
}

function clerkWords(end: BatchEnd, reference: string): string {
  const answer = end.status === 'recorded' || end.status === 'refused' ? end.answer : null;
  return (answer && answerWords(answer, end.status === 'recorded')) || settledWords(end, reference);
}

function answerWords({ blockReason, items }: SalaryBatchAnswer, isRecorded: boolean): string {
  const done = items
    .filter((item) => isPaidItem(item) || (isRecorded && isReadyItem(item)))
    .map((item) => {
      const sum = isPaidItem(item) ? 'already recorded' : formatMoneyWhole(item.recording ?? 0);
      return `${item.employeeName} ${sum}`;
    });
  const failed = items
    .filter(isBlockedItem)
    .map(({ employeeName, reason }) => `${employeeName}: ${reason || 'Failed'}`);
  return joinFilled(
    [
      blockReason,
      done.length > 0 && `Succeeded: ${done.join('; ')}`,
      failed.length > 0 && `Failed: ${failed.join('; ')}`,
    ],
    '\n',
  );
}
