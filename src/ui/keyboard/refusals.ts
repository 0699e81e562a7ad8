import { currentDialog, subscribeDialogs } from '@/platform/dialogs';
import { giveWay } from '@/platform/giveWay';

import { focusRefused } from './focusRefused';
import { refusedFields } from './refusedFields';
import { scrollToCentre } from './reveal';
import { measureField } from './scrollHosts';
import type { Measurable } from './windowFrame';

/** What a press on a button brings about appears within this time, also from a slow server. */
const ANSWER_MS = 20_000;
const NEVER = Number.NEGATIVE_INFINITY;

let pressedAt = NEVER;
let told: Measurable[] = [];

export function notePress(): void {
  pressedAt = Date.now();
}

/** Whoever is in the next field already isn't led away from it. */
export function forgetPress(): void {
  pressedAt = NEVER;
}

/** For a message that has appeared at a field, until it goes. */
export function followRefusal(message: Measurable): () => void {
  const stop = refusedFields.add(() => {
    told.push(message);
    if (told.length === 1) void showUppermost();
  });
  refusedFields.tell();
  return stop;
}

/** Brings the first thing to mend into view, and on a desk into focus, if a press led to it. */
async function showUppermost(): Promise<void> {
  const isAnswer = Date.now() - pressedAt < ANSWER_MS;
  // The other messages come in the same turn.
  await giveWay();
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
  focusRefused(first.message);
}

/** What a dialog says is read first; when it closes, a browser scrolls back to the button that was pressed. */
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
