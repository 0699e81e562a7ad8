import { requireAnother } from '@/core/http/lostLike';
import { submissionFailure } from '@/core/http/requireBooked';
import { openSubmissions, type Submission, submitOnce } from '@/core/http/submissionMemory';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';

import { confirmSensitiveAssistantAction, type SensitiveActionKind } from './deviceConfirmation';

/** Something of a draft that has its answer: the books hold it, or an earlier record in its place. */
export type Booked = {
  /** Tells it from the others of a series; empty when there is only one. */
  readonly item: string;
  /** In the user's words, such as "T 125 DEF · TZS 500,000". */
  readonly title: string;
  /** As the books hold it. */
  readonly record: JsonRecord;
  /** It had gone out before, and counts once. */
  readonly isRepeat: boolean;
  /** What was sent now is not in the books: `record` is an earlier one. */
  readonly isEarlier: boolean;
};

export interface SendOnce {
  /** Names the draft, also to servers that take nothing but a UUID for a key. */
  readonly id: string;
  /** Fails where the books don't hold it. What went through in an earlier turn isn't sent again. */
  submit(submission: Submission, item?: string): Promise<Booked>;
  /** For what `records/` books by itself, through the same memory: it is given the name of the form. */
  book(
    title: string,
    write: (form: string) => Promise<Pick<Booked, 'record'> & Partial<Pick<Booked, 'isRepeat' | 'isEarlier'>>>,
    item?: string,
  ): Promise<Booked>;
}

interface Posting {
  readonly token: string;
  /** Of the draft: it stays until a refusal, so that an unclear try is known again. */
  readonly id: string;
  readonly deviceCheck?: SensitiveActionKind;
  /** What an earlier turn has booked. */
  readonly booked?: readonly Booked[];
  /** Called after each answer: a phone may stop before the turn ends. */
  keep?(booked: readonly Booked[]): Promise<void>;
}

export type Posted<Done> = { readonly booked: readonly Booked[]; readonly usedBiometric: boolean } & (
  | { readonly status: 'done'; readonly done: Done }
  /** Whoever holds the device didn't confirm: nothing was sent. */
  | { readonly status: 'not confirmed'; readonly message: string }
  /** Nobody knows whether the last one is in the books. */
  | { readonly status: 'unknown'; readonly error: unknown }
  | { readonly status: 'failed'; readonly error: unknown }
);

/** All that the assistant writes goes out here: after the device check, each submission once. */
export async function postOnce<Done>(
  posting: Posting,
  post: (sendOnce: SendOnce) => Promise<Done>,
): Promise<Posted<Done>> {
  const { token, id, deviceCheck, keep } = posting;
  const check = deviceCheck ? await confirmSensitiveAssistantAction(deviceCheck) : { ok: true, usedBiometric: false };
  const { usedBiometric } = check;
  let booked = posting.booked ?? [];
  if (!check.ok) {
    return { status: 'not confirmed', message: check.message ?? 'Uthibitisho umefutwa.', booked, usedBiometric };
  }

  async function once(item: string, send: (form: string) => Promise<Omit<Booked, 'item'>>): Promise<Booked> {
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
        await requireAnother({ form, ...submission });
        // Another tab that sends the same draft has the same key.
        const outcome = await submitOnce(token, { form, newKey: form, ...submission });
        if (outcome.status !== 'booked' && outcome.status !== 'booked before') throw submissionFailure(outcome);
        return {
          title: submission.title ?? '',
          record: isJsonRecord(outcome.answer) ? outcome.answer : (recordsIn(outcome.answer)[0] ?? {}),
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
    return { status: isUnclearWriteError(error) ? 'unknown' : 'failed', error, booked, usedBiometric };
  }
}

/** A try of this draft has had no clear answer yet. */
export function mayBeBooked(id: string): boolean {
  return id !== '' && openSubmissions().some(({ form }) => form.startsWith(id));
}

export function readBooked(stored: unknown): readonly Booked[] {
  return recordsIn(stored).map(({ item, title, record, isRepeat, isEarlier }) => ({
    item: fieldText(item),
    title: fieldText(title),
    record: isJsonRecord(record) ? record : {},
    isRepeat: isRepeat === true,
    isEarlier: isEarlier === true,
  }));
}
