import { isAnother } from '@/core/http/lostLike';
import { type BookedOutcome, requireBooked } from '@/core/http/requireBooked';
import { type Submission, submitOnce } from '@/core/http/submissionMemory';
import type { OpenList } from '@/resource-list/contract/openList';
import {
  bookedOnceWords,
  type Correctable,
  type EarlierRecord,
  earlierRecord,
  offerCorrection,
} from '@/ui/submissions/earlierRecord';

import type { SentForm } from './recordForms';
import { type Sending, sendForm } from './sendForm';

export interface FormSubmission extends Submission {
  /** For an earlier try that is in the books with what the form said then. */
  readonly correctable?: Correctable;
}

type Answers = readonly unknown[];

interface Booking extends Omit<Sending<Answers>, 'send' | 'saved'> {
  readonly form: SentForm;
  /** What the form books, one after the other. The first that fails ends it. */
  submissions(token: string): readonly FormSubmission[] | Promise<readonly FormSubmission[]>;
  /** Once the books hold what was sent: what they answered, or nothing where an earlier record was corrected. */
  saved?(answers: Answers): void;
  /** After each, before the next goes out. */
  booked?(answer: unknown): void;
  /** So many of several are in the books; the others aren't. */
  stopped?(done: number, all: number): void;
  /** For what had gone out before and is in the books once; words of its own when absent. */
  repeated?(answers: Answers): readonly [title: string, message: string] | undefined;
  /** How the user gets another record beside an earlier one. */
  readonly another?: string;
}

interface BookedForm {
  readonly answers: Answers;
  readonly earlier: readonly EarlierRecord[];
  /** One that had gone out before. */
  readonly repeat?: BookedOutcome;
}

/**
 * Sends a form whose records must be booked once, whatever becomes of its answers. When the books hold an earlier try
 * in their place, the user reads which, and may have it corrected; else the form stays, and sends another one. True
 * once the books hold what the form says.
 */
export async function bookForm(list: OpenList, booking: Booking): Promise<boolean> {
  const { submissions, booked, stopped, another, saved, success, repeated, ...sending } = booking;
  const { form, readAgain } = sending;
  const done: { result?: BookedForm; isRefusedAgain?: boolean } = {};

  async function send(token: string): Promise<BookedForm> {
    const all = await submissions(token);
    const answers: unknown[] = [];
    const earlier: EarlierRecord[] = [];
    let repeat: BookedOutcome | undefined;
    for (const submission of all) {
      if (!(await isAnother({ form: form.key, ...submission }))) return { answers, earlier };
    }
    for (const [at, submission] of all.entries()) {
      const outcome = await submitOnce(token, { form: form.key, ...submission });
      if (outcome.status === 'booked before') {
        earlier.push(earlierRecord(outcome, submission.content, submission.correctable));
        continue;
      }
      if (outcome.status !== 'booked') {
        done.isRefusedAgain = outcome.status === 'refused' && outcome.isRepeat;
        if (at > 0) stopped?.(at, all.length);
      }
      // The server's own refusal names the fields.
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
      finish() {
        if (done.result?.answers.length) form.finish();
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
      return repeated ? repeated(answers) : bookedOnceWords(repeat);
    },
  });
  // An earlier try may be why it was refused.
  if (done.isRefusedAgain) await (readAgain ?? list.reload)();
  const { earlier = [], answers = [] } = done.result ?? {};
  if (!isAnswered || earlier.length === 0) return answers.length > 0;
  const isCorrected = await correctEarlier(list, earlier, { readAgain, another });
  if (answers.length > 0) return isCorrected;
  if (isCorrected) {
    form.finish();
    saved?.([]);
  } else if (form.startAnother) form.startAnother();
  else form.refuse({});
  return isCorrected;
}

/** True once the books hold what was sent now. */
export async function correctEarlier(
  list: OpenList,
  earlier: readonly EarlierRecord[],
  { readAgain, another }: Pick<Booking, 'readAgain' | 'another'> = {},
): Promise<boolean> {
  if (!(await offerCorrection(earlier, another))) return false;
  return sendForm(list, {
    async send(token) {
      for (const { correct } of earlier) await correct?.(token);
    },
    readAgain,
    success: () => ['Corrected', 'The books hold what was sent now.'],
    failure: ['Update failed', 'Could not correct the booked record.'],
  });
}
