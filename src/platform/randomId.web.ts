/** Browsers give random UUIDs only to pages that came over a safe line. */
export function randomId(): string | null {
  return globalThis.crypto?.randomUUID?.() ?? null;
}
