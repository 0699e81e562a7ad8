const PICKER_PLACEHOLDER = 'Type to search…';

/** Placeholders that show an example or a command don't name their field. */
const NO_CAPTION = /^(?:search\b|e\.g\.|\d|yyyy|name@)| \/ /i;
/** "Customer (optional)…" and "Customer — search by name" both name the customer. */
const TAILS = [/…$/, /\s*—\s*tafuta.*$/i, /\s*—\s*search.*$/i, /\s*\(optional\).*$/i, /\s*\(si lazima\).*$/i];

export function shouldAutoLabelFromPlaceholder(text: string): boolean {
  return text !== '' && text !== PICKER_PLACEHOLDER && !NO_CAPTION.test(text);
}

/** The caption that a placeholder holds; undefined when it names no field. */
export function labelFromPlaceholder(placeholder: string | undefined): string | undefined {
  if (!placeholder || !shouldAutoLabelFromPlaceholder(placeholder)) return undefined;
  const caption = TAILS.reduce((text, tail) => text.replace(tail, ''), placeholder.trim()).trim();
  return caption || undefined;
}

/** The caption above a field. */
export function resolveFieldLabel(
  label: string | null | undefined,
  placeholder: string | undefined,
): string | undefined {
  if (label === null) return undefined;
  return label?.trim() || labelFromPlaceholder(placeholder);
}

/** What stands in the empty field: a placeholder that has become the caption isn't repeated there. */
export function resolveInputPlaceholder(
  label: string | null | undefined,
  placeholder: string | undefined,
  fallback = 'Type here…',
): string | undefined {
  if (label === null || label?.trim()) return placeholder;
  return labelFromPlaceholder(placeholder) ? fallback : placeholder;
}
