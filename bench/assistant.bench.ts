import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { countLoadedBytes } from './loadedBytes';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const RUNS = 5;
const LONG = 50_000;
const TABLE = Array.from({ length: 1_000 }, (_, row) => `${row}\tINV-${3000 + row}\tT 123 ABC\tKOPEL\t1,180,000`).join(
  '\n',
);
const LINK = `https://${Array.from({ length: 200 }, (_, at) =>
  Math.sin(at + 1)
    .toString(36)
    .slice(-6),
).join('')}`;
/** The device answers the short messages by itself, without a server. */
const MESSAGES = [
  'asante',
  'jinsi ya balance transfer',
  'Export customers PDF',
  'Toa suppliers CSV kisha Export customers PDF halafu toa trucks Excel',
  LINK,
  ...[TABLE, 'a', 'lipa ', '1,', 'a b '].map((text) => text.repeat(Math.ceil(LONG / text.length)).slice(0, LONG)),
];

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const page = await seat.openApp({ size: 'desktop' });
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    await signInAs(page, seat.service, 'Admin');
    await page.waitForLoadState('networkidle');
    const loaded = countLoadedBytes(page);
    await page.getByRole('menuitem', { name: 'Assistant' }).click();
    // The advice of the day appears only at the first opening. Waiting keeps it out of the measurement.
    await page.getByText('Nimekagua mfumo kwa niaba').waitFor();
    await page.getByRole('button', { name: 'Clear chat' }).click();
    await page.getByRole('textbox', { name: 'Message' }).fill('hamisha salio');
    await timeReply(page);
    // The first reply also loads the code that writes vouchers.
    const firstReply = loaded();
    const processor = await page.context().newCDPSession(page);
    const figures: (readonly string[])[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const times: string[] = [];
      for (const words of MESSAGES) times.push(await timeTurns(page, words));
      figures.push(times);
    }
    return {
      title: 'Time until the assistant replies, in ms, at normal speed / on a processor slowed six times',
      lines: [
        ...MESSAGES.map((words, index) => [labelOf(words), figures.map((of) => of[index]).join(' / ')] as const),
        ['loaded for the first reply', firstReply],
      ],
    };
  } finally {
    await seat.close();
  }
};

function labelOf(words: string): string {
  return words.length < LONG ? words.slice(0, 40) : `${JSON.stringify(words.slice(0, 10))}…, ${LONG} characters`;
}

async function timeTurns(page: Page, words: string): Promise<string> {
  const times: number[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    await page.getByRole('button', { name: 'Clear chat' }).click();
    await paste(page, words);
    times.push(await timeReply(page));
  }
  return median(times).toFixed(0);
}

/** Typing a thousand lines would take the browser seconds. */
async function paste(page: Page, words: string): Promise<void> {
  await page.evaluate((text) => navigator.clipboard.writeText(text), words);
  await page.getByRole('textbox', { name: 'Message' }).click();
  await page.keyboard.press('Control+V');
}

/** The reply is there when the chat has three copy buttons ("Nakili"): for the welcome, the message and the reply. */
function timeReply(page: Page): Promise<number> {
  return page.getByRole('button', { name: 'Send message' }).evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    while (document.querySelectorAll('[role=log] [aria-label=Nakili]').length < 3) {
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    }
    return performance.now() - start;
  });
}

export default bench;
