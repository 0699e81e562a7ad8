/** Shorter than one frame of the screen: what a tap waits for at most. */
export const SLICE_MS = 12;

/** For work that could pause in many places: there it gives way once a slice of time is used up. */
export function pauses(): () => Promise<void> {
  let sliceEnd = Date.now() + SLICE_MS;
  return async () => {
    if (Date.now() < sliceEnd) return;
    await giveWay();
    sliceEnd = Date.now() + SLICE_MS;
  };
}

/** Lets waiting taps and drawing go first. */
export function giveWay(): Promise<void> {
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
