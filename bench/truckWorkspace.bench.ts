import type { Locator, Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { openModule } from '../test/browser/openModule';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown, timeKeystrokes } from './pageTimes';

const EXPENSES = 5_000;
const TRUCKS = 10;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const plates = fillTrucks(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'Admin');
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Trucks');
    for (const plate of plates) await openTruck(page, plate);
    const processor = await page.context().newCDPSession(page);
    const figures: string[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const switches: number[] = [];
      for (const plate of [...plates, ...plates]) {
        switches.push(await timeSwitch(page, plate));
        await page.waitForTimeout(500);
      }
      await page.getByRole('button', { name: plates[0], exact: true }).click();
      await page.getByRole('tab', { name: 'Expenses', exact: true }).click();
      await page.waitForLoadState('networkidle');
      await page.waitForTimeout(1000);
      const search = page.getByPlaceholder('Search type, name, narration, supplier…');
      const keystroke = await timeKeystrokes(page, search, 'diesel');
      const found = await timeResults(page, search);
      await search.fill('');
      await page.getByRole('tab', { name: 'Overview', exact: true }).click();
      figures.push([median(switches).toFixed(0), Math.max(...switches).toFixed(0), keystroke, found]);
    }
    const labels = [
      'from the press on another truck to its drawn page, ms (aim: 100)',
      'the slowest of these, ms',
      'from a keystroke in the search of costs to the next frame, ms (aim: two frames)',
      'from a new search text to the costs that it finds, ms',
    ];
    return {
      title: `${TRUCKS} open trucks, two of them with ${EXPENSES} costs, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Median time in ms from a new search text to its result. */
async function timeResults(page: Page, search: Locator): Promise<string> {
  const times: number[] = [];
  for (const text of ['toll', 'diesel', 'tyres', 'repair', 'toll']) {
    const before = await page
      .getByRole('status')
      .filter({ hasText: /^Route:/ })
      .textContent();
    const start = await page.evaluate(() => performance.now());
    await search.fill(text);
    const end = await page.evaluate(async (known) => {
      do {
        await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
      } while ([...document.querySelectorAll('[role=status]')].some(({ textContent }) => textContent === known));
      return performance.now();
    }, before);
    times.push(end - start);
    await page.waitForTimeout(300);
  }
  return median(times).toFixed(0);
}

function fillTrucks({ trucks, expenses }: Records): readonly string[] {
  const known = [...expenses];
  for (const [place, truck] of trucks.slice(0, 2).entries()) {
    for (let number = 0; number < EXPENSES; number += 1) {
      const [expense] = known.slice(number % known.length);
      const id = `0b6f2d9c-ffff-4c3e-9d5e-${String(place * EXPENSES + number).padStart(12, '0')}`;
      if (expense) expenses.push({ ...expense, id, truck_id: truck.id, is_qa: false });
    }
  }
  return trucks.slice(0, TRUCKS).map(({ registration_number }) => registration_number);
}

async function openTruck(page: Page, plate: string): Promise<void> {
  const search = page.getByPlaceholder('Search trucks...').and(page.locator(':visible'));
  const another = page.getByRole('button', { name: 'Ongeza lori nyingine' });
  if (await another.isVisible()) await another.click();
  await search.fill(plate);
  await page.locator('[data-row]:visible').getByText(plate, { exact: true }).first().click();
  await page.getByRole('heading', { name: plate, exact: true }).waitFor();
  await page.waitForLoadState('networkidle');
}

/** Time in ms from the press on a truck until its page is drawn. */
function timeSwitch(page: Page, plate: string): Promise<number> {
  return page.getByRole('button', { name: plate, exact: true }).evaluate(async (chip: HTMLElement, name) => {
    const start = performance.now();
    chip.click();
    do {
      // This timer fires after the browser has drawn the frame.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    } while (![...document.querySelectorAll('h1')].some(({ textContent }) => textContent === name));
    return performance.now() - start;
  }, plate);
}

export default bench;
