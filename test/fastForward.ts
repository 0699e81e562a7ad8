/** Moves the fake timers forward until `work` is finished, and no further. */
export async function fastForward<T>(work: Promise<T>): Promise<T> {
  let isDone = false;
  const done = () => {
    isDone = true;
  };
  work.then(done, done);
  while (!isDone) await jest.advanceTimersByTimeAsync(50);
  return work;
}
