/** Less than one frame of the screen. Taps wait no longer than this. */
export const WORK_SLICE_MS = 12;

/** For long work. Call the returned function often: it pauses only when a time slice is used up. */
export function createSlicePause(): () => Promise<void> {
  let sliceEnd = Date.now() + WORK_SLICE_MS;
  return async () => {
    if (Date.now() < sliceEnd) return;
    await pauseForTaps();
    sliceEnd = Date.now() + WORK_SLICE_MS;
  };
}

/** Pauses, so that waiting taps and drawing go first. */
export function pauseForTaps(): Promise<void> {
  return new Promise((resolve) => {
    // Browsers delay repeated timers by 4 ms each, but not messages. Phones have no message channel.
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
