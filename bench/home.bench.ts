import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { noteFirst, SLOWED, slowDown, timeFirstRows } from './pageTimes';

const ROUTES = 3_000;
const TRUCKS = 400;
const MONTHLY_EXPENSES = 10_000;
const RUNS = 3;
const KEEPING_MS = 4_000;

const FIGURE = 'button[aria-label^="In route"], [role="button"][aria-label^="In route"]';
const NOTE_WAITS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask', buffered: true });`;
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
    await page.addInitScript(noteFirst(FIGURE));
    await page.addInitScript(NOTE_WAITS);
    const processor = await page.context().newCDPSession(page);
    const figures: string[][] = [];
    for (const rate of SLOWED) {
      await slowDown(processor, rate);
      const firstFigures = await timeFirstRows(page, page.url(), RUNS);
      await loadEnds(page);
      const wait = await page.evaluate<number>(LONGEST_WAIT);
      figures.push([firstFigures, wait.toFixed(0)]);
    }
    const labels = [
      'from the address to the first figures, out of the stored copy, ms',
      'the longest that a tap waits while everything is read anew, ms (aim: 100)',
    ];
    return {
      title: `The home screen with ${ROUTES} routes, ${TRUCKS} live trucks and ${MONTHLY_EXPENSES} monthly expenses, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** The last answer is in, the fleet's too, and the device has kept it all. */
async function loadEnds(page: Page): Promise<void> {
  const answers = ['/trucks/documents/expiry-counts', '/trips/location-shares'];
  await Promise.all(answers.map((path) => page.waitForResponse((reply) => reply.url().endsWith(path))));
  await page.waitForTimeout(KEEPING_MS);
}

/** Every truck is on the road and has finished some routes before. */
function fillBooks({ trucks, routes, monthlyExpenses }: Records): void {
  const known = { trucks: [...trucks], monthly: [...monthlyExpenses] };
  const open = routes.filter(({ status }) => status === 'open');
  trucks.length = 0;
  for (let number = 0; number < TRUCKS; number += 1) {
    const truck = known.trucks[number % known.trucks.length];
    if (truck) trucks.push({ ...truck, id: idOf('aaaa', number), registration_number: `T ${100 + number} DXZ` });
  }
  routes.length = 0;
  for (let number = 0; number < ROUTES; number += 1) {
    const route = open[number % open.length];
    const truck = trucks[number % TRUCKS];
    if (!route || !truck) return;
    const status = number < TRUCKS ? 'open' : 'closed';
    const { id: truck_id, registration_number: truck_registration_number } = truck;
    routes.push({ ...route, id: idOf('bbbb', number), truck_id, truck_registration_number, status });
  }
  for (let number = known.monthly.length; number < MONTHLY_EXPENSES; number += 1) {
    const [expense] = known.monthly.slice(number % known.monthly.length);
    if (expense) monthlyExpenses.push({ ...expense, id: idOf('cccc', number) });
  }
}

function idOf(kind: string, number: number): string {
  return `0b6f2d9c-${kind}-4c3e-9d5e-${String(number).padStart(12, '0')}`;
}

export default bench;
