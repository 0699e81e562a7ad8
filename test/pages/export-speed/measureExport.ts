/** Returns the time, the file's size and the longest time for which the screen didn't react. */
export async function measureExport(makeFile: () => Promise<{ readonly size: number }>): Promise<string> {
  let longestWait = 0;
  let lastBeat = performance.now();
  const heart = setInterval(() => {
    longestWait = Math.max(longestWait, performance.now() - lastBeat);
    lastBeat = performance.now();
  }, 0);
  const start = performance.now();
  const { size } = await makeFile();
  const duration = performance.now() - start;
  clearInterval(heart);
  return `${duration.toFixed(0)} ms for ${(size / 1e6).toFixed(1)} MB, a tap waits at most ${longestWait.toFixed(0)} ms`;
}
