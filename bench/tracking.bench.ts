import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { fillFleet } from './manyTrucks';
import { RECORD_FIRST_ROW, SLOWDOWN_FACTORS, slowDown, timeFirstRows } from './pageTimes';

const TRUCKS = 2_000;
const RUNS = 3;

const RECORD_LONG_TASKS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask', buffered: true });`;
const NOTE_FRAMES = `window.frames = [];
(function note(before) { requestAnimationFrame((now) => { if (before) frames.push(now - before); note(now); }); })(0);`;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillFleet(seat.service.live.records, TRUCKS);
    // A customer's first screen is the tracking list. The office looks at all trucks on the map.
    const customer = await seat.openApp({ size: 'desktop' });
    await signInAs(customer, seat.service, 'Customer');
    await customer.addInitScript(RECORD_FIRST_ROW);
    await listIsHere(customer);
    const office = await seat.openApp({ size: 'desktop' });
    await signInAs(office, seat.service, 'Tracking');
    await office.evaluate(RECORD_LONG_TASKS);
    await office.getByRole('menuitem', { name: 'Tracking' }).click();
    await office.getByRole('button', { name: 'Live map' }).click();
    await office.getByText(`(${TRUCKS})`).waitFor();
    const figures: string[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      for (const page of [customer, office]) await slowDown(await page.context().newCDPSession(page), rate);
      const firstRows = await timeFirstRows(customer, customer.url(), RUNS);
      await customer.waitForLoadState('networkidle');
      figures.push([firstRows, await timeUpdate(office), ...(await timeDragging(office))]);
    }
    const labels = [
      'from the address to the first rows, ms',
      'longest delay of a tap while all positions reload, ms (aim: 100)',
      'median time between two frames while the map is dragged, ms',
      'longest task while the map is dragged, ms',
    ];
    return {
      title: `Tracking with ${TRUCKS} trucks on the road, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

async function listIsHere(page: Page): Promise<void> {
  await page.locator('[data-row]').first().waitFor();
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(500);
}

/** A `visibilitychange` event makes the map reload all positions. */
async function timeUpdate(page: Page): Promise<string> {
  await page.waitForTimeout(1_000);
  await page.evaluate('tasks.length = 0');
  const answer = page.waitForResponse(/vehicles\/live/);
  await page.evaluate("document.dispatchEvent(new Event('visibilitychange'))");
  await answer;
  await page.waitForTimeout(2_000);
  return longestTask(page);
}

async function timeDragging(page: Page): Promise<readonly [frame: string, work: string]> {
  const box = await page.getByRole('region', { name: 'Map of the trucks' }).boundingBox();
  if (!box) return ['—', '—'];
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await page.evaluate(`tasks.length = 0; ${NOTE_FRAMES}`);
  await page.mouse.move(x, y);
  await page.mouse.down();
  for (let step = 1; step <= 60; step += 1) await page.mouse.move(x + step * 4, y + step * 2);
  await page.mouse.up();
  await page.waitForTimeout(500);
  const frame = await page.evaluate<number>('frames.sort((a, b) => a - b)[Math.floor(frames.length / 2)]');
  return [frame.toFixed(0), await longestTask(page)];
}

async function longestTask(page: Page): Promise<string> {
  return (await page.evaluate<number>('Math.max(0, ...tasks.map((task) => task.duration))')).toFixed(0);
}

export default bench;
