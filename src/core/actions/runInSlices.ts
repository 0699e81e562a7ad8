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
