import { createStore } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { fetchAuthedResource, fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isAwaited, type OpenSubmission, type RecordName } from '@/core/http/openSubmission';
import { authSessionWasReplaced, currentAuthSessionEpoch, sessionChanged } from '@/core/http/sessionEpoch';
import { closeSubmission, readSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { writesOver } from '@/core/http/writesOver';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessClock } from '@/core/time/businessTime';
import { readPayrollMonthSummary } from '@/hr/shell/payrollMonthSummary';
import { showAlert } from '@/platform/dialogs';
import { createListeners } from '@/platform/listeners';

import { isWritten, readSalaryBatchAnswer, type SalaryBatch, type SalaryBatchAnswer } from './salaryBatch';
import { batchStanding, paymentsWithoutReference, readStoredPayments, type StoredPayment } from './salaryEvidence';

/** What became of a batch that was to be recorded. */
export type BatchEnd =
  | { readonly status: 'recorded'; readonly answer: SalaryBatchAnswer }
  /** Its answer was lost, and the books hold it. */
  | { readonly status: 'found'; readonly payments: readonly StoredPayment[] }
  /** Nothing was recorded. */
  | { readonly status: 'refused'; readonly answer: SalaryBatchAnswer | null; readonly message: string }
  | { readonly status: 'unclear'; readonly message: string };

/** The last batch of this session, whatever panel it came from: one that is under way outlives its panel. */
export interface SalaryRecording {
  readonly title: string;
  /** Whose salaries of which installment. */
  readonly records: readonly RecordName[];
  /** Null while it is being recorded. */
  readonly end: BatchEnd | null;
  /** The end in words, for who opens the panel only afterwards. */
  readonly said: string;
}

interface NewRecording {
  readonly batch: SalaryBatch;
  /** In the user's words, such as "12 salaries · TZS 4,500,000". */
  readonly title: string;
  /** Tells the end to the user. */
  wordsOf(end: BatchEnd): string;
}

const PATH = '/hr/payroll/payments';
const NOT_RECORDED = 'The payment was not recorded. The selection and amounts were kept.';
const UNCHECKED =
  'The payment reference could not be checked. Do not submit it again until the history shows whether it was stored.';
const LOOK_AGAIN_MS = 5_000;

export const salaryRecording = createStore<{ readonly latest: SalaryRecording | null }>(() => ({ latest: null }));
sessionChanged.add(() => salaryRecording.setState({ latest: null }));

/** Tells how each batch of the user has ended, with what was sent and in words, also when that shows only later. */
export const batchEnds = createListeners<[end: BatchEnd, sent: JsonRecord, said: string]>();

/** Whose salaries a batch pays: until its end is known, nothing else pays these. */
export function salaryRecords(batch: Place & Pick<SalaryBatch, 'payouts'>): readonly RecordName[] {
  return batch.payouts.map(({ employee_id }) => `${placeName(batch)}${employee_id}` as const);
}

type Place = Pick<SalaryBatch, 'period_start' | 'installment'>;

function placeName({ period_start, installment }: Place) {
  return `salary:${period_start.slice(0, 7)}/${installment}/` as const;
}

/**
 * Whom a batch was for, when it was of this month and installment, and of any of those who are chosen now; nobody
 * otherwise. Once all of them are paid, nobody is chosen any more.
 */
export function peopleOf(
  recording: SalaryRecording | null,
  place: Place,
  chosen: readonly { readonly employeeId: string }[],
): readonly string[] {
  const start = placeName(place);
  const records = recording?.records.filter((name) => name.startsWith(start)) ?? [];
  const ids = records.map((name) => name.slice(start.length));
  return chosen.length === 0 || chosen.some(({ employeeId }) => ids.includes(employeeId)) ? ids : [];
}

export function isRecordingSalaries(): boolean {
  const { latest } = salaryRecording.getState();
  return latest !== null && latest.end === null;
}

/** How the last batch ended is put away: something else is done now, or it was reversed. */
export function forgetRecording(): void {
  if (!isRecordingSalaries()) salaryRecording.setState({ latest: null });
}

/** Asks what recording a batch would do. Nothing is written. */
export async function reviewSalaries(token: string, batch: SalaryBatch): Promise<SalaryBatchAnswer> {
  forgetRecording();
  return readSalaryBatchAnswer(await fetchAuthedResourcePost(PATH, token, batch, { onlyReads: true }));
}

/**
 * Enters salaries that were paid into the books, once. The server heeds no key here: a batch without a clear answer is
 * looked for in the books before anything else is recorded for its people. Null when another batch is under way.
 */
export function recordSalaries(token: string, { batch, title, wordsOf }: NewRecording): Promise<BatchEnd | null> {
  return work({ title, records: salaryRecords(batch), sent: batch }, wordsOf, async () => {
    const content = { ...batch, confirm: true };
    const outcome = await submitOnce(token, {
      path: PATH,
      content,
      title,
      records: salaryRecords(batch),
      untilRead: true,
      mayComeLate: true,
      send: () => mutateAuthedResource('POST', PATH, token, content, { sentOnce: true, max429Retries: 0 }),
      judge: (reply) => (isWritten(readSalaryBatchAnswer(reply)) ? 'booked' : 'refused'),
    });
    switch (outcome.status) {
      case 'booked':
      case 'booked before':
        return { status: 'recorded', answer: readSalaryBatchAnswer(outcome.answer) };
      case 'refused': {
        const answer = outcome.error === undefined ? readSalaryBatchAnswer(outcome.answer) : null;
        return {
          status: 'refused',
          answer,
          message: answer?.blockReason || parseApiError(outcome.error, NOT_RECORDED),
        };
      }
      case 'held':
        return { status: 'refused', answer: null, message: heldWords(outcome.open) };
      case 'unknown':
        return findBatch(token, outcome.open, wordsOf);
    }
  });
}

/** Looks for a batch whose answer was lost, in this session or before it. Null when another one is under way. */
export function settleSalaries(
  token: string,
  open: OpenSubmission,
  wordsOf: NewRecording['wordsOf'],
): Promise<BatchEnd | null> {
  return work({ ...open, sent: sentBatch(open) }, wordsOf, () => findBatch(token, open, wordsOf));
}

function heldWords(open: OpenSubmission): string {
  return isAwaited(open)
    ? notKnownYet(open)
    : `${open.title} had no clear answer. Look whether it was recorded before anything else is recorded for these employees.`;
}

/** While a batch is under way. */
export function recordingWords({ title }: SalaryRecording): string {
  return `${title}: being recorded. Its answer is waited for, or looked up in the books.`;
}

async function work(
  subject: Pick<SalaryRecording, 'title' | 'records'> & { readonly sent: JsonRecord },
  wordsOf: NewRecording['wordsOf'],
  send: () => Promise<BatchEnd>,
): Promise<BatchEnd | null> {
  if (isRecordingSalaries()) return null;
  const session = currentAuthSessionEpoch();
  const { title, records, sent } = subject;
  const tell = (end: BatchEnd | null, said: string) => {
    if (!authSessionWasReplaced(session)) salaryRecording.setState({ latest: { title, records, end, said } });
  };
  tell(null, '');
  let end: BatchEnd = { status: 'unclear', message: `${NOT_RECORDED} ${UNCHECKED}` };
  try {
    end = await send();
  } finally {
    tell(end, wordsOf(end));
  }
  if (!authSessionWasReplaced(session)) batchEnds.tell(end, sent, wordsOf(end));
  return end;
}

export function isBooked({ status }: BatchEnd): boolean {
  return status === 'recorded' || status === 'found';
}

/** What went out last. */
export function sentBatch({ contents }: OpenSubmission): JsonRecord {
  return contents.at(-1) ?? {};
}

/** A busy server may record a batch long after its answer was given up: until then, only the books can tell its end. */
async function findBatch(token: string, open: OpenSubmission, wordsOf: NewRecording['wordsOf']): Promise<BatchEnd> {
  const end = await look(token, open);
  if (end) return end;
  void lookOn(token, open, wordsOf);
  return { status: 'unclear', message: notKnownYet(open) };
}

function notKnownYet({ title, awaitedUntil }: OpenSubmission): string {
  return `${title}: not known yet whether this was recorded. The books are looked at again and again, until ${businessClock(awaitedUntil)} at the latest. These employees wait; others can be paid meanwhile.`;
}

/** Those that are looked for. */
const wanted = new Set<string>();

/** Nobody has to press for it. The user may have recorded something else by the time that the books tell the end. */
export async function lookOn(token: string, open: OpenSubmission, wordsOf: NewRecording['wordsOf']): Promise<void> {
  const { key, title, records } = open;
  if (wanted.has(key)) return;
  wanted.add(key);
  const session = currentAuthSessionEpoch();
  let end: BatchEnd | null = null;
  while (!end && !authSessionWasReplaced(session)) {
    await pause(LOOK_AGAIN_MS);
    const isOpen = (await readSubmissions()).some((one) => one.key === key);
    end = await look(token, open);
    // Another tab has heard its end.
    if (!isOpen) break;
  }
  wanted.delete(key);
  if (!end || authSessionWasReplaced(session)) return;
  const { latest } = salaryRecording.getState();
  const said = wordsOf(end);
  if (latest && !isSameData(latest.records, records)) void showAlert(title, said);
  else salaryRecording.setState({ latest: { title, records, end, said } });
  batchEnds.tell(end, sentBatch(open), said);
  writesOver.tell(PATH);
}

/** What became of a batch; null while nobody can say. */
async function look(token: string, open: OpenSubmission): Promise<BatchEnd | null> {
  const isOver = !isAwaited(open);
  const failure = `${open.title} had no clear answer.`;
  const standing = await readStanding(token, open).catch(() => null);
  if (standing?.status === 'stored') {
    await closeSubmission(open.key);
    return { status: 'found', payments: standing.payments };
  }
  if (!isOver) return null;
  if (!standing) return { status: 'unclear', message: `${failure} ${UNCHECKED}` };
  await closeSubmission(open.key);
  return standing.status === 'untouched'
    ? { status: 'refused', answer: null, message: `${failure} The books show that nothing was recorded.` }
    : {
        status: 'unclear',
        message: `${failure} Some of these employees were paid otherwise meanwhile. Look at their payment history before you record anything for them.`,
      };
}

async function readStanding(token: string, open: OpenSubmission) {
  const sent = sentBatch(open);
  const reference = fieldText(sent.batch_reference);
  const days = new URLSearchParams({
    period_start: fieldText(sent.period_start),
    period_end: fieldText(sent.period_end),
  });
  const [stored, summary] = await Promise.all([
    reference && fetchAuthedResource(`${PATH}/by-reference?${new URLSearchParams({ reference })}`, token),
    fetchAuthedResource(`/hr/payroll/summary?${days}`, token).then(readPayrollMonthSummary),
  ]);
  const payments = reference ? readStoredPayments(stored) : paymentsWithoutReference(summary, sent.installment);
  return batchStanding(sent, payments, summary);
}
