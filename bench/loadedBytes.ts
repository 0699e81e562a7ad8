import type { Page } from 'playwright-core';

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
