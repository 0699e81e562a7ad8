import { currentDialog, subscribeDialogs } from '@/platform/dialogs';
import { pauseForTaps } from '@/platform/pauseForTaps';

import { focusFieldWithError } from './focusFieldWithError';
import { focusFirstInvalidField, watchInvalidForms } from './invalidFields';
import type { Measurable } from './measureWindowFrame';
import { scrollToCentre } from './reveal';
import { measureField } from './scrollHosts';

/** An error this soon after a press counts as its result, even if the server is slow. */
const ANSWER_MS = 20_000;
const NEVER = Number.NEGATIVE_INFINITY;

let pressedAt = NEVER;
let told: Measurable[] = [];

export function rememberPress(): void {
  pressedAt = Date.now();
}

/** Call this when the user is in another field, so that errors don't take the focus away. */
export function cancelErrorFocus(): void {
  pressedAt = NEVER;
}

/** Call this when an error appears at a field, and the returned function when it disappears. */
export function registerFieldError(message: Measurable): () => void {
  const stop = watchInvalidForms(() => {
    told.push(message);
    if (told.length === 1) void showUppermost();
  });
  focusFirstInvalidField();
  return stop;
}

/** If a press led to errors, scrolls to the first one. With a computer's keyboard, also focuses its field. */
async function showUppermost(): Promise<void> {
  const isAnswer = Date.now() - pressedAt < ANSWER_MS;
  // Wait for the other errors of the same press.
  await pauseForTaps();
  const messages = new Set(told);
  told = [];
  if (!isAnswer) return;
  await dialogsClosed();
  const measured = await Promise.all(
    [...messages].map(async (message) => ({ message, at: await measureField(message) })),
  );
  const [first] = measured
    .flatMap(({ message, at }) => (at ? { message, at } : []))
    .sort((a, b) => a.at.frame.y - b.at.frame.y);
  if (!first || pressedAt === NEVER) return;
  scrollToCentre(first.at);
  focusFieldWithError(first.message);
}

/**
 * Users read a dialog first. When it closes, browsers scroll back to the pressed button, so scroll to the error after
 * that.
 */
function dialogsClosed(): Promise<void> {
  return new Promise((resolve) => {
    if (!currentDialog()) return resolve();
    const stop = subscribeDialogs(() => {
      if (currentDialog()) return;
      stop();
      resolve();
    });
  });
}
