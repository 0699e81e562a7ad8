/** In real milliseconds. After a longer gap, the machine was busy, so the rest of the gap doesn't count. */
const LONGEST_STEP = 10;
const TICK = 2;

/**
 * Lets hours pass in seconds: while `run` works, timers and clocks run `speed` times as fast. They stand still while the
 * machine is too busy to run the app. Otherwise, every request would time out before its answer is read.
 */
export async function withFastClock<T>(speed: number, run: () => Promise<T>): Promise<T> {
  const { setTimeout: plainTimeout } = globalThis;
  const plainDate = Date.now;
  const plainNow = performance.now;
  const start = plainNow.call(performance);
  const startDate = plainDate();
  let [counted, last] = [0, start];
  const passed = () => {
    const now = plainNow.call(performance);
    counted += Math.min(now - last, LONGEST_STEP) * speed;
    last = now;
    return counted;
  };
  const ticker = setInterval(passed, TICK);

  globalThis.setTimeout = Object.assign((callback: (...values: unknown[]) => void, ms = 0, ...values: unknown[]) => {
    // A timer may fire a millisecond early.
    const due = passed() + ms - speed;
    const timer = plainTimeout(() => {
      if (passed() < due) timer.refresh();
      else callback(...values);
    }, ms / speed);
    return timer;
  }, plainTimeout);
  Date.now = () => Math.round(startDate + passed());
  performance.now = () => start + passed();
  try {
    return await run();
  } finally {
    clearInterval(ticker);
    globalThis.setTimeout = plainTimeout;
    Date.now = plainDate;
    performance.now = plainNow;
  }
}
