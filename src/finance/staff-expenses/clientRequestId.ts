import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';

const LONGEST = 80;
const DIGITS = 8;

/** Builds a request's key from its content. The server saves a key only once, however often the request arrives. */
export function staffClientRequestId(parts: readonly unknown[]): string {
  const text = parts.map((part) => String(part ?? '').trim()).join(':');
  if (text.length <= LONGEST) return text;
  let hash = 2_166_136_261;
  for (let at = 0; at < text.length; at += 1) hash = Math.imul(hash ^ text.charCodeAt(at), 16_777_619);
  const digits = (hash >>> 0).toString(16).padStart(DIGITS, '0');
  return `${text.slice(0, LONGEST - DIGITS - 1)}-${digits}`;
}

/** Number of confirmed requests that the device remembers. */
const REMEMBERED = 300;
const confirmed = createStoredEntries('harbo.staff-requests.v1', (stored) =>
  Array.isArray(stored) ? stored.filter((key) => typeof key === 'string') : null,
);
const place = () => scopedStorageKey('confirmed');

/**
 * A second invoice with the same values needs a new key, so "2" is added. `listed` counts the equal records on the
 * server.
 */
export async function nextClientRequestId(parts: readonly unknown[], listed: number): Promise<string> {
  const first = staffClientRequestId(parts);
  const known = (await confirmed.get(place())) ?? [];
  const earlier = Math.max(listed, known.filter((key) => key === first).length);
  return earlier === 0 ? first : staffClientRequestId([...parts, earlier + 1]);
}

export async function saveConfirmedRequestId(parts: readonly unknown[]): Promise<void> {
  await confirmed.change(place(), (known) => [staffClientRequestId(parts), ...(known ?? [])].slice(0, REMEMBERED));
}
