import type { Page } from 'playwright-core';

/** Counts what a page loads from now on, as it comes over the line. Gives the sums so far in words. */
export function countLoaded(page: Page): () => string {
  const sums = { code: 0, records: 0 };
  page.on('requestfinished', async (request) => {
    // A page that has been left knows no sizes any more.
    const sizes = await request.sizes().catch(() => null);
    const path = new URL(request.url()).pathname;
    if (path.endsWith('.js')) sums.code += sizes?.responseBodySize ?? 0;
    if (path.startsWith('/api/')) sums.records += sizes?.responseBodySize ?? 0;
  });
  const inKB = (bytes: number) => (bytes / 1024).toFixed(0);
  return () => `${inKB(sums.code)} KB of code, ${inKB(sums.records)} KB of records`;
}
