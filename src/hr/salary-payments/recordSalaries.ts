import { createStore } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { fetchAuthedResource, fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch, sessionChangeListeners } from '@/core/http/sessionEpoch';
import { closeSubmission, loadUnconfirmedSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { writeEndListeners } from '@/core/http/trackWrite';
import { mayStillBeAnswered, type RecordName, type UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatBusinessTime } from '@/core/time/businessTime';
import { readPayrollMonthSummary } from '@/hr/shell/payrollMonthSummary';
import { showAlert } from '@/platform/dialogs';
import { createListeners } from '@/platform/listeners';

import { isSalaryBatchSaved, readSalaryBatchAnswer, type SalaryBatch, type SalaryBatchAnswer } from './salaryBatch';
import {
  determineSalaryBatchStatus,
  paymentsWithoutReference,
  readStoredPayments,
  type StoredPayment,
} from './salaryBatchStatus';

/** How recording a batch ended. */
export type SalaryBatchResult =
  | { readonly status: 'recorded'; readonly answer: SalaryBatchAnswer }
  /** The answer was lost, but the batch is in the books. */
  | { readonly status: 'found'; readonly payments: readonly StoredPayment[] }
  | { readonly status: 'refused'; readonly answer: SalaryBatchAnswer | null; readonly message: string }
  | { readonly status: 'unclear'; readonly message: string };

/** The last batch of this session, from any panel. Recording continues even if the panel is closed. */
export interface SalaryRecording {
  readonly title: string;
  /** One name for each salary in the batch, with its month and installment. */
  readonly records: readonly RecordName[];
  /** Null while the batch is being recorded. */
  readonly end: SalaryBatchResult | null;
  /** The result as a message, for panels that are opened later. */
  readonly said: string;
}

interface NewRecording {
  readonly batch: SalaryBatch;
  /** Names the batch in messages, such as "12 salaries, TZS 4,500,000". */
  readonly title: string;
  /** The message that tells the user how the batch ended. */
  wordsOf(end: SalaryBatchResult): string;
}

const PATH = '/hr/payroll/payments';
const NOT_RECORDED = 'The payment was not recorded. The selection and amounts were kept.';
const UNCHECKED =
  'The payment reference could not be checked. Do not submit it again until the history shows whether it was stored.';
const LOOK_AGAIN_MS = 5_000;

export const salaryRecordingStore = createStore<{ readonly latest: SalaryRecording | null }>(() => ({ latest: null }));
sessionChangeListeners.add(() => salaryRecordingStore.setState({ latest: null }));

/** Called with the result, the sent batch and the message when a batch has ended, however late. */
export const salaryBatchResultListeners = createListeners<[end: SalaryBatchResult, sent: JsonRecord, said: string]>();

/** Names the salaries of a batch. While the batch is unconfirmed, no other batch can pay them. */
export function salaryRecordNames(batch: Place & Pick<SalaryBatch, 'payouts'>): readonly RecordName[] {
  return batch.payouts.map(({ employee_id }) => `${placeName(batch)}${employee_id}` as const);
}

type Place = Pick<SalaryBatch, 'period_start' | 'installment'>;

function placeName({ period_start, installment }: Place) {
  return `salary:${period_start.slice(0, 7)}/${installment}/` as const;
}

/**
 * The employees of a batch, if it was for this month and installment and includes a chosen employee. An empty `chosen`
 * also matches, because fully paid employees are no longer selected.
 */
export function getRecordedEmployeeIds(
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
  const { latest } = salaryRecordingStore.getState();
  return latest !== null && latest.end === null;
}

/** Removes the result of the last batch when it is out of date, for example after a reversal. */
export function clearSalaryRecording(): void {
  if (!isRecordingSalaries()) salaryRecordingStore.setState({ latest: null });
}

/** Asks the server what recording a batch would do. Nothing is saved. */
export async function reviewSalaries(token: string, batch: SalaryBatch): Promise<SalaryBatchAnswer> {
  clearSalaryRecording();
  return readSalaryBatchAnswer(await fetchAuthedResourcePost(PATH, token, batch, { onlyReads: true }));
}

/**
 * Records paid salaries only once. The server ignores idempotency keys here, so an unconfirmed batch is looked up in
 * the books before anything else is recorded for its employees. Returns null while another batch is being recorded.
 */
export function recordSalaries(
  token: string,
  { batch, title, wordsOf }: NewRecording,
): Promise<SalaryBatchResult | null> {
  return work({ title, records: salaryRecordNames(batch), sent: batch }, wordsOf, async () => {
    const content = { ...batch, confirm: true };
    const outcome = await submitOnce(token, {
      path: PATH,
      content,
      title,
      records: salaryRecordNames(batch),
      isConfirmedByReload: true,
      mayComeLate: true,
      send: () => mutateAuthedResource('POST', PATH, token, content, { skipAutoRetry: true, max429Retries: 0 }),
      judge: (reply) => (isSalaryBatchSaved(readSalaryBatchAnswer(reply)) ? 'booked' : 'refused'),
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
        return { status: 'refused', answer: null, message: heldWords(outcome.unconfirmed) };
      case 'unknown':
        return findBatch(token, outcome.unconfirmed, wordsOf);
    }
  });
}

/** Looks up an unconfirmed batch in the books. Returns null while another batch is being recorded. */
export function resolveUnconfirmedSalaries(
  token: string,
  open: UnconfirmedSubmission,
  wordsOf: NewRecording['wordsOf'],
): Promise<SalaryBatchResult | null> {
  return work({ ...open, sent: getLastSentBatch(open) }, wordsOf, () => findBatch(token, open, wordsOf));
}

function heldWords(open: UnconfirmedSubmission): string {
  return mayStillBeAnswered(open)
    ? notKnownYet(open)
    : `${open.title}: we're not sure whether this was recorded. Check it before you record anything else for these employees.`;
}

/** The message while a batch is being recorded. */
export function salaryRecordingMessage({ title }: SalaryRecording): string {
  return `${title}: being recorded. We're waiting for confirmation.`;
}

async function work(
  subject: Pick<SalaryRecording, 'title' | 'records'> & { readonly sent: JsonRecord },
  wordsOf: NewRecording['wordsOf'],
  send: () => Promise<SalaryBatchResult>,
): Promise<SalaryBatchResult | null> {
  if (isRecordingSalaries()) return null;
  const session = currentAuthSessionEpoch();
  const { title, records, sent } = subject;
  const tell = (end: SalaryBatchResult | null, said: string) => {
    if (!authSessionWasReplaced(session)) salaryRecordingStore.setState({ latest: { title, records, end, said } });
  };
  tell(null, '');
  let end: SalaryBatchResult = { status: 'unclear', message: `${NOT_RECORDED} ${UNCHECKED}` };
  try {
    end = await send();
  } finally {
    tell(end, wordsOf(end));
  }
  if (!authSessionWasReplaced(session)) salaryBatchResultListeners.tell(end, sent, wordsOf(end));
  return end;
}

export function isBatchRecorded({ status }: SalaryBatchResult): boolean {
  return status === 'recorded' || status === 'found';
}

/** The content of the last attempt to send this batch. */
export function getLastSentBatch({ contents }: UnconfirmedSubmission): JsonRecord {
  return contents.at(-1) ?? {};
}

/** A busy server may record a batch long after the request timed out. */
async function findBatch(
  token: string,
  open: UnconfirmedSubmission,
  wordsOf: NewRecording['wordsOf'],
): Promise<SalaryBatchResult> {
  const end = await look(token, open);
  if (end) return end;
  void waitForBatchResult(token, open, wordsOf);
  return { status: 'unclear', message: notKnownYet(open) };
}

function notKnownYet({ title, awaitedUntil }: UnconfirmedSubmission): string {
  return `${title}: we don't know yet whether this was recorded. We keep checking until ${formatBusinessTime(awaitedUntil)}. Until then, you can pay other employees, but not these.`;
}

/** Keys of the batches that are being looked up. */
const wanted = new Set<string>();

/**
 * Looks up an unconfirmed batch until its result is known. If the user has recorded another batch since, an alert shows
 * the result.
 */
export async function waitForBatchResult(
  token: string,
  open: UnconfirmedSubmission,
  wordsOf: NewRecording['wordsOf'],
): Promise<void> {
  const { key, title, records } = open;
  if (wanted.has(key)) return;
  wanted.add(key);
  const session = currentAuthSessionEpoch();
  let end: SalaryBatchResult | null = null;
  while (!end && !authSessionWasReplaced(session)) {
    await pause(LOOK_AGAIN_MS);
    const isOpen = (await loadUnconfirmedSubmissions()).some((one) => one.key === key);
    end = await look(token, open);
    // Another tab has already found the result.
    if (!isOpen) break;
  }
  wanted.delete(key);
  if (!end || authSessionWasReplaced(session)) return;
  const { latest } = salaryRecordingStore.getState();
  const said = wordsOf(end);
  if (latest && !isSameData(latest.records, records)) void showAlert(title, said);
  else salaryRecordingStore.setState({ latest: { title, records, end, said } });
  salaryBatchResultListeners.tell(end, getLastSentBatch(open), said);
  writeEndListeners.tell(PATH);
}

/** Looks up a batch once. Returns null if the books don't show it yet and the server may still record it. */
async function look(token: string, open: UnconfirmedSubmission): Promise<SalaryBatchResult | null> {
  const isOver = !mayStillBeAnswered(open);
  const failure = `${open.title}: the connection dropped.`;
  const standing = await readStanding(token, open).catch(() => null);
  if (standing?.status === 'stored') {
    await closeSubmission(open.key);
    return { status: 'found', payments: standing.payments };
  }
  if (!isOver) return null;
  if (!standing) return { status: 'unclear', message: `${failure} ${UNCHECKED}` };
  await closeSubmission(open.key);
  return standing.status === 'untouched'
    ? { status: 'refused', answer: null, message: `${failure} Nothing was recorded.` }
    : {
        status: 'unclear',
        message: `${failure} Some of these employees have been paid in another way since. Check their payment history before you record anything for them.`,
      };
}

async function readStanding(token: string, open: UnconfirmedSubmission) {
  const sent = getLastSentBatch(open);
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
  return determineSalaryBatchStatus(sent, payments, summary);
}
