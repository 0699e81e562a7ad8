import { ALL_MODULES } from '@/navigation/modules/registry';

import { exportWeb } from '../scripts/exportWeb';
import { openModule } from '../test/browser/openModule';
import { APP_FOLDER, openSeat, type Seat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import { inTurns } from './badLine';
import type { Bench } from './figures';
import { countLoaded } from './loadedBytes';

/** Screens without rows count with what they load in this time. */
const PATIENCE_MS = 3_000;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const lines = await inTurns(ALL_MODULES.length, 4, async (place) => {
      const title = ALL_MODULES[place]?.title ?? '';
      return [title, await openFirst(seat, title)] as const;
    });
    return { title: 'From the press on the first module that is opened to its first rows', lines };
  } finally {
    await seat.close();
  }
};

async function openFirst(seat: Seat, title: string): Promise<string> {
  const page = await seat.openApp();
  await signInAs(page, seat.service, 'Admin');
  // What the first screen reads doesn't count.
  await page.reload();
  await page.waitForLoadState('networkidle');
  await page.getByRole('tab', { name: 'Menu' }).click();
  await page.getByPlaceholder('Search modules by name…').waitFor();
  const loaded = countLoaded(page);
  await openModule(page, title);
  const firstRow = page.locator('[data-row]:visible').first();
  await firstRow.waitFor({ timeout: PATIENCE_MS }).catch(() => {});
  const size = loaded();
  await page.context().close();
  return size;
}

export default bench;
