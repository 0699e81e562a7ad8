import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { countLoadedBytes } from './loadedBytes';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const page = await seat.openApp();
    await page.getByRole('button', { name: 'Log in' }).waitFor();
    const shownAfter = await page.evaluate(() => performance.now());
    // Compressed sizes, as the browser has recorded them.
    const scripts = await page.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .filter((entry) => entry instanceof PerformanceResourceTiming && entry.initiatorType === 'script')
        .map((entry) => (entry instanceof PerformanceResourceTiming ? entry.encodedBodySize : 0)),
    );
    const total = scripts.reduce((sum, size) => sum + size, 0);
    await signInAs(page, seat.service, 'Accountant');
    // Keeps the first screen's own requests out of the count.
    await page.reload();
    await page.waitForLoadState('networkidle');
    const loaded = countLoadedBytes(page);
    await page.getByRole('tab', { name: 'Assistant' }).click();
    // The advice of the day is the last thing that the chat loads.
    await page.getByText('Nimekagua mfumo kwa niaba').waitFor();
    const chat = loaded();
    await page.getByRole('textbox', { name: 'Message' }).fill('asante');
    await page.getByRole('button', { name: 'Send message' }).click();
    await page.getByText('Karibu sana!').waitFor();
    return {
      title: 'First load of the web app, up to the sign-in screen, and of the chat',
      lines: [
        ['JavaScript, gzip', `${(total / 1024).toFixed(0)} KB in ${scripts.length} files (aim: at most 250 KB)`],
        ['sign-in screen drawn after', `${shownAfter.toFixed(0)} ms, on this machine`],
        ['opening the chat loads', `${chat} (aim: below 400 KB of code)`],
        ['loaded up to the first reply in the chat', loaded()],
      ],
    };
  } finally {
    await seat.close();
  }
};

export default bench;
