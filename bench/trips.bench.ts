import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { addTrips } from './manyTrips';
import { median } from './median';
import { RECORD_FIRST_ROW, SLOWDOWN_FACTORS, slowDown, timeFirstRows, timeKeystrokes, timePress } from './pageTimes';

const TRIPS = 3_000;
const EXPENSES_PER_TRIP = 10;
const RUNS = 3;
const OPENED = 8;

/** Makes the page record its long tasks, including earlier ones. A tap has to wait until such a task ends. */
const RECORD_ALL_LONG_TASKS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask', buffered: true });`;
const LONGEST_WAIT = 'Math.max(0, ...tasks.filter((task) => task.startTime > firstRowAt).map((task) => task.duration))';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    addTrips(seat.service.live.records, TRIPS, EXPENSES_PER_TRIP);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'Tracking');
    await loadEnds(page);
    await page.addInitScript(RECORD_FIRST_ROW);
    await page.addInitScript(RECORD_ALL_LONG_TASKS);
    const processor = await page.context().newCDPSession(page);
    const figures: string[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const firstCards = await timeFirstRows(page, page.url(), RUNS);
      await loadEnds(page);
      const [loaded = 0, wait = 0] = await page.evaluate<number[]>(`[performance.now(), ${LONGEST_WAIT}]`);
      const keystroke = await timeKeystrokes(page, page.getByPlaceholder(/^Search trip/), 'traders');
      await page.getByRole('button', { name: 'Clear search' }).click();
      figures.push([firstCards, loaded.toFixed(0), wait.toFixed(0), keystroke, await timeOpening(page)]);
    }
    const labels = [
      'from the address to the first cards, from the cache, ms',
      'from the address to the end of the whole load, ms',
      'longest delay of a tap meanwhile, ms (aim: 100)',
      'from a keystroke to its drawn result, ms',
      'from the press on a trip to its open card, ms',
    ];
    return {
      title: `The trips screen on a server with ${TRIPS} trips, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Waits until all lists are loaded and the device has cached them. */
async function loadEnds(page: Page): Promise<void> {
  await page.locator('[data-row]').first().waitFor();
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(500);
}

async function timeOpening(page: Page): Promise<string> {
  const times: number[] = [];
  for (let place = 0; place < OPENED; place += 1) {
    times.push(await timePress(page.getByRole('button', { name: /^Trip \d+\./ }).nth(place)));
    await page.waitForTimeout(300);
  }
  return median(times).toFixed(0);
}

export default bench;
