/** Null for pages without a secure address (HTTPS). */
export function randomId(): string | null {
  return globalThis.crypto?.randomUUID?.() ?? null;
}
