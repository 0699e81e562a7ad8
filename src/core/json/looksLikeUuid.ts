const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

/** Tells a server id that stands where a name, a number or a plate belongs. Links accept more versions than this. */
export function looksLikeUuid(text: string): boolean {
  return UUID.test(text.trim());
}
