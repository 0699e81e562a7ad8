/** Texts that a browser tab keeps when it reloads. Every operation may throw an error. */
export interface TabSessionStore {
  get(key: string): string | null;
  set(key: string, value: string): void;
  remove(key: string): void;
}

/** Null on phones, which have no browser tabs. */
export function getTabSessionStore(): TabSessionStore | null {
  return null;
}
