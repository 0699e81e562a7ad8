/** Tells the reports of one period from those of another, in file names and in what the device keeps. */
export function reportPeriodKey(from: string, to: string): string {
  if (from && to) return `${from}_to_${to}`;
  if (from) return `from_${from}`;
  return to ? `to_${to}` : 'all_dates';
}
