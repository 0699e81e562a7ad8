import { confirmPossibleDuplicate } from '@/core/http/confirmPossibleDuplicate';
import { type BookedOutcome, requireBooked } from '@/core/http/requireBooked';
import { type Submission, submitOnce } from '@/core/http/submissionMemory';
import type { OpenList } from '@/resource-list/contract/openList';
import {
  bookedOnceMessage,
  buildEarlierRecord,
  type CorrectionRules,
  type EarlierRecord,
  offerCorrection,
} from '@/ui/submissions/earlierRecord';

import type { SendableForm } from './recordForms';
import { type SendFormOptions, sendForm } from './sendForm';

export interface FormSubmission extends Submission {
  /** How to correct an earlier attempt that was booked with other values. */
  readonly correctable?: CorrectionRules;
}

type Answers = readonly unknown[];

interface BookingOptions extends Omit<SendFormOptions<Answers>, 'send' | 'saved'> {
  readonly form: SendableForm;
  /** The records to book, one after the other. The first failure stops the rest. */
  submissions(token: string): readonly FormSubmission[] | Promise<readonly FormSubmission[]>;
  /** Runs when the form is booked. Gets the server's answers, or none if earlier records were corrected instead. */
  saved?(answers: Answers): void;
  /** Runs after each booked record, before the next one is sent. */
  booked?(answer: unknown): void;
  /** Runs if sending stopped after `done` of `all` records. */
  stopped?(done: number, all: number): void;
  /** What to show if a record was sent twice but booked only once. By default a standard message. */
  repeated?(answers: Answers): readonly [title: string, message: string] | undefined;
  /** Tells the user how to book a separate record, if an earlier one can't be corrected. */
  readonly another?: string;
}

interface BookedForm {
  readonly answers: Answers;
  readonly earlier: readonly EarlierRecord[];
  /** A record that was sent twice but booked only once. */
  readonly repeat?: BookedOutcome;
}

/**
 * Sends a form whose records must be booked only once, even if an answer gets lost. If an earlier attempt was booked
 * with other values, the user sees it and can have it corrected. Otherwise the form stays open, and the next send books
 * a separate record. Returns true if the books match the form.
 */
export async function submitBookingForm(list: OpenList, booking: BookingOptions): Promise<boolean> {
  const { submissions, booked, stopped, another, saved, success, repeated, ...sending } = booking;
  const { form, reload } = sending;
  const done: { result?: BookedForm; isRefusedAgain?: boolean } = {};

  async function send(token: string): Promise<BookedForm> {
    const all = await submissions(token);
    const answers: unknown[] = [];
    const earlier: EarlierRecord[] = [];
    let repeat: BookedOutcome | undefined;
    for (const submission of all) {
      if (!(await confirmPossibleDuplicate({ form: form.key, ...submission }))) return { answers, earlier };
    }
    for (const [at, submission] of all.entries()) {
      const outcome = await submitOnce(token, { form: form.key, ...submission });
      if (outcome.status === 'booked before') {
        earlier.push(buildEarlierRecord(outcome, submission.content, submission.correctable));
        continue;
      }
      if (outcome.status !== 'booked') {
        done.isRefusedAgain = outcome.status === 'refused' && outcome.isRepeat;
        if (at > 0) stopped?.(at, all.length);
      }
      // Throw the server's own error, because it names the fields.
      if (outcome.status === 'refused' && outcome.error !== undefined) throw outcome.error;
      const { answer } = requireBooked(outcome);
      if (outcome.status === 'booked' && outcome.isRepeat) repeat = outcome;
      answers.push(answer);
      booked?.(answer);
    }
    return { answers, earlier, repeat };
  }

  const isAnswered = await sendForm<BookedForm>(list, {
    ...sending,
    form: {
      ...form,
      closeAndReset() {
        if (done.result?.answers.length) form.closeAndReset();
      },
    },
    async send(token) {
      done.result = await send(token);
      return done.result;
    },
    saved({ answers }) {
      if (answers.length > 0) saved?.(answers);
    },
    success({ answers, repeat }) {
      if (answers.length === 0) return undefined;
      if (!repeat) return success?.(answers);
      return repeated ? repeated(answers) : bookedOnceMessage(repeat);
    },
  });
  // The server may have refused it because of an earlier attempt, so reload to show that one.
  if (done.isRefusedAgain) await (reload ?? list.reload)();
  const { earlier = [], answers = [] } = done.result ?? {};
  if (!isAnswered || earlier.length === 0) return answers.length > 0;
  const isCorrected = await correctEarlierRecords(list, earlier, { reload, another });
  if (answers.length > 0) return isCorrected;
  if (isCorrected) {
    form.closeAndReset();
    saved?.([]);
  } else if (form.startAnother) form.startAnother();
  else form.showRefusal({});
  return isCorrected;
}

/** Offers to correct earlier records to what was just sent. Returns true if they were corrected. */
export async function correctEarlierRecords(
  list: OpenList,
  earlier: readonly EarlierRecord[],
  { reload, another }: Pick<BookingOptions, 'reload' | 'another'> = {},
): Promise<boolean> {
  const correct = () =>
    sendForm(list, {
      async send(token) {
        for (const record of earlier) await record.correct?.(token);
      },
      reload,
      success: () => ['Corrected', 'The record now matches what you just sent.'],
      failure: ['Update failed', "Couldn't correct the record."],
    });
  return offerCorrection(earlier, correct, another);
}
