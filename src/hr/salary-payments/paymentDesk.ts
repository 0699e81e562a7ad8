import { pause } from '@/core/actions/abortableWait';
import { createLatestGate } from '@/core/actions/latestGate';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk, type DeskState } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { OpenSubmission } from '@/core/http/openSubmission';
import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { PayrollPaymentPanelProps } from '@/hr/shell/hrPanelProps';
import type { FundingSource } from '@/records/funding/fundingSources';
import { sumOf } from '@/records/payroll/payrollAmounts';
import { recordedSalaryBatch } from '@/records/payroll/recordedSalaryBatch';

import { afterBatch } from './amountEntry';
import { chooseHistoricalLinks, NO_LINKS, readBooksEntries } from './booksLinks';
import { type FundingLists, NO_FUNDING, pickSalaryAccountSource, withChosen } from './fundingLists';
import { FUNDING_SOURCES, readFunding } from './fundingReads';
import { firstPaymentForm, followTarget, isSameInstallment, type PaymentForm, type PaymentTarget } from './paymentForm';
import { batchTitle, type PaymentState, type Preview, paymentState } from './paymentState';
import { leftAfter, recordedWords, settledWords, someOf } from './recordedWords';
import {
  type BatchEnd,
  batchEnds,
  isBooked,
  isRecordingSalaries,
  peopleOf,
  recordSalaries,
  reviewSalaries,
  type SalaryRecording,
  salaryRecording,
  sentBatch,
  settleSalaries,
} from './recordSalaries';
import { isReadyItem, previewItemReasons, type SalaryBatchAnswer } from './salaryBatch';

export type PaymentHost = Pick<PayrollPaymentPanelProps, 'onMessage' | 'onRecorded'>;

interface PaymentDeskState {
  readonly target: PaymentTarget;
  readonly form: PaymentForm;
  readonly lists: Loaded<FundingLists>;
  readonly preview: Preview | null;
  /** What became of the last press; a review has its words itself. */
  readonly said: { readonly text: string; readonly isGood: boolean };
  readonly isLookingForLinks: boolean;
  /** Since the panel was opened, for this installment. */
  readonly hasRecorded: boolean;
  /** What the account should hold after the last recorded batch; null when it isn't known. */
  readonly expectedAvailable: number | null;
}

export interface PaymentDesk extends Desk<PaymentDeskState> {
  /** The panel is about other people now, or another installment. */
  follow(target: PaymentTarget, host: PaymentHost): void;
  /** Says how batches end and takes out of the form what they paid, while the panel is open. Returns how to stop. */
  followBatches(): () => void;
  change(part: Partial<PaymentForm>): void;
  chooseSource(source: FundingSource | null): void;
  /** For a new payment, or for one that may be in the books already. */
  chooseSalaryAccount(mode: 'new' | 'historical'): void;
  clearPreview(): void;
  review(): Promise<void>;
  record(): Promise<void>;
  /** Looks what became of a batch whose answer was lost. */
  settle(open: OpenSubmission): Promise<void>;
  tell(text: string, isGood: boolean): void;
}

const NEW_PAYMENT =
  'New salary payment does not link an old transfer. Confirm creates one salary expense on the selected funding account. It does not send Selcom. The supplier available balance is a ledger figure, not proof that money reached the employees.';
const TYPING_MS = 300;
const NOTHING_SAID = { text: '', isGood: true };
const NOT_RECORDED = { said: NOTHING_SAID, hasRecorded: false, expectedAvailable: null } as const;

/** What follows from a desk's form; `busy` while anything is being recorded. */
export function paymentStateOf(
  state: DeskState<PaymentDeskState>,
  { busy = false, hasRecorded = state.hasRecorded } = {},
): PaymentState {
  return paymentState({ ...state, lists: state.lists.value ?? NO_FUNDING, busy, hasRecorded });
}

/** Whom the panel is about. A payment in full can be reversed too. */
export function peopleOfPanel({ rows, chosen }: PaymentTarget): PaymentTarget['chosen'] {
  return rows.length === 0 && chosen.length === 1 ? chosen : rows;
}

/** Whom a batch was for, if the panel is about it. */
export function peopleOfBatch(recording: SalaryRecording | null, target: PaymentTarget): readonly string[] {
  const place = { period_start: target.periodStart, installment: target.installment };
  return peopleOf(recording, place, peopleOfPanel(target));
}

export function createPaymentDesk(token: string, target: PaymentTarget, firstHost: PaymentHost): PaymentDesk {
  let host = firstHost;
  let isAccountPicked = false;
  let isOpen = false;
  const links = createLatestGate();
  const reviews = createLatestGate();
  const tell = (text: string, isGood: boolean) => {
    desk.store.setState({ said: { text, isGood } });
    if (text) host.onMessage(text, isGood ? 'ok' : 'err');
  };
  const desk = createDesk<PaymentDeskState>(
    {
      target,
      form: firstPaymentForm(target),
      lists: LOADING,
      preview: null,
      isLookingForLinks: false,
      ...NOT_RECORDED,
    },
    (text, isError) => text && tell(text, !isError),
  );
  const { getState, setState } = desk.store;
  const now = () => paymentStateOf(getState());

  readInto(desk, 'lists', {
    of: [FUNDING_SOURCES],
    failure: 'Funding sources could not be loaded.',
    ask: () => readFunding(token, () => now().source),
  });
  desk.store.subscribe(({ lists, form }) => {
    const account = lists.value && pickSalaryAccountSource(lists.value);
    if (isAccountPicked || !account || form.fundingId) return;
    isAccountPicked = true;
    setForm({ fundingKind: account.kind, fundingId: account.id });
  });

  /** What the links were found for: one account, amount and day. */
  function linkSubject(): string {
    const { form } = getState();
    return [form.fundingKind, form.fundingId, now().totals.recording, form.paidOn].join('|');
  }

  function setForm(part: Partial<PaymentForm>): void {
    const subject = linkSubject();
    setState(({ form }) => ({ form: { ...form, ...part } }));
    if (linkSubject() !== subject || part.seeksLinks !== undefined) void findLinks();
  }

  async function findLinks(): Promise<void> {
    const pass = links.enter();
    const { form } = getState();
    const total = now().totals.recording;
    const isWanted = form.seeksLinks && form.fundingId !== '' && total > 0;
    setState({
      isLookingForLinks: isWanted,
      form: { ...form, links: form.seeksLinks ? NO_LINKS : { ...NO_LINKS, copy: form.links.copy } },
    });
    if (!isWanted) return;
    await pause(TYPING_MS);
    if (!pass.current) return;
    const query = new URLSearchParams({
      funding_id: form.fundingId,
      funding_kind: form.fundingKind,
      amount: String(total),
      paid_on: form.paidOn,
    });
    const found = await fetchAuthedResource(`/hr/payroll/funding-matches?${query}`, token).then(
      (reply) => chooseHistoricalLinks(total, form.paidOn, readBooksEntries(reply)),
      (error: unknown) => ({
        ...NO_LINKS,
        copy: parseApiError(error, 'It could not be looked up whether this salary expense is posted already.'),
      }),
    );
    if (!pass.current) return;
    setState((state) => ({ isLookingForLinks: false, preview: null, form: { ...state.form, links: found } }));
  }

  function clearPreview(): void {
    reviews.close();
    setState({ preview: null });
  }

  /** What was said of the press before isn't true any more. */
  function hush(): void {
    setState({ said: NOTHING_SAID });
    host.onMessage('');
  }

  /** What the open panel says of a recorded batch isn't said a second time. */
  function tellHost(end: BatchEnd, words: string): void {
    const { latest } = salaryRecording.getState();
    const isSaid = isOpen && isBooked(end) && peopleOfBatch(latest, getState().target).length > 0;
    host.onMessage(isSaid ? '' : words, isBooked(end) ? 'ok' : 'err');
  }

  /**
   * Tells the end of a batch. The panel reads it from `salaryRecording`: it may be about another installment by now.
   * The host reads its rows again, without a clear answer as well, for nobody knows what they are owed now. `sent` is
   * null for a batch of an earlier panel, of which nobody knows what it left. `asked` is the host as it was then.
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
        amount: done.length > 0 ? sumOf(done, ({ recording }) => recording) : sent.totals.recording,
        remainingAfter: leftAfter(end.answer, sent),
      });
    } else if (end.status === 'found') {
      await asked.onRecorded({
        recorded: true,
        count: end.payments.length,
        amount: sumOf(end.payments, ({ amount }) => amount),
        remainingAfter: sent?.remainingAfter ?? null,
      });
    } else {
      await asked.onRecorded();
    }
  }

  function refusal(): string {
    const { form, isLookingForLinks } = getState();
    const { selectionIssue, dateIssue, source, usdIssue, balanceIssue, totals } = now();
    const reserved = recordedSalaryBatch();
    if (selectionIssue || dateIssue) return selectionIssue || dateIssue;
    if (!source) return 'Choose an existing funding source. Typed text alone is not a source.';
    if (!form.reference.trim()) return 'Enter a batch reference. Nothing was recorded.';
    if (form.reference.trim() === reserved?.reference) {
      return `${reserved.reference} is recorded history (${reserved.count} / ${formatMoneyWhole(reserved.amountTzs)} from ${reserved.source}). It was not recreated.`;
    }
    if (isLookingForLinks) return 'Wait until the books have been searched for this salary expense.';
    const overpaid = totals.overpayments.map(({ employeeName, reason }) => `${employeeName}: ${reason}`);
    return usdIssue || balanceIssue || overpaid.join(' ');
  }

  return {
    ...desk,
    tell,
    clearPreview,
    follow(target, nextHost) {
      host = nextHost;
      const before = getState();
      if (target === before.target) return;
      // What was said of one installment isn't true of another.
      if (!isSameInstallment(target, before.target)) setState(NOT_RECORDED);
      const [subject, batch] = [linkSubject(), JSON.stringify(now().batch)];
      const form = followTarget(before.form, before.target, target);
      setState({ target, form });
      if (JSON.stringify(now().batch) !== batch) clearPreview();
      if (linkSubject() !== subject || form.seeksLinks !== before.form.seeksLinks) void findLinks();
    },
    followBatches() {
      isOpen = true;
      const stop = batchEnds.add((end, sent, said) => {
        tellHost(end, said);
        if (!isBooked(end)) return;
        setState({ hasRecorded: true });
        const { form } = getState();
        setForm({
          ...afterBatch(form, { end, sent, place: now().batch }),
          // What the books held is used up now, also for a second half of the same amount.
          seeksLinks: form.seeksLinks,
          receipt: form.receipt.trim() === fieldText(sent.receipt) ? '' : form.receipt,
        });
      });
      return () => {
        isOpen = false;
        stop();
      };
    },
    change(part) {
      // A note of the receipt leaves the review on view: it only is no longer of this batch.
      if (Object.keys(part).some((name) => name !== 'receipt')) clearPreview();
      setForm(part);
    },
    chooseSource(source) {
      clearPreview();
      const { lists, form } = getState();
      if (source) setState({ lists: withChosen(lists, source) });
      setForm({ fundingKind: source?.kind ?? form.fundingKind, fundingId: source?.id ?? '' });
    },
    chooseSalaryAccount(mode) {
      clearPreview();
      const { lists, form } = getState();
      const account = lists.value && pickSalaryAccountSource(lists.value);
      setForm({
        seeksLinks: mode === 'historical',
        links: { ...NO_LINKS, copy: mode === 'new' ? NEW_PAYMENT : '' },
        fundingKind: account?.kind ?? form.fundingKind,
        fundingId: account?.id ?? form.fundingId,
      });
    },
    async review() {
      const issue = refusal();
      if (issue) return tell(issue, false);
      const pass = reviews.enter();
      const asked = host;
      hush();
      await desk.press(
        'review',
        async () => {
          const { batch } = now();
          const answer = await reviewSalaries(token, batch);
          if (!pass.current) return undefined;
          setState({ preview: { answer, reviewed: JSON.stringify(batch), words: previewWords(answer) } });
          // A colleague may have paid them since the list was read.
          if (!answer.items.every(isReadyItem)) await asked.onRecorded();
          return undefined;
        },
        'The preview failed. The selection and amounts were kept.',
      );
    },
    async record() {
      if (isRecordingSalaries()) return;
      const { preview, target } = getState();
      const sent = now();
      const [reason] = preview ? previewItemReasons(preview.answer) : [];
      const issue = refusal() || sent.gate.reason || reason;
      if (issue) return tell(issue, false);
      const { batch } = sent;
      const facts = { ...sent, rows: target.rows };
      const wordsOf = (end: BatchEnd) => recordedWords(end, facts);
      const asked = host;
      // Who was paid meanwhile was read by now.
      setForm({ known: {} });
      setState({ preview: preview && { ...preview, words: '' } });
      const end = await recordSalaries(token, { batch, title: batchTitle(target, batch), wordsOf });
      if (!end) return;
      // What was refused says why in the review, if it still is about that batch; everything else needs a new one.
      const reviewed = JSON.stringify(batch);
      const answer = end.status === 'refused' && reviewed === JSON.stringify(now().batch) ? end.answer : null;
      setState({ preview: answer && { answer, reviewed, words: '' } });
      await tellEnd(end, recordedWords(end, facts, true), sent, asked);
    },
    async settle(open) {
      const wordsOf = (end: BatchEnd) => settledWords(end, fieldText(sentBatch(open).batch_reference));
      const asked = host;
      const end = await settleSalaries(token, open, wordsOf);
      if (!end) return;
      clearPreview();
      await tellEnd(end, wordsOf(end), null, asked);
    },
  };
}

function previewWords(answer: SalaryBatchAnswer): string {
  const reasons = previewItemReasons(answer);
  if (reasons.length === 0) {
    return answer.blockReason || 'Preview ready. No balance was changed and no money was sent.';
  }
  const ready = answer.items.filter(isReadyItem).length;
  return `${ready} ready to pay. Not selected: ${someOf(reasons, ' ')} Nothing was recorded.`;
}
