/** Shorter than one frame of the screen: what a tap waits for at most. */
const SLICE_MS = 12;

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

function giveWay(): Promise<void> {
  return new Promise((resolve) => {
    // Browsers stretch repeated timers to 4 ms each, but not messages; phones have no message channel.
    if (typeof MessageChannel === 'undefined') {
      setTimeout(resolve, 0);
      return;
    }
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(null);
  });
}
