import type { Page } from 'playwright-core';
import { exportWeb } from '../scripts/exportWeb';
import { openSeat, type Seat, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import type { Bench } from './figures';
import { median } from './median';

const SLOWED = [1, 6];
const RUNS = 5;
/** Each letter leaves other rows, so that its result can be told from what was there. */
const TYPED = 'fo';

// Scripts for the page stand as text: the compiler of this file adds helpers that a page doesn't have.
const PROBE = `
const rowsInView = () => [...document.querySelectorAll('[data-row]')].filter((row) => {
  const { top, bottom, height } = row.getBoundingClientRect();
  return height > 0 && bottom > 0 && top < innerHeight;
});
const whenDrawn = (holds, note) => requestAnimationFrame(function look() {
  if (!holds()) return requestAnimationFrame(look);
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = () => note(performance.now());
  port2.postMessage(0);
});
whenDrawn(() => rowsInView().length >= 6, (time) => { window.firstRowsAt = time; });
window.resultTimes = [];
addEventListener('input', ({ target, timeStamp }) => {
  const holdsText = (row) => row.textContent.toLowerCase().includes(target.value);
  whenDrawn(() => rowsInView().length > 0 && rowsInView().every(holdsText), (time) => resultTimes.push(time - timeStamp));
}, true);`;

/** As a visitor meets the list: nothing is cached, and a keystroke counts until every row in view answers it. */
const bench: Bench = async () => {
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  const seat = await openSeat();
  try {
    const firstRows: string[] = [];
    const keystrokes: string[] = [];
    for (const rate of SLOWED) {
      const visits = [];
      for (let run = 0; run < RUNS; run += 1) visits.push(await visit(seat, rate));
      firstRows.push(median(visits.map(({ first }) => first)).toFixed(0));
      keystrokes.push(median(visits.flatMap(({ keys }) => keys)).toFixed(0));
    }
    return {
      title: 'The generic list with 5,000 saved records, at normal speed / on a processor slowed six times',
      lines: [
        ['from the address to a view full of rows, ms', `${firstRows.join(' / ')}  (aim: 300 / 1,500)`],
        ['from a keystroke to its drawn result, ms', `${keystrokes.join(' / ')}  (aim: 12 / 80)`],
      ],
    };
  } finally {
    await seat.close();
  }
};

async function visit(seat: Seat, rate: number): Promise<{ readonly first: number; readonly keys: readonly number[] }> {
  const page = await seat.openTestPage('long-list?save', { size: 'desktop' });
  await page.getByText('Saved.').waitFor();
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Network.enable');
  await devtools.send('Network.setCacheDisabled', { cacheDisabled: true });
  await devtools.send('Emulation.setCPUThrottlingRate', { rate });
  await page.addInitScript(PROBE);
  await page.goto(page.url().replace('?save', ''));
  await page.waitForFunction('window.firstRowsAt');
  const first = await page.evaluate<number>('window.firstRowsAt');
  const keys = await timeKeystrokes(page);
  await page.context().close();
  return { first, keys };
}

async function timeKeystrokes(page: Page): Promise<readonly number[]> {
  // Somebody who has seen the list and begins to type.
  await page.waitForTimeout(1500);
  await page.getByRole('searchbox').click();
  await page.getByRole('searchbox').pressSequentially(TYPED, { delay: 400 });
  await page.waitForFunction(`resultTimes.length >= ${TYPED.length}`);
  return page.evaluate<number[]>('resultTimes');
}

export default bench;
