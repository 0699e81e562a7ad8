import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat, type Seat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown, timeUntil } from './pageTimes';

const OWNERS = 1_750;
const RUNS = 3;
const TYPED = 'sha';
const CARD = '[aria-label^="In export: "]';
const MODULE = 'Truck Owners';

// This script is a string, because the compiler adds helper functions to this file that don't exist in the page.
const NOTE_RESULTS = `window.resultTimes = [];
addEventListener('input', ({ target, timeStamp }) => (function look() {
  const cards = [...document.querySelectorAll('${CARD}')];
  const isDrawn = cards.length > 0 && cards.every((card) => card.ariaLabel.split(': ')[1].toLowerCase().includes(target.value));
  if (!isDrawn) return requestAnimationFrame(look);
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = () => resultTimes.push(performance.now() - timeStamp);
  port2.postMessage(0);
})(), true);`;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    addOwners(seat.service.live.records);
    const figures: string[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      const page = await openCatalogue(seat, rate);
      const module = page.getByRole('button', { name: MODULE, exact: true }).last();
      const first = await timeUntil(module, CARD);
      await page.getByText(`Owners found: ${OWNERS}`).waitFor();
      const saved: number[] = [];
      for (let run = 0; run < RUNS; run += 1) {
        // The device caches the owners only when all lists have loaded. The export button is enabled then.
        await page.getByRole('button', { name: 'Export active PDF', disabled: false }).waitFor();
        await page.waitForTimeout(500);
        await page.getByRole('button', { name: `Close ${MODULE}` }).click();
        await page.getByPlaceholder('Search modules by name…').fill(MODULE);
        saved.push(await timeUntil(module, CARD));
      }
      figures.push([first.toFixed(0), median(saved).toFixed(0), await timeResults(page)]);
    }
    const labels = [
      'from opening the owners to their first cards, ms',
      'the same on the next visit, ms',
      'from a keystroke in the search to its drawn result, ms',
    ];
    return {
      title: `${OWNERS} truck owners, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Only owners with a truck are active. */
function addOwners({ owners, trucks }: Records): void {
  const [known, [truck]] = [[...owners], trucks];
  for (const owner of known) if (truck) trucks.push({ ...truck, id: `of ${owner.id}`, owner_id: owner.id });
  for (let number = known.length; number < OWNERS; number += 1) {
    const [owner] = known.slice(number % known.length);
    if (!owner || !truck) return;
    const id = `0b6f2d9c-bbbb-4c3e-9d5e-${String(number).padStart(12, '0')}`;
    owners.push({ ...owner, id, full_name: `${owner.full_name} ${number}` });
    trucks.push({ ...truck, id: `of ${id}`, owner_id: id });
  }
}

async function openCatalogue(seat: Seat, rate: number): Promise<Page> {
  const page = await seat.openApp();
  await signInAs(page, seat.service, 'Admin');
  await page.getByRole('tab', { name: 'Menu' }).click();
  await page.getByPlaceholder('Search modules by name…').fill(MODULE);
  await slowDown(await page.context().newCDPSession(page), rate);
  return page;
}

async function timeResults(page: Page): Promise<string> {
  const search = page.getByPlaceholder('Search truck owner by name…');
  await search.click();
  await page.evaluate(NOTE_RESULTS);
  await search.pressSequentially(TYPED, { delay: 1000 });
  await page.waitForTimeout(3000);
  return median(await page.evaluate<number[]>('resultTimes')).toFixed(0);
}

export default bench;
