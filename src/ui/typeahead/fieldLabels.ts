const PICKER_PLACEHOLDER = 'Type to search…';

/** Placeholders that don't name their field, such as "Search plate" or "e.g. Tunduma". */
const NO_CAPTION = /^(?:search\b|e\.g\.|\d|yyyy|name@)| \/ /i;
/** "Customer (optional)…" and "Customer — search by name" both become "Customer". */
const TAILS = [/…$/, /\s*—\s*tafuta.*$/i, /\s*—\s*search.*$/i, /\s*\(optional\).*$/i, /\s*\(si lazima\).*$/i];

export function shouldAutoLabelFromPlaceholder(text: string): boolean {
  return text !== '' && text !== PICKER_PLACEHOLDER && !NO_CAPTION.test(text);
}

/** The name of a field, taken from its placeholder. Undefined if the placeholder doesn't name the field. */
export function labelFromPlaceholder(placeholder: string | undefined): string | undefined {
  if (!placeholder || !shouldAutoLabelFromPlaceholder(placeholder)) return undefined;
  const caption = TAILS.reduce((text, tail) => text.replace(tail, ''), placeholder.trim()).trim();
  return caption || undefined;
}

/** The caption above a field. If `label` is null, there is none. */
export function resolveFieldLabel(
  label: string | null | undefined,
  placeholder: string | undefined,
): string | undefined {
  if (label === null) return undefined;
  return label?.trim() || labelFromPlaceholder(placeholder);
}

/** The text in an empty field. If the placeholder has become the caption, the field shows `fallback` instead. */
export function resolveInputPlaceholder(
  label: string | null | undefined,
  placeholder: string | undefined,
  fallback = 'Type here…',
): string | undefined {
  if (label === null || label?.trim()) return placeholder;
  return labelFromPlaceholder(placeholder) ? fallback : placeholder;
}
