import { openSubmissions } from '@/core/http/submissionMemory';

/**
 * The keys of what a form books on several routes or trucks. The last one takes that of a place that was left after
 * its answer had been lost: if that try was booked, the server says so, and nothing is booked a second time elsewhere.
 */
export function lineKeys(form: string, placeIds: readonly string[]): readonly string[] {
  const keys = placeIds.map((id) => `${form}:${id}`.slice(0, 120));
  const left = openSubmissions().find((sent) => sent.form.startsWith(`${form}:`) && !keys.includes(sent.form));
  return left ? [...keys.slice(0, -1), left.form] : keys;
}
