import type { BrowserPage } from '../../src/platform/browserPage';

let page: BrowserPage | null = null;

const BLANK: BrowserPage = {
  address: () => 'https://app.test/',
  note: () => null,
  replaceAddress() {},
  pushAddress() {},
  announce() {},
  listen: () => () => {},
  addLayer: () => () => {},
  setTitle() {},
  setLanguage() {},
};

/** Null, the start, is a phone; a browser test gives what its page does otherwise than a blank one. */
export function setBrowserPage(next: Partial<BrowserPage> | null): void {
  page = next && { ...BLANK, ...next };
}

export function browserPage(): BrowserPage | null {
  return page;
}
