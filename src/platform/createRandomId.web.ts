/** Null for pages without a secure address (HTTPS). */
export function createRandomId(): string | null {
  return globalThis.crypto?.randomUUID?.() ?? null;
}
