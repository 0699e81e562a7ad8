import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat, type Seat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { countLoadedBytes, waitForCodeAhead } from './loadedBytes';
import { median } from './median';
import { recordFirstMatch, slowDown, waitToFind } from './pageTimes';

const RUNS = 3;
const SLOWDOWN_FACTORS = 4;
const BYTES_A_SECOND = 800_000 / 8;

/** The first screen of some roles, with a selector for its first record or figure. */
const FIRST_SCREENS = [
  ['the first trip (aim: 8 s)', 'Tracking', '[data-row]'],
  ['the first truck of the tracking list', 'Customer', '[data-row]'],
  ['the figures of the home screen', 'Admin', '[aria-label^="In route"]'],
] as const;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const lines: [label: string, figure: string][] = [];
    for (const [label, role, sign] of FIRST_SCREENS) {
      const visits = [];
      for (let run = 0; run < RUNS; run += 1) visits.push(await visit(seat, role, sign));
      const seconds = median(visits.map(({ ms }) => ms)) / 1000;
      lines.push([label, `${seconds.toFixed(1)} s, ${visits[0]?.loaded}`]);
    }
    return { title: 'From "Log in" on a phone slowed four times, at 800 kbit/s, to', lines };
  } finally {
    await seat.close();
  }
};

async function visit(
  seat: Seat,
  role: string,
  sign: string,
): Promise<{ readonly ms: number; readonly loaded: string }> {
  const page = await seat.openApp();
  await waitForCodeAhead(page);
  await slowLine(page);
  const loaded = countLoadedBytes(page);
  await page.evaluate(`addEventListener('click', ({ timeStamp }) => { window.pressedAt = timeStamp; }, true);`);
  await page.evaluate(recordFirstMatch(sign));
  await signInAs(page, seat.service, role);
  const ms = await waitToFind<number>(page, 'window.firstRowAt && firstRowAt - pressedAt');
  const visited = { ms, loaded: loaded() };
  await page.context().close();
  return visited;
}

async function slowLine(page: Page): Promise<void> {
  const phone = await page.context().newCDPSession(page);
  await slowDown(phone, SLOWDOWN_FACTORS);
  const [downloadThroughput, uploadThroughput] = [BYTES_A_SECOND, BYTES_A_SECOND];
  await phone.send('Network.enable');
  await phone.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 0,
    downloadThroughput,
    uploadThroughput,
  });
}

export default bench;
