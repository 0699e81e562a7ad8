import { pause } from '@/core/actions/abortableWait';

import type { GetOptions } from './authedCalls';
import { readServerMessage } from './readServerMessage';
import { writeEndListeners } from './trackWrite';

/** On many mobile connections, an answer takes a minute. */
const TIMEOUT_MS = 90_000;
const PATIENCE_MS = 10_000;

/** Why there is no data yet. The screens replace both with a text in the user's language. */
export const STILL_LOADING = 'Still reading.';
export const NO_ANSWER = 'No answer.';

interface Question<T> {
  readonly answer: Promise<T>;
  /** How many writes had ended before this request began. */
  readonly writes: number;
  drop(): void;
}

let writes = 0;
writeEndListeners.add(() => {
  writes += 1;
});

/**
 * Loads data on slow connections. After ten seconds it fails with `STILL_LOADING`, so that the screen can open, but the
 * request goes on. When the answer arrives, `reload` is called, and the next load returns it.
 */
export function loadWithoutBlocking<T>(
  load: (options: GetOptions) => Promise<T>,
  reload: () => unknown,
): () => Promise<T> {
  let open: readonly Question<T>[] = [];
  let late: Promise<T> | undefined;

  function askNow(): Question<T> {
    const call = new AbortController();
    const answer = load({ signal: call.signal, timeoutMs: TIMEOUT_MS }).catch((error: unknown) => {
      throw new Error(readServerMessage(error) || NO_ANSWER);
    });
    return { answer, writes, drop: () => call.abort() };
  }

  /** Keeps the first request when the user reloads again and again, unless a write has made its answer outdated. */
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
      void reload();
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
    throw new Error(STILL_LOADING);
  };
}

/** If all requests fail, throws the error of the newest one. */
async function firstOf<T>(questions: readonly Question<T>[]): Promise<T> {
  const answers = questions.map(({ answer }) => answer);
  return Promise.any(answers).catch(() => answers.at(-1) ?? Promise.reject(new Error(NO_ANSWER)));
}
