import { requireNoDuplicate } from '@/core/http/confirmPossibleDuplicate';
import { buildSubmissionError } from '@/core/http/requireBooked';
import { getUnconfirmedSubmissions, type Submission, submitOnce } from '@/core/http/submissionMemory';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

import { confirmSensitiveAssistantAction, type SensitiveActionKind } from './deviceConfirmation';

/** A payment that the server has answered. The books have it, or an earlier one in its place. */
export type BookedRecord = {
  /** Identifies one payment of a series. Empty if there is only one. */
  readonly item: string;
  /** For the user, such as "T 125 DEF · TZS 500,000". */
  readonly title: string;
  /** The record as it is in the books. */
  readonly record: JsonRecord;
  /** True if it had been sent before. It's booked only once. */
  readonly isRepeat: boolean;
  /** True if this payment wasn't booked, and `record` is an earlier one. */
  readonly isEarlier: boolean;
};

export interface SendOnce {
  /** Identifies the draft. It's a UUID, because some servers accept nothing else as a key. */
  readonly id: string;
  /** Fails if the payment wasn't booked. One that was booked in an earlier turn isn't sent again. */
  submit(submission: Submission, item?: string): Promise<BookedRecord>;
  /** For functions of `records/` that send by themselves. They get a key, so that they also book only once. */
  book(
    title: string,
    write: (
      form: string,
    ) => Promise<Pick<BookedRecord, 'record'> & Partial<Pick<BookedRecord, 'isRepeat' | 'isEarlier'>>>,
    item?: string,
  ): Promise<BookedRecord>;
}

interface Posting {
  readonly token: string;
  /** The draft's id. It stays the same while an attempt is unconfirmed, so that the attempt is found again. */
  readonly id: string;
  readonly deviceCheck?: SensitiveActionKind;
  /** What earlier turns have booked. */
  readonly booked?: readonly BookedRecord[];
  /** Saves the progress after each answer, because the app may be closed before the turn ends. */
  keep?(booked: readonly BookedRecord[]): Promise<void>;
}

export type PostingResult<Done> = { readonly booked: readonly BookedRecord[]; readonly usedBiometric: boolean } & (
  | { readonly status: 'done'; readonly done: Done }
  /** The device's owner didn't confirm, so nothing was sent. */
  | { readonly status: 'not confirmed'; readonly message: string }
  /** The last payment is unconfirmed: it may be in the books. */
  | { readonly status: 'unknown'; readonly error: unknown }
  | { readonly status: 'failed'; readonly error: unknown }
);

/**
 * Sends everything that the assistant writes. It asks the device's owner first, and sends each submission only once.
 */
export async function confirmAndPost<Done>(
  posting: Posting,
  post: (sendOnce: SendOnce) => Promise<Done>,
): Promise<PostingResult<Done>> {
  const { token, id, deviceCheck, keep } = posting;
  const check = deviceCheck ? await confirmSensitiveAssistantAction(deviceCheck) : { ok: true, usedBiometric: false };
  const { usedBiometric } = check;
  let booked = posting.booked ?? [];
  if (!check.ok) {
    return { status: 'not confirmed', message: check.message ?? 'Uthibitisho umefutwa.', booked, usedBiometric };
  }

  async function once(
    item: string,
    send: (form: string) => Promise<Omit<BookedRecord, 'item'>>,
  ): Promise<BookedRecord> {
    const earlier = booked.find((each) => each.item === item);
    if (earlier) return earlier;
    const answered = { item, ...(await send(item ? `${id}:${item}` : id)) };
    booked = [...booked, answered];
    await keep?.(booked);
    return answered;
  }

  const sendOnce: SendOnce = {
    id,
    submit: (submission, item = '') =>
      once(item, async (form) => {
        await requireNoDuplicate({ form, ...submission });
        // A second tab with the same draft uses the same key, so that the server books it once.
        const outcome = await submitOnce(token, { form, newKey: form, ...submission });
        if (outcome.status !== 'booked' && outcome.status !== 'booked before') throw buildSubmissionError(outcome);
        return {
          title: submission.title ?? '',
          record: isJsonRecord(outcome.answer) ? outcome.answer : (readRecords(outcome.answer)[0] ?? {}),
          isRepeat: outcome.status === 'booked' && outcome.isRepeat,
          isEarlier: outcome.status === 'booked before',
        };
      }),
    book: (title, write, item = '') =>
      once(item, async (form) => ({ title, isRepeat: false, isEarlier: false, ...(await write(form)) })),
  };

  try {
    return { status: 'done', done: await post(sendOnce), booked, usedBiometric };
  } catch (error) {
    return { status: isUnconfirmedWriteError(error) ? 'unknown' : 'failed', error, booked, usedBiometric };
  }
}

/** Is an attempt to book this draft still unconfirmed? */
export function hasUnconfirmedSubmission(id: string): boolean {
  return id !== '' && getUnconfirmedSubmissions().some(({ form }) => form.startsWith(id));
}

export function readBookedRecords(stored: unknown): readonly BookedRecord[] {
  return readRecords(stored).map(({ item, title, record, isRepeat, isEarlier }) => ({
    item: fieldText(item),
    title: fieldText(title),
    record: isJsonRecord(record) ? record : {},
    isRepeat: isRepeat === true,
    isEarlier: isEarlier === true,
  }));
}
