import type { Page } from 'playwright-core';

import { waitToFind } from './pageTimes';

/** Counts the bytes that a page loads from now on. The returned function gives the sums as text. */
export function countLoadedBytes(page: Page): () => string {
  const sums = { code: 0, records: 0 };
  page.on('requestfinished', async (request) => {
    // The sizes are lost once the page has been left.
    const sizes = await request.sizes().catch(() => null);
    const path = new URL(request.url()).pathname;
    if (path.endsWith('.js')) sums.code += sizes?.responseBodySize ?? 0;
    if (path.startsWith('/api/')) sums.records += sizes?.responseBodySize ?? 0;
  });
  const inKB = (bytes: number) => (bytes / 1024).toFixed(0);
  return () => `${inKB(sums.code)} KB of code, ${inKB(sums.records)} KB of records`;
}

/** Waits for the code that the app loads while the user types the password. */
export async function waitForCodeAhead(page: Page): Promise<void> {
  // The app removes the element of each script that has loaded. Those of the page itself have "defer", and stay.
  await waitToFind(
    page,
    `performance.getEntriesByType('resource').some(({ name }) => name.includes('/MainScreens-')) &&
      !document.querySelector('script:not([defer])')`,
  );
}
