import { pause } from '@/core/actions/abortableWait';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessClock } from '@/core/time/businessTime';

import { mutateAuthedResource } from './authedCalls';
import { isAwaited, type OpenSubmission, type RecordName } from './openSubmission';
import { submissionFailure } from './requireBooked';
import { authSessionWasReplaced, currentAuthSessionEpoch } from './sessionEpoch';
import { closeSubmission, submitOnce } from './submissionMemory';
import { writesOver } from './writesOver';

/** A decision about a record, or what else is done with it once, where the server heeds no key. */
export interface Step {
  /** Several for what is done with all of them at once. */
  readonly record: RecordName | readonly RecordName[];
  readonly path: string;
  readonly method?: 'POST' | 'DELETE';
  readonly body?: JsonRecord;
  /** In the user's words, such as "The approval". */
  readonly title: string;
  /** Where the server heeds one, the line may send it again by itself. */
  readonly key?: string;
  readonly timeoutMs?: number;
}

/** Nobody can say yet whether the step was taken. */
export class UnsettledStep extends Error {
  constructor(
    /** Its answer or its end may still come, or the record can't be read. */
    readonly reason: 'awaited' | 'unread',
    message: string,
  ) {
    super(message);
  }
}

export type StepEnd<Now> =
  | { readonly status: 'taken'; readonly answer: unknown }
  /** `title` had no clear answer, now or earlier. Nothing else was sent: tell the user how the record stands. */
  | { readonly status: 'unclear'; readonly title: string; readonly now: Now };

/**
 * Sends a step, and notes it until a clear answer: without one, nothing else is done with the record before
 * `readAgain` has read it anew, in whatever tab. Fails when the step is refused, and while the record can't be read.
 *
 * What moves money gives `isDone`. A busy server may do it long after the answer was given up: until the record shows
 * it, or two minutes have passed, nobody can do it again.
 */
export async function takeStep<Now>(
  token: string,
  { record, path, method = 'POST', body = {}, title, key, timeoutMs }: Step,
  readAgain: () => Promise<Now>,
  isDone?: (now: Now) => boolean,
): Promise<StepEnd<Now>> {
  const outcome = await submitOnce(token, {
    path,
    content: body,
    title,
    records: [record].flat(),
    untilRead: true,
    mayComeLate: isDone !== undefined,
    timeoutMs,
    send: () => mutateAuthedResource(method, path, token, body, { idempotencyKey: key, timeoutMs }),
  });
  if (outcome.status === 'booked' || outcome.status === 'booked before') {
    return { status: 'taken', answer: outcome.answer };
  }
  if (outcome.status === 'refused') throw outcome.error;
  const { open } = outcome;
  if (open.resend !== 'once read') throw submissionFailure(outcome);
  if (outcome.status === 'held' && isAwaited(open) && !isDone) throw awaited(open);
  const now = await readAgain().catch(() => {
    throw new UnsettledStep(
      'unread',
      `${open.title} had no clear answer, and what became of it can't be read now. Try again to look.`,
    );
  });
  if (isDone && !isDone(now) && isAwaited(open)) {
    if (outcome.status === 'unknown') void lookOn(open, async () => isDone(await readAgain()));
    throw awaited(open);
  }
  await closeSubmission(open.key);
  return { status: 'unclear', title: open.title, now };
}

function awaited({ title, mayComeLate, awaitedUntil }: OpenSubmission): UnsettledStep {
  const message = mayComeLate
    ? `${title} has no clear answer yet, and may still be carried out. Nothing else is done here before it shows, or before ${businessClock(awaitedUntil)}.`
    : `${title} is being sent, and its answer may still come. Wait a moment.`;
  return new UnsettledStep('awaited', message);
}

const LOOK_AGAIN_MS = 10_000;

/** Nobody has to press for it: once the record shows that it was done, the lists show it too. */
async function lookOn(open: OpenSubmission, isDone: () => Promise<boolean>): Promise<void> {
  const session = currentAuthSessionEpoch();
  for (;;) {
    await pause(LOOK_AGAIN_MS);
    if (!isAwaited(open) || authSessionWasReplaced(session)) return;
    if (await isDone().catch(() => false)) break;
  }
  await closeSubmission(open.key);
  writesOver.tell(open.path);
}

/** `standing` says how the record is now. */
export function unclearStepWords({ title }: { readonly title: string }, standing: string): string {
  return `${title} had no clear answer. ${standing} Look at it before you press again.`;
}
