import type { BrowserPage } from '../../src/platform/browserPage';

let page: BrowserPage | null = null;

/** Null, the start, is a phone; a browser test gives a page. */
export function setBrowserPage(next: BrowserPage | null): void {
  page = next;
}

export function browserPage(): BrowserPage | null {
  return page;
}
