import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';

/**
 * The server books only once for each key. If the user has removed a truck or route whose booking is unconfirmed, the
 * last one in the form reuses its key. The server then reports the earlier booking, instead of booking the cost again.
 */
export function buildSubmissionKeys(form: string, placeIds: readonly string[]): readonly string[] {
  const keys = placeIds.map((id) => `${form}:${id}`.slice(0, 120));
  const left = getUnconfirmedSubmissions().find(
    (sent) => sent.form.startsWith(`${form}:`) && !keys.includes(sent.form),
  );
  return left ? [...keys.slice(0, -1), left.form] : keys;
}
