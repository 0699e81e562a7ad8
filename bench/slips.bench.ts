import { drawSlip } from '../e2e/kit/drawSlip';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat, type Seat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const lines: [label: string, figure: string][] = [];
    for (const rate of SLOWDOWN_FACTORS)
      lines.push([`on a processor slowed ${rate} times`, await handOver(seat, rate)]);
    return { title: 'From the upload of a photographed slip to its recognised text', lines };
  } finally {
    await seat.close();
  }
};

/** Times two photos, because the first one also loads the text recognition. */
async function handOver(seat: Seat, rate: number): Promise<string> {
  const page = await seat.openApp({ size: 'desktop' });
  let bytes = 0;
  page.on('requestfinished', async (request) => {
    if (request.url().includes('/readers/')) bytes += (await request.sizes()).responseBodySize;
  });
  await signInAs(page, seat.service, 'Accountant');
  await page.getByRole('menuitem', { name: 'Assistant' }).click();
  const buffer = await drawSlip(page, ['NMB BANK PLC', 'Date 2026-03-04', 'Amount: TZS 150,000', 'Ref No 11122233']);
  await slowDown(await page.context().newCDPSession(page), rate);
  const seconds = [];
  for (const name of ['first.jpg', 'second.jpg']) {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Pakia slip ya malipo' }).click();
    await (await chooser).setFiles({ name, mimeType: 'image/jpeg', buffer });
    const start = Date.now();
    await page.getByRole('button', { name: 'Payment slip' }).click();
    await page.getByText(`Uploaded slip: ${name} · TZS 150,000`).waitFor();
    seconds.push((Date.now() - start) / 1000);
  }
  const [first = 0, second = 0] = seconds;
  await page.context().close();
  return `${first.toFixed(1)} s and ${(bytes / 1_000_000).toFixed(1)} MB for the first, ${second.toFixed(1)} s for the next`;
}

export default bench;
