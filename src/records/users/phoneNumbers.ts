/** A user's numbers as the server keeps them: one, a list, or a list written as text. */
export function phoneNumbers(value: unknown): readonly string[] {
  const numbers: readonly unknown[] = Array.isArray(value) ? value : [value];
  const texts = numbers.map((number) => String(number ?? '').trim()).filter(Boolean);
  const [only = ''] = texts;
  if (Array.isArray(value) || !/^\[.*\]$/s.test(only)) return texts;
  try {
    const listed: unknown = JSON.parse(only);
    return Array.isArray(listed) ? phoneNumbers(listed) : texts;
  } catch {
    return texts;
  }
}

export function formatPhoneDisplay(value: unknown): string {
  return phoneNumbers(value).join(', ');
}

/** The last number as the user form takes it: ten digits from 0 on, where it has as many. */
export function normalizeUserPhoneForForm(value: unknown): string {
  const digits = (phoneNumbers(value).at(-1) ?? '').replace(/\D/g, '');
  if (digits.length === 9) return `0${digits}`;
  return digits.length === 12 && digits.startsWith('255') ? `0${digits.slice(3)}` : digits.slice(-10);
}
