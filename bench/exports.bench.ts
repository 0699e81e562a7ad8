import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { openSeat, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import type { Bench } from './figures';

async function measure(page: Page, writer: string, slowdown: number): Promise<string> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Performance.enable');
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await devTools.send('HeapProfiler.collectGarbage');
  await page.getByRole('button', { name: writer }).click();
  let peak = 0;
  for (;;) {
    // Polling without a pause would slow down the export.
    await pause(40);
    const { metrics } = await devTools.send('Performance.getMetrics');
    peak = Math.max(peak, metrics.find(({ name }) => name === 'JSHeapUsedSize')?.value ?? 0);
    const figures = await page.getByTestId('figures').textContent();
    if (figures) return `${figures}, memory peak ${(peak / 1e6).toFixed(0)} MB`;
  }
}

const bench: Bench = async () => {
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  const seat = await openSeat();
  try {
    const page = await seat.openTestPage('export-speed', { size: 'desktop' });
    return {
      title: 'Exports in the browser',
      lines: [
        ['Workbook of 10,000 rows by 12 columns (aim: under 500 ms)', await measure(page, 'Workbook', 1)],
        ['The same on a processor slowed six times', await measure(page, 'Workbook', 6)],
        ['Workbook of a truck with 10,000 lines (aim: two seconds)', await measure(page, 'Truck', 1)],
        ['The same on a processor slowed six times', await measure(page, 'Truck', 6)],
        ['PDF of 200 pages', await measure(page, 'PDF', 1)],
        ['The same on a processor slowed six times', await measure(page, 'PDF', 6)],
        ['ZIP and e-mail of ten registration names with 30,000 costs', await measure(page, 'ZIP', 1)],
        ['The same on a processor slowed six times', await measure(page, 'ZIP', 6)],
        ['ZIP of 40 registration names with 20,000 invoices', await measure(page, 'Sales', 1)],
        ['The same on a processor slowed six times', await measure(page, 'Sales', 6)],
      ],
    };
  } finally {
    await seat.close();
  }
};

export default bench;
