/**
 * Finds and deletes headers whatever the case of their names, since a plain object can hold
 * `Accept` and `accept` side by side.
 */
type Headers = Record<string, string>;

function spellingsOf(headers: Readonly<Headers>, name: string): readonly string[] {
  return Object.keys(headers).filter((key) => key.toLowerCase() === name.toLowerCase());
}

/** Ignores upper and lower case in the name. */
export function readHeader(headers: Readonly<Headers>, name: string): string | undefined {
  // Of several spellings, the first in key order wins.
  const [spelling] = spellingsOf(headers, name);
  return spelling === undefined ? undefined : headers[spelling];
}

export function removeHeader(headers: Headers, name: string): void {
  // One spelling left behind would still be found by `readHeader`.
  for (const spelling of spellingsOf(headers, name)) delete headers[spelling];
}
