import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { fillFleet } from './manyTrucks';
import { SLOWDOWN_FACTORS, slowDown, timeKeystrokes } from './pageTimes';

const TRUCKS = 2_000;
/** Each typed character leaves fewer trucks, but never none. */
const TYPED = 't 1';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillFleet(seat.service.live.records, TRUCKS);
    const figures: string[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      const page = await seat.openApp({ size: 'desktop' });
      await signInAs(page, seat.service, 'Admin');
      await page.getByText('Tracker GPS').first().waitFor();
      await page.waitForLoadState('networkidle');
      await slowDown(await page.context().newCDPSession(page), rate);
      figures.push(await timeKeystrokes(page, page.getByLabel('Search trucks'), TYPED));
      await page.getByText(`Show more (24 of `).waitFor();
      await page.context().close();
    }
    return {
      title: `The home screen's fleet with ${TRUCKS} trucks, at normal speed / on a processor slowed six times`,
      lines: [['from a keystroke in the search to its drawn result, ms', figures.join(' / ')]],
    };
  } finally {
    await seat.close();
  }
};

export default bench;
