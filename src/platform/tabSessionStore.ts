/** What a browser tab keeps through a reload. Every operation may be refused and then throws. */
export interface TabSessionStore {
  get(key: string): string | null;
  set(key: string, value: string): void;
  remove(key: string): void;
}

/** A phone has no browser tab. */
export function tabSessionStore(): TabSessionStore | null {
  return null;
}
