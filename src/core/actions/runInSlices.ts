import { giveWay, SLICE_MS } from '@/platform/giveWay';

/**
 * Runs long work without freezing the screen. The work yields wherever it could pause; when a
 * slice of time is used up, waiting taps and drawing go first.
 */
export async function runInSlices<T>(work: Generator<void, T>): Promise<T> {
  let sliceEnd = Date.now() + SLICE_MS;
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
    if (Date.now() < sliceEnd) continue;
    await giveWay();
    sliceEnd = Date.now() + SLICE_MS;
  }
}
