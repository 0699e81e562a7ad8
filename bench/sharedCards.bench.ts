import { drawSlip } from '../e2e/kit/drawSlip';
import { exportWeb } from '../scripts/exportWeb';
import { openSeat, type Seat, TEST_PAGES_FOLDER } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const CARDS = ['T 504 DWS', 'T 103 DQC', 'T 810 DVD'].flatMap((plate, index) => [
  'COMESA YELLOW CARD',
  `Registration No: ${plate}`,
  `Policy No: YC-2026-0001${index}`,
  'Valid from 01/12/2026 Valid to 30/11/2027',
  'Premium 150,000 Tax & Levy 27,000 Total 177,000',
]);

const bench: Bench = async () => {
  await exportWeb(TEST_PAGES_FOLDER, { TEST_PAGES: '1' });
  const seat = await openSeat();
  try {
    const lines: [label: string, figure: string][] = [];
    for (const rate of SLOWDOWN_FACTORS) lines.push([`on a processor slowed ${rate} times`, await share(seat, rate)]);
    return { title: 'From sharing a photo of three insurance cards to their recognised fields', lines };
  } finally {
    await seat.close();
  }
};

/** Times two photos, because the first one also loads the text recognition. */
async function share(seat: Seat, rate: number): Promise<string> {
  const page = await seat.openTestPage('shared-files');
  await signInAs(page, seat.service, 'Admin');
  const buffer = await drawSlip(page, CARDS);
  await slowDown(await page.context().newCDPSession(page), rate);
  const seconds = [];
  for (const name of ['first.jpg', 'second.jpg']) {
    const start = Date.now();
    await page.getByLabel('Share into the app').setInputFiles({ name, mimeType: 'image/jpeg', buffer });
    await page.getByText(name).waitFor();
    await page.getByText('Detected: 3 documents detected').waitFor();
    seconds.push((Date.now() - start) / 1000);
  }
  const [first = 0, second = 0] = seconds;
  await page.context().close();
  return `${first.toFixed(1)} s for the first, ${second.toFixed(1)} s for the next`;
}

export default bench;
