import { pause } from '@/core/actions/abortableWait';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatBusinessTime } from '@/core/time/businessTime';

import { mutateAuthedResource } from './authedCalls';
import { buildSubmissionError } from './requireBooked';
import { authSessionWasReplaced, currentAuthSessionEpoch } from './sessionEpoch';
import { closeSubmission, submitOnce } from './submissionMemory';
import { writeEndListeners } from './trackWrite';
import { mayStillBeAnswered, type RecordName, type UnconfirmedSubmission } from './unconfirmedSubmission';

/** An action on a record that must happen only once, such as an approval, although the server ignores keys. */
export interface RecordStep {
  /** Several records if the action changes all of them at once. */
  readonly record: RecordName | readonly RecordName[];
  readonly path: string;
  readonly method?: 'POST' | 'DELETE';
  readonly body?: JsonRecord;
  /** Describes the step to users, such as "The approval". */
  readonly title: string;
  /** Only if the server respects keys. Then the step is retried automatically after a lost answer. */
  readonly key?: string;
  readonly timeoutMs?: number;
}

/** Thrown while nobody can say whether the step was carried out. */
export class UnconfirmedStepError extends Error {
  constructor(
    /** The step may still be answered or carried out, or its record can't be loaded. */
    readonly reason: 'awaited' | 'unread',
    message: string,
  ) {
    super(message);
  }
}

export type StepResult<Now> =
  | { readonly status: 'taken'; readonly answer: unknown }
  /** The step called `title` is unconfirmed. Nothing else was sent: tell the user the record's current state. */
  | { readonly status: 'unclear'; readonly title: string; readonly currentState: Now };

/**
 * Sends a step. If it stays unconfirmed, nothing else can be done with the record before `reload` has reloaded it.
 * Throws if the step is refused or loading fails. Steps that move money need `isDone`: they stay blocked until the
 * record shows the result or two minutes have passed.
 */
export async function sendStepOnce<Now>(
  token: string,
  { record, path, method = 'POST', body = {}, title, key, timeoutMs }: RecordStep,
  reload: () => Promise<Now>,
  isDone?: (now: Now) => boolean,
): Promise<StepResult<Now>> {
  const outcome = await submitOnce(token, {
    path,
    content: body,
    title,
    records: [record].flat(),
    isConfirmedByReload: true,
    mayComeLate: isDone !== undefined,
    timeoutMs,
    send: () => mutateAuthedResource(method, path, token, body, { idempotencyKey: key, timeoutMs }),
  });
  if (outcome.status === 'booked' || outcome.status === 'booked before') {
    return { status: 'taken', answer: outcome.answer };
  }
  if (outcome.status === 'refused') throw outcome.error;
  const { unconfirmed } = outcome;
  if (unconfirmed.resend !== 'once read') throw buildSubmissionError(outcome);
  if (outcome.status === 'held' && mayStillBeAnswered(unconfirmed) && !isDone) throw awaited(unconfirmed);
  const now = await reload().catch(() => {
    throw new UnconfirmedStepError(
      'unread',
      `${unconfirmed.title} wasn't confirmed, and we couldn't check whether it was saved. Try again in a moment.`,
    );
  });
  if (isDone && !isDone(now) && mayStillBeAnswered(unconfirmed)) {
    if (outcome.status === 'unknown') void lookOn(unconfirmed, async () => isDone(await reload()));
    throw awaited(unconfirmed);
  }
  await closeSubmission(unconfirmed.key);
  return { status: 'unclear', title: unconfirmed.title, currentState: now };
}

function awaited({ title, mayComeLate, awaitedUntil }: UnconfirmedSubmission): UnconfirmedStepError {
  const message = mayComeLate
    ? `${title} isn't confirmed yet, but may still go through. You can't do anything else here until it does, or until ${formatBusinessTime(awaitedUntil)}.`
    : `${title} is still being sent. Wait a moment.`;
  return new UnconfirmedStepError('awaited', message);
}

const LOOK_AGAIN_MS = 10_000;

/** Keeps checking whether the step was carried out, and then updates the lists. */
async function lookOn(open: UnconfirmedSubmission, isDone: () => Promise<boolean>): Promise<void> {
  const session = currentAuthSessionEpoch();
  for (;;) {
    await pause(LOOK_AGAIN_MS);
    if (!mayStillBeAnswered(open) || authSessionWasReplaced(session)) return;
    if (await isDone().catch(() => false)) break;
  }
  await closeSubmission(open.key);
  writeEndListeners.tell(open.path);
}

/** `statusMessage` describes the record's current state. */
export function formatUnconfirmedStep({ title }: { readonly title: string }, statusMessage: string): string {
  return `${title} wasn't confirmed. ${statusMessage} Check it before you press again.`;
}
