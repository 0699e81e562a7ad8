import { pause } from '@/core/actions/abortableWait';

import type { ReadOptions } from './authedCalls';
import { serverWords } from './serverWords';
import { writesOver } from './writesOver';

/** Many lines need a minute for an answer. */
const TIMEOUT_MS = 90_000;
const PATIENCE_MS = 10_000;

/** Why something can't be shown. The screen has its reader's words for both. */
export const STILL_READING = 'Still reading.';
export const NO_ANSWER = 'No answer.';

interface Question<T> {
  readonly answer: Promise<T>;
  /** How much had been written when it was asked. */
  readonly writes: number;
  drop(): void;
}

let writes = 0;
writesOver.add(() => {
  writes += 1;
});

/**
 * Asks for what a screen shows on the road, without holding it: after a while the read fails with `STILL_READING`, and
 * goes on behind the screen. When its answer comes, `readAgain` is called and gets it.
 */
export function patiently<T>(ask: (options: ReadOptions) => Promise<T>, readAgain: () => unknown): () => Promise<T> {
  let open: readonly Question<T>[] = [];
  let late: Promise<T> | undefined;

  function askNow(): Question<T> {
    const call = new AbortController();
    const answer = ask({ signal: call.signal, timeoutMs: TIMEOUT_MS }).catch((error: unknown) => {
      throw new Error(serverWords(error) || NO_ANSWER);
    });
    return { answer, writes, drop: () => call.abort() };
  }

  /** Whoever presses again and again on a slow line still gets the first answer, unless it has grown old. */
  function keepOnly(wanted: readonly Question<T>[]): void {
    for (const question of open) if (!wanted.includes(question)) question.drop();
    open = wanted;
  }

  return async () => {
    const arrived = late;
    late = undefined;
    if (arrived) return arrived;
    const own = askNow();
    keepOnly([...open.filter((question) => question.writes === writes).slice(0, 1), own]);
    const answer = firstOf(open);
    let isLate = false;
    const hear = () => {
      if (!open.includes(own)) return;
      keepOnly([]);
      if (!isLate) return;
      late = answer;
      void readAgain();
    };
    answer.then(hear, hear);
    const patience = new AbortController();
    try {
      const inTime = await Promise.race([answer.then((value) => ({ value })), pause(PATIENCE_MS, patience.signal)]);
      if (inTime) return inTime.value;
    } finally {
      patience.abort();
    }
    isLate = true;
    throw new Error(STILL_READING);
  };
}

/** Fails as the newest does, once all have failed. */
async function firstOf<T>(questions: readonly Question<T>[]): Promise<T> {
  const answers = questions.map(({ answer }) => answer);
  return Promise.any(answers).catch(() => answers.at(-1) ?? Promise.reject(new Error(NO_ANSWER)));
}
