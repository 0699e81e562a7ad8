import { createStore } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { fetchAuthedResource, fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isAwaited, type OpenSubmission, type RecordName } from '@/core/http/openSubmission';
import { authSessionWasReplaced, currentAuthSessionEpoch, sessionChanged } from '@/core/http/sessionEpoch';
import { closeSubmission, submitOnce } from '@/core/http/submissionMemory';
import { fieldText } from '@/core/json/jsonRecord';
import { readPayrollMonthSummary } from '@/hr/shell/payrollMonthSummary';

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
/** After that the server has surely ended its work on a batch, however it went. */
const SERVER_MS = 30_000;
const LOOK_AGAIN_MS = 5_000;

export const salaryRecording = createStore<{ readonly latest: SalaryRecording | null }>(() => ({ latest: null }));
sessionChanged.add(() => salaryRecording.setState({ latest: null }));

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
  return work({ title, records: salaryRecords(batch) }, wordsOf, async () => {
    const content = { ...batch, confirm: true };
    const outcome = await submitOnce(token, {
      path: PATH,
      content,
      title,
      records: salaryRecords(batch),
      untilRead: true,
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
        return findBatch(token, outcome.open, parseApiError(outcome.error, NOT_RECORDED));
    }
  });
}

/** Looks for a batch whose answer was lost, in this session or before it. Null when another one is under way. */
export function settleSalaries(
  token: string,
  open: OpenSubmission,
  wordsOf: NewRecording['wordsOf'],
): Promise<BatchEnd | null> {
  return work(open, wordsOf, () => findBatch(token, open, `${open.title} had no clear answer.`));
}

function heldWords(open: OpenSubmission): string {
  return isAwaited(open)
    ? `${open.title} is being recorded. Wait for its answer.`
    : `${open.title} had no clear answer. Look whether it was recorded before anything else is recorded for these employees.`;
}

/** While a batch is under way. */
export function recordingWords({ title }: SalaryRecording): string {
  return `${title}: being recorded. Its answer is waited for, or looked up in the books.`;
}

async function work(
  subject: Pick<SalaryRecording, 'title' | 'records'>,
  wordsOf: NewRecording['wordsOf'],
  send: () => Promise<BatchEnd>,
): Promise<BatchEnd | null> {
  if (isRecordingSalaries()) return null;
  const session = currentAuthSessionEpoch();
  const { title, records } = subject;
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
  return end;
}

/** Looks until the books tell what became of a batch, or the server can't be at work on it any more. */
async function findBatch(token: string, open: OpenSubmission, failure: string): Promise<BatchEnd> {
  const session = currentAuthSessionEpoch();
  for (;;) {
    const isOver = Date.now() > open.sentAt + SERVER_MS;
    const standing = await readStanding(token, open).catch(() => null);
    if (standing?.status === 'stored') {
      await closeSubmission(open.key);
      return { status: 'found', payments: standing.payments };
    }
    if (isOver && standing) {
      await closeSubmission(open.key);
      return standing.status === 'untouched'
        ? { status: 'refused', answer: null, message: `${failure} The books show that nothing was recorded.` }
        : {
            status: 'unclear',
            message: `${failure} Some of these employees were paid otherwise meanwhile. Look at their payment history before you record anything for them.`,
          };
    }
    if (isOver || authSessionWasReplaced(session)) return { status: 'unclear', message: `${failure} ${UNCHECKED}` };
    await pause(LOOK_AGAIN_MS);
  }
}

async function readStanding(token: string, { contents }: OpenSubmission) {
  const sent = contents.at(-1) ?? {};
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
