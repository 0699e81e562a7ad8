import { exportWeb } from '../scripts/exportWeb';
import { openSeat, type Seat, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWED, slowDown, waitToFind } from './pageTimes';

const RUNS = 5;
/** The first rows don't hold it: its result can be told from what was there. */
const TYPED = 'b';

// Scripts for the page stand as text: the compiler of this file adds helpers that a page doesn't have.
const PROBE = `
// For whoever drives the browser, each Error finds out at once where it was made. Users don't wait for that.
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
  // Somebody who has seen the list and begins to type.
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
