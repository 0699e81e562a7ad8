const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** Repairs a UUID whose last group was split by extra hyphens. Any other text is only trimmed. */
export function normalizeLooseUuidString(text: string): string {
  const trimmed = text.trim();
  if (UUID.test(trimmed)) return trimmed.toLowerCase();
  const pieces = trimmed.split('-');
  const lastGroup = pieces.slice(4).join('');
  if (pieces.length <= 5 || !/^[0-9a-f]{12}$/i.test(lastGroup)) return trimmed;
  return [...pieces.slice(0, 4), lastGroup.toLowerCase()].join('-');
}

/** The account's id as the server accepts it, or an empty text if the value isn't a UUID. */
export function coerceBankAccountIdForApi(value: unknown): string {
  const id = normalizeLooseUuidString(String(value ?? ''));
  return UUID.test(id) ? id : '';
}
