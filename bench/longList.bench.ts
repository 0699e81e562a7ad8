import { exportWeb } from '../scripts/exportWeb';
import { openSeat, type Seat, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown, waitToFind } from './pageTimes';

const RUNS = 5;
/** The first rows of the unfiltered list don't contain this letter. */
const TYPED = 'b';

// This script is a string, because the compiler adds helper functions to this file that don't exist in the page.
const PROBE = `
// Under Playwright, every new Error computes its stack trace at once. In the browser of a user, this takes no time.
delete Error.stackTraceLimit;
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
addEventListener('input', ({ target, timeStamp }) => {
  const holdText = () => rowsInView().length > 0 && rowsInView().every((row) => row.textContent.toLowerCase().includes(target.value));
  window.heldBefore = holdText();
  whenDrawn(holdText, (time) => { window.resultTime = time - timeStamp; });
}, true);`;

/** Measures a first visit, without the browser's cache. A keystroke ends when every visible row matches the search. */
const bench: Bench = async () => {
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  const seat = await openSeat();
  try {
    const firstRows: string[] = [];
    const keystrokes: string[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      const visits = [];
      for (let run = 0; run < RUNS; run += 1) visits.push(await visit(seat, rate));
      firstRows.push(median(visits.map(({ first }) => first)).toFixed(0));
      keystrokes.push(median(visits.map(({ keystroke }) => keystroke)).toFixed(0));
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

async function visit(seat: Seat, rate: number): Promise<{ readonly first: number; readonly keystroke: number }> {
  const page = await seat.openTestPage('long-list?save', { size: 'desktop' });
  await page.getByText('Saved.').waitFor();
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Network.enable');
  await devtools.send('Network.setCacheDisabled', { cacheDisabled: true });
  await slowDown(devtools, rate);
  await page.addInitScript(PROBE);
  await page.goto(page.url().replace('?save', ''));
  const first = await waitToFind<number>(page, 'window.firstRowsAt');
  // Pauses like a user who looks at the list before typing.
  await page.waitForTimeout(1500);
  await page.getByRole('searchbox').click();
  await page.keyboard.type(TYPED);
  const keystroke = await waitToFind<number>(page, 'window.resultTime');
  if (await page.evaluate('heldBefore'))
    throw new Error(`"${TYPED}" leaves the rows as they are: type another letter.`);
  await page.context().close();
  return { first, keystroke };
}

export default bench;
