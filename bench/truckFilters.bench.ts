import type { Locator, Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { openModule } from '../test/browser/openModule';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const TRUCKS = 2_000;
const RUNS = 5;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    addTrucks(seat.service.live.records);
    const page = await seat.openApp();
    await signInAs(page, seat.service, 'Admin');
    await openModule(page, 'Trucks');
    await page.getByText(`Records: ${TRUCKS.toLocaleString('en-US')}`).waitFor();
    await page.getByRole('button', { name: 'Filters and exports' }).click();
    await page.waitForTimeout(2000);
    const processor = await page.context().newCDPSession(page);
    const figures: (readonly string[])[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      figures.push([await timeProfit(page), await timeOrder(page), await timeOwner(page)]);
    }
    const labels = ['filter: trucks with a loss', 'sort: by owner', 'filter: trucks of one owner'];
    return {
      title: `${TRUCKS} trucks, frames from the press to the drawn result (aim: two), at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

function addTrucks({ trucks }: Records): void {
  const known = [...trucks];
  for (let number = known.length; number < TRUCKS; number += 1) {
    const [truck] = known.slice(number % known.length);
    if (!truck) return;
    const id = `0b6f2d9c-eeee-4c3e-9d5e-${String(number).padStart(12, '0')}`;
    trucks.push({ ...truck, id, registration_number: `T ${number} QRS` });
  }
}

const chip = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

const timeProfit = (page: Page) => timeEach(chip(page, 'Zenye hasara'), chip(page, 'Zote'));
const timeOrder = (page: Page) => timeEach(chip(page, 'Truck owner'), chip(page, 'Default'));

async function timeOwner(page: Page): Promise<string> {
  const times: Answer[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    await page.getByPlaceholder('Search owner').click();
    times.push(await timeToOtherRow(page.getByRole('option').nth(3)));
    await page.getByRole('button', { name: 'Clear' }).click();
    await page.waitForTimeout(500);
  }
  return inWords(times);
}

async function timeEach(button: Locator, back: Locator): Promise<string> {
  const times: Answer[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    times.push(await timeToOtherRow(button));
    await back.click();
    await button.page().waitForTimeout(500);
  }
  return inWords(times);
}

interface Answer {
  readonly frames: number;
  readonly ms: number;
}

function inWords(answers: readonly Answer[]): string {
  const frames = median(answers.map((answer) => answer.frames));
  return `${frames} (${median(answers.map(({ ms }) => ms)).toFixed(0)} ms)`;
}

/** Time from the press until another truck is at the top of the list. */
function timeToOtherRow(button: Locator): Promise<Answer> {
  return button.evaluate(async (element: HTMLElement) => {
    const first = document.querySelector('[data-row]')?.textContent;
    const start = performance.now();
    let frames = 0;
    element.click();
    do {
      frames += 1;
      // This timer fires after the browser has drawn the frame.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    } while (document.querySelector('[data-row]')?.textContent === first);
    return { frames, ms: performance.now() - start };
  });
}

export default bench;
