import type { CDPSession, Page } from 'playwright-core';

import { openSeat, TEST_PAGES_FOLDER } from '../e2e/kit/openSeat';
import { exportWeb } from '../scripts/exportWeb';
import type { Bench } from './figures';
import { median } from './median';

const SLOWED = [1, 6];
const RUNS = 5;
const TYPED = 'traders 1';

/** Other lists of as many rows, measured the same way: normal speed / slowed six times. */
const RIVALS = {
  firstRows: 'plain page 112 / 757, AG Grid 447 / 3,397, react-admin 938 / 6,740',
  keystroke: 'plain page 12 / 82, AG Grid 48 / 336, react-admin 645 / 2,364',
};

// Scripts for the page stand as text: the compiler of this file adds helpers that a page doesn't have.
const NOTE_FIRST_ROW = `(function look() {
  if (!document.querySelector('[data-row]')) return requestAnimationFrame(look);
  afterPaint(() => { window.firstRowAt = performance.now(); });
  function afterPaint(run) { const { port1, port2 } = new MessageChannel(); port1.onmessage = run; port2.postMessage(0); }
})()`;
const NOTE_KEYS = `window.keyTimes = [];
addEventListener('keydown', ({ timeStamp }) => requestAnimationFrame(() => {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = () => keyTimes.push(performance.now() - timeStamp);
  port2.postMessage(0);
}), true);`;

const bench: Bench = async () => {
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  const seat = await openSeat();
  try {
    const page = await seat.openTestPage('long-list?save', { size: 'desktop' });
    await page.getByText('Saved.').waitFor();
    await page.addInitScript(NOTE_FIRST_ROW);
    const processor = await page.context().newCDPSession(page);
    const firstRows: string[] = [];
    const keystrokes: string[] = [];
    for (const rate of SLOWED) {
      await slow(processor, rate);
      firstRows.push(await timeFirstRows(page));
      keystrokes.push(await timeKeystrokes(page));
    }
    return {
      title: 'The generic list with 5,000 saved records, at normal speed / on a processor slowed six times',
      lines: [
        ['from the address to the first rows, ms', `${firstRows.join(' / ')}  (${RIVALS.firstRows})`],
        ['from a keystroke to its drawn result, ms', `${keystrokes.join(' / ')}  (${RIVALS.keystroke})`],
      ],
    };
  } finally {
    await seat.close();
  }
};

async function slow(processor: CDPSession, rate: number): Promise<void> {
  await processor.send('Emulation.setCPUThrottlingRate', { rate });
}

async function timeFirstRows(page: Page): Promise<string> {
  const times: number[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    await page.goto(page.url().replace('?save', ''));
    await page.waitForFunction('window.firstRowAt');
    times.push(await page.evaluate<number>('window.firstRowAt'));
  }
  return median(times).toFixed(0);
}

async function timeKeystrokes(page: Page): Promise<string> {
  // Somebody who has seen the list and begins to type.
  await page.waitForTimeout(1500);
  await page.getByRole('searchbox').click();
  await page.evaluate(NOTE_KEYS);
  await page.getByRole('searchbox').pressSequentially(TYPED, { delay: 200 });
  await page.waitForFunction(`keyTimes.length >= ${TYPED.length}`);
  return median(await page.evaluate<number[]>('keyTimes')).toFixed(0);
}

export default bench;
