import { pauseForTaps, WORK_SLICE_MS } from '@/platform/pauseForTaps';

/**
 * Runs long work without freezing the screen. The work has to `yield` often, so that taps and drawing get their turn
 * after each slice of time.
 */
export async function runInSlices<T>(work: Generator<void, T>): Promise<T> {
  let sliceEnd = Date.now() + WORK_SLICE_MS;
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
    if (Date.now() < sliceEnd) continue;
    await pauseForTaps();
    sliceEnd = Date.now() + WORK_SLICE_MS;
  }
}

/** Runs the same work without pauses, for texts and lists that are always short. */
export function runToEnd<T>(work: Generator<void, T>): T {
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
  }
}

/** Like `items.map(change)`, for work that `runInSlices` runs. */
export function* mapInSteps<Item, Result>(
  items: readonly Item[],
  change: (item: Item) => Result,
): Generator<void, readonly Result[]> {
  const results: Result[] = [];
  for (const item of items) {
    results.push(change(item));
    yield;
  }
  return results;
}

/** Like `items.map(change)`, without freezing the screen. */
export function mapInSlices<Item, Result>(
  items: readonly Item[],
  change: (item: Item) => Result,
): Promise<readonly Result[]> {
  return runInSlices(mapInSteps(items, change));
}
