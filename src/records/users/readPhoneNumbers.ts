/** A user's phone numbers. The server stores a single number, a list, or a list as text. */
export function readPhoneNumbers(value: unknown): readonly string[] {
  const numbers: readonly unknown[] = Array.isArray(value) ? value : [value];
  const texts = numbers.map((number) => String(number ?? '').trim()).filter(Boolean);
  const [only = ''] = texts;
  if (Array.isArray(value) || !/^\[.*\]$/s.test(only)) return texts;
  try {
    const listed: unknown = JSON.parse(only);
    return Array.isArray(listed) ? readPhoneNumbers(listed) : texts;
  } catch {
    return texts;
  }
}

export function formatPhoneDisplay(value: unknown): string {
  return readPhoneNumbers(value).join(', ');
}

/** The last number as the user form needs it: ten digits that begin with 0, if possible. */
export function normalizeUserPhoneForForm(value: unknown): string {
  const digits = (readPhoneNumbers(value).at(-1) ?? '').replace(/\D/g, '');
  if (digits.length === 9) return `0${digits}`;
  return digits.length === 12 && digits.startsWith('255') ? `0${digits.slice(3)}` : digits.slice(-10);
}
