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
import { counted, payrollMoney, sumOf } from '@/records/payroll/payrollAmounts';
import type { Choice } from '@/ui/typeahead/pickedChoice';

import { afterBatch } from './amountEntry';
import { type ClerkForm, clerkState, firstClerkForm, followChoice, NO_EXPENSE } from './clerkForm';
import { type FundingLists, NO_FUNDING, withChosen } from './fundingLists';
import { FUNDING_SOURCES, readFunding } from './fundingReads';
import type { Preview } from './paymentState';
import { settledWords, someOf } from './recordedWords';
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
import {
  differentAmounts,
  isBlockedItem,
  isPaidItem,
  isReadyItem,
  previewItemReasons,
  type SalaryBatchAnswer,
} from './salaryBatch';

/** Expense payments that the books have, for the text that was typed. */
interface ExpenseHits {
  readonly text: string;
  readonly options: readonly Choice[];
}

interface ClerkDeskState {
  readonly form: ClerkForm;
  readonly lists: Loaded<FundingLists>;
  readonly preview: Preview | null;
  readonly hits: Loaded<ExpenseHits>;
}

export type ClerkHost = Pick<
  SalaryRecordingFormProps,
  'period' | 'summary' | 'readSummary' | 'employeeId' | 'onMessage'
>;

export interface ClerkDesk extends Desk<ClerkDeskState> {
  /** The month's figures were read again, or another employee is chosen. */
  follow(host: ClerkHost): void;
  /** Says how batches end and takes out of the form what they paid, while it is open. Returns how to stop. */
  followBatches(): () => void;
  change(part: Partial<ClerkForm>): void;
  chooseSource(source: FundingSource | null): void;
  /** Finds expense payments as long as none is chosen. */
  linkExpense(linked: Choice): void;
  review(): Promise<void>;
  /** Pays only those of whom the preview says that they can be paid, and previews them. */
  leaveOut(): Promise<void>;
  record(): Promise<void>;
  settle(open: OpenSubmission): Promise<void>;
}

const EXPENSE_PAYMENTS = '/hr/payroll/expense-payments';
const NOBODY = 'Select employees with an amount above zero before recording.';
const OPEN_LINK = 'Choose the existing expense payment from its list, or empty the field.';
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
      const typed = () => getState().form.linked.label.trim();
      const text = typed();
      if (text.length < LEAST_LETTERS) return { text, options: [] };
      await pause(TYPING_MS);
      if (typed() !== text) return { text, options: [] };
      const found = await fetchAuthedResource(`${EXPENSE_PAYMENTS}?${new URLSearchParams({ q: text })}`, token);
      return { text, options: recordsIn(found).map(expenseChoice) };
    },
  });

  function tellEnd(ended: BatchEnd, said: string): void {
    tell((ended.status === 'recorded' && recordedInShort(ended.answer)) || said, !isBooked(ended));
  }

  async function end(recording: Promise<BatchEnd | null>, wordsOf: (end: BatchEnd) => string): Promise<void> {
    const ended = await recording;
    if (!ended) return;
    // What was refused says why in the form; everything else needs a new review.
    if (ended.status !== 'refused' || !ended.answer) setState({ preview: null });
    tellEnd(ended, wordsOf(ended));
    await host.readSummary();
  }

  /** Changes who is chosen, or what they are owed. */
  function choose(part: Partial<ClerkForm>, next: ClerkHost = host): void {
    const state = getState();
    const before = clerkFactsOf(state, host);
    host = next;
    setState({ form: followChoice(before, clerkFactsOf({ ...state, form: { ...state.form, ...part } }, next)) });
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
        if (!answer.items.every(isReadyItem)) await host.readSummary();
        return undefined;
      },
      HR_REQUEST_FAILED,
    );
  }

  return {
    ...desk,
    review,
    follow(next) {
      const isOther =
        next.period.periodStart !== host.period.periodStart ||
        next.summary !== host.summary ||
        next.employeeId !== host.employeeId;
      if (isOther) choose({}, next);
      else host = next;
    },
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
    change(part) {
      if (part.installment || part.selection || part.ticked) choose(part);
      else setForm(part);
    },
    chooseSource(source) {
      if (source) setState(({ lists }) => ({ lists: withChosen(lists, source) }));
      setForm({ fundingId: source?.id ?? '', ...(source && { fundingKind: source.kind }) });
    },
    linkExpense(linked) {
      setForm({ linked });
      if (!linked.id) void findExpenses();
    },
    async leaveOut() {
      const items = getState().preview?.answer.items ?? [];
      const refused = new Set(items.filter((item) => !isReadyItem(item)).map((item) => item.employeeId));
      const people = now().rows.filter((person) => !refused.has(person.employeeId));
      choose({ selection: 'selected', ticked: people.map(({ employeeId: id, employeeName: name }) => ({ id, name })) });
      await review();
    },
    async record() {
      if (isRecordingSalaries()) return;
      const { preview } = getState();
      const { batch, totals, balanceIssue } = now();
      const [overpayment] = totals.overpayments;
      const isReviewed = preview?.reviewed === JSON.stringify(batch);
      const issue =
        (totals.recording <= 0 && NOBODY) ||
        (isLinkOpen(getState().form) && OPEN_LINK) ||
        overpayment?.reason ||
        balanceIssue ||
        (!isReviewed && 'Preview the payment before recording it.') ||
        (preview && unpayableWords(preview.answer)) ||
        (preview && differentAmounts(preview.answer, batch));
      if (issue) return tell(issue, true);
      const people = `${batch.amounts.length} ${batch.amounts.length === 1 ? 'salary' : 'salaries'}`;
      const title = `${people}, ${INSTALLMENTS[batch.installment].title} of ${host.period.label}, ${payrollMoney(totals.recording)}`;
      const wordsOf = (ended: BatchEnd) => clerkWords(ended, batch.batch_reference);
      // The same words are heard again only after an empty line.
      host.onMessage('');
      // Who was paid meanwhile was read by now.
      setForm({ known: {} });
      setState({ preview: preview && { ...preview, words: '' } });
      await end(recordSalaries(token, { batch, title, wordsOf }), wordsOf);
    },
    async settle(open) {
      const wordsOf = (ended: BatchEnd) => clerkWords(ended, fieldText(sentBatch(open).batch_reference));
      await end(settleSalaries(token, open, wordsOf), wordsOf);
    },
  };
}

/** Somebody looks for an expense that has paid already: without it, the money would go out again. */
function isLinkOpen({ linked }: ClerkForm): boolean {
  return !linked.id && linked.label.trim() !== '';
}

function expenseChoice(row: JsonRecord): Choice {
  const name = fieldText(row.sourceName) || fieldText(row.description);
  return {
    id: fieldText(row.id),
    label: joinFilled([name, payrollMoney(amountOrNull(row.amount)), fieldText(row.date)], ' · '),
  };
}

type Entered = Pick<ClerkDeskState, 'form' | 'lists'>;

function clerkFactsOf({ form, lists }: Entered, { period, summary, employeeId }: ClerkHost) {
  const installments = summary.value?.installments ?? [];
  return { form, period, employeeId, installments, lists: lists.value ?? NO_FUNDING };
}

export function clerkStateOf(state: Entered, host: ClerkHost) {
  return clerkState(clerkFactsOf(state, host));
}

/** Why a previewed batch can't be recorded as it stands; empty when it can. */
export function unpayableWords(answer: SalaryBatchAnswer): string {
  if (answer.blocked) return answer.blockReason || 'This preview is blocked.';
  return someOf(previewItemReasons(answer), ' ');
}

function clerkWords(end: BatchEnd, reference: string): string {
  const answer = end.status === 'recorded' || end.status === 'refused' ? end.answer : null;
  return (answer && answerWords(answer, end.status === 'recorded')) || settledWords(end, reference);
}

/** The names stand in the form. */
function recordedInShort({ items }: SalaryBatchAnswer): string {
  const done = items.filter(isReadyItem);
  const sum = formatMoneyWhole(sumOf(done, ({ recording }) => recording));
  return done.length > 0 ? `Salary payments recorded. ${counted(done.length, 'employee')}, ${sum}.` : '';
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
    [blockReason, done.length > 0 && `Succeeded: ${someOf(done)}`, failed.length > 0 && `Failed: ${someOf(failed)}`],
    '\n',
  );
}
