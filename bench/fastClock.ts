/** Lets hours pass in seconds: while `run` works, timers and clocks run `speed` times as fast. */
export async function withFastClock<T>(speed: number, run: () => Promise<T>): Promise<T> {
  const { setTimeout: plainTimeout } = globalThis;
  const plainDate = Date.now;
  const plainNow = performance.now;
  const start = plainNow.call(performance);
  const passed = () => (plainNow.call(performance) - start) * speed;
  const startDate = plainDate();

  globalThis.setTimeout = Object.assign(
    (callback: (...values: unknown[]) => void, ms = 0, ...values: unknown[]) =>
      plainTimeout(callback, ms / speed, ...values),
    plainTimeout,
  );
  Date.now = () => Math.round(startDate + passed());
  performance.now = () => start + passed();
  try {
    return await run();
  } finally {
    globalThis.setTimeout = plainTimeout;
    Date.now = plainDate;
    performance.now = plainNow;
  }
}
