import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { openSeat, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import type { Bench } from './figures';
import { median } from './median';

async function measure(page: Page, slowdown: number): Promise<string> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  const field = page.getByRole('combobox', { name: '5,000' });
  await field.click();
  await field.fill('');
  const times: number[] = [];
  for (const letter of 'kilimanjaro tr') {
    const drawn = page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          document.addEventListener(
            'keydown',
            // This timer fires after the browser has drawn the frame.
            ({ timeStamp }) => requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp))),
            { once: true, capture: true },
          );
        }),
    );
    await pause(100);
    await page.keyboard.press(letter === ' ' ? 'Space' : letter);
    times.push(await drawn);
  }
  return `${median(times).toFixed(0)} ms, slowest ${Math.max(...times).toFixed(0)} ms`;
}

const bench: Bench = async () => {
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  const seat = await openSeat();
  try {
    const page = await seat.openTestPage('form-fields?section=pickers', { size: 'desktop' });
    return {
      title: 'A picker with 5,000 options',
      lines: [
        ['From a keystroke to the drawn rows (aim: two frames, 33 ms)', await measure(page, 1)],
        ['The same on a processor slowed six times', await measure(page, 6)],
      ],
    };
  } finally {
    await seat.close();
  }
};

export default bench;
