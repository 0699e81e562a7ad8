/** Identifies a period in file names and in the device's cache. */
export function reportPeriodKey(from: string, to: string): string {
  if (from && to) return `${from}_to_${to}`;
  if (from) return `from_${from}`;
  return to ? `to_${to}` : 'all_dates';
}
