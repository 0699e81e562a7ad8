import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { fillRoads, idOf } from './manyTrucks';
import { RECORD_ALL_LONG_TASKS, recordFirstMatch, SLOWDOWN_FACTORS, slowDown, timeFirstRows } from './pageTimes';

const ROUTES = 3_000;
const TRUCKS = 400;
const MONTHLY_EXPENSES = 10_000;
const RUNS = 3;
const KEEPING_MS = 4_000;

const FIGURE = 'button[aria-label^="In route"], [role="button"][aria-label^="In route"]';
const LONGEST_WAIT = 'Math.max(0, ...tasks.filter((task) => task.startTime > firstRowAt).map((task) => task.duration))';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillBooks(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    const firstLoad = loadEnds(page);
    await signInAs(page, seat.service, 'Admin');
    await firstLoad;
    await page.addInitScript(recordFirstMatch(FIGURE));
    await page.addInitScript(RECORD_ALL_LONG_TASKS);
    const processor = await page.context().newCDPSession(page);
    const figures: string[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const firstFigures = await timeFirstRows(page, page.url(), RUNS);
      await loadEnds(page);
      const wait = await page.evaluate<number>(LONGEST_WAIT);
      figures.push([firstFigures, wait.toFixed(0)]);
    }
    const labels = [
      'from the address to the first figures, from the cache, ms',
      'longest delay of a tap while everything reloads, ms (aim: 100)',
    ];
    return {
      title: `The home screen with ${ROUTES} routes, ${TRUCKS} live trucks and ${MONTHLY_EXPENSES} monthly expenses, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Waits for the last answers of the home screen, and until the device has cached them. */
async function loadEnds(page: Page): Promise<void> {
  const answers = ['/trucks/documents/expiry-counts', '/trips/location-shares'];
  await Promise.all(answers.map((path) => page.waitForResponse((reply) => reply.url().endsWith(path))));
  await page.waitForTimeout(KEEPING_MS);
}

function fillBooks(records: Records): void {
  fillRoads(records, TRUCKS, ROUTES);
  const { monthlyExpenses } = records;
  const known = [...monthlyExpenses];
  for (let number = known.length; number < MONTHLY_EXPENSES; number += 1) {
    const [expense] = known.slice(number % known.length);
    if (expense) monthlyExpenses.push({ ...expense, id: idOf('cccc', number) });
  }
}

export default bench;
