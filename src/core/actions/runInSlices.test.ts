/*
 * A timer that ticks before the generator ends proves that `runInSlices` pauses between slices;
 * the ten-second limit ends a run without pauses.
 */
import { runInSlices } from './runInSlices';

it('lets others run in between and gives the result', async () => {
  let taps = 0;
  const finger = setInterval(() => {
    taps += 1;
  }, 1);
  function* work(): Generator<void, string> {
    const end = Date.now() + 10_000;
    while (taps < 3 && Date.now() < end) yield;
    return 'done';
  }
  expect(await runInSlices(work())).toBe('done');
  clearInterval(finger);
  expect(taps).toBeGreaterThan(2);
});
