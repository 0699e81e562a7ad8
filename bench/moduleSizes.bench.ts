import { ALL_MODULES } from '@/navigation/modules/registry';

import { exportWeb } from '../scripts/exportWeb';
import { openModule } from '../test/browser/openModule';
import { APP_FOLDER, openSeat, type Seat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import { runInParallel } from './badConnection';
import type { Bench } from './figures';
import { countLoadedBytes } from './loadedBytes';

/** How long to wait for the first row. Some modules have none. */
const PATIENCE_MS = 3_000;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const lines = await runInParallel(ALL_MODULES.length, 4, async (place) => {
      const title = ALL_MODULES[place]?.title ?? '';
      return [title, await openFirst(seat, title)] as const;
    });
    return {
      title: 'What the app loads to show the first rows of a module, if no other module was open before',
      lines,
    };
  } finally {
    await seat.close();
  }
};

async function openFirst(seat: Seat, title: string): Promise<string> {
  const page = await seat.openApp();
  await signInAs(page, seat.service, 'Admin');
  // Keeps the first screen's own requests out of the count.
  await page.reload();
  await page.waitForLoadState('networkidle');
  await page.getByRole('tab', { name: 'Menu' }).click();
  await page.getByPlaceholder('Search modules by name…').waitFor();
  const loaded = countLoadedBytes(page);
  await openModule(page, title);
  const firstRow = page.locator('[data-row]:visible').first();
  await firstRow.waitFor({ timeout: PATIENCE_MS }).catch(() => {});
  const size = loaded();
  await page.context().close();
  return size;
}

export default bench;
