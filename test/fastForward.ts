/** Waits for work that waits on fake timers, and lets no more of their time pass than it needs. */
export async function fastForward<T>(work: Promise<T>): Promise<T> {
  let isDone = false;
  const done = () => {
    isDone = true;
  };
  work.then(done, done);
  while (!isDone) await jest.advanceTimersByTimeAsync(50);
  return work;
}
