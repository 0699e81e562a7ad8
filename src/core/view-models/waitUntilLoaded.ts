import { pause } from '@/core/actions/abortableWait';
import type { Loaded } from '@/core/actions/loaded';
import { STILL_LOADING } from '@/core/http/loadWithoutBlocking';

const LONGEST_WAIT_MS = 90_000;

interface Shows<Field extends string, Value> {
  getState(): Readonly<Record<Field, Loaded<Value>>>;
  subscribe(listener: () => void): () => void;
}

/**
 * For an action that needs loaded data. `loadWithoutBlocking` may show the screen without it, so this waits for the
 * data. Throws if loading fails.
 */
export async function waitUntilLoaded<Field extends string, Value>(
  store: Shows<Field, NoInfer<Value>>,
  field: Field,
  load: () => Promise<Loaded<Value>>,
): Promise<Value> {
  await load();
  const isHere = new AbortController();
  const look = () => {
    if (store.getState()[field].message !== STILL_LOADING) isHere.abort();
  };
  const stop = store.subscribe(look);
  look();
  await pause(LONGEST_WAIT_MS, isHere.signal);
  stop();
  const answer = store.getState()[field];
  if (answer.status !== 'ready') throw new Error(answer.message);
  return answer.value;
}
