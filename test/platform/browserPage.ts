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

/** The default is null, which means a phone. For a browser, pass the functions that the test needs. */
export function setBrowserPage(next: Partial<BrowserPage> | null): void {
  page = next && { ...BLANK, ...next };
}

export function getBrowserPage(): BrowserPage | null {
  return page;
}
