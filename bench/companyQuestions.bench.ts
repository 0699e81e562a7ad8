import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { fillRoads, idOf } from './manyTrucks';
import { median } from './median';
import { RECORD_ALL_LONG_TASKS, SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const TRUCKS = 400;
const TRIPS = 5_000;
const EXPENSES = 20_000;
const RUNS = 3;
const QUESTION = 'Nipe summary ya leo';

/** Measures the question that needs the most records. */
const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillBooks(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'CEO');
    // The first visit also shows the advice of the day, so that it isn't measured.
    await openChat(page);
    const processor = await page.context().newCDPSession(page);
    const figures: (readonly [string, string])[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      const runs: (readonly [time: number, wait: number])[] = [];
      for (let run = 0; run < RUNS; run += 1) {
        await openChat(page);
        await slowDown(processor, rate);
        runs.push(await timeAnswer(page));
        await slowDown(processor, 1);
      }
      figures.push([
        median(runs.map(([time]) => time)).toFixed(0),
        Math.max(...runs.map(([, wait]) => wait)).toFixed(0),
      ]);
    }
    const labels = ['from the press to the answer, ms', 'longest delay of a tap meanwhile, ms (aim: 100)'];
    return {
      title: `"${QUESTION}" with ${TRUCKS} trucks, ${TRIPS} trips and ${EXPENSES} expenses, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Reloads the page first, so that the question has to load every list. */
async function openChat(page: Page): Promise<void> {
  await page.reload();
  await page.getByRole('menuitem', { name: 'Assistant' }).click();
  await page.getByText('Nimekagua mfumo kwa niaba').first().waitFor();
  await page.waitForLoadState('networkidle');
  await page.getByRole('textbox', { name: 'Message' }).fill(QUESTION);
  await page.evaluate(RECORD_ALL_LONG_TASKS);
}

async function timeAnswer(page: Page): Promise<readonly [number, number]> {
  const time = await page.getByRole('button', { name: 'Send message' }).evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    // The spinner is visible until the answer is ready.
    do await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    while (document.querySelector('[role=log] [role=status]'));
    return performance.now() - start;
  });
  const wait = await page.evaluate<number>('Math.max(0, ...tasks.map((task) => task.duration))');
  return [time, wait];
}

function fillBooks(records: Records): void {
  fillRoads(records, TRUCKS, TRIPS);
  const { routes, expenses } = records;
  const known = [...expenses];
  expenses.length = 0;
  for (let number = 0; number < EXPENSES; number += 1) {
    const [expense] = known.slice(number % known.length);
    const route = routes[number % TRIPS];
    if (!expense || !route) return;
    const { id: route_id, truck_id, truck_registration_number } = route;
    expenses.push({ ...expense, id: idOf('cccc', number), route_id, truck_id, truck_registration_number });
  }
}

export default bench;
