const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

/**
 * Recognises a server id that was sent in place of a name, a number or a plate. Ids in links may have other UUID
 * versions.
 */
export function looksLikeUuid(text: string): boolean {
  return UUID.test(text.trim());
}
