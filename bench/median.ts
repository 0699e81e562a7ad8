/** The time that half of the runs stayed under: unlike the average, it ignores a hiccup of the machine. */
export function median(times: readonly number[]): number {
  return [...times].sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? Number.NaN;
}
